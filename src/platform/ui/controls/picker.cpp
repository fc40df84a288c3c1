/*
 * Lays out up to three wheels side by side and fills them from the data source. reload() matches
 * the number of wheels to the columns, places them and then fetches each column's titles. A choice
 * made in a wheel comes back through its action and goes to the source with the column's number.
 */
#include "ui/controls/picker.h"

#include "ui/controls/parts/picker_wheel.h"

namespace ui {

static constexpr double LineInset = 10;
static constexpr double Hairline = 0.5;

Picker::Picker(QRectF frame)
    : View(frame)
{
    for (const auto &line : { upperLine_, lowerLine_ }) {
        line->setBackground(QColor(220, 220, 220));
        addOrnament(line, Ornament::OverBounds);
    }
}

Picker::~Picker() = default;

void Picker::setDataSource(Weak<PickerDataSource> source)
{
    source_ = source;
    reload();
}

void Picker::setRowHeight(double height)
{
    rowHeight_ = height;
    layout();
}

void Picker::reload()
{
    const int columns = std::clamp(source_->numberOfColumns(*this), 0, MostColumns);
    // Wheels are added and removed only at the end, so the column number each action has captured
    // stays right.
    while (wheels_.size() > columns)
        wheels_.takeLast()->removeFromSuperview();
    for (int column = wheels_.size(); column < columns; ++column) {
        const auto didChoose = [this, column](int row) { source_->didSelectRow(*this, column, row); };
        wheels_.append(make<PickerWheel>(Action<int>(this, didChoose)));
        add(wheels_.last());
    }
    // Places new wheels before their titles come, so that they have labels and a row height to
    // show them with.
    layout();
    for (int column = 0; column < columns; ++column)
        reloadColumn(column);
}

void Picker::reloadColumn(int column)
{
    // A column out of range gives a null reference here, not an error.
    const Ref<PickerWheel> wheel = wheels_.value(column);
    if (!wheel)
        return;
    QStringList titles;
    for (int row = 0, rows = source_->numberOfRows(*this, column); row < rows; ++row)
        titles.append(source_->titleForRow(*this, column, row));
    // The wheel keeps its selection as far as it can, without telling the source. A new wheel goes
    // from −1 to row 0.
    wheel->setTitles(titles);
}

int Picker::selectedRow(int column) const
{
    const Ref<PickerWheel> wheel = wheels_.value(column);
    return wheel ? wheel->selectedRow() : -1;
}

void Picker::selectRow(int column, int row, Animated animated)
{
    if (const Ref<PickerWheel> wheel = wheels_.value(column))
        wheel->select(row, animated);
}

void Picker::layout()
{
    for (int column = 0; column < wheels_.size(); ++column) {
        const double wheelWidth = width() / wheels_.size();
        wheels_[column]->place({ column * wheelWidth, 0, wheelWidth, height() }, rowHeight_);
    }
    // With height 216 and rows of 40 the lines lie at 88 and 128, the edges of the middle row.
    const QRectF line(LineInset, height() / 2, width() - 2 * LineInset, Hairline);
    upperLine_->setFrame(line.translated(0, -rowHeight_ / 2));
    lowerLine_->setFrame(line.translated(0, rowHeight_ / 2));
}

}
