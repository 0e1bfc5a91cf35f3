// Writes a log record as one line of JSON, for files that programs read.
#pragma once

#include <string>
#include <string_view>

struct LogRecord;

namespace LogLineJsonWriter {

/// The result contains no line breaks, not even at its end.
std::string WriteLine(const LogRecord& record);
std::string Escape(std::string_view text);

}
