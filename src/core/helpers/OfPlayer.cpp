/*
 * Keeps reset functions in a list made on first use, so static values can register during
 * start-up.
 */
#include "core/helpers/OfPlayer.h"

#include <vector>

static std::vector<std::function<void()>>& Ends()
{
    static auto& ends = *new std::vector<std::function<void()>>;
    return ends;
}

void PlayersValues::Add(std::function<void()> end) { Ends().push_back(std::move(end)); }

void PlayersValues::End()
{
    for (const auto& end : Ends()) end();
}
