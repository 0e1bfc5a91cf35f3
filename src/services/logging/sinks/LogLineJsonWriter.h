// Writes a log record as one line of JSON, for files that programs read.
#pragma once

#include <string>
#include <string_view>

struct LogRecord;

namespace LogLineJsonWriter {

/// Returns the record as one line of JSON, without a line break at its end.
std::string WriteLine(const LogRecord& record);
std::string Escape(std::string_view text);

}
