// Drops records whose message looks as if it carried a password or an access token.
#pragma once

#include "services/logging/ILogFilter.h"

class PiiRedactionFilter : public ILogFilter
{
public:
    bool ShouldLog(const LogRecord& record) const override;
};
