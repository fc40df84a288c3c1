#pragma once

#include "base/value.h"
#include "cms/target.h"
#include "kit/pagers/image_page_scroll_view.h"

// Banners that turn by themselves. Entries have "img_url", and "link_url" or "page_id".
class CMSCircleImageView : public ui::View, public VLImagePageScrollViewDelegate {
public:
    CMSCircleImageView(QRectF frame, const Value &entries, Weak<CMSTarget> target);

    void setIndexEnabled(bool enabled) { indexEnabled_ = enabled; } // Links then say which banner was tapped.

private:
    void vlImagePageScrollViewDidTapInPage(
        VLImagePageScrollView &, int pageIndex, QPointF, const ui::Image &, const QString &) override;

    QStringList links_;
    const Weak<CMSTarget> target_;
    bool indexEnabled_ = false;
};
