/*
 * Tests the shake, magazine and picture post services. After the wire test come the posts:
 * encoding must not burden the calling thread, a newer post must replace one that is still being
 * prepared, and each picture must be squeezed towards a limit of bytes. Noise serves as the
 * picture because it makes encoding slow and files large.
 */
#include "services/content/iwant_service.h"
#include "services/content/magazine_service.h"
#include "services/content/shake_service.h"
#include "services/wire_test.h"

#include <QRandomGenerator>

#include <ctime>

namespace {

// Noise hardly compresses.
graphics::Image noiseOf(int side)
{
    QImage pixels(side, side, QImage::Format_RGB32);
    // RGB32 takes four bytes a pixel, so the rows have no padding and side * side numbers fill the
    // image exactly. The fixed seed gives the same noise on every run.
    QRandomGenerator(1).fillRange(reinterpret_cast<quint32 *>(pixels.bits()), side * side);
    return graphics::Image(pixels);
}

double secondsOfThisThreadFor(const std::function<void()> &work)
{
    // The clock counts the processor time of the calling thread alone, so work on other threads
    // and time spent waiting don't show.
    timespec before, after;
    clock_gettime(CLOCK_THREAD_CPUTIME_ID, &before);
    work();
    clock_gettime(CLOCK_THREAD_CPUTIME_ID, &after);
    return after.tv_sec - before.tv_sec + (after.tv_nsec - before.tv_nsec) / 1e9;
}

}

TEST_F(WireTest, shakeAndMagazineRequests)
{
    VLShakeService shake;
    VLMagazineService magazines;
    expectSent({
        { [&] { shake.getShakeConfig({}); }, "waggle_get_config" },
        { [&] { shake.shakeRequest({}); }, "waggle_draw&img_size=h" },
        { [&] { shake.bindGift("7", "a&b", {}); }, "waggle_bind_coupon&apply_id=7&captcha=a%26b" },
        { [&] { magazines.getMagazineList({}); }, "list_maz" },
    });
}

TEST_F(ServiceTest, aPostsPicturesAreEncodedOffTheMainThread)
{
    logIn("lin");
    VLIWantService service;
    const QList<graphics::Image> pictures(6, noiseOf(1500));
    const double forOne = secondsOfThisThreadFor([&] { pictures[0].jpeg(0.6); });
    Heard<VLModel> heard;
    // Encoding all six here would take about six times forOne. Staying below the time for a single
    // picture shows that the call left the work to others.
    EXPECT_LT(secondsOfThisThreadFor([&] { service.uploadWithTopicID("84", "六张", pictures, heard); }), forOne);

    EXPECT_FALSE(heard.next().hasError);
    const sampleshop::Request sent = lastRequest("iwant_add_original");
    EXPECT_EQ(sent.value("topic_id"), "84");
    ASSERT_EQ(sent.files.size(), 6);
    // The last of the six shows the numbering of the form fields, which starts at 0.
    EXPECT_EQ(QStringList({ sent.files[5].name, sent.files[5].fileName, sent.files[5].type }),
        QStringList({ "image_file[5]", "image.jpg", "image/jpeg" }));
}

TEST_F(ServiceTest, aPostThatIsReplacedWhileItIsEncodedNeverGoesOut)
{
    logIn("lin");
    VLIWantService service;
    // The second call follows at once, while the first is still on its way to being sent. One
    // request in total, with the second call's reply received, means that the first was dropped.
    service.uploadWithTopicID("84", "第一", {}, {});
    await<VLModel>([&](auto done) { service.uploadWithTopicID("84", "第二", { noiseOf(800) }, done); });
    EXPECT_EQ(sent("iwant_add_original").size(), 1);
}

TEST(PostPictures, qualityFallsFirstAndThenTheSize)
{
    const graphics::Image picture = noiseOf(400);
    const QByteArray best = picture.jpeg(0.6);
    // A limit that just fits keeps the quality of 0.6. One byte less forces the next step, 0.6 *
    // 0.6 = 0.36, at full size.
    EXPECT_EQ(VLIWantService::jpegWithin(best.size(), picture), best);
    EXPECT_EQ(VLIWantService::jpegWithin(best.size() - 1, picture), picture.jpeg(0.6 * 0.6));

    // Noise of 400 by 400 can't reach 2000 bytes by quality alone, so the width has to shrink as
    // well.
    const QByteArray small = VLIWantService::jpegWithin(2000, picture);
    EXPECT_LE(small.size(), 2000);
    EXPECT_LT(graphics::Image::decode(small).size().width(), 400);
    EXPECT_FALSE(VLIWantService::jpegWithin(1, picture).isEmpty()) << "It ends even so";
}
