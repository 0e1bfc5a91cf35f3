// Creates an id for this run of the game, which all its log lines contain.
#pragma once

#include "services/logging/enrichers/ILogEnricher.h"

#include <string>

class SessionEnricher : public ILogEnricher
{
public:
    /// Returns the run's id: 32 hexadecimal digits.
    static const std::string& SessionId();
    void Register() override;
};
