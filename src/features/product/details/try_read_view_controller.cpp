/*
 * Shows a trial reading of a book as a web page, with a bar below it for buying the paper book or
 * the e-book. The constructor works out from the product what can be offered, and viewDidLoad
 * builds the bar from that. Without an offer the page takes the whole view; without a usable
 * address a message takes the place of the page. Purchases and the cart are left to the actions
 * passed in.
 */
#include "features/product/details/try_read_view_controller.h"

#include "core/support/links.h"
#include "features/product/buying/buying_parts.h"
#include "features/product/rows/row_plan.h"
#include "features/reviews/buy_bar.h"
#include "kit/overlays/empty_view.h"
#include "kit/tab_bar_flag.h"
#include "kit/view_parts.h"
#include "kit/web/web_view.h"
#include "ui/controls/button.h"

// Starts from either edition of the book. An empty result means that there is no bar at all,
// whereas Paper::None means a bar without the paper button.
std::optional<TryReadViewController::Offer> TryReadViewController::offerFor(
    const ProductV2 &product, bool isLackMainProduct)
{
    const Value ebook = productDetail(product, "ebook_info");
    const bool isFree = ebook["sale_price"].real() == 0;
    const auto paperIf = [](bool isInStock) { return isInStock ? Offer::Paper::OnSale : Offer::Paper::SoldOut; };
    if (!isEBook(product)) {
        // For a paper book, an e-book that is not flagged for purchase here rules out the whole
        // bar, paper button included.
        if (!ebook["is_client_buy"].flag())
            return {};
        // The caller knows the stock of the paper book being viewed; for an e-book, below, it is
        // read from the details of its paper edition.
        return Offer { paperIf(!isLackMainProduct), isFree };
    }

    const Value paper = productDetail(product, "paper_book_info");
    // No product id means that this e-book has no paper edition to sell.
    if (paper["product_id"].text().isEmpty())
        return Offer { Offer::Paper::None, isFree };
    return Offer { paperIf(paper["stock_info"]["stock_status"].integer() != 0), isFree };
}

TryReadViewController::TryReadViewController(const ProductV2 &product, bool isLackMainProduct, const Actions &actions)
    : urlString_(productDetail(product, "ebook_info")["read_ebook_at_h5_url"].text())
    , bookName_(product.productInfoNew->product_name)
    , offer_(offerFor(product, isLackMainProduct))
    , actions_(actions)
{
    setHidesTabBarWhenViewWillAppear(*this);
}

void TryReadViewController::viewDidLoad()
{
    setTitle(bookName_);
    // Must come first: the message and the page below are both sized or placed by this content, so
    // the bar stays usable even when there is nothing to read.
    ui::View &content = offer_ ? addContentAbove(makeBar(*offer_), *this) : view();
    if (!VLFunction::isWebAddress(urlString_))
        return VLEmptyView::showFromView(content, {}, "本书暂时无法试读");

    VLWebView &webView = content.add(make<VLWebView>(content.bounds()));
    webView.setResizing(ui::FlexibleHeight);
    webView.showWebforURL(urlString_);
}

// Takes its width from view().
Ref<ui::View> TryReadViewController::makeBar(const Offer &offer)
{
    const auto bar = make<ui::View>(QRectF(0, 0, view().width(), 50));
    bar->setBackground(Palette::page);
    UIFactory::addLine(*bar, 0);

    // The place of the e-book button when it stands alone, from 10 to 260, just left of the cart
    // at 265.
    QRectF ebookFrame(10, 5, 250, 40);
    if (offer.paper != Offer::Paper::None) {
        auto &paper = bar->add(makeBuyButton({ 10, 5, 120, 40 }, "购买纸书", Palette::orange, actions_.buyPaperBook));
        paper.setFont(15);
        // A sold-out paper book keeps its button, but disabled, so the layout is the same as when
        // it is on sale.
        paper.setEnabled(offer.paper == Offer::Paper::OnSale);
        // Moving the left edge keeps the right one: the paper button ends at 130, so the e-book
        // button runs from 140 to 260 and shrinks from 250 to 120, as wide as its neighbour.
        ebookFrame.setLeft(paper.frame().right() + 10);
    }
    const QString ebookTitle = offer.isEBookFree ? "免费获取电子书" : "购买电子书";
    bar->add(makeBuyButton(ebookFrame, ebookTitle, Palette::red, actions_.buyEBook)).setFont(15);

    ui::Button &cart = bar->add(make<ui::Button>(QRectF(265, 0, 50, 50)));
    cart.setImage("icon04");
    cart.on(ui::Tapped, { this, [this] { actions_.jumpToCart(); } });
    return bar;
}
