/*
 * Shows a coupon above its products and exchanges it for yuanbao. The loader asks for pages
 * through `getProducts`, and each reply reaches `listDataDidLoad`, which updates the products,
 * cost, card and grid together. A tap on the card's button leads to `exchangeButtonPressed`, which
 * wants a logged-in customer and a confirmation before `exchange` sends the request.
 */
#include "features/club/offers/gift_item_view_controller.h"

#include "features/club/club_parts.h"
#include "features/club/offers/cate_view.h"
#include "features/club/sign_on.h"
#include "kit/dialogs/alert_view.h"
#include "kit/overlays/empty_view.h"
#include "kit/overlays/toast.h"
#include "kit/view_parts.h"
#include "shell/login_presenter.h"

#include <cmath>

// The coupon's value, issuer and last day, and the button that exchanges it.
class OfferCard : public ui::View {
public:
    explicit OfferCard(const Action<> &exchange)
        : View({ 0, 0, Club::Width, 45 })
    {
        setBackground(Palette::white);
        faceValue_.setBackground({ 255, 124, 50 });
        ui::Button &button = add(make<ui::Button>(QRectF(233, 7.5, 80, 30)));
        button.setBackgroundImage("exchangeNow");
        button.on(ui::Tapped, { this, [exchange] { exchange(); } });
        UIFactory::addLine(*this, UIFactory::AtBottom);
    }

    void show(const VLYuanbaoProductList &offer)
    {
        ui::StyledText value;
        value.append(Club::wholeYuan(offer.coupon_money), 26, Palette::white);
        value.append("￥", 12, Palette::white);
        faceValue_.setText(value);

        // The line shrinks a little, to leave the button its room.
        const QString type = offer.coupon_type_msg.isEmpty() ? QString() : " " + offer.coupon_type_msg;
        // The size is 14 times the room over the width at size 14, rounded down and kept from 11
        // to 14. In the label's 144, a text of 161 gives 14 * 144 / 162 = 12.4, so 12; one of 100
        // gives 19.9 and stays at 14; one of 300 gives 6.7 and stays at 11. The added 1 also
        // prevents a division by zero for an empty text.
        const double fullWidth = graphics::textSize(offer.shop_name + type, 14).width();
        const double fontSize = std::clamp(std::floor(14 * shopAndType_.width() / (fullWidth + 1)), 11.0, 14.0);
        ui::StyledText line;
        line.append(offer.shop_name, fontSize, Palette::ink);
        line.append(type, fontSize, Palette::red);
        shopAndType_.setText(line);

        // The time after the space is dropped and dashes become points. A reply without a date
        // leaves the label as it was.
        if (!offer.end_date.isEmpty())
            expiry_.setText(offer.end_date.section(' ', 0, 0).replace('-', '.') + "到期");
    }

private:
    ui::Label &faceValue_ = addLabel(*this, { 15, 7.5, 60, 30 }, {}, 12, Palette::white, Qt::AlignHCenter);
    ui::Label &shopAndType_ = addLabel(*this, { 85, 5, 144, 20 }, {}, 14);
    ui::Label &expiry_ = addLabel(*this, { 85, 25, 144, 15 }, {}, 12, Palette::mid);
};

GiftItemViewController::GiftItemViewController(const QString &applyId)
    : aid_(applyId)
    , signOn_(make<SignOn>(SignOn::Listeners { .didFail = { this, SignOn::announceFailure } }))
    , card_(make<OfferCard>(Action<>(this, &GiftItemViewController::exchangeButtonPressed)))
{
    setTitle("礼券商品");
}

GiftItemViewController::~GiftItemViewController() = default;

void GiftItemViewController::viewDidLoad()
{
    view().setBackground(Palette::page);
    fillWith(view(), grid_);
    grid_->setDataSource(this);
    // The product is looked up at the time of the tap, so those of later pages are found too.
    const auto open
        = [this](VLGridViewIndex index) { Club::openProduct(elementAt(products_, index.position)->product_id); };
    grid_->onSelect({ this, open });
    // Hidden until `listDataDidLoad` has a coupon to show.
    view().add(card_).setHidden(true);

    // The loader and the sending get their options before `load` starts the first request, so its
    // outcome already meets them.
    loader_.setUp({ .toast = LoaderOptions::Toast::Always });
    loader_.loadMoreAtEndOf(grid_->table());
    sending_.setUp({ .waiting = Waiting::mask(), .doubt = "礼券可能已经兑换，请先查看“购物礼券”。" });
    loader_.load();
    signOn_->getStateIfLoggedIn();
}

void GiftItemViewController::getProducts(int page)
{
    listService_.getYBProductListByApplyID(aid_, page, loader_.expect(this, &GiftItemViewController::listDataDidLoad));
}

void GiftItemViewController::listDataDidLoad(const VLYuanbaoProductList &reply)
{
    products_ = loader_.isFirstPage() ? reply.productList : products_ + reply.productList;
    // Set before `hasCard` reads it, and kept for the question that `exchangeButtonPressed` asks.
    cost_ = reply.consume_yb;
    // Without products, a name or a cost there is nothing to offer, so the card hides and the grid
    // takes its room: it starts at 45 with the card and at 0 without.
    const bool hasCard = !products_.isEmpty() && !reply.coupon_name.isEmpty() && !cost_.isEmpty();
    card_->setHidden(!hasCard);
    card_->show(reply);
    grid_->setFrame(view().bounds().adjusted(0, hasCard ? card_->height() : 0, 0, 0));

    // With no products at all the count is 0, whatever `page_count` says.
    loader_.setPageCount(products_.isEmpty() ? 0 : integerOf(reply.page_count));
    grid_->table().setFooterView(loader_.moreFooter());
    grid_->reloadData();
    if (products_.isEmpty())
        VLEmptyView::showFromView(view(), "giftcard", "暂无礼券商品");
}

Ref<ui::View> GiftItemViewController::viewForItemInGridView(VLGridView &)
{
    return make<CateView::Tile>();
}

void GiftItemViewController::setDataForItemView(VLGridView &, ui::View &item, VLGridViewIndex index)
{
    // The cast relies on `viewForItemInGridView` making tiles and nothing else.
    static_cast<CateView::Tile &>(item).setPro(*elementAt(products_, index.position));
}

void GiftItemViewController::exchangeButtonPressed()
{
    // A successful login calls the sign-on's `getState`, not the exchange, so the customer has to
    // tap the button again.
    if (!VLUIUtils::isLogin())
        return VLUIUtils::showloginViewControllerSuccess({ signOn_.get(), &SignOn::getState });
    VLAlertView::callAlert({}, QString("确定用%1元宝兑换该礼券？").arg(cost_),
        { "兑换", { this, &GiftItemViewController::exchange } }, { { "取消" } });
}

// The mask keeps the customer here until the outcome is known.
void GiftItemViewController::exchange()
{
    // The toast uses nothing of this screen, so the action can do without an owner.
    const auto didExchange = [](const VLYBExchangeResult &) { VLToast::showToast("兑换成功，请在结算中使用", 3); };
    sending_.send(Things("exchange", { aid_ }), Action<const VLYBExchangeResult &>::unowned(didExchange),
        &VLYuanbaoService::exchangeForApplyID, aid_);
}
