/*
 * Builds the tab switch and the column headings that the wallet's lists share. A tap goes through
 * select(), which stores the index, slides the bar and only then tells the owner.
 */
#include "features/wallet/coupons/list_parts.h"

#include "kit/view_parts.h"
#include "ui/views/animation.h"

static constexpr QSizeF TabSize(160, 43);
static constexpr double TabBarHeight = 2.5;

CouponTabs::CouponTabs(const std::array<QString, 2> &titles, QColor barColor, Action<> changed)
    : View({ 0, 0, 2 * TabSize.width(), TabSize.height() + TabBarHeight })
    , changed_(std::move(changed))
{
    for (const QString &title : titles) {
        // Read before the button is appended, so it is that button's own index: 0 at x = 0, then 1
        // at x = 160.
        const int index = buttons_.size();
        const QRectF frame(QPointF(index * TabSize.width(), 0), TabSize);
        ui::Button &button = add(buttons_.emplaceBack(make<ui::Button>(frame, title, 14)));
        button.on(ui::Tapped, { this, [this, index] { select(index); } });
    }
    addBox(*this, { 0, TabSize.height(), width(), TabBarHeight }, Palette::grey(230));
    bar_ = &addBox(*this, { 0, TabSize.height(), TabSize.width(), TabBarHeight }, barColor);
    showSelection();
}

void CouponTabs::select(int index)
{
    // A tap on the chosen tab changes nothing and stays silent. The index is stored before
    // changed_() runs, since a listener may read selectedIndex() to pick its rows.
    if (std::exchange(selectedIndex_, index) == index)
        return;
    ui::animate(0.3, [this] { showSelection(); });
    changed_();
}

void CouponTabs::showSelection()
{
    for (int index = 0; index < buttons_.size(); ++index)
        buttons_[index]->setTitleColor(index == selectedIndex_ ? Palette::ink : Palette::mid);
    bar_->setX(buttons_[selectedIndex_]->x());
}

Ref<ui::View> couponHeadings(const std::array<double, 4> &lefts, double top, double height)
{
    static constexpr std::array Words { "到期时间", "面值", "余额", "状态" };
    const auto headings = make<ui::View>();
    headings->setBackground(Palette::page);
    for (size_t column = 0; column < Words.size(); ++column)
        addLabel(*headings, { lefts[column], top, 64, 20 }, Words[column], 14);
    UIFactory::addLine(*headings, height);
    return headings;
}
