/*
 * Runs a product's page, from loading its data to answering taps on its rows. The product's reply
 * sets up the purchase, the buy bar, the header and the table; the reviews, the ratings of a shop
 * that has an id, and the ads are then fetched one after another. What they bring is gathered in
 * `content_`, and the rows are planned anew from it, with the kind named whose existing cells are
 * out of date. `content_` and `purchase_` must be set before showRows() is called. Taps come back
 * through didSelectRow(), which opens a screen or one of the purchase's panels.
 */
#include "features/product/single_product_view_controller.h"

#include "features/product/delivery/delivery_store.h"
#include "features/product/delivery/fare_view_controller.h"
#include "features/product/delivery/select_express_view.h"
#include "features/product/details/author_list_table_view_controller.h"
#include "features/product/details/author_more_works_view_controller.h"
#include "features/product/details/grid_view_controller.h"
#include "features/product/details/product_text_view_controller.h"
#include "features/product/details/product_web_view_controller.h"
#include "features/product/details/try_read_view_controller.h"
#include "features/product/header/collect_button.h"
#include "features/product/header/more_function_table_view.h"
#include "features/product/header/scroller_image_view.h"
#include "features/product/history/history_product.h"
#include "features/product/leave_for_tab.h"
#include "features/product/product_purchase.h"
#include "features/product/rows/grid_cell.h"
#include "features/product/rows/product_page_table.h"
#include "features/reviews/buy_bar.h"
#include "features/reviews/comments_view_controller.h"
#include "features/reviews/see_big_image_segue.h"
#include "features/reviews/see_big_image_view_controller.h"
#include "features/reviews/share_product.h"
#include "kit/overlays/toast.h"
#include "kit/tab_bar_flag.h"
#include "kit/view_parts.h"
#include "shell/links/router.h"
#include "shell/screens.h"
#include "ui/controls/button.h"
#include "ui/overlays/tip.h"
#include "ui/screens/navigation_controller.h"
#include "ui/views/image_view.h"

static Ref<ui::Button> barButton(const ui::Image &image, Action<ui::Control &> tapped)
{
    const auto button = make<ui::Button>(QRectF(0, 0, 30, 44));
    button->setImage(image);
    button->on(ui::Tapped, std::move(tapped));
    return button;
}

static Ref<ui::Button> tryReadButton(Action<ui::Control &> tapped)
{
    // Lies over the foot of the pictures: 45 up from their lower edge and 30 high, it leaves 15
    // below it.
    const auto button = make<ui::Button>(QRectF(12, VLScrollerImageView::Height - 45, 68, 30), " 试读", 13);
    button->setImage("icon_veloraread");
    button->setTitleColor(Palette::ink);
    button->setBackground(Palette::white);
    button->setRadius(button->height() / 2);
    button->setBorder(0.5, Palette::line);
    button->on(ui::Tapped, std::move(tapped));
    return button;
}

SingleProductViewController::SingleProductViewController(const QString &productId)
    : productId_(productId)
    , tableView_(make<ProductPageTable>(Action<const ProductRow &>(this, &SingleProductViewController::didSelectRow)))
{
    setHidesTabBarWhenViewWillAppear(*this);
}

SingleProductViewController::~SingleProductViewController() = default;

void SingleProductViewController::viewDidLoad()
{
    setTitle("商品详情");
    const auto showMore = [this](ui::Control &button) {
        showMoreFunctions(button, { this, [](Tab tab) { leaveForTab(tab, 0.3); } });
    };
    navigationItem().setRight({ barButton("icon_product_details_more", { this, showMore }),
        barButton("icon_product_details_share", { this, &SingleProductViewController::clickShareButton }) });

    view().setBackground(Palette::page);
    loader_.setUp({ .toast = LoaderOptions::Toast::Never, .didFail = { this, VLToast::showShopsReason } });
    loader_.load();
    // makeHeader() puts this button into the header, so it must exist by the time the product
    // arrives.
    collectButton_ = make<CollectButton>(productId_);
}

