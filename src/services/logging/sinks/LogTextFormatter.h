// Formats a log record as a line that people can read.
#pragma once

#include <string>
#include <string_view>

struct LogRecord;

namespace LogTextFormatter {

/// Returns a record as "2026-03-01 18:02:11 [prefix] [Game]  [login] the message", with an error below it.
std::string Format(const LogRecord& record, std::string_view applicationPrefix, std::string_view categoryFormat);

}
