#pragma once

#include <QString>

#include <source_location>

// A line for developers, on standard error and with --verbose only. On any thread.
// Never give it a token, password, code, phone or identity number.
void debugLine(const QString &message, std::source_location place = std::source_location::current());

void setVerbose(bool verbose);
