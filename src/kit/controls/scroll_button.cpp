#include "kit/controls/scroll_button.h"

#include "kit/controls/color_button.h"

static Ref<ui::Button> scrollButtonFor(const VLScrollButton::Item &item)
{
    constexpr ui::State ChosenStates[] = { ui::Highlighted, ui::Selected, ui::SelectedHighlighted, ui::Disabled };
    if (!item.image_name.isEmpty()) {
        const auto button = make<ui::Button>();
        button->setBackgroundImage(item.image_name);
        for (const ui::State state : ChosenStates)
            button->setBackgroundImage(item.image_name_sel.isEmpty() ? ui::Image() : item.image_name_sel, state);
        return button;
    }
    if (item.title.isEmpty())
        return make<ui::Button>();

    const auto button = buttonWithColor(item.bg_color, item.bg_color_sel);
    button->setFont(item.title_font);
    button->setTitle(item.title);
    if (item.title_color.isValid())
        button->setTitleColor(item.title_color);
    for (const ui::State state : ChosenStates) {
        button->setTitle(item.title_sel.isEmpty() ? item.title : item.title_sel, state);
        button->setTitleColor(item.title_color_sel, state);
    }
    return button;
}

VLScrollButton::VLScrollButton(QRectF frame)
    : View(frame)
{
    add(scrollView_).setIndicators(false);
    scrollView_->setDelegate(this);
}

void VLScrollButton::setScrollButtonFrame(QRectF frame)
{
    setFrame(frame);
    scrollView_->setFrame(bounds());
    checkContentPositionState();
}

void VLScrollButton::addButtonsForItems(const QList<Item> &items, const Layout &layout)
{
    if (items.isEmpty())
        return;
    btnParams_ = layout;
    buttons_.clear();
    QRectF place(layout.btn_pos_offset_x, std::max((height() - layout.btn_height) / 2, 0.0), layout.btn_width,
        layout.btn_height);
    for (const Item &item : items) {
        ui::Button &button = scrollView_->add(scrollButtonFor(item));
        button.setFrame(place);
        button.on(
            ui::Tapped, { this, [this, index = int(buttons_.size())] { chooseButtonForIndex(index, Report::Yes); } });
        buttons_.append(&button);
        place.translate(layout.btn_width + layout.btn_blank_offset, 0);
    }
    scrollView_->setContentSize({ buttons_.last()->frame().right() + layout.btn_pos_offset_x, height() });
    checkContentPositionState();
}

void VLScrollButton::chooseButtonForIndex(int index, Report report)
{
    if (buttons_.isEmpty())
        return;
    selectedIndex_ = index;
    for (int place = 0; place < buttons_.size(); ++place) {
        if (selectionSyle_ == SelectionStyle::Selected)
            buttons_[place]->setSelected(place == index);
        else if (selectionSyle_ == SelectionStyle::Disabled)
            buttons_[place]->setEnabled(place != index);
    }
    if (report == Report::Yes)
        delegate_->scrollButtonChooseIndex(index);
}

void VLScrollButton::moveBy(double distance)
{
    scrollView_->setContentOffset(scrollView_->nearestRest(scrollView_->contentOffset() + QPointF(distance, 0)));
}

ScrollButtonPosition VLScrollButton::scrollPosition() const
{
    const double offset = scrollView_->contentOffset().x();
    if (offset <= 0)
        return ScrollButtonPosition::LeftEnd;
    return scrollView_->contentSize().width() <= width() + offset ? ScrollButtonPosition::RightEnd
                                                                  : ScrollButtonPosition::Between;
}

void VLScrollButton::checkContentPositionState()
{
    const bool overflows = scrollView_->contentSize().width() > width();
    delegate_->scrollButtonsContentViewOverLoad(
        overflows, overflows ? scrollPosition() : ScrollButtonPosition::Between);
}
