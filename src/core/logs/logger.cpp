/*
 * Records mistakes that were survived, in one size-limited file for each type, and uploads them.
 * The Guarded functions check data and hand a masked description to logIncident(), which moves to
 * the main thread, adds the build and the top screen's class, and appends the line through
 * writeLog(). uploadLogs() sends the files and, after a reply without an error, removes the bytes
 * that were sent. Records name a screen only once setTopScreenFinder() has been called.
 */
#include "core/logs/logger.h"

#include "base/debug.h"
#include "base/files.h"
#include "core/logs/log_file.h"
#include "core/request/identity.h"
#include "core/request/old_service.h"

#include <cxxabi.h>
#include <deque>

using VLLogger::LogType;

namespace {

// Indexed by LogType, so the order has to follow that enum. The names are also sent to the server.
constexpr const char *FileNames[] = { "Log_dic_literal_crash", "Log_string_withNilString_crash",
    "Log_init_With_stringNil_crash", "Log_mutableDic_setValueForNilKey", "LOG_VCFLOW", "LOG_ARRAYOUTOFRANGE" };
constexpr qsizetype MostCharacters = 100000;

LogFile &logFile(LogType type)
{
    // Built on first use, from whichever thread comes first, and not destroyed at exit. A LogFile
    // holds a mutex and can't be moved; a deque grows at its end without moving its elements.
    static auto *const files = [] {
        auto *files = new std::deque<LogFile>;
        for (const char *name : FileNames)
            files->emplace_back(Files::temporary() + '/' + name, LogFile::Form { .mostCharacters = MostCharacters });
        return files;
    }();
    return files->at(size_t(type));
}

class VLLogService : public Object, public VLOldService {
public:
    void uploadLog(LogType type)
    {
        const QByteArray sent = logFile(type).contents();
        if (sent.isEmpty())
            return;
        // The callback keeps the bytes as they were sent, so lines added during the upload stay in
        // the file.
        const auto didFinishUploadLog = [type, sent](const VLModel &reply) {
            if (!reply.hasError)
                logFile(type).removeSent(sent);
        };
        const net::FormPart log { "url", VLLogger::getFileNameForLogType(type).toUtf8() + ' ' + sent };
        asynPost<VLModel>({ .action = "parse_error_log", .form = { log } }, { this, didFinishUploadLog });
    }
};

std::function<const Object *()> findTopScreen;

QString className(const Object &object)
{
    // The demangled name is allocated with malloc, hence the release with free.
    const std::unique_ptr<char, void (*)(void *)> name(
        abi::__cxa_demangle(typeid(object).name(), nullptr, nullptr, nullptr), std::free);
    return name.get();
}

QString masked(const Value &value)
{
    return value.isAbsent() ? "(null)" : "*";
}

}

namespace VLLogger {

QString getFileNameForLogType(LogType type)
{
    return FileNames[size_t(type)];
}

QString readLog(LogType type)
{
    return logFile(type).contents();
}

bool writeLog(LogType type, const QString &record)
{
    if (record.isEmpty())
        return false;
    const bool isWritten = logFile(type).append(record);
    if (!isWritten)
        debugLine("write log file error, file is too huge");
    return isWritten;
}

void logIncident(LogType type, const QString &details)
{
    // From another thread the record is written later, and names the screen that is on top by
    // then.
    if (isMainThread())
        writeLog(type, details + FunctionStack::getContentInfo());
    else
        onMainThread([type, details] { logIncident(type, details); }); // Only there can the screens be asked.
}

void uploadLogs()
{
    VLLogService &service = singleInstance<VLLogService>();
    // Asked once for the whole round, since the uploads below are started one after another on the
    // same service. ScreenFlow isn't among them.
    if (service.isBusy())
        return;
    using enum LogType;
    for (const LogType type : { DictionaryLiteral, NullString, NullStringInit, NullKey, IndexOutOfRange })
        service.uploadLog(type);
}

}

void FunctionStack::setTopScreenFinder(std::function<const Object *()> finder)
{
    findTopScreen = std::move(finder);
}

QString FunctionStack::getContentInfo()
{
    const QString build = Client::build();
    const Object *screen = findTopScreen ? findTopScreen() : nullptr;
    return (build.isEmpty() ? build : build + ' ') + (screen ? className(*screen) : QString());
}

Value Guarded::dictionary(const QList<Value::Entry> &entries)
{
    if (std::ranges::none_of(entries, [](const auto &entry) { return entry.key.isNull() || entry.value.isAbsent(); }))
        return Value::dictionary(entries);
    QString pairs;
    // A null key with a value, followed by "id" without one, is recorded as "(null):*,id:(null),".
    for (const auto &[key, value] : entries)
        pairs += QString("%1:%2,").arg(key.isNull() ? "(null)" : key, masked(value));
    VLLogger::logIncident(LogType::DictionaryLiteral, pairs);
    return {};
}

QString Guarded::text(const QString &text)
{
    if (!text.isNull())
        return text;
    VLLogger::logIncident(LogType::NullString, {});
    // Empty but not null, so passing the result through here again makes no second record.
    return "";
}

void Guarded::setValue(Value &dictionary, const QString &key, const Value &value)
{
    if (key.isNull())
        VLLogger::logIncident(LogType::NullKey, " value: " + masked(value));
    else
        dictionary.set(key.toUtf8(), value);
}
