// The rules of a versus event between teams: what its league says of them, over what the balancing has for teams of
// that size.
#pragma once

#include "core/balancing/VersusVariables.h"
#include "modes/events/EventBrackets.h"
#include "player/PlayerWallet.h"
#include "roster/CharacterDetails.h"

class EventData;
struct EventSpecificData;

struct TagEvent
{
    explicit TagEvent(const EventData& event);

    int Slots = 2;
    Currency FindCost, RematchCost;
    PVP_TAG_CONFIG Config;
    VsThresholdData Thresholds;

    /// What a win is worth after so many in a row, and how strong the opponents are by then.
    PVP_TAG_MULTIPLIERS GetMutiplierforTag(int winStreak, bool isDeathSquad) const;
    /// How they fight.
    struct AI
    {
        eAiBalanceInfo behaviour{};
        int difficulty = 0;
    };
    AI GetAIData(int winStreak, bool isDeathSquad) const;
    /// Whoever goes on winning with too light a team meets the strong ones.
    bool ShouldDeathSquadTrigger(int winStreak, const CharacterDetails::Squad& team) const;
    /// With what boosts add.
    int RespectFor(float teamRating, int winStreak, bool isDeathSquad) const;

private:
    const std::vector<int>& WinStreaks() const;
    const std::vector<float>& Weights() const;
};
