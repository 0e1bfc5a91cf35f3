// Adds this device's id and type to the log.
#pragma once

#include "services/logging/enrichers/ILogEnricher.h"

class DeviceEnricher : public ILogEnricher
{
public:
    void Register() override;
};
