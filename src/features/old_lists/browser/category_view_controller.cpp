/*
 * Shows the top categories in a table and opens the tapped one as level 2 of the browser. Loading
 * starts when the screen appears, so a visit after a failure or an empty answer asks again, while
 * rows once loaded are kept. The answer goes from the loader to categories1stDidLoad, which fills
 * show1st_ and reloads the table from it.
 */
#include "features/old_lists/browser/category_view_controller.h"

#include "core/images/image_view.h"
#include "core/logs/user_operate_log.h"
#include "features/old_lists/browser/category_list_view_controller.h"
#include "kit/view_parts.h"

namespace {

class CategoryCell : public ui::TableCell {
public:
    static constexpr double Height = 70;

    CategoryCell()
    {
        setBackground(Palette::page);
        content().add(icon_);
        content().add(nameLabel_).setTextShadow(Palette::white, { 0, 1.5 });
        content().add(descLabel_).setTextShadow(Palette::white, { 0, 1 });
        content().add(make<ui::ImageView>(QRectF(300, 29, 8, 12), "arrow"));
        UIFactory::addLine(content(), Height);
    }

    void setNewShow1st(const VLShow1st &category)
    {
        // The last part of the path is tried as the name of an image of the app's own:
        // "a/b/food.png" gives "food.png". If there is none, the icon is loaded by its path. An
        // empty path also takes the first branch, so a reused cell does not keep the icon of
        // another category.
        if (const ui::Image own(category.icon_path.section('/', -1)); own || category.icon_path.isEmpty())
            icon_->setImage(own);
        else
            icon_->setCategoryImagePath(category.icon_path);
        nameLabel_->setText(category.row);
        descLabel_->setText(category.desc);
    }

private:
    const Ref<VLImageView> icon_ = make<VLImageView>(QRectF(10, 10, 50, 50));
    const Ref<ui::Label> nameLabel_ = make<ui::Label>(QRectF(70, 14, 225, 25), "", 19, Palette::ink);
    const Ref<ui::Label> descLabel_ = make<ui::Label>(QRectF(70, 38, 225, 18), "", 14, Palette::mid);
};

}

categoryViewController::categoryViewController()
{
    setTitle("商品分类");
}

void categoryViewController::viewDidLoad()
{
    fillWith(view(), table_);
    table_->setBackground(Palette::page);
    table_->setSeparatorColor(Palette::clear);
    table_->setDataSource(this);
    loader_.setUp({ .failure = FailureCover::panel(view().bounds()) });
}

void categoryViewController::viewWillAppear()
{
    // Without the check of the loader, coming back while the first request is still running would
    // send a second one.
    if (show1st_.isEmpty() && !loader_.isLoading())
        loader_.load();
}

void categoryViewController::requestCategories()
{
    service_.listCategory1st(loader_.expect(this, &categoryViewController::categories1stDidLoad));
}

void categoryViewController::categories1stDidLoad(const VLCategory1st &tree)
{
    show1st_ = tree.show1st;
    table_->reload();
}

double categoryViewController::heightForRow(ui::TableView &, ui::IndexPath)
{
    return CategoryCell::Height;
}

Ref<ui::TableCell> categoryViewController::cellForRow(ui::TableView &, ui::IndexPath path)
{
    const auto cell = table_->reuse<CategoryCell>("categoryViewController");
    cell->setNewShow1st(*elementAt(show1st_, path.row));
    return cell;
}

void categoryViewController::didSelectRow(ui::TableView &, ui::IndexPath path)
{
    table_->deselectRow(path);
    UserOperateLog::addUserOperate(LogPage::CategoryRoot, LogEvent::OpenTopCategory);
    const auto category = elementAt(show1st_, path.row);
    // The key becomes the cid that the next screen asks with, and row becomes its title.
    push(make<CategoryListViewController>(category->key, category->row, 2));
}
