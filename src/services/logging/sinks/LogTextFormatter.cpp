/*
 * Joins the parts of a record, each bringing its own leading space, so that an empty prefix,
 * category or scope leaves no gap.
 */
#include "services/logging/sinks/LogTextFormatter.h"

#include "engine/data/Text.h"
#include "services/logging/LogRecord.h"

static std::string Bracketed(std::string_view text)
{
    return text.empty() ? std::string() : " [" + std::string(text) + "]";
}

std::string LogTextFormatter::Format(const LogRecord& record, std::string_view applicationPrefix,
                                     std::string_view categoryFormat)
{
    // Shows local time, unlike the JSON lines, which have UTC.
    std::string line = record.utcTimestamp.ToLocal().ToText("yyyy-MM-dd HH:mm:ss");
    line += Bracketed(applicationPrefix);
    // A given format replaces the brackets: "<{Category}>" turns "Net" into " <Net>", while an
    // empty format gives " [Net]". Without a category, the format is left out entirely.
    if (categoryFormat.empty())
        line += Bracketed(record.category);
    else if (!record.category.empty())
        line += " " + Text::Replace(categoryFormat, "{Category}", record.category);
    line += Bracketed(record.scope);
    line += " " + record.message;
    if (record.HasException()) {
        line += "\n" + record.exceptionMessage;
        if (!record.exceptionStackTrace.empty()) line += "\n" + record.exceptionStackTrace;
    }
    return line;
}