void SingleProductViewController::viewWillDisappear()
{
    ui::closeTip();
    const ui::NavigationController *const stack = navigationController();
    // The page also disappears when another screen is pushed over it, but then it is still on the
    // stack and the purchase must go on, as that screen may hold one of its buy bars. Only a page
    // that has left the stack gives the purchase up. Before the product has arrived there is none.
    if (purchase_ && !(stack && stack->screens().contains(Ref<ViewController>(this))))
        purchase_->abandon();
}

void SingleProductViewController::getProductInfo()
{
    productService_.getProductV2(productId_, VLProductService::WholePage,
        loader_.expect(this, &SingleProductViewController::productDataDidLoad));
}

void SingleProductViewController::productDataDidLoad(const ProductV2 &product)
{
    // All that follows reads the product's info without checking it again, so a reply without it
    // must end here.
    if (!product.productInfoNew)
        return loader_.reject(product);
    content_ = ProductPageContent::of(product);
    // Comes before the buy bar and the rows, since both are made with it.
    purchase_ = make<ProductPurchase>(*this, product, Action<RowKind>(this, &SingleProductViewController::showRows),
        Action<>(this, &SingleProductViewController::buyBarDidAppear));
    selectExpressView_
        = make<SelectExpressView>(product, Action<>(this, &SingleProductViewController::deliveryDidChange));
    // Remembers the region that the page is shown for, so that buyBarDidAppear() can tell whether
    // it has changed since.
    regionId_ = DeliveryStore::regionId();

    ui::View &room = addContentAbove(purchase_->makeBuyBar(), *this);
    room.add(tableView_).setFrame(room.bounds());
    tableView_->setResizing(ui::FlexibleSize);
    tableView_->setHeaderView(makeHeader());
    // Shows the page with the product alone. The later replies add to it or make single cells
    // again, so a slow one doesn't hold up the rest.
    showMainView();

    // Starts the chain of further requests: each is sent from the reply to the one before.
    reviewService_.getReviewListByProductId(
        content_.info().product_id, { this, &SingleProductViewController::reviewDataDidLoad });
}

void SingleProductViewController::reviewDataDidLoad(const VLProductReviewsInfo &reviews)
{
    // A failed reply leaves `content_.reviews` empty, but the steps below are taken all the same,
    // or the shop and the ads would never be asked for.
    if (!reviews.hasError) {
        content_.reviews = reviews;
        showRows(RowKind::Judgement);
    }
    // Without a shop id there are no ratings to fetch, and the chain goes straight on to the ads.
    // An id of nothing but spaces counts as none.
    if (const QString shopId = content_.product.shopInfo->shop_id.trimmed(); !shopId.isEmpty())
        productService_.getShopDSR(shopId, { this, &SingleProductViewController::shopDSRDataDidLoad });
    else
        getAdsProducts();

    loadSendTime();
    HistoryProduct::addProductToHistory(content_.product);
}

void SingleProductViewController::shopDSRDataDidLoad(const ShopDSR &ratings)
{
    if (!ratings.hasError) {
        // A reply may lack the ratings and still list services. `shopDSR` then stays empty and
        // planRows() adds no row for it.
        if (ratings.dictOriginalData["dsrdata"])
            content_.shopDSR = ratings;
        for (const Value &service : ratings.dictOriginalData["serviceList"].elements())
            content_.shopServices.append(service["id"].integer());
        // The shop's row has been there since the product arrived, so its cell must be made again
        // to show the services. The ratings' row is new and gets its cell anyway.
        showMainView(RowKind::Shop);
    }
    // Goes on after a failure too, as the ads don't depend on the ratings.
    getAdsProducts();
}

void SingleProductViewController::getAdsProducts()
{
    // Both requests end in the same action, which can't see from the reply which of them was sent.
    // It therefore repeats the isAnyBook() test.
    const VLAdsService::AdsAction done { this, &SingleProductViewController::adsDataDidLoad };
    if (isAnyBook(content_.product))
        adsService_.requestForAdsInSingleProductForBookWithPid(
            productId_, content_.info().category_id, { .pageSize = 4 }, done);
    else
        adsService_.requestForAdsInSingleProductWithPid(productId_, {}, done);
}

// Must choose by the same test as getAdsProducts(): a book's ads become `hotBooks`, those of other
// goods `alsoBought`.
void SingleProductViewController::adsDataDidLoad(const VLADList &ads)
{
    (isAnyBook(content_.product) ? content_.hotBooks : content_.alsoBought) = ads.products;
    // No kind is named, because the row for these products was not on the page before.
    showMainView();
}

