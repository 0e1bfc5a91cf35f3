// Creates an id for this run of the game, which all its log lines contain.
#pragma once

#include "services/logging/enrichers/ILogEnricher.h"

#include <string>

class SessionEnricher : public ILogEnricher
{
public:
    /// 32 hexadecimal digits, which stay the same during the run.
    static const std::string& SessionId();
    void Register() override;
};
