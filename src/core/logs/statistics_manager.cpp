/*
 * Keeps a running tally for each API action in memory, loaded from a property list. addBytes()
 * changes the tally and raises a flag; the timer lowers the flag and writes the file, so quiet
 * periods cost no writing.
 */
#include "core/logs/statistics_manager.h"

#include "base/files.h"
#include "core/support/file_manager.h"

QString StatisticsManager::path()
{
    return VLFileManager::getPathForFileName("UserTrafficLog.plist");
}

StatisticsManager::StatisticsManager()
    : trafficInfo_(Files::readValue(path()))
{
    // A file without a version of at least 1 is replaced by an empty tally.
    if (trafficInfo_["version"].real() < 1) {
        trafficInfo_.set("version", "1.000000");
        trafficInfo_.set("logs", Value::dictionary());
        Files::writeValue(path(), trafficInfo_);
    }
    checkWriteTimer_.every(30, { this, &StatisticsManager::writeIfChanged });
}

void StatisticsManager::addBytes(int bytes, const QString &url)
{
    if (!url.contains("action="))
        return;
    // An address ending in "?action=search&page=2" gives "search".
    const QString action = url.section("action=", 1).section('&', 0, 0);
    Value logs = trafficInfo_["logs"];
    const Value old = logs[action.toUtf8()];
    // Dividing by 1024.0 keeps fractions: 512 bytes add 0.5.
    logs.set(action.toUtf8(),
        Value::dictionary({ { "action", action }, { "count", old["count"].integer() + 1 },
            { "usage", old["usage"].real() + bytes / 1024.0 } }));
    trafficInfo_.set("logs", logs);
    hasNewChange_ = true;
}

void StatisticsManager::writeIfChanged()
{
    if (std::exchange(hasNewChange_, false))
        Files::writeValue(path(), trafficInfo_);
}
