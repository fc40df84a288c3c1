#pragma once

#include "device/contacts.h"
#include "services/wallet/charge_service.h"
#include "shell/loading/loader.h"
#include "ui/controls/button.h"
#include "ui/entry/text_field.h"
#include "ui/scrolling/scroll_view.h"
#include "ui/views/label.h"

// The first step of a top-up: the number and the face value. Whether a number is one is for the server to say.
class ChargeViewController : public ui::ViewController, public ui::TextDelegate, public ui::ScrollDelegate {
public:
    explicit ChargeViewController(const QString &lastCellNum = {}); // Without one, the number of the last top-up.

    static QString processNumber(QString number); // From the address book: without country code and punctuation.

private:
    // What a request is about. It travels with the request: the customer may choose otherwise meanwhile.
    struct Wish {
        QString number;
        QString faceValue;

        bool operator==(const Wish &) const = default;
    };
    struct Question {
        VLChargeService service;
        Wish wish = {}; // The last one.
    };
    using Quoted = Action<const VLChargePhoneLocation &, const VLChargePriceRange &>;

    void viewDidLoad() override;
    void didBeginEditing(ui::TextField &) override { dismissButton_->setHidden(false); }
    void didEndEditing(ui::TextField &) override { dismissButton_->setHidden(true); }
    void didPressReturn(ui::TextField &) override;
    void willBeginDragging(ui::ScrollView &) override { view().endEditing(); }

    void addNumberPanel();
    void addNextStep();
    void addressButtonPressed();
    void didPick(const device::ContactProperty &property);

    void getPriceList();
    void priceListDidLoad(const VLChargeList &list);
    void priceButtonPressed(int index);
    void showSelection();
    void showPrice(const VLChargePriceRange &price);

    Wish wish() const { return { cellNumField_->text(), faceValues_.value(selectedButton_) }; }
    void askLocationAndPrice(Question &question, const Wish &wish, Quoted done);
    bool acceptPrice(const Wish &wish, const VLChargePriceRange &price);
    void todoTaskButtonPressed();
    void confirm(const Wish &wish, const VLChargePhoneLocation &location, const VLChargePriceRange &price);

    QStringList faceValues_;
    int selectedButton_ = -1;
    std::optional<Wish> outOfStock_; // What the last price reply was about, if it said so.

    VLChargeService priceListService_;
    Question priceQuestion_; // Its replies only ever change the price line,
    Question stepQuestion_; // and only these lead on.
    Loader loader_ { this, &ChargeViewController::getPriceList };

    const Ref<ui::ScrollView> mainScrollView_ = make<ui::ScrollView>();
    const Ref<ui::TextField> cellNumField_ = make<ui::TextField>(QRectF(105, 13, 165, 20));
    const Ref<ui::View> faceValueArea_ = make<ui::View>(QRectF(0, 50, 320, 120));
    QList<Ref<ui::Button>> buttonArray_;
    const Ref<ui::View> priceLine_ = make<ui::View>(QRectF(0, 177, 320, 20));
    const Ref<ui::Label> priceLabel_;
    const Ref<ui::Control> dismissButton_ = make<ui::Control>(QRectF(0, 0, 320, 270));
};
