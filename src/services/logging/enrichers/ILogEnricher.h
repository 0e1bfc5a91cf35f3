// Determines, once when logging starts, what every log line should contain about this device or this start of the
// program.
#pragma once

class ILogEnricher
{
public:
    virtual ~ILogEnricher() = default;
    virtual void Register() = 0;
};
