// The rules of a versus event between teams: what its league says of them, over what the balancing has for teams of
// that size.
#pragma once

#include "core/balancing/VersusVariables.h"
#include "modes/events/EventBrackets.h"
#include "modes/events/ModeData.h"
#include "player/PlayerWallet.h"
#include "roster/CharacterDetails.h"

class EventData;

struct TagEvent
{
    explicit TagEvent(const EventData& event);

    int Slots = 2;
    bool IsSponsored = false; // all are alike: no ratings, no boosts
    Currency FindCost, RematchCost;
    PVP_TAG_CONFIG Config;
    VsThresholdData Thresholds;
    ModeData Mode; // whom it admits

    /// What a win is worth after so many in a row, and how strong the opponents are by then.
    PVP_TAG_MULTIPLIERS GetMutiplierforTag(int winStreak, bool isDeathSquad) const;
    /// How they fight. Those of a sponsor fight as well as the player does by now, like one against one.
    struct AI
    {
        eAiBalanceInfo behaviour{};
        int difficulty = 0;
    };
    AI GetAIData(int winStreak, bool isDeathSquad) const;
    /// Whoever goes on winning with too light a team meets the strong ones.
    bool ShouldDeathSquadTrigger(int winStreak, const CharacterDetails::Squad& team) const;
    float GetTargetWeight(int winStreak) const;
    static float GetWeight(const CharacterDetails::Squad& team);
    /// The most stars that one of them has.
    eRarity GetDeathSquadRarityForEvent(bool isMale) const;
    /// Opponents keep to the event's rules, too.
    bool IsOpponent(const CharacterDetails& character, bool isDeathSquad) const;
    /// With what boosts add.
    int RespectFor(float teamRating, int winStreak, bool isDeathSquad) const;

private:
    const std::vector<int>& WinStreaks() const;
    const std::vector<float>& Weights() const;
};