Ref<ui::View> SingleProductViewController::makeHeader()
{
    const ProductV2 &product = content_.product;
    VLScrollerImageView::Actions actions { .didTap = { this, &SingleProductViewController::openBigImage } };
    // Goes with planRows(), which gives the row for picture details only to products that aren't
    // books.
    if (!isAnyBook(product))
        actions.enterToDetailPage = { this, [this] { openWebPage(PictureDetailsTitle); } };
    scrollImageView_ = make<VLScrollerImageView>(content_.info().images, actions);

    const auto header = make<ui::View>(scrollImageView_->bounds());
    header->add(scrollImageView_);
    header->add(collectButton_).setPosition({ header->width() - 30, header->height() - 30 });
    if (isEBook(product))
        header->add(make<ui::ImageView>(QRectF(), "MyOrderCellEbookThumbFlag"));
    if (productDetail(product, "ebook_info.read_ebook_at_h5").flag())
        header->add(tryReadButton({ this, &SingleProductViewController::clickTryReadButton }));
    UIFactory::addLine(*header, UIFactory::AtBottom);
    return header;
}

// The log is written after the rows are shown, because has() asks the table what is on the page
// now. Each call logs afresh: a book with a list of its own may be logged when the product, the
// ratings and the ads arrive. Changes to reviews or delivery go through showRows() and aren't
// logged.
void SingleProductViewController::showMainView(std::optional<RowKind> changed)
{
    showRows(changed);
    if (tableView_->has(RowKind::AlsoBuy))
        log(LogEvent::AlsoBoughtShown);
    if (tableView_->has(RowKind::SameKindBooks))
        log(LogEvent::SameKindShown);
}

void SingleProductViewController::showRows(std::optional<RowKind> changed)
{
    tableView_->show(content_, *purchase_, changed);
}

void SingleProductViewController::loadSendTime()
{
    // A delivery time is asked for only if the product shows one, is in stock and an area has been
    // chosen.
    const bool hasStock = integerOf(content_.info().stockInfo->stock_status) != 0;
    if (flagOf(content_.info().is_show_arrive) && hasStock && !DeliveryStore::area().isEmpty())
        selectExpressView_->loadSendTime();
}

void SingleProductViewController::deliveryDidChange()
{
    // Noted first, so that a buy bar that appears later finds the region unchanged and doesn't
    // repeat the work.
    regionId_ = DeliveryStore::regionId();
    showRows(RowKind::Express);
    // The bars on screens opened from this page belong to the same purchase, so they are brought
    // up to date from here too.
    purchase_->rebindBuyBars();
}

// On this page or on one that has been opened from it. The area may have been changed on another product's meanwhile.
void SingleProductViewController::buyBarDidAppear()
{
    if (regionId_ == DeliveryStore::regionId())
        return;
    // Stores the new region and renews the row and the bars; the delivery time for that region has
    // to be asked for separately.
    deliveryDidChange();
    loadSendTime();
}

void SingleProductViewController::didSelectRow(const ProductRow &row)
{
    const ProductV2 &product = content_.product;
    switch (row.kind) {
    case RowKind::Name:
        return openWebPage(PictureDetailsTitle);
    case RowKind::Gifts:
        return purchase_->showGiftPickView(row.promotion, EnterType::AddToCart);
    case RowKind::Promotion:
        return openPromotion(row.promotion);
    case RowKind::Judgement:
        log(LogEvent::Reviews);
        // Reviews that haven't arrived, or have failed, are passed as an empty record, so the
        // screen can be opened at any time.
        return push(make<CommentsViewController>(
            product, content_.reviews.value_or(VLProductReviewsInfo()), purchase_->makeBuyBar()));
    case RowKind::Rank:
        return openRankList();
    case RowKind::ColorAndSize:
        return purchase_->showColorAndSizeView(EnterType::AddToCart);
    case RowKind::Express:
        log(LogEvent::DeliveryArea);
        return purchase_->showPanel(selectExpressView_, SlideEdge::Bottom);
    case RowKind::Fare:
        log(LogEvent::ShippingFee);
        return push(make<FareViewController>(product));
    case RowKind::TextPage:
        return push(make<ProductTextViewController>(row.title, product, purchase_->makeBuyBar()));
    case RowKind::WebPage:
        return openWebPage(row.title);
    case RowKind::AuthorWorks:
        return openAuthorWorks();
    case RowKind::Shop:
        return VLUIUtils::actionForLinkURL("shop://id=" + content_.info().shop_id);
    case RowKind::AlsoBuy:
        return push(make<GridViewController>(GridCell::headingOf(row.kind), productId_, content_.alsoBought));
    case RowKind::SameKindBooks:
        // Logged directly and so without the product's id, which log() would add.
        UserOperateLog::addUserOperate(LogPage::Product, LogEvent::SameKindList);
        return push(make<GridViewController>(GridCell::headingOf(row.kind), productId_, content_.sameKindBooks));
    // The price, a book's title, the shop's promotion, the countdown, the ratings and the hot
    // books do nothing when the row itself is selected.
    default:
        return;
    }
}

