#pragma once

#include "base/clock.h"
#include "kit/pagers/pager.h"

// A plain banner of remote pictures. It turns every six seconds, and rewinds after the last one.
class VLCMSScrollView : public Pager {
public:
    enum class Dots { OnPictures, BelowPictures }; // Below, they are teal and take 17 points from the pictures.

    VLCMSScrollView(
        QRectF frame, const QStringList &images, Action<int /*page*/> singleTap, Dots dots = Dots::OnPictures);

private:
    Ref<View> makePage(int pageIndex) override;
    void didScroll(ui::ScrollView &) override { followScrolling(); }
    void turnPage();

    const QStringList images_;
    Timer timer_;
};
