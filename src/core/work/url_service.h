#pragma once

#include "base/value.h"

// Two handlers for VLService that ask a server and read its JSON, whatever the HTTP status. They wait for the reply, so
// they never run on the main thread. A request goes out once.
namespace VLURLService {

// Keys of the parameters …
inline constexpr auto Url = "VLURLSERVICE_URL"; // Escaped already.
inline constexpr auto Method = "VLURLSERVICE_METHOD"; // "GET" if there is none.
inline constexpr auto Parameters = "VLURLSERVICE_PARAMETERS"; // A dictionary of texts, as typed.
inline constexpr auto FileArray = "VLURLSERVICE_FILEARRAY"; // A list of file().

// … and of the result.
inline constexpr auto Result = "VLURLSERVICE_RESULT";

// The service types.
QString sendRequest();
QString sendMultiPartFormRequest();

Value file(const QString &keyName, const QString &fileName, const QString &contentType, const QByteArray &bytes);
QString assembleRequestParametersWithDict(const Value &fields); // "a=1&b=2", escaped.

}

namespace VLServiceUtils {

// The API's address with the action and its signature, but without a token. Empty without an action.
QString assembleUrlCommonPartWithActionName(const QString &action);

}
