/*
 * Runs a search inside one chosen category and opens the results through a search link. The bar is
 * drawn here and holds the category button, the field, voice search and the filter. index_ names
 * the chosen category; picking a row changes it, and readyDataForProductFilter copies that
 * category into productFilter_ before a search or the filter screen. The filter screen gives its
 * result back through didCleanFilter, and the next search takes it along.
 */
#include "features/sales/pavilion/guan_search_view_controller.h"

#include "base/text.h"
#include "core/logs/user_operate_log.h"
#include "features/search/voice/voice_search_controller.h"
#include "kit/view_parts.h"
#include "shell/links/router.h"
#include "ui/touch/keys.h"

namespace {

constexpr double StatusBarHeight = 20;
constexpr QRectF SearchFrame(40, 6, 230, 30);

struct GuanCategoryCell : ui::TableCell {
    static constexpr double Height = 30;
    static constexpr int Grey = 160;

    GuanCategoryCell()
        : name(addLabel(content(), { 0, 0, 100, Height }, "", 12, Palette::grey(Grey), Qt::AlignCenter))
        , line(addBox(content(), { 0, Height - 0.5, 100, 0.5 }, Palette::grey(Grey, 204)))
    {
        setBackground(Palette::clear);
        setSelectionColor(Palette::clear);
    }

    ui::Label &name;
    ui::View &line;
};

}

GuanSearchViewController::GuanSearchViewController(
    const Records<GuanCategory> &comSearchArray, const Ref<ui::ImageView> &blurImgView, const QString &cmsPageID)
    : comSearchArray_(comSearchArray)
    , cmsPageID_(cmsPageID)
    , blurImgView_(blurImgView)
{
}

void GuanSearchViewController::viewDidLoad()
{
    view().setBackground(Palette::grey(247)); // Also behind the status bar.
    // The picture starts 64 down, below the status bar and the bar of 44, and ends 49 above the
    // bottom. In a view 568 high it runs from 64 to 519.
    view().add(blurImgView_).setFrame(view().bounds().adjusted(0, StatusBarHeight + 44, 0, -49));
    configNaviView();
    configCategoryView();
    field_->focus();
}

void GuanSearchViewController::viewWillAppear()
{
    // The screen has its own bar from configNaviView, so the shared one is hidden each time it
    // appears.
    setBarHidden(true);
    updateVoiceButton();
}

void GuanSearchViewController::configNaviView()
{
    ui::View &bar = view().add(make<ui::View>(QRectF(0, StatusBarHeight, 320, 44)));
    auto &back = bar.add(make<ui::Button>(QRectF(0, 7, 35, 30)));
    back.setImage("nav_back");
    ui::Keys::setRole(back, ui::Keys::Role::Cancel);
    back.on(ui::Tapped, { this, [this] { leave(ui::Animated::No); } });
    bar.add(make<ui::ImageView>(SearchFrame, "search_bgborder_icon"));

    bar.add(categoryBtn_).setTitleColor(Palette::ink);
    // The same button opens and closes the category list.
    categoryBtn_->on(ui::Tapped, { this, [this] { categoryImgView_->setHidden(!categoryImgView_->isHidden()); } });
    bar.add(triangleImg_);
    bar.add(field_).setFont(14);
    field_->setPlaceholder("请输入");
    field_->setTextColor(Palette::ink);
    field_->setReturnKey(ui::TextField::ReturnKey::Search);
    field_->setClearButton(true);
    field_->setDelegate(this);
    showCategoryName(100, 5);

    bar.add(voiceBtn_).setImage("search_voice_icon_gray");
    voiceBtn_->on(
        ui::Tapped, { this, [this] { VLVoiceSearchController::show(searchLoadData(*this, SearchHistory::Leave)); } });
    auto &filter = bar.add(make<ui::Button>(QRectF(275, 1, 40, 40), "筛选", 15));
    filter.setTitleColor(Palette::ink);
    filter.on(ui::Tapped, { this, &GuanSearchViewController::screeningAction });
}

