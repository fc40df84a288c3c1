/*
 * Runs the filter panel, in which a price slider, rows with lists of values and switches all write
 * into one FilterForm. setFilter stores the filter, and idle() builds a fresh form from it; the
 * confirm button hands the form's choices to the delegate. Drawing the value rows also tells the
 * delegate whether a condition is chosen. embedIn must come before setFilter, which needs the
 * navigation stack.
 */
#include "features/old_lists/panel/gategory_view_controller.h"

#include "features/old_lists/option_cell.h"
#include "features/old_lists/panel/price_view.h"
#include "kit/view_parts.h"
#include "ui/controls/button.h"
#include "ui/controls/switch.h"
#include "ui/touch/keys.h"

namespace {

constexpr double PanelBarHeight = 44;

// The panel has no navigation bar. Gives the bar's one button.
ui::Button &addPanelBar(
    ui::View &host, const Ref<ui::TableView> &table, const QString &title, double buttonX, const ui::Image &image)
{
    host.setBackground(Palette::page);
    addLabel(host, { 44, 0, host.width() - 88, PanelBarHeight }, title, 14, Palette::ink, Qt::AlignHCenter);
    UIFactory::addLine(host, PanelBarHeight);
    host.add(table).setFrame(host.bounds().adjusted(0, PanelBarHeight, 0, 0));
    table->setResizing(ui::FlexibleSize);
    table->setBackground(Palette::page);
    table->setSeparatorColor(Palette::clear);

    auto &button = host.add(make<ui::Button>(QRectF(buttonX, 0, 44, PanelBarHeight)));
    button.setImage(image);
    return button;
}

// The values of one row. A choice is handed back, and the list leaves.
class ProductFilterAttrsListViewController : public ui::ViewController, public ui::TableDataSource {
public:
    ProductFilterAttrsListViewController(const FilterForm::ValueRow &row, Action<int> choose)
        : row_(row)
        , choose_(std::move(choose))
    {
    }

private:
    void viewDidLoad() override
    {
        // The size must be set first, because addPanelBar works out the frames of title and table
        // from it.
        view().setSize(navigationController()->view().size());
        const auto table = make<ui::TableView>();
        ui::Button &back = addPanelBar(view(), table, row_.listTitle, 0, "nav_back");
        ui::Keys::setRole(back, ui::Keys::Role::Cancel).on(ui::Tapped, { this, [this] { leave(); } });
        table->setDataSource(this);
    }

    int numberOfRows(ui::TableView &, int) override { return row_.values.size(); }

    Ref<ui::TableCell> cellForRow(ui::TableView &table, ui::IndexPath path) override
    {
        const auto cell = table.reuse<OptionCell>("value");
        cell->show(row_.values[path.row], path.row == row_.chosen);
        return cell;
    }

    void didSelectRow(ui::TableView &, ui::IndexPath path) override
    {
        // The choice goes into the form, and the panel's table is reloaded, before this list
        // leaves.
        choose_(path.row);
        leave();
    }

    // A copy, so the open list doesn't depend on the panel's form.
    const FilterForm::ValueRow row_;
    const Action<int> choose_;
};

Ref<ui::TableCell> makePanelRow(const QString &name, double width)
{
    const auto cell = make<ui::TableCell>();
    cell->setWidth(width);
    cell->setBackground(Palette::page);
    cell->setSelectionColor(Palette::white);
    addLabel(cell->content(), { 10, 14, 150, 16 }, name, 12, Palette::dark);
    UIFactory::addLine(cell->content(), ui::TableCell::StandardHeight);
    return cell;
}

}

GategoryViewController::GategoryViewController(Weak<GategoryDelegate> delegate)
    : delegate_(std::move(delegate))
{
}

Ref<ui::NavigationController> GategoryViewController::embedIn(ui::View &host, QRectF frame)
{
    const auto stack = make<ui::NavigationController>();
    stack->setBarHidden(true);
    // The frame is set before the push, because viewDidLoad takes its size from the stack's view.
    stack->view().setFrame(frame);
    stack->view().setClips(true);
    stack->push(this, ui::Animated::No);
    host.add(*stack);
    return stack;
}

void GategoryViewController::viewDidLoad()
{
    view().setSize(navigationController()->view().size());
    // The choices are read from the form at the moment of the tap, so they hold whatever was
    // changed up to then.
    const auto confirm = [this] { delegate_->reloadProductWithSelect(form_.choices()); };
    addPanelBar(view(), table_, {}, view().width() - 45, "sure").on(ui::Tapped, { this, confirm });
    table_->setDataSource(this);
}

void GategoryViewController::setFilter(const VLFilter &filter)
{
    filter_ = filter;
    navigationController()->popToRoot(ui::Animated::No); // A list of values belongs to the old rows.
    idle();
}

