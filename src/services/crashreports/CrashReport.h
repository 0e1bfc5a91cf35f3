// An error, with what is known about the game's state at that moment.
#pragma once

#include "engine/base/NamedEnum.h"

#include <map>
#include <string>
#include <vector>

class Fields;

NAMED_ENUM(ErrorSeverity, Info, Warning, Error, Fatal)

NAMED_ENUM(ReportKind, Error, Exception, EngineLogError,
           NativeCrash // a crash that ended the game before its last start
)

/// The usual categories of errors. Any other text is allowed, too.
namespace ErrorCategory {

inline constexpr const char* JsonParse = "JsonParse";
inline constexpr const char* JsonMissingField = "JsonMissingField";
inline constexpr const char* JsonInvalidFormat = "JsonInvalidFormat";
inline constexpr const char* Validation = "Validation";
inline constexpr const char* InvalidArgument = "InvalidArgument";
inline constexpr const char* Network = "Network";
inline constexpr const char* Timeout = "Timeout";
inline constexpr const char* Platform = "Platform";
inline constexpr const char* Unknown = "Unknown";

}

struct CrashReport
{
    std::string id;
    ReportKind kind = ReportKind::Error;
    ErrorSeverity severity = ErrorSeverity::Error;
    std::string category = ErrorCategory::Unknown;
    std::string message;
    std::string stackTrace;
    bool isFatal = false;
    std::string timestamp; // when the error happened, in UTC: "2024-03-05T14:07:09.1234567Z"
    std::string appVersion;
    std::string platform;
    std::string osVersion;
    std::string deviceModel;
    std::string sessionId;
    std::string userId;
    std::map<std::string, std::string> customKeys;
    std::vector<std::string> breadcrumbs; // what has happened before the error, the oldest first

    void Describe(Fields& f);
};
