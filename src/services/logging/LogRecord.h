// One thing that was logged, as it travels from the thread that logged it to the sinks.
#pragma once

#include "engine/data/DateTime.h"
#include "services/logging/LogLevel.h"

#include <string>

struct LogRecord
{
    DateTime utcTimestamp;
    LogLevel level = LogLevel::Info;
    std::string category;
    std::string message;
    std::string scope;
    std::string memberName;
    std::string filePath; // the file's name only
    int lineNumber = 0;
    std::string exceptionMessage;
    std::string exceptionStackTrace; // all that is known of the error

    bool HasException() const { return !exceptionMessage.empty(); }
};
