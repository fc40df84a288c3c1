/*
 * While a picture is held back, a turning spinner has to stand where it will appear, and this test
 * looks for one on several screens. A row of the table gives the way to a screen; the loop holds
 * the replies under "/img/", goes there, waits for the spinner, then ends the hold and pops the
 * tab to its root, so that the next row starts afresh.
 */
#include "core/images/url_image_view.h"
#include "device/stand_ins.h"
#include "support/shop_test.h"
#include "ui/controls/button.h"
#include "ui/controls/spinner.h"
#include "ui/screens/navigation_controller.h"
#include "ui/views/image_view.h"

class AwaitedPictures : public ShopTest {
protected:
    // A spinner in a picture's place. A VLURLImageView has one of its own.
    static bool awaitsPicture()
    {
        return frontView([](ui::View &view) {
            const auto *const spinner = dynamic_cast<ui::Spinner *>(&view);
            // A spinner at rest counts as none: place stays null, the casts of it yield null, and
            // the view is passed over.
            const ui::View *const place = spinner && spinner->isSpinning() ? view.superview() : nullptr;
            return (dynamic_cast<const ui::ImageView *>(place) || dynamic_cast<const ui::Button *>(place))
                && !dynamic_cast<const VLURLImageView *>(place);
        });
    }
};

TEST_F(AwaitedPictures, haveASpinnerInTheirPlace)
{
    const struct {
        const char *name;
        std::function<void()> show;
    } cases[] = {
        { "channel", [] { open("chic://"); } },
        { "kill", [] { open("kill://page_id=3041&seq=2"); } },
        { "seckill", [] { open("seckill://page_id=3018"); } },
        { "reviews",
            [] {
                open("product://pid=1601");
                tap("好评");
            } },
        { "prize",
            [this] {
                shop.on("waggle_draw").set("/prize_type", R"("product")").set("/img_url", R"("http://a/img/b.jpg")");
                open("shake://");
                ASSERT_TRUE(comesToReadPart("今天还可以摇"));
                device::StandIns::shake();
                skipTime(0.5);
            } },
    };
    for (const auto &[name, show] : cases) {
        SCOPED_TRACE(name);
        // The hold comes before show(), or the picture could arrive before anyone looks for its
        // spinner.
        auto pictures = shop.on("/img/").hold().always();
        show();
        EXPECT_TRUE(eventually(awaitsPicture));
        savePicture(QString("awaited-") + name);
        pictures.end();
        VLUIUtils::selectedTab()->popToRoot(ui::Animated::No);
    }
}
