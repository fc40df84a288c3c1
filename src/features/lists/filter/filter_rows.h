#pragma once

#include "base/value.h"
#include "ui/controls/control.h"
#include "ui/tables/table_cell.h"
#include "ui/views/image_view.h"
#include "ui/views/label.h"

// Rows for filters that are laid out as a list of titles, each with what is chosen under it. The panel has none.

class FilterCell : public ui::TableCell {
public:
    FilterCell();

    void setTitle(const QString &title, const QString &subtitle);
    ui::ImageView &indicator() const { return *indicator_; }

private:
    const Ref<ui::Label> mainTitle_ = make<ui::Label>(QRectF(10, 0, 200, StandardHeight));
    const Ref<ui::Label> subTitle_ = make<ui::Label>(QRectF(210, 0, 60, StandardHeight));
    const Ref<ui::ImageView> indicator_ = make<ui::ImageView>(QRectF(280, 7, 30, 30));
};

// For a dark ground.
class VLFilterAttributeBtn : public ui::Control {
public:
    VLFilterAttributeBtn(QRectF frame, const QString &title);

    void setDetail(const QString &detail) { detailLbl_->setText(detail); }
    void setBottomlineClosed(bool closed); // The last of a group has its line across the whole width.

private:
    void stateDidChange() override;

    const Ref<ui::Label> detailLbl_;
    const Ref<ui::View> bottomline_;
};

class VLProFilterGeneralCell : public ui::TableCell {
public:
    static constexpr double Height = 47;
    static constexpr auto setTextNotice = "settext"; // With "title" and "subtitle": for the cells of that title.

    VLProFilterGeneralCell();

    void setTitle(const QString &title, const QString &subtitle);
    void setIndicatorImage(const ui::Image &image); // Without one, the subtitle doesn't show either.
    void rotateIndicatorToUp(bool up); // Spare.
    void setCellLevel(int level) { lblTitle_->setX(10 + 20 * level); } // Spare.
    void setTitleHighlighted(bool highlighted); // Spare.

private:
    void textDidCome(const Value &texts);

    const Ref<ui::Label> lblTitle_;
    const Ref<ui::Label> lblSubTitle_;
    const Ref<ui::ImageView> indicator_;
};
