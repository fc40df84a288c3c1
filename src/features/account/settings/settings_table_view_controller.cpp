/*
 * Lists the settings from one constant array, which gives the row count, heights, titles and what
 * a tap does. The picture row carries a switch that stores its choice at once; the other entries
 * open a screen, the reader or the question about the cache. Clearing lists the files in the
 * background, and clearFrom() then deletes them step by step while a ring shows the progress.
 * configPreview() adds a field for a preview date, which savePreViewDate() stores.
 */
#include "features/account/settings/settings_table_view_controller.h"

#include "base/files.h"
#include "base/notices.h"
#include "base/text.h"
#include "base/user_defaults.h"
#include "core/support/utilities.h"
#include "features/account/menu_rows.h"
#include "features/account/settings/newer_version.h"
#include "features/messages/favourable_vc.h"
#include "features/messages/message_settings.h"
#include "kit/dialogs/action_sheet.h"
#include "kit/dialogs/alert_view.h"
#include "kit/labels/styled_labels.h"
#include "kit/tab_bar_flag.h"
#include "shell/app_notices.h"
#include "shell/links/router.h"
#include "shell/screens.h"
#include "ui/controls/button.h"
#include "ui/controls/switch.h"
#include "ui/screens/navigation_controller.h"
#include "ui/views/image_view.h"

#include <QDir>

namespace {

enum class Row { Gap, Pictures, Cache, Pushes, Discounts, Help, About, Feedback, Reader };

// An entry's place here is its row on the screen, so inserting or moving one needs no other index
// changed. A new kind of row also needs its case in didSelectRow(). Gaps have no title and must be
// caught before it is used.
constexpr struct {
    Row row;
    const char *title = nullptr;
} Rows[] = {
    { Row::Gap },
    { Row::Pictures, "显示高清图片" },
    { Row::Cache, "清除缓存" },
    { Row::Gap },
    { Row::Pushes, "推送设置" },
    { Row::Discounts, "我的优惠" },
    { Row::Gap },
    { Row::Help, "使用帮助" },
    { Row::About, "关于" },
    { Row::Feedback, "意见反馈" },
    { Row::Gap },
    { Row::Reader, "Velora读书" },
};
constexpr int RowCount = std::size(Rows);

constexpr qsizetype FilesPerStep = 50; // Of the progress ring.

Ref<ui::View> makePictureSwitch()
{
    const auto control = make<ui::Switch>();
    // Captured as a plain pointer: a Ref inside an action that the switch itself holds would keep
    // the switch alive for good.
    const auto switchValueChanged = [self = control.get()] {
        // The switch says "high definition" but the setting says "small images", so each is the
        // other's opposite: switched on, "NO" is stored. The running setting and the stored one
        // are changed together.
        Utilities::openSmallImageModelue(!self->isOn());
        UserDefaults::set(SmallImagesKey, self->isOn() ? "NO" : "YES");
    };
    // Set before the handler is attached, so the first value isn't stored as if it were a choice.
    control->setOn(!Utilities::getSmallImageModelue());
    control->on(ui::Changed, { control.get(), switchValueChanged });
    return control;
}

Ref<ui::View> makeNewerVersionLabel()
{
    const auto label
        = UIFactory::commonUILabelWithTitle("NEW", { 47, 14, 30, 15 }, Palette::white, Qt::AlignCenter, ui::bold(9));
    label->setBackground(Palette::red);
    label->setRadius(label->height() / 2);
    return label;
}

void removePicturesAmong(const QStringList &files)
{
    QDir caches(Files::caches());
    for (const QString &name : files) {
        // Case counts: a name ending in ".JPG" stays, as do files of other kinds. The names come
        // without a path and are looked up in the caches directory.
        if (name.endsWith(".jpg") || name.endsWith(".png"))
            caches.remove(name);
    }
}

}

SettingsTableViewController::SettingsTableViewController()
{
    setTitle("设置");
    setHidesTabBarWhenViewWillAppear(*this);
}

void SettingsTableViewController::viewDidLoad()
{
    auto &table = view().add(make<ui::TableView>(view().bounds()));
    MenuRows::style(table);
    table.setDataSource(this);
}

int SettingsTableViewController::numberOfRows(ui::TableView &, int)
{
    return RowCount;
}

double SettingsTableViewController::heightForRow(ui::TableView &, ui::IndexPath path)
{
    return Rows[path.row].row == Row::Gap ? MenuRows::GapHeight : ui::TableCell::StandardHeight;
}

