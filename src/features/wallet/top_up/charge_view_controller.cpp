/*
 * Takes a phone number and a face value, shows the price and leads on to the confirmation page.
 * Until the face values have arrived, neither the return key nor the next-step button asks
 * anything. Two questions run side by side, each with a service of its own: priceQuestion_ only
 * refreshes the price line, stepQuestion_ ends in confirm(). Both pass their price replies through
 * acceptPrice(), which records in outOfStock_ the wish that can't be met, and the button checks
 * that record before it asks again.
 */
#include "features/wallet/top_up/charge_view_controller.h"

#include "base/user_defaults.h"
#include "core/session/user_info.h"
#include "core/support/money.h"
#include "features/wallet/top_up/charge_intro_controller.h"
#include "features/wallet/top_up/confirm_charge_controller.h"
#include "kit/controls/rounded_button.h"
#include "kit/overlays/toast.h"
#include "kit/tab_bar_flag.h"
#include "kit/view_parts.h"
#include "shell/login_presenter.h"
#include "ui/screens/people_picker.h"

static constexpr auto LastNumberKey = "LastRechargeCellNum";
static constexpr auto LastCustomerKey = "LastRechargeCustomer";
static constexpr auto OutOfStockWarning = "此面值暂时缺货，请选择其他面值";
static constexpr int FaceValueColumns = 3;
static constexpr double FaceValueRowHeight = 55;

static void warn(const QString &text)
{
    VLToast::showToast(text, 3);
}

// Who is logged in gets nobody else's. A guest may well be the one who topped it up.
static QString lastNumber()
{
    const VLUserInfo &session = VLUserInfo::sharedUserInfo();
    const bool isAnothers = session.isUserLogin() && session.custId != UserDefaults::value(LastCustomerKey).text();
    return isAnothers ? QString() : UserDefaults::value(LastNumberKey).text();
}

ChargeViewController::ChargeViewController(const QString &lastCellNum)
    : priceLabel_(make<ui::Label>(QRectF(70, 0, 200, 20), "", 14, Palette::red))
{
    setHidesTabBarWhenViewWillAppear(*this);
    cellNumField_->setText(lastCellNum.isEmpty() ? lastNumber() : lastCellNum);

    const auto title = make<ui::Button>(QRectF(0, 0, 87, 44));
    title->setImage("sshoujic");
    title->on(ui::Tapped, { this, [this] { push(make<ChargeIntroController>()); } });
    navigationItem().setTitleView(title);
}

void ChargeViewController::viewDidLoad()
{
    view().setBackground(Palette::page);
    fillWith(view(), mainScrollView_);
    mainScrollView_->setAlwaysBounces(Qt::Vertical);
    mainScrollView_->setDelegate(this);

    addNumberPanel();
    mainScrollView_->add(faceValueArea_);
    addLabel(mainScrollView_->add(priceLine_), { 15, 0, 52, 20 }, "售价：", 14, Palette::dark);
    priceLine_->add(priceLabel_);
    addNextStep();

    view().add(dismissButton_).setHidden(true);
    dismissButton_->on(ui::Tapped, { this, [this] { view().endEditing(); } });

    loader_.setUp(*faceValueArea_, { .failure = FailureCover::line(), .toast = LoaderOptions::Toast::Always });
    loader_.load();
}

void ChargeViewController::addNumberPanel()
{
    ui::View &panel = mainScrollView_->add(make<ui::View>(QRectF(0, 0, view().width(), 50)));
    panel.setBackground(Palette::white);
    UIFactory::addLine(panel, UIFactory::AtBottom);
    addLabel(panel, { 20, 13, 85, 20 }, "手机号码：", 14, Palette::mid);

    panel.add(cellNumField_).setFont(14);
    cellNumField_->setTextColor(Palette::ink);
    cellNumField_->setKeys(ui::TextField::Keys::Digits);
    cellNumField_->setReturnKey(ui::TextField::ReturnKey::Done);
    cellNumField_->setDelegate(this);

    ui::Button &addressBook = panel.add(make<ui::Button>(QRectF(panel.width() - 50, 9, 32, 32)));
    addressBook.setBackgroundImage("shoujichong");
    addressBook.on(ui::Tapped, { this, &ChargeViewController::addressButtonPressed });
}

