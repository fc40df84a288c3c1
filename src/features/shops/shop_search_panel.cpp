/*
 * Slides a search field in from the top and passes the typed word to the caller's action. Pressing
 * return closes the panel first, and the search runs half a second after the press.
 */
#include "features/shops/shop_search_panel.h"

#include "kit/palette.h"
#include "kit/panels/slide_layer.h"
#include "ui/views/image_view.h"

static constexpr double FocusDelay = 0.3;
static constexpr double SearchDelay = 0.5;

void ShopSearchPanel::show(Action<const QString &> search)
{
    VLSlideLayer::sharedLayer().callSlideLayerWithView(make<ShopSearchPanel>(std::move(search)), SlideEdge::Top);
}

ShopSearchPanel::ShopSearchPanel(Action<const QString &> search)
    : View({ 0, 0, 320, 64 })
    , search_(std::move(search))
{
    setBackground(Palette::white);
    add(make<ui::ImageView>(QRectF(0, 20, 320, 44), "search_bg"));
    add(field_).setPlaceholder("搜索商家");
    field_->setFont(14);
    field_->setTextColor(Palette::mid);
    field_->setClearButton(true);
    field_->setReturnKey(ui::TextField::ReturnKey::Search);
    field_->setReturnNeedsText(true);
    field_->setDelegate(this);
    // The field gets the focus 0.3 seconds after the panel is made, not at once.
    focusTimer_.once(FocusDelay, { field_.get(), &ui::TextField::focus });
}

void ShopSearchPanel::didPressReturn(ui::TextField &)
{
    // The action and the text are moved into the closure now, because the panel may be gone by the
    // time it runs. The closure therefore uses nothing of the panel.
    const auto search = [search = std::exchange(search_, {}), keyword = field_->text()] { search(keyword); };
    after(SearchDelay, Action<>::unowned(search));
    endEditing();
    VLSlideLayer::sharedLayer().closeSlideLayer();
}
