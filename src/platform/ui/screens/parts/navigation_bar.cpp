/*
 * Keeps the strip at the top in step with the NavigationItem of the screen shown last. The item's
 * setters call didChange_, which show() has pointed at fillRow(); that works out which views
 * belong in the row and requests a layout, and layout() then places them from both ends inwards.
 * show() gives each screen a fresh row, so the old one can fade out on its own. The maker of
 * titles is shared by all items.
 */
#include "ui/screens/parts/navigation_bar.h"

#include "device/profile.h"
#include "ui/controls/button.h"
#include "ui/screens/navigation_controller.h"
#include "ui/screens/parts/bar_style.h"
#include "ui/screens/parts/screen_move.h"
#include "ui/touch/keys.h"
#include "ui/views/label.h"
#include "ui/views/window.h"

#include <QPainter>

namespace ui {

static constexpr double Margin = 14; // From the bar's ends to the outer buttons.
static constexpr double Gap = 8;
static constexpr double BackWidth = 44;
static constexpr double BackRoom = 30; // The title may lie over the blank part of the back button.

static Ref<View> plainTitle(const QString &title)
{
    const Font font = bold(BarStyle::FontSize);
    // Rounded up, so that a text 61.2 wide gets 62 and isn't cut.
    const QRectF frame(0, 0, std::ceil(graphics::textSize(title, font).width()), NavigationBar::Height);
    return make<Label>(frame, title, font, BarStyle::Ink);
}

static Ref<View> (*makeTitle)(const QString &) = plainTitle;

static Image plainBackArrow()
{
    return Image::drawn({ 13, 21 }, [](QPainter &painter, QSizeF) {
        painter.setRenderHint(QPainter::Antialiasing);
        painter.setPen(QPen(QColor(100, 100, 100), 2.6, Qt::SolidLine, Qt::FlatCap, Qt::MiterJoin));
        painter.drawPolyline(QPolygonF({ { 12, 1 }, { 2.5, 10.5 }, { 12, 20 } }));
    });
}

// Centres the view vertically and keeps its size: one 30 high comes to y = (44 - 30) / 2 = 7.
static void placeInRow(View &view, double x)
{
    view.setFrame({ QPointF(x, (NavigationBar::Height - view.height()) / 2), view.size() });
}

void NavigationItem::setTitle(const QString &title)
{
    setTitleView(makeTitle(title));
}

void NavigationItem::setTitleView(const Ref<View> &view)
{
    titleView_ = view;
    didChange_();
}

void NavigationItem::setLeft(const QList<Ref<View>> &views)
{
    // Without the nulls, layout() can dereference each entry, and a list of nothing but nulls
    // counts as empty, which leaves room for the back button.
    left_ = views;
    left_.removeAll(Ref<View>());
    didChange_();
}

void NavigationItem::setRight(const QList<Ref<View>> &views)
{
    right_ = views;
    right_.removeAll(Ref<View>());
    didChange_();
}

void NavigationItem::setHidesBack(bool hides)
{
    hidesBack_ = hides;
    didChange_();
}

// Null brings the plain label back. Titles that have been made already stay as they are, since the
// maker runs in setTitle() only.
void NavigationItem::setTitleMaker(Ref<View> (*makeView)(const QString &title))
{
    makeTitle = makeView ? makeView : plainTitle;
}

Ref<Button> barButton(const QString &title, Action<> tapped)
{
    const double width = std::ceil(graphics::textSize(title, BarStyle::FontSize).width());
    const auto button = make<Button>(QRectF(0, 0, width, NavigationBar::Height), title, BarStyle::FontSize);
    button->setTitleColor(BarStyle::Ink);
    button->setTitleColor(BarStyle::Line, Highlighted);
    button->setTitleColor(BarStyle::Line, Disabled);
    button->on(Tapped, { button.get(), [tapped] { tapped(); } });
    // Cancel, close and back: such buttons get the same key role as the bar's own back button.
    if (title == "取消" || title == "关闭" || title == "返回")
        Keys::setRole(*button, Keys::Role::Cancel);
    return button;
}

NavigationBar::NavigationBar(Action<> goBack)
    : View({ 0, 0, device::profile().screen.width(), Height })
    , goBack_(std::move(goBack))
    , backImage_(plainBackArrow())
{
    setResizing(FlexibleWidth);
    const auto addStrip = [this](double y, double height, QColor color) {
        const auto strip = make<View>(QRectF(0, y, width(), height));
        strip->setBackground(color);
        strip->setResizing(FlexibleWidth);
        strip->setInteractive(false);
        add(strip);
    };
    // Begins above the bar's own top edge, so that the ground also fills the space behind the
    // status bar. Both strips are added before the row and so lie under it.
    addStrip(-StatusBar::Height, StatusBar::Height + Height, BarStyle::Ground);
    addStrip(Height - BarStyle::LineWidth, BarStyle::LineWidth, BarStyle::Line);
    row_ = &add(make<View>(bounds()));
}

void NavigationBar::show(ViewController &screen, bool canGoBack, Animated animated)
{
    // Cuts off the previous item, or a later change to it would refill the row for a screen that
    // isn't its own. If the same screen is shown again, it is connected anew below.
    if (ViewController *const old = screen_.get())
        old->navigationItem().didChange_ = {};
    screen_ = &screen;
    screen.navigationItem().didChange_ = { this, &NavigationBar::fillRow };
    canGoBack_ = canGoBack;

    const Ref<View> oldRow = std::exchange(row_, make<View>(bounds()));
    // Directly above the old row rather than at the very top, so that views added by callers stay
    // in front.
    insert(row_, subviews().indexOf(oldRow) + 1);
    fillRow();
    if (animated == Animated::No)
        return oldRow->removeFromSuperview();

    // One after the other: two titles on top of each other can't be read.
    const double seconds = ScreenMove::Seconds;
    oldRow->setInteractive(false);
    // The row's own alpha is the end value already, and the animation plays over it. So the row
    // doesn't show again between the end of the fade and its removal.
    oldRow->setAlpha(0);
    play(*oldRow, "fade",
        { .property = Property::Alpha,
            .values = { 1, 0 },
            .seconds = seconds / 2,
            .done = { oldRow.get(), &View::removeFromSuperview } });
    // The repeated zero holds the new title back while the old one fades during the first half,
    // 0.175 of 0.35 seconds.
    play(*row_, "fade", { .property = Property::Alpha, .values = { 0, 0, 0.5, 1 }, .seconds = seconds });
}

void NavigationBar::setBackImage(const Image &image)
{
    backImage_ = image;
    // fillRow() keeps a button that is in the row, so it must be dropped here for the new image to
    // be used.
    back_ = nullptr;
    fillRow();
}

// Views that stay are not taken out, so a search field in the title keeps its focus when a button changes.
void NavigationBar::fillRow()
{
    // Nothing has been shown yet, as when setBackImage() is called early, or the screen is gone.
    if (!screen_)
        return;
    const NavigationItem &item = screen_.get()->navigationItem();
    // Left views take the place of the back button. One that sits in an earlier row isn't reused
    // but fades out with that row; within the same row it is kept.
    if (!canGoBack_ || item.hidesBack_ || !item.left_.isEmpty())
        back_ = nullptr;
    else if (!back_ || back_->superview() != row_.get())
        back_ = makeBackButton();

    QList<Ref<View>> views = QList { back_, item.titleView_ } + item.left_ + item.right_;
    // The back button and the title may both be null.
    views.removeAll(Ref<View>());
    for (const auto &view : row_->subviews()) {
        if (!views.contains(view))
            view->removeFromSuperview();
    }
    for (const auto &view : views)
        row_->add(view);
    requestLayout();
}

Ref<Button> NavigationBar::makeBackButton()
{
    const auto button = make<Button>(QRectF(0, 0, BackWidth, Height));
    button->setImage(backImage_);
    // Keeps the arrow within the first 30 points, while the button takes touches over all 44.
    button->setImageInset({ 0, 0, BackWidth - BackRoom, 0 });
    button->on(Tapped, { this, [this] { goBack_(); } });
    Keys::setRole(*button, Keys::Role::Cancel);
    return button;
}

void NavigationBar::layout()
{
    row_->setFrame(bounds());
    if (!screen_)
        return;
    const NavigationItem &item = screen_.get()->navigationItem();

    // The back button stays at x = 0, where it was made, and the rest starts at 30 + 8 = 38. It
    // exists only if there are no left views.
    double left = back_ ? BackRoom + Gap : item.left_.isEmpty() ? Gap : Margin;
    for (const auto &view : item.left_) {
        placeInRow(*view, left);
        left += view->width() + Gap;
    }
    double right = width() - (item.right_.isEmpty() ? Gap : Margin);
    // The first view is the outermost one, and the others follow towards the middle.
    for (const auto &view : item.right_) {
        placeInRow(*view, right - view->width());
        right -= view->width() + Gap;
    }
    // Centred in the bar if the buttons allow it, otherwise moved just far enough. In a bar 320
    // wide with the back button and one right view of 40, left is 38 and right is 306 - 48 = 258.
    // A title of 200 would be centred at 60 but must end by 258, so it goes to 58. If there is no
    // room at all, its width becomes 0.
    if (View *const title = item.titleView_.get()) {
        title->setWidth(std::min(title->width(), std::max(0.0, right - left)));
        placeInRow(*title, std::max(left, std::min((width() - title->width()) / 2, right - title->width())));
    }
}

}
