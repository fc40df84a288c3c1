#pragma once

#include "core/images/image_view.h"
#include "ui/controls/control.h"

// A picture that can be tapped, with whatever labels its owner adds. It darkens while pressed, and says Tapped.
class CMSTileView : public ui::Control {
public:
    explicit CMSTileView(QRectF frame);

    VLImageView &imgView() const { return *imgView_; } // Fills the tile at first.

    // For the tile of a timed sale: from now on a tap reports only this link, and the tile's tag.
    void setIskill(const QString &link_url, Action<const QString & /*link*/, const QString & /*tag*/> pressed);

private:
    void stateDidChange() override;

    const Ref<VLImageView> imgView_ = make<VLImageView>(bounds());
    const Ref<View> veil_ = make<View>();
};
