/*
 * Builds a scrolling page with the icon and the client's version and, if a newer version is known,
 * its notes and an update button below. addUpdate() stacks these from a given top and returns
 * where they end, from which viewDidLoad() sets the content height. A tap on the button is logged
 * before the store opens.
 */
#include "features/account/settings/about_view_controller.h"

#include "core/logs/user_operate_log.h"
#include "core/request/identity.h"
#include "core/support/views.h"
#include "features/account/settings/newer_version.h"
#include "kit/controls/color_button.h"
#include "kit/labels/styled_labels.h"
#include "kit/tab_bar_flag.h"
#include "kit/view_parts.h"
#include "ui/controls/button.h"
#include "ui/scrolling/scroll_view.h"
#include "ui/views/image_view.h"

static constexpr double IconBlockHeight = 140;

AboutViewController::AboutViewController()
{
    setTitle("关于");
    setHidesTabBarWhenViewWillAppear(*this);
}

void AboutViewController::viewDidLoad()
{
    auto &page = view().add(make<ui::ScrollView>(view().bounds()));
    page.setResizing(ui::FlexibleSize);
    page.setAlwaysBounces(Qt::Vertical);
    page.setBackground(Palette::page);

    // Asked once for both the version text and the page's height, so the two can't disagree.
    const bool isOld = NewerVersion::isKnown();
    const QString version = QString(isOld ? "V%1" : "V%1 已是最新版本").arg(Client::version());
    page.add(make<ui::ImageView>(QRectF(), "Icon")).setPosition({ page.width() / 2, 60 });
    page.add(
        UIFactory::commonUILabelWithTitle(version, { 0, 102, page.width(), 20 }, Palette::dark, Qt::AlignCenter, 14));
    page.setContentSize({ page.width(), isOld ? addUpdate(page, IconBlockHeight) + 20 : IconBlockHeight });
}

double AboutViewController::addUpdate(ui::View &page, double top)
{
    const QString notes = QString("V%1版本更新信息\n\n%2").arg(NewerVersion::number(), NewerVersion::message());
    const double width = page.width() - 40;
    // Measured with the label's own font size and width, or the text would be cut off or leave a
    // hole. From a top of 140, notes 100 high run from 155 to 255 and the button from 274 to 314,
    // which makes the content 334 high.
    const QRectF frame(20, top + 15, width, VLFunction::getHeightForString(notes, 14, width));
    UIFactory::addLine(page, top);
    page.add(make<ui::Label>(frame, notes, 14, Palette::ink)).setLines(0);

    ui::Button &button = page.add(buttonWithColor(Palette::red, Palette::wine));
    button.setFrame({ 30, frame.bottom() + 19, page.width() - 60, 40 });
    button.setTitle("我要升级到V" + NewerVersion::number());
    button.setRadius(3);
    button.setClips(true);
    button.on(ui::Tapped, { this, &AboutViewController::clickUpdateButton });
    return button.frame().bottom();
}

void AboutViewController::clickUpdateButton()
{
    UserOperateLog::addUserOperate(LogPage::About, LogEvent::Update);
    NewerVersion::jumpToAppStore();
}
