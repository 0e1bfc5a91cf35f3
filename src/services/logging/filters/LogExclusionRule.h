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
    bool exclude = true; // false: the rule is ignored
    // "error", "assert", "warning", "log" or "exception"; upper and lower case don't matter
    std::string logType = "Any";
    /// The type of the caught exception, with or without its namespace; upper and lower case don't matter.
    std::string exceptionType;
    std::string messageContains; // a text that the line must contain
    std::string stackContains;   // a text that the description of the error's origin must contain
    bool isRegex = false;        // whether both texts are regular expressions
    std::string reason;          // used to count what the rule has left out

    void Describe(Fields& f);

    using Matches = std::function<bool(LogKind kind, std::string_view message, std::string_view stack)>;
    /// Fails for an invalid rule, and for one that would match every line.
    Result<Matches> Compile() const;
};
