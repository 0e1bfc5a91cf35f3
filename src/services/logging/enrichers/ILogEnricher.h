// Determines, once when logging starts, what every line should contain about this device or run.
#pragma once

class ILogEnricher
{
public:
    virtual ~ILogEnricher() = default;
    virtual void Register() = 0;
};
