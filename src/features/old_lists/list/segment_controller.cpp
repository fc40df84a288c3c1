/*
 * Fills a bar of five equal places from left to right: first the sort codes whose measure it
 * knows, then the brand button and the look toggle while a place is left. An update with codes
 * throws the old buttons away and builds new ones, whose taps go to the delegate. A button's place
 * follows from the number of buttons already there, so the order of adding is the order on screen.
 */
#include "features/old_lists/list/segment_controller.h"

#include "kit/view_parts.h"

static constexpr int SortPlaces = 5;

VLSegmentController::VLSegmentController(Weak<VLSegmentControllerDelegate> delegate)
    : View({ 0, 0, 320, Height })
    , delegate_(std::move(delegate))
{
    addBox(*this, bounds(), Palette::page).setAlpha(0.95);
    UIFactory::addLine(*this, Height);
    add(buttons_);
}

void VLSegmentController::updateSortButtons(const QStringList &codes, const QString &current, bool isImageModel)
{
    buttons_->removeSubviews();
    if (codes.isEmpty())
        return;
    for (const QString &code : codes)
        addSortButton(code, current);
    // With four known orders the brands take the fifth place and the look toggle is left out; with
    // five orders both are.
    if (!isFull())
        addButton("品牌", { this, [this] { delegate_->didPressBrand(); } });
    if (!isFull())
        showModeOn(addButton({}, { this, [this] { delegate_->changeImageModel(); } }), isImageModel);
}

bool VLSegmentController::isFull() const
{
    return buttons_->subviews().size() == SortPlaces;
}

ui::Button &VLSegmentController::addButton(const QString &title, Action<> tapped)
{
    // At the initial width of 320 a place is 64 wide, so the third button starts at 2 * 64 = 128.
    const double place = width() / SortPlaces;
    auto &button
        = buttons_->add(make<ui::Button>(QRectF(place * buttons_->subviews().size(), 0, place, Height), title, 13));
    button.setTitleColor(Palette::mid);
    button.on(ui::Tapped, { this, [tapped] { tapped(); } });
    return button;
}

// A code is a measure and a direction: "sales_1". Only the price can be turned round.
void VLSegmentController::addSortButton(const QString &code, const QString &current)
{
    static const QHash<QString, QString> titles { { "default", "默认" }, { "end", "即将结束" }, { "sales", "销量" },
        { "score", "评分" }, { "time", "时间" }, { "comment", "评论数" }, { "price", "  价格" } };
    const QString measure = code.section('_', 0, 0);
    if (!titles.contains(measure) || isFull())
        return;

    const bool isCurrent = measure == current.section('_', 0, 0);
    QString title = titles[measure];
    QString next = code;
    if (measure == "price") {
        title += current == "price_1" ? "↓" : "↑";
        // The direction in the code given for the price is ignored. While "price_0" is current a
        // tap sends "price_1"; while "sales_1" is current it sends "price_0".
        next = current == "price_0" ? "price_1" : "price_0";
    }
    const auto choose = [this, next, current] {
        if (next != current)
            delegate_->valueDidChange(next);
    };
    addButton(title, { this, choose }).setTitleColor(isCurrent ? Palette::red : Palette::mid);
}

void showModeOn(ui::Button &toggle, bool isImageModel)
{
    // While it is pressed, the button shows the picture of the other look.
    toggle.setImage(isImageModel ? "xiaotu" : "datu");
    toggle.setImage(isImageModel ? "datu" : "xiaotu", ui::Highlighted);
}
