/*
 * Turns a rule's texts into one function that tests a line of the log. Compile normalises the
 * kind, prepares the patterns and rejects a rule that is invalid or has no condition; only then
 * does it build the function. All conditions that are set must hold, and those left empty are
 * skipped. The function owns copies of what it needs, so it may outlive the rule.
 */
#include "services/logging/filters/LogExclusionRule.h"

#include "engine/base/EnumTable.h"
#include "engine/base/Fields.h"
#include "engine/base/TypeName.h"
#include "engine/data/Text.h"

#include <cxxabi.h>
#include <memory>
#include <optional>
#include <re2/re2.h>

void LogExclusionRule::Describe(Fields& f)
{
    MEMBERS(f, exclude, logType, exceptionType, messageContains, stackContains, isRegex, reason);
}

// Expects lower case without spaces around it, as Compile prepares it. "any" isn't in the table
// and gives no kind, so Compile has to tell it from a misspelt one.
static std::optional<LogKind> KindOf(std::string_view logType)
{
    static const EnumTable names{{"error", static_cast<int>(LogKind::Error)},
                                 {"assert", static_cast<int>(LogKind::Assert)},
                                 {"warning", static_cast<int>(LogKind::Warning)},
                                 {"log", static_cast<int>(LogKind::Log)},
                                 {"exception", static_cast<int>(LogKind::Exception)}};
    std::optional<int> value = names.Value(logType);
    return value ? std::optional(static_cast<LogKind>(*value)) : std::nullopt;
}

/// Returns the text as a pattern; null for an empty one, which matches nothing.
static std::shared_ptr<const RE2> PatternOf(const std::string& text, bool isRegex)
{
    // Quoting makes plain text match literally: "a.b" doesn't match "axb". With RE2::Quiet, a bad
    // expression isn't printed; Compile finds it through ok(). The pattern is shared because
    // std::function must be copyable, and an RE2 isn't.
    return text.empty() ? nullptr : std::make_shared<const RE2>(isRegex ? text : RE2::QuoteMeta(text), RE2::Quiet);
}

/// Whether the exception that is being handled has that type. Exceptions are logged where they are caught.
static bool IsCaught(std::string_view exceptionType)
{
    // Works only on the thread that handles the exception and while its catch block runs, so the
    // line must be tested right there. Elsewhere the type is null and the rule doesn't match.
    const std::type_info* caught = abi::__cxa_current_exception_type();
    if (!caught) return false;
    std::string name = TypeName(*caught);
    // For "net::Timeout", both the full name and "Timeout" match. Without a colon, rfind gives
    // npos, and npos + 1 is 0, so the whole name is compared again.
    return Text::EqualsIgnoringCase(name, exceptionType) ||
           Text::EqualsIgnoringCase(name.substr(name.rfind(':') + 1), exceptionType);
}

/// Returns whether the text contains the pattern. An empty text never does, not even for an empty pattern.
static bool HasPart(std::string_view text, const RE2& pattern)
{
    return !text.empty() && RE2::PartialMatch({text.data(), text.size()}, pattern);
}

Result<LogExclusionRule::Matches> LogExclusionRule::Compile() const
{
    std::string type = Text::ToLower(Text::Trim(logType));
    bool isAny = type.empty() || type == "any";
    std::optional<LogKind> only = KindOf(type);
    if (!isAny && !only) return Failure{"unknown logType '" + Text::Trim(logType) + "'"};
    auto message = PatternOf(messageContains, isRegex), stack = PatternOf(stackContains, isRegex);
    // A kind alone is condition enough, as in logType "warning". With "any" or an empty one, at
    // least one of the other three must be set.
    if (isAny && exceptionType.empty() && !message && !stack)
        return Failure{"rule has no conditions (would match every log) - reason: " +
                       (reason.empty() ? "(none)" : reason)};
    for (const auto& pattern : {message, stack})
        if (pattern && !pattern->ok()) return Failure{"invalid regex: " + pattern->error()};
    // The exception's type is copied by name, since using the member itself would capture a
    // pointer to the rule instead.
    return Matches([=, exception = exceptionType](LogKind kind, std::string_view line, std::string_view whence) {
        // Compares the kind first, which costs little, and searches the texts last. Unlike in the
        // names of types, upper and lower case matter in these texts, unless an expression turns
        // that off.
        return (!only || kind == *only) && (exception.empty() || (kind == LogKind::Exception && IsCaught(exception))) &&
               (!stack || HasPart(whence, *stack)) && (!message || HasPart(line, *message));
    });
}
