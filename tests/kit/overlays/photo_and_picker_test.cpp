/*
 * Checks two overlays that fill the window: a picture viewer loading from a local server, and a
 * picker sheet that closes by its buttons.
 */
#include "core/support/views.h"
#include "kit/dialogs/custom_action_sheet.h"
#include "kit/overlays/overlay_test.h"
#include "kit/overlays/photo_view.h"
#include "support/local_server.h"
#include "support/waiting.h"

using PhotoView = OverlayTest;
using PickerSheet = OverlayTest;

TEST_F(PhotoView, spinsUntilItsPictureComesAndClosesOnATap)
{
    LocalServer server;
    server.on("/a.png", { ui::Image::solid(Qt::red).png(), "image/png" });
    VLPhotoView::showImageWithUrl(server.url("/a.png"), VLPhotoView::Indicator::Yes, { 20, 200, 50, 50 });
    const Ref<VLPhotoView> view = overlaysOn<VLPhotoView>(ui::window()).first();
    const auto spinner = VLFunction::findAllSpecifyViewByClass<ui::Spinner>(*view).first();
    const auto picture = VLFunction::findAllSpecifyViewByClass<ui::ImageView>(*view).first();
    EXPECT_TRUE(spinner->isSpinning());
    // The server's answer takes real time, so the clock runs until the picture is there and is
    // then held again for exact steps.
    Clock::resume();
    EXPECT_TRUE(eventually([&] { return picture->image() && !spinner->isSpinning(); }));
    Clock::hold();
    EXPECT_EQ(picture->convert(picture->bounds()), QRectF(0, 20, 320, 548));
    // The tap inside this check is what closes the viewer, so the order of these two lines
    // matters.
    EXPECT_FALSE(screenTakesTaps());
    EXPECT_TRUE(isWindowBare());
}

TEST_F(PickerSheet, waitsForOneOfItsButtons)
{
    for (const auto &[button, word] : { std::pair { "完成", "done " }, { "取消", "cancel " } }) {
        make<CustomActionSheet>(260, "地区", noting("done"), noting("cancel"))->show();
        settle();
        // A tap beside the sheet leaves it open, or its button could not be found below.
        EXPECT_FALSE(screenTakesTaps());
        const QPointF point = frameOf(button).center();
        ui::Customer::tap(point);
        // The second tap hits the same point while the sheet leaves, and must not add a second
        // word.
        tapAndSettle(point);
        EXPECT_EQ(heard(), word);
        EXPECT_TRUE(isWindowBare());
    }
}
