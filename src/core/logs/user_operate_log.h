#pragma once

#include "base/object.h"
#include "core/logs/log_names.h"

#include <QString>

// A screen's row in the log page table.
struct LogPageEntry {
    LogPage pageID = LogPage::None;
    LogEvent show = LogEvent::None; // The event of its appearing.
    QString name = "其他"; // As the source of an event.
};

// Where a link was opened.
struct LogPageData {
    LogPage curLogPageNum = LogPage::Unlisted;
    QString curSourceID = "";
};

// A screen whose row depends on what it shows. The others stand in the page table.
struct UserOperateLogPageSource {
    virtual ~UserOperateLogPageSource() = default;
    virtual LogPageEntry logPageEntry() const = 0;
    virtual LogPageData logPageData() const { return { logPageEntry().pageID }; }
};

// What the customer does, a line for each action, kept in a file until the server has it.
namespace UserOperateLog {

struct Details {
    QString special = {}; // Mostly the id of the page or product where it happened.
    QString addition = {};
    QString others = {};
    double duration = 0;
};

// On any thread.
void addUserOperate(LogPage page, LogEvent event, const Details &details = {});
QByteArray getUserLogData();
void clearData();

// Sends the lines, unless some are on their way, and removes them once the server has taken them.
void upload();

// A screen that is no UserOperateLogPageSource is looked up there. Without a row, or null, it counts as unlisted.
void setPageTable(LogPageEntry (*rowOf)(const Object &screen));
void pageShow(const Object *screen);
void addLogWithSource(LogPage page, LogEvent event, const QString &other, const Object *sourceScreen);
LogPageData getLogPageDataFromClass(const Object *screen);

QString assumbleMsgUserLogOthers(const QString &link); // The `others` of a link from a push message.

// A notice for a usage-analytics reporter, with "event" and "label". Posted for the events that those count.
inline constexpr auto analyticsNotice = "usage analytics event";

}
