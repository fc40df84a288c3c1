#pragma once

#include "ui/controls/button.h"

struct VLSegmentControllerDelegate {
    virtual ~VLSegmentControllerDelegate() = default;
    virtual void valueDidChange(const QString & /*sortCode*/) {} // Never for the present one.
    virtual void didPressBrand() {}
    virtual void changeImageModel() {}
};

// The sort bar of the older lists. It has five places: for the orders that it knows, the brands, and the list's look.
class VLSegmentController : public ui::View {
public:
    static constexpr double Height = 40;

    explicit VLSegmentController(Weak<VLSegmentControllerDelegate> delegate);

    void updateSortButtons(const QStringList &codes, const QString &current, bool isImageModel); // Blank without codes.

private:
    bool isFull() const;
    ui::Button &addButton(const QString &title, Action<> tapped);
    void addSortButton(const QString &code, const QString &current);

    const Weak<VLSegmentControllerDelegate> delegate_;
    const Ref<ui::View> buttons_ = make<ui::View>(bounds());
};

void showModeOn(ui::Button &toggle, bool isImageModel); // The button that changes the list's look.
