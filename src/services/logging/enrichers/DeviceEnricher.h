// Tells the log which device this is, and of what kind.
#pragma once

#include "services/logging/enrichers/ILogEnricher.h"

class DeviceEnricher : public ILogEnricher
{
public:
    void Register() override;
};
