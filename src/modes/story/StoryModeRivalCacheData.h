// The wrestlers who may become the rival of a season, and the rewards for beating them.
#pragma once

#include "items/Reward.h"
#include "roster/teams/SquadInfo.h"

#include <string>
#include <vector>

struct StoryModeRivalCacheData
{
    struct Choice
    {
        SquadInfo rival;
        Reward reward;
    };
    std::vector<Choice> Choices;

    /// The reward for beating this rival; null if the wrestler can't be chosen.
    const Reward* GetReward(eCharacterNames rival) const;

    std::string Pack() const;
    void Load(const std::string& text);
};
