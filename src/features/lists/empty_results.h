#pragma once

#include "features/lists/guess_you_like_new_view_controller.h"

// What a product list shows in place of rows when it has found nothing.
class EmptyResults {
public:
    static Ref<ui::View> ofCategory(QSizeF size);
    Ref<ui::View> ofSearch(QSizeF size); // With recommendations, which are asked for once.

private:
    Ref<GuessYouLikeNewViewController> guessYouLike_;
};
