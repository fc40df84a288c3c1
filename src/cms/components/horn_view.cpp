/*
 * Shows one line of text at a time beside a picture, as a button that reports its link. While the
 * view is in a window and has several lines, a timer calls showNext, which builds a button for the
 * next entry and slides it in as the old one leaves.
 */
#include "cms/components/horn_view.h"

#include "cms/components/linked_views.h"
#include "kit/palette.h"
#include "ui/views/animation.h"

static constexpr double HornWidth = 40;
static constexpr double RightMargin = 10;
static constexpr double LineSeconds = 3.5;
static constexpr double SlideSeconds = 0.35;

CMSHornView::CMSHornView(QRectF frame, const Value &entries, Weak<CMSTarget> target)
    : View(frame)
    , hornDatas_(entries.elements())
    , target_(std::move(target))
{
    // The lines start and end their slide a full height outside the view, and would otherwise be
    // drawn over its neighbours.
    setClips(true);
    // Drops entries whose text is a null string; one that is empty but not null stays.
    hornDatas_.removeIf([](const Value &entry) { return entry["link_word"].text().isNull(); });
    // Returning here also keeps createButton from indexing an empty list.
    if (hornDatas_.isEmpty()) {
        setHeight(0);
        return;
    }
    add(make<ui::ImageView>(QRectF(0, 0, HornWidth, height()), "laba")).setFit(ui::ImageView::Whole);
    add(curButton_ = createButton());
}

void CMSHornView::didChangeWindow()
{
    // A single line has nothing to change to, and out of the window the timer rests. index_ is
    // kept, so the turn resumes where it stopped.
    if (isInWindow() && hornDatas_.size() > 1)
        timer_.every(LineSeconds, { this, &CMSHornView::showNext });
    else
        timer_.stop();
}

Ref<ui::View> CMSHornView::createButton() const
{
    const Value &entry = hornDatas_[index_];
    const QRectF frame(HornWidth, 0, std::max(width() - HornWidth - RightMargin, 0.0), height());
    const auto button = make<CMSButton>(frame, entry["link_url"].text(), target_);
    button->setTitle(entry["link_word"].text());
    button->setFont(12);
    button->setTitleColor(Palette::ink);
    button->setTitleColor(Palette::teal, ui::Highlighted);
    button->setContentAlignment(Qt::AlignLeft | Qt::AlignVCenter);
    return button;
}

void CMSHornView::showNext()
{
    // Must come before createButton, which reads index_. Three entries go 0, 1, 2, 0.
    index_ = (index_ + 1) % hornDatas_.size();
    const Ref<View> old = std::exchange(curButton_, createButton());
    curButton_->setY(height());
    curButton_->setAlpha(0);
    add(curButton_);

    const auto slide = [&] {
        old->setY(-height());
        old->setAlpha(0);
        curButton_->setY(0);
        curButton_->setAlpha(1);
    };
    // The old button stays in the view until the slide has ended, so that both are seen moving.
    ui::animate(SlideSeconds, slide, { .done = { old.get(), &View::removeFromSuperview } });
}
