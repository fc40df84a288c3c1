#pragma once

#include "ui/views/view.h"

#include <optional>

namespace ui {

class TableView;

struct IndexPath {
    int section = 0;
    int row = 0;
    auto operator<=>(const IndexPath &) const = default;
};

// Shows one row of a table at a time. White at first.
class TableCell : public View {
public:
    static constexpr double StandardHeight = 44;
    static constexpr double LineWidth = 0.5;

    enum class EditState { Normal, Control, Confirmation, ControlAndConfirmation };

    TableCell();
    ~TableCell() override;

    View &content(); // As large as the cell, less the accessory and the delete control.
    Ref<View> accessory() const { return accessory_; }
    void setAccessory(const Ref<View> &view);
    void setSelectionColor(QColor color); // Grey 217 at first; transparent for none.
    void setSeparatorInset(double left); // Instead of the table's.

    bool isHighlighted() const { return isHighlighted_; }
    virtual void setHighlighted(bool highlighted); // While a finger rests on it.
    bool isSelected() const { return isSelected_; }
    virtual void setSelected(bool selected);
    EditState editState() const;

protected:
    virtual void prepareForReuse() {} // Before TableView::reuse() hands it out again.
    virtual void willTransitionToState(EditState) {} // Inside the animation, if there is one.

    void didResize(QSizeF oldSize) override;
    void touchBegan(const Touch &touch) override;
    void touchMoved(const Touch &touch) override;
    void touchEnded(const Touch &touch) override;
    void touchCancelled() override;

private:
    friend class TableView;
    class Content;
    class Deletion;

    struct Separators {
        QColor color;
        double inset;
        bool opensGroup = false;
        bool closesGroup = false;
    };

    void placeParts();
    void setSeparators(const Separators &separators);
    void placeLine(Ref<View> &line, bool isShown, QRectF frame, QColor color);
    void showSelection();
    void setDeletable(bool deletable);

    const Ref<Content> content_;
    Ref<Deletion> deletion_; // Only while its row can be deleted.
    Ref<View> accessory_;
    Ref<View> topLine_;
    Ref<View> bottomLine_;
    QColor selectionColor_ { 217, 217, 217 };
    std::optional<double> separatorInset_;
    bool isHighlighted_ = false;
    bool isSelected_ = false;
    bool looksSelected_ = false;

    Weak<TableView> table_;
    QString kind_;
    std::optional<IndexPath> path_;
    std::optional<QPointF> pressPoint_;
};

}
