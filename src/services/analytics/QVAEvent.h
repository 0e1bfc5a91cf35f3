// Something that happened in the game, on its way to the analytics pipeline.
#pragma once

#include <string>

// At rest: the pipeline itself. Whoever builds it adds the parameters from the third on, the currency, and the history
// of the device's ids.
struct QVAEvent
{
    std::string name;
    std::string subEvent;
    std::string param_1;
    std::string param_2;

    void Send() const;
};
