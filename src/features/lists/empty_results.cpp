/*
 * Builds the views for an empty result: an image with an apology below it, both centred. For a
 * search, recommendations are added at the bottom.
 */
#include "features/lists/empty_results.h"

#include "kit/view_parts.h"
#include "ui/views/image_view.h"

static Ref<ui::View> makeApology(QSizeF size, const char *image)
{
    constexpr double Top = 47;
    const auto view = make<ui::View>(QRectF({}, size));
    view->add(make<ui::ImageView>(QRectF((size.width() - 90) / 2, Top, 90, 75), image));
    addLabel(
        *view, { 0, Top + 75, size.width(), 32 }, "抱歉，没有找到符合条件的商品", 14, Palette::mid, Qt::AlignCenter);
    return view;
}

Ref<ui::View> EmptyResults::ofCategory(QSizeF size)
{
    return makeApology(size, "sousuolishi");
}

Ref<ui::View> EmptyResults::ofSearch(QSizeF size)
{
    const auto view = makeApology(size, "search_emptyResult_flag");
    // Made at the first empty search, then put into each new view instead of being made again.
    if (!guessYouLike_)
        guessYouLike_ = make<GuessYouLikeNewViewController>();
    view->add(*guessYouLike_);
    guessYouLike_->view().setY(view->height() - GuessYouLikeNewViewController::Height);
    return view;
}
