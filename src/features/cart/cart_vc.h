#pragma once

#include "features/cart/cart_quantities.h"
#include "features/cart/cart_table_delegate.h"
#include "features/cart/cart_ticks.h"
#include "services/trade/cart_service.h"
#include "shell/loading/loader.h"
#include "shell/loading/sending.h"
#include "ui/controls/button.h"
#include "ui/screens/view_controller.h"

class CartCheckout;
class CartTable;
class CartToolsView;

// The cart tab. It shows the server's cart with the customer's ticks, and sends the customer's changes
// (cart_edits.cpp).
class VLCartVC : public ui::ViewController, public CartTableDelegate {
public:
    VLCartVC();
    ~VLCartVC() override;

private:
    void viewDidLoad() override;
    void viewWillAppear() override { refreshData(); }
    void viewDidAppear() override;
    void viewWillDisappear() override;

    // Loading.
    bool followCustomer(); // True if it is another one now.
    void refreshData();
    void update(); // Behind a cover.
    void listAgain(const Waiting &waiting = Waiting::none()); // That is for a cart that shows.
    void listAgainIfShowing();
    void cartDidChange(const Value &addedIds);
    void doubtList();
    void syncCart();
    void keepCartsApart();
    void requestList();
    void listCartDataDidLoad(const VLCartInfo &reply);
    void listDidFail();

    // Showing.
    bool isEditing() const { return ticks_.isForEditing(); }
    bool hasItems() const { return integerOf(cartInfo_->total_product_count) != 0; }
    void redraw();
    void reSetToolsView();
    void resetSyncCartView();
    void showEmptyView();

    // Ticks.
    void updateSelectStatus();
    void changeTicks(const std::function<void()> &change);
    void selectProduct(const CommonProduct &product) override;
    void selectProductsByShop(const VLShopInfo &shop) override;

    // Ways on.
    void checkOut();
    void showProduct(const CommonProduct &product) override;
    void showPromoProductList(const QString &promotionId) override;
    void showGiftProductList(const CommonProduct &product) override;

    // Edits.
    void editButtonPressed();
    void cellSwipedEdit(const QString &productId, bool isOpen) override;
    void showEditCountView(const CommonProduct &product) override;
    void saveProductCount(const QString &productId, const QString &count);
    void leaveEditMode();
    void updateCartProdcutCount(const QString &typedId = {});
    void sendChanges();
    void updateDidEnd();
    void updateDidFail();
    void deleteProduct(const QString &productId) override;
    void addWishProduct(const QString &productId) override;
    void askToDelete(const QString &question, const QStringList &ids);
    void askToAddWish(const QString &question, const QStringList &ids);
    void reallyAddWish(const QStringList &ids);
    using Removal = void (VLCartService::*)(const QStringList &ids, Action<const VLModel &> done);
    void remove(Removal request, const QStringList &ids, const QString &successMessage);
    void didRemove(const QString &successMessage);
    void didNotRemove();

    QString customer_; // Whose cart is shown or asked for. Somebody else may have logged in since.
    Shared<VLCartInfo> cartInfo_; // The last good reply, with the customer's quantities.
    CartQuantities quantities_;
    struct {
        QString customer; // The one whose login has lapsed, or who takes his guest's cart along.
        CartQuantities::UnsentById quantities;
    } unsent_; // Until his next list.
    CartTicks ticks_;
    CartSelectionFile selectionFile_;

    VLCartService listService_;
    Loader loader_ { this, &VLCartVC::requestList };
    Sending removing_ { this };
    Sending updating_ { this }; // Quantities.
    bool mergesGuestCart_ = false; // From a guest's wish to log in until a list has come that took his cart in.
    bool isRequesting_ = false; // A list is under way that appearing must not replace.
    QStringList idsToWish_; // By a guest, from his wish to log in until the merged cart has come.

    Ref<CartCheckout> checkout_;
    Ref<CartTable> table_;
    Ref<CartToolsView> toolsView_;
    Ref<ui::View> syncCartView_;
    Ref<ui::Button> editButton_;
};
