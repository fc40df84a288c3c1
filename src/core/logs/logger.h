#pragma once

#include "base/value.h"

// The guard logs: mistakes that the client has survived, kept for the server. One file for each type.
namespace VLLogger {

enum class LogType { DictionaryLiteral, NullString, NullStringInit, NullKey, ScreenFlow, IndexOutOfRange };

// On any thread.
QString getFileNameForLogType(LogType type);
QString readLog(LogType type);
bool writeLog(LogType type, const QString &record); // False if the record is empty or the log is full.
void logIncident(LogType type, const QString &details); // Writes the details and where the customer is.

// At the end of the launch. What the server has taken is removed; the rest waits for the next launch.
void uploadLogs();

}

namespace FunctionStack {

// The shell knows which screen is on top of the selected tab, and says here how to ask.
void setTopScreenFinder(std::function<const Object *()> finder);
QString getContentInfo(); // The build and that screen's class. On the main thread.

}

// For data that should be complete and might not be: each carries on, and leaves a record if something is missing.
// Lists have elementAt(). Records show "*" in place of a value, which might be a secret.
namespace Guarded {

Value dictionary(const QList<Value::Entry> &entries); // Absent if a key or a value is missing.
QString text(const QString &text); // Empty in place of null.
void setValue(Value &dictionary, const QString &key, const Value &value); // Changes nothing without a key.

}
