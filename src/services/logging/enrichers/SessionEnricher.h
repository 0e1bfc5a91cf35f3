// Gives this run of the game an id of its own, which all its log lines carry.
#pragma once

#include "services/logging/enrichers/ILogEnricher.h"

#include <string>

class SessionEnricher : public ILogEnricher
{
public:
    /// 32 hexadecimal digits; the same for the whole run.
    static const std::string& SessionId();
    void Register() override;
};
