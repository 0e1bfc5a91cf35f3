// An analytics event as the game passes it on: five texts.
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
