#include "kit/controls/segmented_control.h"

#include "kit/palette.h"

VLSegmentedControl::VLSegmentedControl(const QStringList &items, QRectF frame)
    : Control(frame)
{
    setBackground(Palette::white);
    for (const QString &title : items.size() < 2 ? QStringList { "first", "second" } : items)
        addSegment(title);
    setSelectedTitleColor(Palette::ink);
    segments_.first()->setSelected(true);
    add(bottomLine_).setBackground(Palette::line);
    add(selectionBar_).setBackground(Palette::red);
    bottomLine_->setInteractive(false);
    selectionBar_->setInteractive(false);
    placeParts();
}

void VLSegmentedControl::resetItems(const QStringList &titles)
{
    for (int index = 0; index < titles.size(); ++index)
        setTitle(titles[index], index);
}

void VLSegmentedControl::setTitle(const QString &title, int index)
{
    if (const Ref<VLArrowButton> segment = segments_.value(index))
        segment->setMarkedTitle(title);
}

void VLSegmentedControl::setTextFont(const ui::Font &font)
{
    for (const auto &segment : segments_)
        segment->setTitleFont(font);
}

void VLSegmentedControl::setSelectedTitleColor(QColor color)
{
    for (const auto &segment : segments_) {
        for (const ui::State state : { ui::Highlighted, ui::Selected, ui::SelectedHighlighted })
            segment->setTitleColor(color, state);
    }
}

void VLSegmentedControl::setSelectIndicatorPosition(QPointF corner)
{
    selectionBar_->setFrame({ corner, selectionBar_->size() });
}

void VLSegmentedControl::setHideSegments(bool hides)
{
    selectionBar_->setHidden(hides);
    for (const auto &segment : segments_)
        segment->setHidden(hides);
}

void VLSegmentedControl::addSegment(const QString &title)
{
    constexpr double DividerHeight = 10;
    const int index = segmetCount();
    const auto segment = make<VLArrowButton>(QRectF(0, 0, 1, DividerHeight), "", 14);
    segment->setMarkedTitle(title);
    segment->setTitleColor(Palette::mid);
    segment->on(ui::Tapped, { this, [this, index] { select(index, ui::Animated::Yes); } });
    if (index > 0) {
        View &divider = segment->add(make<View>(segment->bounds()));
        divider.setBackground(Palette::line);
        divider.setResizing(ui::FlexibleTop | ui::FlexibleBottom);
        divider.setInteractive(false);
    }
    segments_.append(segment);
    add(segment);
}

void VLSegmentedControl::select(int index, ui::Animated animated)
{
    if (index < 0 || index >= segmetCount())
        return;
    if (index == selectedSegmentIndex_) {
        if (sendActionWhenSelected_)
            send(ui::Changed);
        return;
    }
    segments_[selectedSegmentIndex_]->setSelected(false);
    segments_[index]->setSelected(true);
    selectedSegmentIndex_ = index;
    if (animated == ui::Animated::Yes)
        ui::animate(0.2, [this] { placeSelectionBar(); });
    else
        placeSelectionBar();
    send(ui::Changed);
}

void VLSegmentedControl::placeParts()
{
    for (int index = 0; index < segmetCount(); ++index)
        segments_[index]->setFrame({ index * segmentWidth(), 0, segmentWidth(), height() });
    bottomLine_->setFrame({ 0, height() - BarHeight, width(), BarHeight });
    placeSelectionBar();
}

void VLSegmentedControl::placeSelectionBar()
{
    selectionBar_->setFrame(
        { selectedSegmentIndex_ * segmentWidth(), height() - BarHeight, segmentWidth(), BarHeight });
}
