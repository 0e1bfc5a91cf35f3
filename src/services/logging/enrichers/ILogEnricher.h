// Finds out, once when logging begins, what every line should carry about this device or run.
#pragma once

class ILogEnricher
{
public:
    virtual ~ILogEnricher() = default;
    virtual void Register() = 0;
};
