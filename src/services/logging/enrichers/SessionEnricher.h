// Creates a new id at each start of the program, which all log lines contain from then on.
#pragma once

#include "services/logging/enrichers/ILogEnricher.h"

#include <string>

class SessionEnricher : public ILogEnricher
{
public:
    /// Returns the id of this start of the program: 32 hexadecimal digits.
    static const std::string& SessionId();
    void Register() override;
};
