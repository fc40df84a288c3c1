/*
 * Runs the filter panel from its opening to its confirmation. A load asks for the provinces first,
 * until they have come, and then for the options of the table's current category; the reply is
 * turned into sections for the table to show. Choosing a category or clearing replaces the table's
 * filter before any new load, since the request reads its category and keyword from the table.
 * Confirming hands the table's filter to the delegate and closes the panel, while going back
 * closes it without telling the delegate.
 */
#include "features/lists/filter/product_list_filter.h"

#include "base/notices.h"
#include "core/logs/user_operate_log.h"
#include "features/lists/filter/filter_table.h"
#include "kit/controls/color_button.h"
#include "kit/panels/slide_layer.h"
#include "kit/view_parts.h"
#include "services/search/filter_service.h"
#include "shell/loading/loader.h"
#include "ui/controls/button.h"
#include "ui/touch/keys.h"
#include "ui/views/image_view.h"

namespace {

constexpr double TitleBarHeight = 44;
constexpr double BottomBarHeight = 49;

// The filter panel: loads what the list can be narrowed by, and hands back what the customer confirms.
class VLProductListFilterVC : public ui::ViewController {
public:
    VLProductListFilterVC(const VLProductFilter &filter, FilteredList list, Weak<VLProductListFilterDelegate> delegate)
        : productFilter_(filter)
        , list_(list)
        , delegate_(std::move(delegate))
    {
    }

private:
    void viewDidLoad() override;
    void viewWillDisappear() override { view().endEditing(); }
    Ref<ui::View> makeTitleBar();
    Ref<ui::View> makeBottomBar();

    void requestData();
    void provincesDidLoad(const VLModel &reply);
    void requestOptions();
    void optionsDidLoad(const VLFilter &reply);

    void chooseCategory(const FilterOption &category);
    void clearBtnPressed();
    void saveBtnPressed();
    void goBackAction();
    void keyboardWillMove(const Value &keyboard);
    void log(LogEvent event) const;

    const VLProductFilter productFilter_; // The list's. The working copy is the table's.
    const FilteredList list_;
    const Weak<VLProductListFilterDelegate> delegate_;
    VLFilterService service_;
    Loader loader_ { this, &VLProductListFilterVC::requestData };
    std::optional<QList<FilterOption>> provinces_; // Asked for until they have come once.
    // Handed to the table with each reply: Partly at first and after a clearing, Fully once a
    // category has been chosen.
    Extent categoryExtent_ = Extent::Partly;
    bool hasFilterChanged_ = true; // False from a clearing to the next choice.

