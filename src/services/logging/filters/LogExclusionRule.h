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
    bool exclude = true; // whether the rule has any effect
    // kind of the lines: "error", "assert", "warning", "log" or "exception", in upper or lower case
    std::string logType = "Any";
    /// The type of the caught exception, with or without its namespace, in upper or lower case.
    std::string exceptionType;
    std::string messageContains; // a text that the line must contain
    std::string stackContains;   // a text that the description of the error's origin must contain
    bool isRegex = false;        // whether messageContains and stackContains are regular expressions
    std::string reason;          // name under which the lines that the rule leaves out are counted

    void Describe(Fields& f);

    using Matches = std::function<bool(LogKind kind, std::string_view message, std::string_view stack)>;
    /// Prepares the rule for use. Fails if the rule is invalid, or would match every line.
    Result<Matches> Compile() const;
};
