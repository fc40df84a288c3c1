/*
 * Shows a branch of the category tree as one indented list and lets the user walk through it. A
 * tap makes a row current and requests its filter; the reply brings a new path and new
 * subcategories, from which the rows are rebuilt. "确定" closes the picker and hands over the
 * current category with whatever filter has arrived by then.
 */
#include "features/old_lists/pickers/filter_category_select_vc.h"

#include "kit/view_parts.h"
#include "ui/controls/button.h"
#include "ui/screens/navigation_controller.h"

VLFilterCategorySelectVC::VLFilterCategorySelectVC(const Inputs &inputs, Finished didFinishingSelectCat)
    : inputs_(inputs)
    , didFinishingSelectCat_(std::move(didFinishingSelectCat))
{
    setTitle("选择类别");
}

void VLFilterCategorySelectVC::viewDidLoad()
{
    FilterPicker::viewDidLoad();
    navigationItem().setRight({ ui::barButton("确定", { this, &VLFilterCategorySelectVC::done }) });
    loader_.setUp({ .failure = FailureCover::none() });
    reloadData();
}

// For a path A, B, C whose B matches originalCatId, the rows are B at level 0, C at level 1 and
// the subcategories at level 2. Without an original id the path is left out and the subcategories
// stand at level 0.
void VLFilterCategorySelectVC::reloadData()
{
    const QString &original = inputs_.originalCatId;
    rows_.clear();
    for (const auto &category : inputs_.categoryPath) {
        // Once one category has matched, the rest of the path follows untested. The check for an
        // empty id is needed because every string contains the empty one.
        if (!rows_.isEmpty() || (!original.isEmpty() && category->vl_id.contains(original)))
            rows_.append({ category, int(rows_.size()) });
    }
    const int below = rows_.size();
    for (const auto &category : inputs_.categorys)
        rows_.append({ category, below });
    // An empty path leaves nothing current, which cellForRow() allows for.
    currentCat_ = inputs_.categoryPath.value(inputs_.categoryPath.size() - 1);
    table().reload();
}

Ref<ui::TableCell> VLFilterCategorySelectVC::cellForRow(ui::TableView &, ui::IndexPath path)
{
    const auto &[category, level] = rows_[path.row];
    const QString text = category->Count.isNull() ? category->Name : category->Name + " （" + category->Count + "）";
    const bool isCurrent = currentCat_ && category->CatID == currentCat_->CatID;

    const auto cell = make<ui::TableCell>();
    cell->setBackground(Palette::page);
    cell->setSelectionColor(Palette::clear);
    // The indent moves the left edge and keeps the right one: level 2 starts at 55 and is 250
    // wide.
    const QRectF frame = QRectF(15, 0, 290, ui::TableCell::StandardHeight).adjusted(20 * level, 0, 0, 0);
    addLabel(cell->content(), frame, text, 14, isCurrent ? Palette::teal : Palette::mid);
    UIFactory::addLine(cell->content(), frame.height());
    return cell;
}

void VLFilterCategorySelectVC::didSelectRow(ui::TableView &, ui::IndexPath path)
{
    const Shared<CommonCategory> chosen = rows_[path.row].category;
    if (chosen == currentCat_ && !isFilterMissing_)
        return;
    currentCat_ = chosen;
    // The old filter belongs to another category, or to an earlier try. Dropping it now keeps
    // done() from pairing it with this choice.
    inputs_.result.reset();
    isFilterMissing_ = true;
    // With no starting point yet, the first choice becomes it, so the rows built from the reply
    // can begin there.
    if (inputs_.originalCatId.isEmpty() || inputs_.originalCatId == "0")
        inputs_.originalCatId = chosen->vl_id;
    table().reload();
    loader_.load();
}

void VLFilterCategorySelectVC::requestData()
{
    const auto done = loader_.expect(this, &VLFilterCategorySelectVC::filterDidLoad);
    if (inputs_.listType == ListType::Category)
        service_.getCateFilterWithCategoryId(currentCat_->vl_id, inputs_.keyword, done);
    else
        service_.getSearchFilterWithKeyword(inputs_.keyword, currentCat_->vl_id, done);
}

void VLFilterCategorySelectVC::filterDidLoad(const VLFilter &filter)
{
    inputs_.categoryPath = filter.categoryPath;
    inputs_.categorys = filter.categories;
    inputs_.result = filter;
    isFilterMissing_ = false;
    reloadData();
}

void VLFilterCategorySelectVC::done()
{
    if (close())
        didFinishingSelectCat_(currentCat_, inputs_.result);
}