    const Ref<ui::View> body_ = make<ui::View>(); // Between the bars.
    Ref<FilterTable> filterView_;
};

void VLProductListFilterVC::viewDidLoad()
{
    view().setFrame({ 0, 0, FilterPanelWidth, UIFactory::screenHeight() });
    view().setBackground(Palette::mist);

    // The body starts at 42, 2 above the lower edge of the title bar. The bars are added after it
    // and so lie over it.
    body_->setFrame(view().bounds().adjusted(0, TitleBarHeight - 2, 0, -BottomBarHeight));
    view().add(body_).setClips(true);
    // The table must exist before the load below, because requestOptions reads the filter from it.
    filterView_ = make<FilterTable>(productFilter_, Action<>(this, [this] { hasFilterChanged_ = true; }),
        Action<const FilterOption &>(this, &VLProductListFilterVC::chooseCategory));
    body_->add(filterView_).setFrame(body_->bounds());
    view().add(makeTitleBar());
    view().add(makeBottomBar());

    observe(ui::keyboardWillMove, { this, &VLProductListFilterVC::keyboardWillMove });
    loader_.setUp(*body_, { .refreshing = Waiting::spinner(), .failure = FailureCover::line() });
    loader_.load();
}

Ref<ui::View> VLProductListFilterVC::makeTitleBar()
{
    const auto bar = make<ui::View>(QRectF(0, 0, FilterPanelWidth, TitleBarHeight));
    bar->setBackground(Palette::grey(247));
    addLabel(*bar, bar->bounds(), "筛选", 17, Palette::ink, Qt::AlignCenter);
    auto &back = bar->add(make<ui::Button>(QRectF(5, 0, 40, TitleBarHeight)));
    back.setImage("nav_back");
    ui::Keys::setRole(back, ui::Keys::Role::Cancel);
    back.on(ui::Tapped, { this, &VLProductListFilterVC::goBackAction });
    addBox(*bar, { 0, TitleBarHeight - 0.5, FilterPanelWidth, 0.5 }, Palette::line);
    return bar;
}

Ref<ui::View> VLProductListFilterVC::makeBottomBar()
{
    const auto bar = make<ui::View>(QRectF(0, view().height() - BottomBarHeight, FilterPanelWidth, BottomBarHeight));
    bar->add(make<ui::ImageView>(bar->bounds(), ui::Image("product_filter_bottombar_bg_normal").stretching(1, 24)));
    const auto addButton = [&](double x, const QString &title, QColor color, QColor pressed) -> ui::Button & {
        auto &button = bar->add(buttonWithColor(color, pressed));
        // The buttons span 10 to 130 and 142 to 262, each 33 high, which leaves 5 below them.
        button.setFrame({ x, 11, 120, BottomBarHeight - 16 });
        button.setTitle(title);
        button.setFont(ui::bold(14));
        button.setRadius(2);
        button.setClips(true);
        return button;
    };
    addButton(10, "清空筛选条件", Palette::slate, Palette::ink)
        .on(ui::Tapped, { this, &VLProductListFilterVC::clearBtnPressed });
    addButton(142, "确定", Palette::red, Palette::wine)
        .on(ui::Tapped, { this, &VLProductListFilterVC::saveBtnPressed });
    return bar;
}

// Runs for the first load and for each later one. Once the provinces are there, it goes straight
// to the options.
void VLProductListFilterVC::requestData()
{
    if (provinces_)
        requestOptions();
    else
        service_.getProvinceWithActionName(loader_.step(this, &VLProductListFilterVC::provincesDidLoad));
}

void VLProductListFilterVC::provincesDidLoad(const VLModel &reply)
{
    if (!reply.hasError)
        provinces_ = provinceOptions(reply.arrayOriginalData);
    // Goes on after an error too: the options can be shown without provinces. As provinces_ then
    // stays unset, the next load asks for them again.
    requestOptions();
}

void VLProductListFilterVC::requestOptions()
{
    const VLProductFilter &filter = filterView_->filter();
    const auto done = loader_.expect(this, &VLProductListFilterVC::optionsDidLoad);
    // The two requests take keyword and category in opposite order.
    if (list_ == FilteredList::Search)
        service_.getSearchFilterWithKeyword(filter.keyWord, filter.categoryId, done);
    else
        service_.getCateFilterWithCategoryId(filter.categoryId, filter.keyWord, done);
}

void VLProductListFilterVC::optionsDidLoad(const VLFilter &reply)
{
    // The filter is read when the reply arrives, not when the request was sent, so choices made or
    // cleared in between are taken into account.
    const auto sections = filterSections(reply, provinces_.value_or(QList<FilterOption>()), filterView_->filter());
    filterView_->show(sections, reply.checkbox, categoryExtent_);
}

// All other choices were made among the options of the former category, and go with it.
void VLProductListFilterVC::chooseCategory(const FilterOption &category)
{
    // Starts from the list's filter, not the table's, which is what drops the choices made in the
    // panel.
    VLProductFilter filter = clearedFilter(productFilter_, list_);
    filter.categoryId = category.id;
    filter.categoryName = category.name;
    filterView_->setFilter(filter);
    categoryExtent_ = Extent::Fully;
    // Set here because the table reports a category through its own callback, not the one that
    // sets this flag. Without it, a clearing followed by a new category would still count as
    // cleared.
    hasFilterChanged_ = true;
    loader_.refresh();
}

void VLProductListFilterVC::clearBtnPressed()
{
    const VLProductFilter cleared = clearedFilter(productFilter_, list_);
    // Must be worked out before setFilter, after which the two categories would be equal in any
    // case. A load already running for the category that remains is left to finish, and
    // optionsDidLoad then uses the cleared filter and the new extent; a load for another category
    // is replaced by a refresh.
    const bool isUnderWay = loader_.isLoading() && filterView_->filter().categoryId == cleared.categoryId;
    filterView_->setFilter(cleared);
    categoryExtent_ = Extent::Partly;
    hasFilterChanged_ = false;
    if (!isUnderWay)
        loader_.refresh();
    log(LogEvent::ClearFilter);
}

void VLProductListFilterVC::saveBtnPressed()
{
    VLProductFilter filter = filterView_->filter();
    filter.categories.current = filter.categories.oricurrent;
    const bool isSearch = list_ == FilteredList::Search;
    const bool hasPrice = !filter.lowestPrice.isEmpty() || !filter.highestPrice.isEmpty();
    if (!isSearch && hasPrice && filter.lowestPrice.isNull())
        filter.lowestPrice = ""; // A category's list sends the upper bound only beside a lower one.

    if (auto *const delegate = delegate_.get()) {
        // A price is tested apart from the flag, since typing one does not set it. In a search,
        // clearing and then entering 100 leaves the flag false, but hasPrice sends the filter as a
        // saved one; clearing alone reports it as cleared. If the delegate is gone, the panel just
        // closes.
        if (isSearch && (hasFilterChanged_ || hasPrice))
            delegate->didFinishingSaveFilter(filter);
        else
            delegate->didCleanFilter(filter);
    }
    goBackAction();
    log(LogEvent::SaveFilter);
}

void VLProductListFilterVC::goBackAction()
{
    view().endEditing();
    view().setInteractive(false); // Nothing is saved twice while it slides away.
    VLSlideLayer::sharedLayer().closeSlideLayer();
}

// The table rises by its usual distance, unless that leaves the price under the keyboard or the title bar.
void VLProductListFilterVC::keyboardWillMove(const Value &keyboard)
{
    constexpr double UsualRise = 100;
    double rise = 0;
    // A height of 0 leaves the rise at 0 and so brings the table back down.
    if (const double height = keyboard["height"].real(); height > 0) {
        // Takes out the present rise, so that a second move of the keyboard is reckoned from the
        // table's resting place and does not add to the first.
        const QRectF price = filterView_->priceFrame().translated(0, -filterView_->y());
        // In the body's coordinates, as is the price. The keyboard also covers the bottom bar,
        // hence its height: a body of 477 and a keyboard of 253 give 477 + 49 - 253 = 273.
        const double keyboardTop = body_->height() + BottomBarHeight - height;
        // With the keyboard's top at 273, a price from 300 to 350 needs 77 and gets the usual 100;
        // one from 370 to 420 gets 147. One from 40 to 90 rises by only 40, up to the body's top
        // edge.
        rise = std::max({ 0.0, std::min(UsualRise, price.top()), price.bottom() - keyboardTop });
    }
    ui::animate(0.3, [&] { filterView_->setY(-rise); });
}

void VLProductListFilterVC::log(LogEvent event) const
{
    // For a pavilion this comes out as CategoryProducts, and the next line puts its own page in
    // place of it.
    const LogPage ofList = list_ == FilteredList::Search ? LogPage::SearchResults : LogPage::CategoryProducts;
    UserOperateLog::addUserOperate(list_ == FilteredList::Pavilion ? LogPage::Pavilion : ofList, event);
}

}

void showProductListFilter(const VLProductFilter &filter, FilteredList list, Weak<VLProductListFilterDelegate> delegate)
{
    VLSlideLayer::sharedLayer().callSlideLayerWithViewCtrlor(
        make<VLProductListFilterVC>(filter, list, std::move(delegate)), SlideEdge::Right);
}
