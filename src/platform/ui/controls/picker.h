#pragma once

#include "ui/views/animation.h"
#include "ui/views/view.h"

namespace ui {

class Picker;

struct PickerDataSource {
    virtual ~PickerDataSource() = default;
    virtual int numberOfColumns(Picker &) { return 1; } // Up to 3.
    virtual int numberOfRows(Picker &, int /*column*/) { return 0; }
    virtual QString titleForRow(Picker &, int /*column*/, int /*row*/) { return {}; }
    virtual void didSelectRow(Picker &, int /*column*/, int /*row*/) {} // The customer has chosen another row.
};

// Wheels side by side. In each, the row between the two lines is selected.
class Picker : public View {
public:
    static constexpr double Height = 216;
    static constexpr int MostColumns = 3;

    explicit Picker(QRectF frame = { 0, 0, 320, Height });
    ~Picker() override;

    void setDataSource(Weak<PickerDataSource> source); // Reloads.
    void setRowHeight(double height); // 40 at first.

    // Ask for counts and titles at once. A selection beyond the new end moves to the last row.
    void reload();
    void reloadColumn(int column);

    int selectedRow(int column) const; // −1 if the column is empty or missing.
    void selectRow(int column, int row, Animated animated = Animated::No); // Silent. Takes the nearest row there is.

private:
    void layout() override;

    QList<Ref<class PickerWheel>> wheels_;
    Weak<PickerDataSource> source_;
    double rowHeight_ = 40;
    const Ref<View> upperLine_ = make<View>();
    const Ref<View> lowerLine_ = make<View>();
};

}
