/*
 * Shows announcements in turn under a button that covers them. show() rebuilds the strip, and
 * takes the labels and valueArray_ from the same records in the same order, so the index of the
 * shown line also finds its page. The icon is optional, and decides on the layout as well as on
 * the logging of taps.
 */
#include "cms/theme/speaker_view.h"

#include "cms/theme/sliding_lines.h"
#include "core/logs/user_operate_log.h"
#include "kit/controls/color_button.h"
#include "kit/palette.h"
#include "shell/links/router.h"
#include "ui/views/label.h"

static constexpr double ChangeSeconds = 6;
static constexpr QPointF Travel(0, 100);
static constexpr double MostLineWidth = 265;

SpeakerView::SpeakerView(QRectF frame)
    : View(frame)
{
    setClips(true);
    setFestivalMode(false);
}

// Defined here, where SlidingLines is a complete type. The header only declares it.
SpeakerView::~SpeakerView() = default;

void SpeakerView::show(const Records<Str> &announcements, Icon icon)
{
    const bool hasIcon = icon == Icon::Shown;
    valueArray_ = announcements;
    // Lets show() be called again. The icon's view is held by a member, so it outlives this and is
    // added again below.
    removeSubviews();

    const double left = hasIcon ? 43 : 10;
    // On a strip 320 wide with an icon, 277 are left and the limit of 265 applies. On one of 280
    // the line gets 237.
    const QRectF line(left, 8, std::min(MostLineWidth, width() - left), 20);
    QList<Ref<View>> labels;
    for (const auto &each : announcements)
        labels.append(make<ui::Label>(line, each->link_word, 14, Palette::dark));
    lines_ = make<SlidingLines>(bounds(), labels, Travel, ChangeSeconds);
    add(lines_).setRunsWhileDragging(true);
    add(speakerImageView_).setHidden(!hasIcon);

    // Added last, over the lines, which take no touches themselves.
    auto &button = add(buttonWithColor({}, Palette::grey(0, 51)));
    button.setFrame({ 0, 0, hasIcon ? 304 : width(), 36 });
    button.on(ui::Tapped, { this, &SpeakerView::speakerImgButtonPressed });
}

void SpeakerView::setFestivalMode(bool isFestival)
{
    setBackground(isFestival ? QColor(203, 0, 4) : QColor(251, 177, 72));
    speakerImageView_->setImage(isFestival ? "NewSpeakerIcon_festival" : "NewSpeakerIcon");
}

void SpeakerView::speakerImgButtonPressed()
{
    // The button is made only in show(), after lines_, so lines_ is set by the time of a tap. An
    // empty list of announcements gives -1.
    const qsizetype index = lines_->shownIndex();
    if (index < 0)
        return;
    if (!speakerImageView_->isHidden()) {
        // Positions are logged from 1: the first announcement is "index=2-1".
        UserOperateLog::addUserOperate(
            LogPage::Home, LogEvent::Announcement, { .others = QString("index=2-%1").arg(index + 1) });
    }
    VLUIUtils::showViewControllerByCMSlink("cmsbaseview://" + valueArray_[index]->page_id);
}
