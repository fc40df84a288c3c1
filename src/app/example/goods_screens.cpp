/*
 * Shows lists of goods in a table and lets its subclasses decide what is in them. Whatever the
 * source, a list goes through GoodsScreen::show, which stores it and reloads the table; the table
 * then asks back for rows by index. A tap pushes a GoodsPage that carries buy_. Home shuffles the
 * goods, search filters them, and the cart collects them by handing its own add function out as
 * buy_.
 */
#include "app/example/goods_screens.h"

#include "app/example/goods_page.h"
#include "kit/palette.h"
#include "ui/button.h"
#include "ui/image_view.h"
#include "ui/label.h"
#include "ui/navigation_controller.h"
#include "ui/notice.h"
#include "ui/window.h"

#include <QRandomGenerator>

namespace {

// A row of the list. The views are built once, and show() overwrites the picture and both texts,
// since a reused cell still holds those of another item.
class GoodsCell : public ui::TableCell {
public:
    // The picture's 80 with 10 above and 10 below.
    static constexpr double Height = 100;

    GoodsCell()
    {
        content().add(picture_);
        content().add(name_).setLines(2);
        name_->setAlignment(Qt::AlignLeft | Qt::AlignTop);
        content().add(price_);
    }

    void show(const Goods &goods)
    {
        picture_->setImage(goods.picture());
        name_->setText(goods.name);
        price_->setText(goods.price());
    }

private:
    const Ref<ui::ImageView> picture_ = make<ui::ImageView>(QRectF(15, 10, 80, 80));
    const Ref<ui::Label> name_ = make<ui::Label>(QRectF(105, 14, 200, 36), "", 14, Palette::ink);
    const Ref<ui::Label> price_ = make<ui::Label>(QRectF(105, 66, 200, 20), "", 15, Palette::red);
};

}

GoodsScreen::GoodsScreen(Action<const Goods &> buy)
    : buy_(std::move(buy))
{
}

void GoodsScreen::loadView()
{
    view().setBackground(Palette::white);
    table_->setFrame(view().bounds());
    table_->setResizing(ui::FlexibleSize);
    table_->setSeparatorColor(Palette::rowLine);
    table_->setFooterView(make<ui::View>());
    table_->setDataSource(this);
    view().add(table_);
}

void GoodsScreen::show(const QList<Goods> &goods)
{
    // Stored before the reload, because the table's questions about count and cells are answered
    // from goods_.
    goods_ = goods;
    table_->reload();
}

double GoodsScreen::heightForRow(ui::TableView &, ui::IndexPath)
{
    return GoodsCell::Height;
}

Ref<ui::TableCell> GoodsScreen::cellForRow(ui::TableView &table, ui::IndexPath path)
{
    const auto cell = table.reuse<GoodsCell>("goods");
    cell->show(goods_[path.row]);
    return cell;
}

void GoodsScreen::didSelectRow(ui::TableView &table, ui::IndexPath path)
{
    table.deselectRow(path);
    // In the cart buy_ is the cart's own add, so buying from a page opened there adds the item
    // once more.
    push(make<GoodsPage>(goods_[path.row], buy_));
}

void HomeScreen::viewDidLoad()
{
    setTitle("Velora");
    table_->setHeaderView(make<ui::ImageView>(QRectF(0, 0, 320, 140), "banner-gadgets"));
    show(allGoods());
}

void HomeScreen::didShake()
{
    // A copy, since shuffling needs a list that it may change and allGoods() hands out a const
    // one.
    QList<Goods> goods = allGoods();
    std::shuffle(goods.begin(), goods.end(), *QRandomGenerator::global());
    show(goods);
    ui::StatusBar::say("已为你换一批", 2);
}

void SearchScreen::viewDidLoad()
{
    const auto box = make<ui::View>(QRectF(0, 0, 300, 30));
    box->setBackground(Palette::rowLine);
    box->setRadius(5);
    navigationItem().setTitleView(box);

    ui::TextField &field = box->add(make<ui::TextField>(QRectF(10, 0, 286, 30)));
    field.setFont(14);
    field.setPlaceholder("搜索商品，如 蓝牙 或 cm");
    field.setClearButton(true);
    field.setReturnKey(ui::TextField::ReturnKey::Search);
    field.setDelegate(this);
    show(allGoods());
}

void SearchScreen::didChangeText(ui::TextField &field)
{
    // Starts from the full list at each change, so deleting letters brings goods back. The text is
    // trimmed and case is ignored: " CM " finds a name with "cm". An empty field matches every
    // name.
    QList<Goods> found = allGoods();
    found.removeIf(
        [&](const Goods &goods) { return !goods.name.contains(field.text().trimmed(), Qt::CaseInsensitive); });
    show(found);
}

CartScreen::CartScreen()
{
    // Replaces the empty action that the base constructor was given by default.
    buy_ = { this, &CartScreen::add };
}

void CartScreen::add(const Goods &goods)
{
    // Goods have no count: adding the same item twice makes two rows, and both go into the total.
    setContent(content_ + QList { goods });
    ui::show(ui::Banner { "已加入购物车", goods.name, goods.picture(), 2 });
}

void CartScreen::viewDidLoad()
{
    setTitle("购物车");
    // Goods can be added before the view has loaded. This run puts them on show, and for an empty
    // cart it sets up the footer and the button.
    setContent(content_);
}

void CartScreen::setContent(const QList<Goods> &goods)
{
    // The argument may be content_ itself, as in viewDidLoad; assigning a QList to itself does no
    // harm.
    content_ = goods;
    show(content_);

    // Items of 25 and 40 yuan give "总计：¥ 65.00".
    const int total = std::accumulate(
        content_.begin(), content_.end(), 0, [](int sum, const Goods &one) { return sum + one.yuan; });
    const QString summary = content_.isEmpty() ? QString("购物车还是空的") : QString("总计：¥ %1.00").arg(total);
    const auto footer = make<ui::Label>(QRectF(0, 0, 320, 60), summary, 14, Palette::mid);
    footer->setAlignment(Qt::AlignCenter);
    table_->setFooterView(footer);

    // Made anew with each change, so that its enabled state follows the content. A tap comes back
    // through setContent with an empty list.
    const auto clear = ui::barButton("清空", { this, [this] { setContent({}); } });
    clear->setEnabled(!content_.isEmpty());
    navigationItem().setRight({ clear });
}