Ref<ui::TableCell> SettingsTableViewController::cellForRow(ui::TableView &table, ui::IndexPath path)
{
    const auto [row, title] = Rows[path.row];
    if (row == Row::Gap)
        return MenuRows::gap(table);

    // Made anew for each row instead of reused, as label, switch, arrow and "NEW" mark differ and
    // would pile up in an old cell.
    const auto cell = make<ui::TableCell>();
    cell->content().add(make<ui::Label>(QRectF(15, 0, 200, ui::TableCell::StandardHeight), title, 14, Palette::ink));
    // The last entry before a gap, or of the whole table, gets a full-width line. The count must
    // be tested first, or the last row would read past the end of Rows.
    if (path.row + 1 == RowCount || Rows[path.row + 1].row == Row::Gap)
        cell->setSeparatorInset(0);
    if (row == Row::About && NewerVersion::isKnown())
        cell->content().add(makeNewerVersionLabel());
    if (row == Row::Pictures) {
        cell->setAccessory(makePictureSwitch());
        // A tap on this row does nothing outside the switch, so it doesn't light up either.
        cell->setSelectionColor(Palette::clear);
    } else {
        MenuRows::addArrow(*cell);
    }
    return cell;
}

void SettingsTableViewController::didSelectRow(ui::TableView &table, ui::IndexPath path)
{
    table.deselectRow(path);
    switch (Rows[path.row].row) {
    case Row::Cache:
        return VLActionSheet::callWithTitle("确定要清空Velora的本地所有缓存数据？",
            { { "清空缓存数据", { this, &SettingsTableViewController::clearCache } } });
    case Row::Pushes:
        return push(make<PushSettingsTableViewController>());
    case Row::Discounts:
        return push(make<FavourableVC>());
    case Row::Help:
        return push(screens().help());
    case Row::About:
        return push(screens().about());
    case Row::Feedback:
        return push(screens().feedback());
    case Row::Reader:
        return VLUIUtils::actionForLinkURL("vlreader://");
    case Row::Gap:
    case Row::Pictures:
        return;
    }
}

void SettingsTableViewController::clearCache()
{
    clearing_ = &ui::ProgressOverlay::show(view(), "正在清除缓存");
    clearing_->setProgress(0);
    Files::removeUnfinished();
    // Gives plain files and no subdirectories. The listing runs in the background, and the
    // deleting starts when it is handed back.
    inBackground([] { return QDir(Files::caches()).entryList(QDir::Files, QDir::Unsorted); },
        { this, [this](const QStringList &files) { clearFrom(files, 0); } });
}

void SettingsTableViewController::clearFrom(const QStringList &files, qsizetype first)
{
    // An empty list goes straight to the closing message, so the division below never meets a size
    // of 0.
    if (first < files.size()) {
        clearing_->setProgress(double(first) / files.size());
        // The next step starts when the worker is done with this one. With 120 files the steps
        // begin at 0, 50 and 100, the ring shows 0, 0.42 and 0.83, and the call with 150 ends it;
        // mid() gives the last step just 20 names.
        const Action<> goOn(this, [this, files, first] { clearFrom(files, first + FilesPerStep); });
        return onWorkerThread([step = files.mid(first, FilesPerStep)] { removePicturesAmong(step); }, goOn);
    }
    clearing_->setPicture(make<ui::ImageView>(QRectF(), "clearCacheComplete"));
    clearing_->setText("已经成功清除缓存");
    clearing_->hideAfter(2);
}

void SettingsTableViewController::configPreview()
{
    constexpr double FromBottom = 210;
    // A second call would otherwise add another field and another keyboard observer.
    if (previewField_)
        return;
    previewField_ = make<ui::TextField>(QRectF(10, view().height() - FromBottom, 300, 35));
    view().add(previewField_).setResizing(ui::FlexibleTop);
    previewField_->setPlaceholder("请按照年月日时分的格式输入 201409030809");
    previewField_->setBackground(Qt::yellow);
    previewField_->setReturnKey(ui::TextField::ReturnKey::Done);
    previewField_->setFont(14);
    previewField_->setTextColor(Palette::ink);
    previewField_->setDelegate(this);
    navigationItem().setRight({ ui::barButton("保存", { this, &SettingsTableViewController::savePreViewDate }) });

    const auto stayInSight = [this](const Value &keyboard) {
        // A keyboard 216 high lifts the field's top to 216 + 35 = 251 above the lower edge. At
        // height 0 the 35 is less than 210, so the field goes back to its resting place.
        const double lift = std::max(keyboard["height"].real() + previewField_->height(), double(FromBottom));
        ui::animate(keyboard["seconds"].real(), [&] { previewField_->setY(view().height() - lift); });
    };
    observe(ui::keyboardWillMove, { this, stayInSight });
}

void SettingsTableViewController::savePreViewDate()
{
    previewField_->endEditing();
    const QDateTime date = dateFrom(previewField_->text(), "yyyyMMddHHmm");
    // Text that doesn't parse, an empty field included, stores 0 and so replaces an earlier date.
    UserDefaults::set("mix_preview_date", date.isValid() ? date.toSecsSinceEpoch() : qint64(0));
    VLAlertView::callAlert("保存成功", {}, { "OK" });
}
