#include "features/club/offers/super_item_view_controller.h"

#include "core/images/image_view.h"
#include "core/support/money.h"
#include "features/club/club_parts.h"
#include "kit/view_parts.h"

namespace {

class SuperItemCell : public ui::TableCell {
public:
    static constexpr double Height = 232;

    SuperItemCell()
    {
        setBackground(Palette::clear);
        setSelectionColor(Palette::clear);
        content().insert(make<ui::ImageView>(QRectF(8, 9, Club::Width - 16, Height - 17), "KillCellBg_A"), 0);
        picture_.setFit(ui::ImageView::Whole);
        name_.setLines(0);
    }

    void show(const SuperItemInfo &item)
    {
        const bool isSoldOut = integerOf(item.is_soldout) != 0;
        picture_.setImageURL(item.img_url);
        soldOutMark_.setHidden(!isSoldOut);
        name_.setText(item.product_name);
        marketPrice_.setText("市场价:" + moneyText(item.sale_price, Yuan::Wide));
        marketPrice_.setWidth(graphics::textSize(marketPrice_.text(), 14).width());
        discount_.setText(item.discount + "折");
        discount_.setX(marketPrice_.width() + 25);
        badge_.setImage(isSoldOut ? "gray" : "red");
        price_.setText(moneyText(item.benefits_price, Yuan::Wide));
    }

private:
    VLImageView &picture_ = content().add(make<VLImageView>(QRectF(10, 10, 300, 150)));
    ui::ImageView &soldOutMark_ = content().add(make<ui::ImageView>(QRectF(9, 9, 64, 64), "yijieshu"));
    ui::Label &name_ = addLabel(content(), { 16, 162, 155, 35 }, {}, 14);
    ui::Label &marketPrice_ = addLabel(content(), { 16, 200, 100, 16 }, {}, 14, Palette::mid);
    ui::Label &discount_ = addLabel(content(), { 125, 200, 60, 16 }, {}, 14, Palette::orange);
    ui::ImageView &badge_ = content().add(make<ui::ImageView>(QRectF(174, 182, 140, 34)));
    ui::Label &price_ = addLabel(badge_, { 9, 0, 130, 34 }, {}, 14, Palette::white, Qt::AlignHCenter);
};

}

SuperItemViewController::SuperItemViewController(const QString &pageID)
    : pageID_(pageID)
{
    setTitle("超级单品");
}

void SuperItemViewController::viewDidLoad()
{
    Club::fillWithTable(view(), table_, this);
    loader_.setUp({ .waiting = Waiting::progress(), .failure = FailureCover::panel() });
    loader_.loadMoreAtEndOf(*table_);
    loader_.load();
}

void SuperItemViewController::getSuperItems(int page)
{
    cmsService_.listCmsInfo(pageID_, page, loader_.expect(this, &SuperItemViewController::cmsContentDidLoad));
}

void SuperItemViewController::cmsContentDidLoad(const VLCmsInfo &page)
{
    const Records<SuperItemInfo> items = page.valuesOf<SuperItem>();
    items_ = loader_.isFirstPage() ? items : items_ + items;
    loader_.setPageCount(integerOf(page.componentsOf<SuperItem>().value(0)->page_count));
    table_->setFooterView(loader_.moreFooter());
    table_->reload();
}

double SuperItemViewController::heightForRow(ui::TableView &, ui::IndexPath)
{
    return SuperItemCell::Height;
}

Ref<ui::TableCell> SuperItemViewController::cellForRow(ui::TableView &table, ui::IndexPath path)
{
    const auto cell = table.reuse<SuperItemCell>("item");
    cell->show(*elementAt(items_, path.row));
    return cell;
}

void SuperItemViewController::didSelectRow(ui::TableView &, ui::IndexPath path)
{
    Club::openProduct(elementAt(items_, path.row)->product_id);
}
