// A rule for lines of the engine's log that are known to be unimportant, as the packaged file "qv-log-exclude"
// describes it.
#pragma once

#include "engine/base/Result.h"
#include "engine/base/program/Log.h"

#include <functional>
#include <string>
#include <string_view>

class Fields;

struct LogExclusionRule
{
    bool exclude = true;         // false: the rule is ignored
    std::string logType = "Any"; // "error", "assert", "warning", "log" or "exception", in any case
    std::string exceptionType;   // of the caught exception, with or without its namespace, in any case
    std::string messageContains; // a part of the line
    std::string stackContains;   // a part of what is known of where an error came from
    bool isRegex = false;        // both are regular expressions
    std::string reason;          // used to count what the rule has left out

    void Describe(Fields& f);

    using Matches = std::function<bool(LogKind kind, std::string_view message, std::string_view stack)>;
    /// Fails for an invalid rule, and for one that would match every line.
    Result<Matches> Compile() const;
};
