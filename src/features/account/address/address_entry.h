#pragma once

#include "features/account/address/address_list_item.h"
#include "shell/loading/sending.h"
#include "ui/controls/button.h"
#include "ui/entry/text_field.h"
#include "ui/scrolling/scroll_view.h"

#include <array>

// The fields of an address, with their checks and requests. An editor lays them out and brings a picker for the region.
class AddressEntry : public Object, public ui::TextDelegate, public ui::ScrollDelegate {
public:
    enum class Purpose { NewAddress, SavedAddress, OrderReceiver };
    enum Field { Name, Area, Street, ZipCode, CellPhone, LandLine, Fields };

    struct Editor {
        Ref<ui::ScrollView> scrollView; // Holds the fields.
        Ref<ui::Button> saveButton;
        bool masksWhileSaving = false; // In a panel, whose opener would miss the outcome if it closed.
        Action<> pickRegion;
        Action<> didTypeLastField = {};
        Action<const QString &> rewarded = {}; // Before `saved`, if a first address has earned something.
        Action<> saved = {};
        Action<> refused = {}; // After the reason has been told.
    };

    AddressEntry(Purpose purpose, const AddressListItem &item, const QString &orderId = {});

    QString title() const;
    Ref<ui::TextField> field(Field field) const { return fields_[field]; }
    QString textOf(Field field) const; // Never null.

    void begin(const Editor &editor);
    void setRegion(const QString &pid, const QString &cid, const QString &tid, const QStringList &names);
    void save();

    static void forgetArrived(const QList<AddressListItem> &book); // Then its draft needn't be offered again.

private:
    void makeField(Field field, const QString &text);
    bool isLocked(Field field) const;
    Field fieldOf(const ui::TextField &view) const;

    bool shouldBeginEditing(ui::TextField &view) override;
    void didBeginEditing(ui::TextField &view) override;
    bool shouldChangeText(ui::TextField &view, int, int, const QString &replacement) override;
    void didPressReturn(ui::TextField &view) override;
    void willBeginDragging(ui::ScrollView &scrollView) override { scrollView.endEditing(); }

    AddressListItem written() const;
    QString firstOmission() const; // Null if the form can be sent.
    void didSave(const VLModel &reply);

    const Purpose purpose_;
    const QString orderId_;
    AddressListItem item_;
    Editor editor_;
    std::array<Ref<ui::TextField>, Fields> fields_;

    Sending saving_ { this };
};