void ChargeViewController::addNextStep()
{
    const double bottom = UIFactory::screenHeight();
    addLabel(*mainScrollView_, { 20, bottom - 120, view().width() - 40, 20 }, "(自动充值，1-10分钟到帐)", 12,
        Palette::mid, Qt::AlignHCenter);
    const RoundedLook look { .ground = Palette::red, .pressed = Palette::wine, .fontSize = 16 };
    mainScrollView_->add(roundedButton({ 15, bottom - 90, view().width() - 30, 34 }, "下一步", look))
        .on(ui::Tapped, { this, &ChargeViewController::todoTaskButtonPressed });
}

// The number

void ChargeViewController::addressButtonPressed()
{
    present(make<ui::PeoplePicker>(Action<const device::ContactProperty &>(this, &ChargeViewController::didPick)));
}

void ChargeViewController::didPick(const device::ContactProperty &property)
{
    if (property.isText())
        cellNumField_->setText(processNumber(property.value));
    else
        warn("手机号输入不正确");
}

QString ChargeViewController::processNumber(QString number)
{
    // The prefix has to go first: once the filter below has taken the "+", the 86 could no longer
    // be told from the number. "+86 123-456" becomes "123456", but "86123456" keeps its 86.
    if (number.startsWith("+86"))
        number.remove(0, 3);
    return number.removeIf([](QChar character) { return QStringView(u" -+()*#").contains(character); });
}

void ChargeViewController::didPressReturn(ui::TextField &)
{
    view().endEditing();
    // Without the list of face values there is nothing to price. The reply asked for here only
    // changes the price line; it never leads on.
    if (faceValues_.isEmpty())
        return;
    const auto show = [this](const VLChargePhoneLocation &, const VLChargePriceRange &price) { showPrice(price); };
    askLocationAndPrice(priceQuestion_, wish(), { this, show });
}

// The face value

void ChargeViewController::getPriceList()
{
    priceListService_.getChargePriceList(loader_.expect(this, &ChargeViewController::priceListDidLoad));
}

void ChargeViewController::priceListDidLoad(const VLChargeList &list)
{
    faceValues_ = list.charge_amount_list;
    const double columnWidth = faceValueArea_->width() / FaceValueColumns;
    for (int index = 0; index < faceValues_.size(); ++index) {
        // Column and row come from index % 3 and index / 3. With an area 320 wide, index 4 is in
        // column 1 and row 1: x = 8 + 106.67 = 114.67, y = 19.5 + 55 = 74.5, and the button is
        // 90.67 wide.
        const QRectF frame(8 + columnWidth * (index % FaceValueColumns),
            19.5 + FaceValueRowHeight * (index / FaceValueColumns), columnWidth - 16, 35);
        ui::Button &button
            = faceValueArea_->add(buttonArray_.emplaceBack(make<ui::Button>(frame, faceValues_[index] + "元", 14)));
        button.setBackground(Palette::white);
        button.setTitleColor(Palette::dark);
        button.on(ui::Tapped, { this, [this, index] { priceButtonPressed(index); } });
        // The area only grows. Six values end at 109.5 and fit into its 120; a seventh ends at
        // 164.5 and makes it 174.5, and the price line below follows.
        faceValueArea_->setHeight(std::max(faceValueArea_->height(), frame.bottom() + 10));
        // Compared as numbers, so "50" matches "50.00". Without a match selectedButton_ stays -1,
        // no button is marked and wish() has an empty face value.
        if (realOf(faceValues_[index]) == realOf(list.default_charge_amount))
            selectedButton_ = index;
    }
    priceLine_->setY(faceValueArea_->frame().bottom() + 7);
    showSelection();
    priceLabel_->setText(moneyText(list.sale_price_range, Yuan::Spaced));
}

void ChargeViewController::priceButtonPressed(int index)
{
    if (std::exchange(selectedButton_, index) == index)
        return;
    showSelection();
    const auto didLoad = [this, asked = wish()](const VLChargePriceRange &price) {
        if (acceptPrice(asked, price))
            showPrice(price);
    };
    // This question goes without a location, so the stored wish is emptied. Otherwise a return key
    // pressed with the same number and face value would take it for the question already under way
    // and never ask for that number's price.
    priceQuestion_.wish = {};
    priceQuestion_.service.cancelService();
    priceQuestion_.service.getPriceRangeBySupplierID({}, {}, wish().faceValue, { this, didLoad });
}

