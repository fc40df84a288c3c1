/*
 * Fetches drawn pictures and checks their size, how unknown names are refused and how a broken
 * download is resumed. The tests look at the raw reply, since status, headers and bytes all matter
 * here.
 */
#include "sampleshop/shop_fixture.h"

namespace sampleshop {

TEST_F(Shop, drawsPicturesInTheSizeThatTheirNameTells)
{
    const std::pair<QString, QSize> cases[] = {
        { "/img/1042_1_s.jpg", { 80, 80 } },
        { "/img/120104_4_e.jpg", { 640, 640 } },
        { "/img/banner-books.jpg", { 640, 280 } },
        { "/img/channel-books.png", { 88, 88 } },
    };
    for (const auto &[path, size] : cases)
        EXPECT_EQ(QImage::fromData(fetch(path).body).size(), size) << qPrintable(path);

    EXPECT_NE(fetch("/img/120101_1_s.jpg").body, fetch("/img/120104_1_s.jpg").body);
    for (const char *name : { "7_1_s.jpg", "1042_0_s.jpg", "1042_5_s.jpg", "1042_1_x.jpg", "1042_1_s.gif", "" }) {
        EXPECT_EQ(fetch(QString("/img/") + name).status, 404) << name;
        // Each bad name leaves exactly one complaint, which is taken away before the next round.
        EXPECT_EQ(shop.takeComplaints().size(), 1);
    }
}

TEST_F(Shop, aPictureCanBeFetchedInPieces)
{
    const QString path = "/img/1401_1_b.jpg";
    const QByteArray whole = fetch(path).body;
    const QByteArray size = QByteArray::number(whole.size());

    const WireReply head = send("HEAD", path, "", "");
    EXPECT_EQ(head.header("Content-Length"), size);
    EXPECT_EQ(head.body, "");

    shop.on(path).cut(1000);
    const QByteArray begun = fetch(path).body;
    // The cut fetch delivered bytes 0 to 999, so the rest starts at 1000 and the two join without
    // a gap or an overlap.
    const WireReply rest = fetch(path, "Range: bytes=1000-\r\n");
    EXPECT_EQ(rest.status, 206);
    EXPECT_EQ(rest.header("Content-Range"), "bytes 1000-" + QByteArray::number(whole.size() - 1) + '/' + size);
    EXPECT_EQ(begun + rest.body, whole);
    // The last byte is number size - 1, so a range that starts at size has nothing to deliver.
    EXPECT_EQ(fetch(path, "Range: bytes=" + size + "-\r\n").status, 416);

    shop.on("/img/").ignoreRange();
    const WireReply again = fetch(path, "Range: bytes=1000-\r\n");
    EXPECT_EQ(again.status, 200);
    EXPECT_EQ(again.body, whole);
}

}
