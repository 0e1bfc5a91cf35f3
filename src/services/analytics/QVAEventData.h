// One analytics event as the game hands it over: five texts.
#pragma once

#include <string>

struct QVAEventData
{
    std::string EventName;
    std::string SubEventName;
    std::string CurrencyName;
    std::string CurrencyValue;
    std::string AccountBalance;
};