void GategoryViewController::idle()
{
    form_ = FilterForm::of(filter_);
    // Cleared together with the form, so that rows drawn from now on can report again.
    isC_ = false;
    const auto valueChangeValue = [this](const QString &low, const QString &high) {
        form_.lowPrice = low;
        form_.highPrice = high;
    };
    const PriceView::Changed changed(this, valueChangeValue);
    // The slider is built anew with each form, as its steps come from the price points. Without
    // any points the table gets no header.
    const bool hasPrices = !form_.pricePoints.isEmpty();
    table_->setHeaderView(hasPrices ? make<PriceView>(view().width(), form_.pricePoints, changed) : nullptr);
    table_->setFooterView(makeFooter());
    table_->reload();
}

void GategoryViewController::reportCondition(bool isChosen)
{
    // Once isC_ is set, the delegate's flag is left alone, so a later row without a choice, or a
    // switch turned off, can't clear it. The delegate is held weakly and may be gone.
    if (!isC_ && delegate_)
        delegate_->isC = isChosen;
}

Ref<ui::View> GategoryViewController::makeFooter()
{
    const auto footer = make<ui::View>(QRectF(0, 0, view().width(), 153));
    ui::Label &hint = addLabel(*footer, { 10, 0, footer->width() - 15, 50 },
        "选择具体分类后，可以进一步对商品的品牌，价格，颜色等进行筛选", 12, Palette::mid);
    hint.setLines(2);

    auto &reset = footer->add(make<ui::Button>(QRectF(0, 0, 115, 34), "清空筛选条件", 14));
    reset.setPosition({ footer->width() / 2, hint.frame().bottom() + 37 });
    reset.setBackground(Palette::white);
    reset.setBorder(1, Palette::line);
    reset.setTitleColor(Palette::dark);
    reset.on(ui::Tapped, { this, &GategoryViewController::cacelBtnButtonPressed });
    return footer;
}

void GategoryViewController::cacelBtnButtonPressed()
{
    // This must come first: it clears isC_, and while that is set the report below would be
    // ignored.
    idle();
    reportCondition(false);
    delegate_->didClearChoices();
}

// The rows are few, so none is reused.
Ref<ui::TableCell> GategoryViewController::cellForRow(ui::TableView &, ui::IndexPath path)
{
    const double right = view().width();
    // Value rows come first and switches after them, in the same order that numberOfRows counts
    // them.
    if (path.row < form_.valueRows.size()) {
        const FilterForm::ValueRow &row = form_.valueRows[path.row];
        const auto cell = makePanelRow(row.name, right);
        addLabel(
            cell->content(), { 43, 13, right - 88, 16 }, row.values[row.chosen], 12, Palette::dark, Qt::AlignRight);
        cell->content().add(make<ui::ImageView>(QRectF(right - 25, 15, 8, 12), "arrow"));
        // The report must come before isC_ is set, or this row's own choice would be held back.
        // With chosen values 0, 2 and 0 in three rows drawn in turn, the first reports false, the
        // second true, and the third is silent, so the flag ends as true.
        reportCondition(row.chosen != 0);
        isC_ = isC_ || row.chosen != 0;
        return cell;
    }

    // With three value rows, table row 4 is the switch at index 1.
    const qsizetype index = path.row - form_.valueRows.size();
    const auto cell = makePanelRow(form_.switchRows[index].text, right);
    auto &toggle = cell->content().add(make<ui::Switch>(QPointF(right - 85, 8)));
    toggle.setOn(form_.switchRows[index].isOn);
    // Holds an index and not a reference to the row, because idle() replaces the whole form.
    const auto showOkButton = [this, index, &toggle] {
        auto &row = form_.switchRows[index];
        row.isOn = toggle.isOn();
        // This switch is kept in the form like the others, but it doesn't move the delegate's
        // flag.
        if (row.field != &FilterChoices::is_out)
            reportCondition(row.isOn);
    };
    toggle.on(ui::Changed, { this, showOkButton });
    return cell;
}

void GategoryViewController::didSelectRow(ui::TableView &, ui::IndexPath path)
{
    table_->deselectRow(path);
    // A switch row opens nothing; its switch handles the change by itself.
    if (path.row >= form_.valueRows.size())
        return;
    // The index fits as long as the rows are those the list was opened from. setFilter closes an
    // open list before it brings in others.
    const auto choose = [this, path](int value) {
        form_.valueRows[path.row].chosen = value;
        // Besides showing the new value, the reload runs cellForRow again, and that is where the
        // condition is reported.
        table_->reload();
    };
    push(make<ProductFilterAttrsListViewController>(form_.valueRows[path.row], Action<int>(this, choose)));
}
