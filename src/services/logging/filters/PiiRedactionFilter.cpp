/*
 * Searches a record's message and exception texts for fixed markers, and refuses the whole record
 * if one is found, instead of masking the part.
 */
#include "services/logging/filters/PiiRedactionFilter.h"

#include "services/logging/LogRecord.h"

#include <algorithm>
#include <string_view>

// Lowers only the text, and only its ASCII letters, so the second argument must already be in
// lower case: "Bearer " is found by "bearer ".
static bool ContainsIgnoringCase(std::string_view text, std::string_view lowerCase)
{
    auto isSame = [](char c, char lower) { return (c >= 'A' && c <= 'Z' ? c + 32 : c) == lower; };
    return std::search(text.begin(), text.end(), lowerCase.begin(), lowerCase.end(), isSame) != text.end();
}

bool PiiRedactionFilter::ShouldLog(const LogRecord& record) const
{
    for (const std::string* text : {&record.message, &record.exceptionMessage, &record.exceptionStackTrace})
        if (HasSecret(*text)) return false;
    return true;
}

bool PiiRedactionFilter::HasSecret(std::string_view text)
{
    return ContainsIgnoringCase(text, "bearer ") || ContainsIgnoringCase(text, "password=");
}
