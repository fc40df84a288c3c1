/*
 * Shows recommendations in rows of three tiles, with a button at the foot that reveals more. The
 * products are in memory already; shownRows_ decides how many rows the table reports, and
 * showRows() changes it together with the button and the table. A press or a pull past the end
 * starts a short timer that leads to moreDataDidLoad. show() replaces the products through a
 * request of its own.
 */
#include "features/home/recommendations/list_reco_view.h"

#include "cms/recommendations/tile_view.h"
#include "core/logs/user_operate_log.h"
#include "kit/palette.h"
#include "kit/products/price_text.h"
#include "shell/links/router.h"
#include "ui/views/label.h"

namespace {

constexpr int Columns = 3;
constexpr int RowsAtATime = 5;
constexpr double RevealSeconds = 0.6;

class LikeTile : public CMSTileView {
public:
    explicit LikeTile(int column)
        : CMSTileView({ 13.0 + 103 * column, 13, 90, 144 })
    {
        imgView().setSize({ 88, 88 });
        add(nameLabel_).setLines(2);
        add(priceLabel_).setSmallestFont(8);
    }

    void setProduct(const Recommendation &product)
    {
        productId_ = product.productId;
        imgView().setImageURL(product.picture);
        nameLabel_->setText(product.name);
        priceLabel_->setText(priceText(product.price, product.rangePrice));
    }

private:
    void didTap(QPointF) override
    {
        // An id that isn't a positive number opens nothing.
        if (integerOf(productId_) > 0)
            VLUIUtils::actionForLinkURL("product://pid=" + productId_, {}, LogPage::GuessYouLike);
    }

    QString productId_;
    const Ref<ui::Label> nameLabel_ = make<ui::Label>(QRectF(0, 95, 90, 30), "", 12, Palette::ink);
    const Ref<ui::Label> priceLabel_ = make<ui::Label>(QRectF(0, 124, 90, 20), "", 12, Palette::red);
};

class LikeTableViewCell : public ui::TableCell {
public:
    static constexpr double Height = 160;

    LikeTableViewCell()
    {
        setBackground(Palette::page);
        setSelectionColor(Palette::clear);
        for (int column = 0; column < Columns; ++column)
            tiles_.append(&content().add(make<LikeTile>(column)));
    }

    void setProducts(const QList<Recommendation> &products)
    {
        for (int column = 0; column < Columns; ++column) {
            tiles_[column]->setHidden(column >= products.size());
            // Past the end, value() gives a default product, which clears what a reused tile
            // showed before. With two products the third tile is hidden and emptied.
            tiles_[column]->setProduct(products.value(column));
        }
    }

private:
    QList<Ref<LikeTile>> tiles_;
};

}

ListRecoView::ListRecoView(const QList<Recommendation> &products)
    : products_(products)
{
    setBackground(Palette::page);
    setSeparatorColor(Palette::clear);
    setDataSource(this);
    setDelegate(this);

    moreButton_->setTitleColor(Palette::mid);
    moreButton_->setBackgroundImage("cell01");
    moreButton_->setBackgroundImage("cell02", ui::Highlighted);
    moreButton_->on(ui::Tapped, { this, &ListRecoView::moreButtonPressed });
    moreButton_->add(indicator_);
    setFooterView(moreButton_);
    // Called directly, without the timer, so the first five rows are there at once.
    moreDataDidLoad();
}

void ListRecoView::show()
{
    UserOperateLog::addUserOperate(LogPage::GuessYouLike, LogEvent::AskForRecommendations);
    // Drops a request still under way, so that an older reply can't replace a newer one.
    recoService_.cancelService();
    recoService_.listReco(1, MostProducts, { this, &ListRecoView::listReco });
}

void ListRecoView::listReco(const Reco &reply)
{
    if (reply.hasError)
        return;
    products_ = recommendationsIn(reply);
    // Keeps as many rows as were revealed, but at least five. If the new products fill fewer,
    // showRows cuts the number down.
    showRows(std::max(shownRows_, RowsAtATime));
}

int ListRecoView::rowsForAll() const
{
    // Rounds up, so a row that is partly filled counts: 7 products give 9 / 3 = 3 rows, 6 give 8 /
    // 3 = 2, and none give 0.
    return (products_.size() + Columns - 1) / Columns;
}

void ListRecoView::moreButtonPressed()
{
    // Presses during the delay are ignored, so one wait reveals one batch.
    if (shownRows_ == rowsForAll() || revealTimer_.isActive())
        return;
    indicator_->start();
    revealTimer_.once(RevealSeconds, { this, &ListRecoView::moreDataDidLoad });
}

void ListRecoView::moreDataDidLoad()
{
    indicator_->stop();
    showRows(shownRows_ + RowsAtATime);
}

void ListRecoView::showRows(int count)
{
    // With 100 products there are 34 rows: the count goes 5, 10 and so on to 30, then stops at 34
    // and the button goes.
    shownRows_ = std::min(count, rowsForAll());
    moreButton_->setHidden(shownRows_ == rowsForAll());
    reload();
}

double ListRecoView::heightForRow(TableView &, ui::IndexPath)
{
    return LikeTableViewCell::Height;
}

Ref<ui::TableCell> ListRecoView::cellForRow(TableView &, ui::IndexPath path)
{
    const auto cell = reuse<LikeTableViewCell>("like");
    // Row 2 starts at product 6. At the end mid() returns fewer than three, and the cell hides the
    // tiles left over.
    cell->setProducts(products_.mid(path.row * Columns, Columns));
    return cell;
}

void ListRecoView::didEndDragging(ScrollView &, bool willDecelerate)
{
    // Letting go with momentum beyond the content counts as a press of the button, under the same
    // conditions.
    if (willDecelerate && visibleContent().bottom() > contentSize().height())
        moreButtonPressed();
}