void ChargeViewController::showSelection()
{
    for (int index = 0; index < buttonArray_.size(); ++index)
        buttonArray_[index]->setBorder(2, index == selectedButton_ ? Palette::red : Palette::soft);
}

// The price

void ChargeViewController::showPrice(const VLChargePriceRange &price)
{
    // A single price is preferred to a range; with neither the line goes blank.
    const QString amount = price.sale_price.isEmpty() ? price.sale_price_range : price.sale_price;
    priceLabel_->setText(amount.isEmpty() ? amount : moneyText(amount, Yuan::Spaced));
}

// Replaces the question under way, unless it is about the same. `done` hears only of a wish that can be met.
void ChargeViewController::askLocationAndPrice(Question &question, const Wish &wish, Quoted done)
{
    VLChargeService &service = question.service;
    // The new wish is stored in either case. The same wish is asked again once the service is
    // idle, so a failed question can be repeated.
    if (std::exchange(question.wish, wish) == wish && service.isBusy())
        return;
    const auto locationDidLoad = [this, &service, wish, done](const VLChargePhoneLocation &location) {
        if (location.hasError)
            return VLToast::showToast(location.getErrorMsg());
        const auto priceDidLoad = [this, wish, location, done](const VLChargePriceRange &price) {
            if (acceptPrice(wish, price))
                done(location, price);
        };
        // The same service carries both steps, so one cancelService() ends the chain wherever it
        // stands.
        service.getPriceRangeBySupplierID(
            location.supplier_id, location.location_area_id, wish.faceValue, { this, priceDidLoad });
    };
    service.cancelService();
    service.getPhoneLocationByNum(wish.number, { this, locationDidLoad });
}

// Tells the customer, if the reply names no price.
bool ChargeViewController::acceptPrice(const Wish &wish, const VLChargePriceRange &price)
{
    if (price.hasError) {
        VLToast::showToast(price.getErrorMsg());
        return false;
    }
    // Each reply without an error replaces the record, so a wish that is in stock clears it. After
    // an error the earlier record stands.
    outOfStock_ = integerOf(price.is_outofstock) != 0 ? std::optional(wish) : std::nullopt;
    if (outOfStock_)
        warn(OutOfStockWarning);
    return !outOfStock_;
}

// The next step

void ChargeViewController::todoTaskButtonPressed()
{
    if (faceValues_.isEmpty())
        return;
    // After the login this method starts over, with the number and face value as they are then.
    if (!VLUIUtils::isLogin())
        return VLUIUtils::showloginViewControllerSuccess({ this, &ChargeViewController::todoTaskButtonPressed });

    const Wish tapped = wish();
    // Comes before the checks below, which may return: once the customer has tapped with another
    // number or face value, a reply to the earlier wish must not open the confirmation page.
    if (tapped != stepQuestion_.wish)
        stepQuestion_.service.cancelService();
    if (tapped.number.isEmpty())
        return warn("请输入手机号码");
    // An empty record equals no wish, so this holds only for the very number and face value last
    // found out of stock.
    if (tapped == outOfStock_)
        return warn(OutOfStockWarning);
    const auto goOn = [this, tapped](const VLChargePhoneLocation &location, const VLChargePriceRange &price) {
        confirm(tapped, location, price);
    };
    askLocationAndPrice(stepQuestion_, tapped, { this, goOn });
}

void ChargeViewController::confirm(
    const Wish &wish, const VLChargePhoneLocation &location, const VLChargePriceRange &price)
{
    if (Money::fromYuan(price.sale_price) <= Money())
        return warn(OutOfStockWarning);
    if (!navigationController() || navigationController()->top() != this)
        return; // The customer has gone elsewhere meanwhile.

    const ChargeOrderForm order {
        .supplierId = location.supplier_id,
        .areaId = location.location_area_id,
        .chargeAmount = wish.faceValue,
        .phoneNumber = wish.number,
        .salePrice = price.sale_price,
        .productId = price.product_id,
    };
    push(make<ConfirmChargeController>(order, location.location_area_name + location.supplier_name));
    // The two are written as a pair: lastNumber() offers the number to a logged-in customer only
    // if the stored id is theirs.
    UserDefaults::set(LastNumberKey, wish.number);
    UserDefaults::set(LastCustomerKey, VLUserInfo::sharedUserInfo().custId);
}
