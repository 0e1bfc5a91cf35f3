// A logged message, as it is passed from the logging thread to the sinks.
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
    std::string filePath; // name of the source file that logs, without its folder
    int lineNumber = 0;
    std::string exceptionMessage;
    std::string exceptionStackTrace; // description of the logged error, with everything that is known about it

    bool HasException() const { return !exceptionMessage.empty(); }
};
