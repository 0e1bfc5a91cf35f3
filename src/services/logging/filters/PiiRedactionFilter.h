// Drops records whose message seems to contain a password or an access token.
#pragma once

#include "services/logging/filters/ILogFilter.h"

#include <string_view>

class PiiRedactionFilter : public ILogFilter
{
public:
    bool ShouldLog(const LogRecord& record) const override;
    static bool HasSecret(std::string_view text);
};
