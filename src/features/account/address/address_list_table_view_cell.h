#pragma once

#include "features/account/address/address_list_item.h"
#include "kit/palette.h"
#include "ui/controls/button.h"
#include "ui/tables/table_cell.h"
#include "ui/views/image_view.h"
#include "ui/views/label.h"

// An address to choose, in a side panel. Its arrow opens the editor.
class AddressListTableViewCell : public ui::TableCell {
public:
    static double heightFor(const AddressListItem &item);

    AddressListTableViewCell();
    void setItem(const AddressListItem &item, bool isChosen, Action<> edit);
    void willTransitionToState(EditState state) override;
    bool cancelDelete() const { return cancelDelete_; } // The control has been turned, and a tap would turn it back.

private:
    Action<> edit_;
    bool cancelDelete_ = false;
    const Ref<ui::ImageView> check_ = make<ui::ImageView>();
    const Ref<ui::Label> topLabel_ = make<ui::Label>(QRectF(), "", 14, Palette::ink);
    const Ref<ui::Label> lowLabel_ = make<ui::Label>(QRectF(), "", 14, Palette::mid);
    const Ref<ui::Button> btnEdit_ = make<ui::Button>();
};
