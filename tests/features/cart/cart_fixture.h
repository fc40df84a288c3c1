/*
 * Lets a test handle the cart by touch and read back what became of it. Products are found by
 * their name on the screen: rowOf() gives the corner of a row, and the offsets of its buttons are
 * added to that point for a tap. The helpers sit on a template over the phone, so the same steps
 * serve tests with different ways to start.
 */
#pragma once

#include "core/support/file_manager.h"
#include "features/cart/cart_cell.h"
#include "features/checkout/h5_settlement_view_controller.h"
#include "sampleshop/catalogue/catalogue.h"
#include "sampleshop/state/account/customer.h"
#include "support/shop_test.h"

// The base depends on Phone, so its members are found only through this-> or Phone::.
template <class Phone>
class CartStory : public Phone {
protected:
    static constexpr sampleshop::Id Plain = 1043, Book = 1401, OfMerchant = 1601, OfPartner = 1509, PreSale = 1218,
                                    SoldOut = 1217;
    static constexpr sampleshop::Id WithGift = 104201, WithTradeUp = 1302, WithFixedGifts = 1502, Digital = 1209,
                                    AtMostTwo = 1214;
    static constexpr sampleshop::Id Cup = 1907, Umbrella = 1908;

    // Places in a product's row.
    static constexpr QPointF TickBox { 24, 45 }, Count { 295, 45 }, Minus { 217, 45 }, Plus { 286, 45 },
        Bin { 230, 45 }, Heart { 280, 45 };

    static QString nameOf(sampleshop::Id item) { return sampleshop::catalogue().item(item).product->name; }

    static QString selectionPath() { return VLFileManager::getPathForFileName("VLCartSelectStatus.plist"); }

    void openCart(const QList<sampleshop::CartLine> &lines)
    {
        this->shop.fillCart("new", lines);
        this->logIn("new");
        comeBack();
    }
    static void comeBack()
    {
        // Leaves the cart first, so that it appears anew even if it was showing.
        Phone::selectTab(Tab::Category);
        Phone::selectTab(Tab::Cart);
        Phone::waitForReplies();
    }
    // Reads the shop and not the screen, for example "1043x2 1401x1", in the shop's order.
    std::string shopsCart() const
    {
        QStringList lines;
        for (const sampleshop::CartLine &line : this->shop.cart("new"))
            lines.append(QString("%1x%2").arg(line.item).arg(line.count));
        return lines.join(' ').toStdString();
    }

    // Climbs from the label with the name to the cell around it. The point goes stale when rows
    // move, and a product that doesn't show throws.
    static QPointF rowOf(sampleshop::Id item)
    {
        const ui::View *view = ui::Customer::viewReading(nameOf(item));
        while (view && !dynamic_cast<const VLCartCell *>(view))
            view = view->superview();
        if (!view)
            throw std::runtime_error("No row for " + std::to_string(item));
        return view->convert(QPointF());
    }
    static void swipe(QPointF row)
    {
        ui::Customer::drag(row + QPointF(260, 20), row + QPointF(80, 20));
        Phone::skipAnimations();
    }
    // A box of a heading, a bar or a panel lies at the left edge, beside its text.
    static void tickBeside(const QString &text, double x = TickBox.x())
    {
        // A failed ASSERT leaves only this function, so the tap is skipped and the caller goes on.
        ASSERT_TRUE(Phone::comesToRead(text));
        Phone::tapAt({ x, ui::Customer::middleOf(*ui::Customer::viewReading(text)).y() });
    }
    static void typeCount(sampleshop::Id item, const QString &typed)
    {
        Phone::tapAt(rowOf(item) + Count);
        // Two backspaces remove two digits at most.
        Phone::type("\b\b" + typed);
        Phone::savePicture("cart-quantity");
        tickBeside("修改购买数量", 300);
    }
    static void enterCount(sampleshop::Id item, const QString &typed)
    {
        typeCount(item, typed);
        Phone::waitForReplies();
    }
    static bool isAtCheckout() { return dynamic_cast<H5SettlementViewController *>(VLUIUtils::topScreen()); }
};

using CartTest = CartStory<ShopTest>;
using UnlaunchedCartTest = CartStory<UnlaunchedShopTest>;
using ShortCartTest = CartStory<ShortShopTest>;
