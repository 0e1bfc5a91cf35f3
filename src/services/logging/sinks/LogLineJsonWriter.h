// A log record as one line of JSON, for files that programs read.
#pragma once

#include <string>
#include <string_view>

struct LogRecord;

namespace LogLineJsonWriter {

/// Without a line break, at its end or anywhere in it.
std::string WriteLine(const LogRecord& record);
std::string Escape(std::string_view text);

}
