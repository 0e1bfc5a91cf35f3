// The rules of a versus event between teams. They are the settings of the event's league; where it has none, the game's
// general settings for teams of that size.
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
    // a sponsored event, in which all teams are equally strong: ratings and boosts don't count
    bool IsSponsored = false;
    Currency FindCost, RematchCost;
    PVP_TAG_CONFIG Config;
    VsThresholdData Thresholds;
    ModeData Mode; // conditions for taking part

    /// Returns the factor for the points of a win, and the strength of the opponents, after this many wins in a row.
    PVP_TAG_MULTIPLIERS GetMutiplierforTag(int winStreak, bool isDeathSquad) const;
    /// How well the opponents fight. In sponsored events (see IsSponsored), this follows the player's skill, like in
    /// matches of one against one.
    struct AI
    {
        eAiBalanceInfo behaviour{};
        int difficulty = 0;
    };
    AI GetAIData(int winStreak, bool isDeathSquad) const;
    /// Whether the player meets a much stronger team, because they keep winning with too weak a team.
    bool ShouldDeathSquadTrigger(int winStreak, const CharacterDetails::Squad& team) const;
    float GetTargetWeight(int winStreak) const;
    static float GetWeight(const CharacterDetails::Squad& team);
    /// Returns the most stars that a wrestler may have in the much stronger team of ShouldDeathSquadTrigger.
    eRarity GetDeathSquadRarityForEvent(bool isMale) const;
    /// Whether the character may be an opponent by the event's rules.
    bool IsOpponent(const CharacterDetails& character, bool isDeathSquad) const;
    /// Returns how many respect points the player gets for a win, including boosts.
    int RespectFor(float teamRating, int winStreak, bool isDeathSquad) const;

private:
    const std::vector<int>& WinStreaks() const;
    const std::vector<float>& Weights() const;
};