void GuanSearchViewController::configCategoryView()
{
    // The list sits inside an image view, which has to be interactive for the rows to get taps.
    view().add(categoryImgView_).setInteractive(true);
    categoryImgView_->setHidden(true);
    auto &list = categoryImgView_->add(make<ui::TableView>(QRectF(0, 10, 100, 135)));
    list.setBackground(Palette::clear);
    list.setSeparatorColor(Palette::clear);
    list.setDataSource(this);
}

// Lays out button, triangle and field from left to right, each from the edge of the one before. A
// name 50 wide puts the triangle at 97 and, with a gap of 5, the field at 108.5 with a width of
// 163.5.
void GuanSearchViewController::showCategoryName(double mostWidth, double gap)
{
    if (const QString name = comSearchArray_.value(index_)->show_word; !name.isEmpty()) {
        categoryBtn_->setTitle(name);
        // Rounded up to whole points, then capped: with a limit of 57, a name of 40.2 gets 41 and
        // one of 80 gets 57.
        categoryBtn_->setWidth(std::min(std::ceil(graphics::textSize(name, categoryBtn_->font()).width()), mostWidth));
    }
    triangleImg_->setX(categoryBtn_->frame().right() + 5);
    field_->setFrame({ triangleImg_->frame().right() + gap, SearchFrame.y() + 6,
        SearchFrame.width() - triangleImg_->width() - categoryBtn_->width() - 10, 20 });
}

void GuanSearchViewController::updateVoiceButton()
{
    // Voice search shows while it is switched on and the field is empty, so this runs on every
    // text change and each time the screen appears.
    voiceBtn_->setHidden(!VLVoiceSearchController::isSwitchedOn() || !field_->text().isEmpty());
}

// Overwrites category and sort and leaves the rest of the filter as it was. If index_ has no
// category, nothing changes.
void GuanSearchViewController::readyDataForProductFilter()
{
    if (const Shared<GuanCategory> category = comSearchArray_.value(index_)) {
        productFilter_.categoryId = productFilter_.originalCategoryId = category->link_url;
        productFilter_.categoryName = category->show_word;
        productFilter_.sortType = SortType::Default;
    }
}

void GuanSearchViewController::goSearch()
{
    // Drops each "&" and the outer spaces. If nothing is left, the field gets the focus back and
    // no search starts.
    const QString keyword = field_->text().remove('&').trimmed();
    if (keyword.isEmpty())
        return field_->focus();
    field_->setText({});
    field_->endEditing();
    categoryImgView_->setHidden(true);
    // Comes before the link is built, which takes the category's id from the filter.
    readyDataForProductFilter();
    productFilter_.keyWord = keyword;
    VLUIUtils::actionForLinkURL(
        QString("search://key=%1&cid=%2").arg(escapeValue(keyword), escapeValue(productFilter_.categoryId)), cmsPageID_,
        LogPage::Pavilion, { .filter = Shared<VLProductFilter>::create(productFilter_) });
}

void GuanSearchViewController::screeningAction()
{
    field_->endEditing();
    // The filter screen starts from the category chosen now, not from that of the last search.
    readyDataForProductFilter();
    showProductListFilter(productFilter_, FilteredList::Pavilion, this);
    UserOperateLog::addUserOperate(LogPage::Pavilion, LogEvent::OpenFilter);
}

double GuanSearchViewController::heightForRow(ui::TableView &, ui::IndexPath)
{
    return GuanCategoryCell::Height;
}

Ref<ui::TableCell> GuanSearchViewController::cellForRow(ui::TableView &table, ui::IndexPath path)
{
    const auto cell = table.reuse<GuanCategoryCell>("cateContainer");
    cell->name.setText(comSearchArray_[path.row]->show_word);
    // Set for each row, since a reused cell may come from the last row, where the line is hidden.
    cell->line.setHidden(path.row == comSearchArray_.size() - 1);
    return cell;
}

void GuanSearchViewController::didSelectRow(ui::TableView &, ui::IndexPath path)
{
    // Must precede showCategoryName, which reads the name through index_.
    index_ = path.row;
    categoryImgView_->setHidden(true);
    showCategoryName(57, 2);
}