void SingleProductViewController::openPromotion(const Shared<PromoModelV2> &promotion)
{
    const qint64 type = integerOf(promotion->promotion_type);
    // These two have gifts to pick from, which is done in a panel over this page. Other kinds open
    // the list of products that take part. Fixed gifts don't come this way, as planRows() gives
    // them a row of another kind.
    if (type == GiftPromotion::GiftOfChoice || type == GiftPromotion::TradeUp)
        return purchase_->showGiftPickView(promotion, EnterType::AddToCart);
    log(LogEvent::Promotion);
    push(screens().promotionProducts(promotion->promotion_id, productId_));
}

void SingleProductViewController::openAuthorWorks()
{
    log(LogEvent::AuthorWorks);
    const QStringList &authors = content_.info().publishInfo->authorList;
    // A single author needs no list to choose from. The list of authors isn't empty here, since
    // planRows() leaves the row out in that case.
    if (authors.size() == 1)
        push(make<AuthorMoreWorksViewController>(authors.first(), productId_));
    else
        push(make<AuthorListTableViewController>(authors, productId_));
}

void SingleProductViewController::openRankList()
{
    UserOperateLog::addUserOperate(LogPage::Product, LogEvent::RankOfProduct);
    const Value rank = productDetail(content_.product, "bang_rank");
    const QString title = QString("Velora%1榜").arg(rank["path_name"].text());
    // The records are empty because none are at hand; the path goes along in their place. It isn't
    // empty, as the row is planned only for a product that has one.
    push(make<GridViewController>(title, productId_, Records<CommonProduct>(), rank["catPath"].text()));
}

void SingleProductViewController::openWebPage(const QString &title)
{
    push(make<ProductWebViewController>(title, content_.product, purchase_->makeBuyBar()));
}

void SingleProductViewController::openBigImage()
{
    log(LogEvent::LargePicture);
    // Taken once and used for both the viewer and the zoom, so that they start from the same
    // picture even if the pages move on.
    const ui::Image picture = scrollImageView_->currentImage();
    const auto viewer = make<SeeBigImageViewController>(
        content_.info().images_big, scrollImageView_->currentPageIndex(), picture, content_.product);
    zoomInto(viewer, *this, *scrollImageView_, picture);
}

void SingleProductViewController::clickTryReadButton()
{
    log(LogEvent::TryRead);
    // Buying from the reading screen runs through this page's purchase, so it needs no purchase of
    // its own.
    const TryReadViewController::Actions actions {
        .buyPaperBook = { purchase_.get(), &ProductPurchase::buyPaperBook },
        .buyEBook = { purchase_.get(), &ProductPurchase::buyEBook },
        .jumpToCart = { this, [] { leaveForCart(); } },
    };
    push(make<TryReadViewController>(content_.product, !isAvailable(content_.product), actions));
}

void SingleProductViewController::clickShareButton()
{
    // The button is in the bar from the start, but the pictures come with the product. A tap
    // before that does nothing.
    if (scrollImageView_)
        shareProduct(content_.info(), scrollImageView_->currentPageIndex());
}

void SingleProductViewController::log(LogEvent event) const
{
    UserOperateLog::addUserOperate(LogPage::Product, event, { productId_ });
}
