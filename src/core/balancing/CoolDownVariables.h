// How long characters rest after a fight, and what ending the rest early costs.
#pragma once

#include <cstdint>
#include <string>
#include <vector>

class Fields;

// One price for ending a rest early. The configs below hold one for each rarity, and these
// defaults apply equally to all of them until values are read.
struct CoolDownCost
{
    int CooldownTime = 240;
    int CooldownCostType = 0; // currency for ending the rest early, as a number of eCurrency
    // Has to be a fraction: as an int, the default of 0.5 would become 0.
    float CooldownCostAmountPerMinute = 0.5f;

    void Describe(Fields& f);
};

struct PVP_CONFIG
{
    bool useCoolDownScaling = true;
    float CoolDownTimeMin = 300.0f;
    float CoolDownTimeMax = 7200.0f;
    float CoolDownXPMin = 5.0f;
    float CoolDownXPMax = 20.0f;
    CoolDownCost coolDownCost1Star;
    CoolDownCost coolDownCost2Star;
    CoolDownCost coolDownCost3Star;
    CoolDownCost coolDownCost4Star;
    CoolDownCost coolDownCostHero;
    CoolDownCost coolDownCost5Star;
    CoolDownCost coolDownCost6Star;
    CoolDownCost coolDownCostRisingStar;
    CoolDownCost coolDownCost7Star;
    // Has no counterpart in ALLIANCE_COOLDOWN_CONFIG, so code that handles both configs can't
    // expect it there.
    float SeasonPassCoolDownFactor = 0.75f;

    void Describe(Fields& f);
};

// Starts with the same limits as PVP_CONFIG, but is a separate set: a change to one leaves the
// other as it is.
struct ALLIANCE_COOLDOWN_CONFIG
{
    bool useCoolDownScaling = true;
    float CoolDownTimeMin = 300.0f;
    float CoolDownTimeMax = 7200.0f;
    float CoolDownXPMin = 5.0f;
    float CoolDownXPMax = 20.0f;
    CoolDownCost allianceCoolDownCost1Star;
    CoolDownCost allianceCoolDownCost2Star;
    CoolDownCost allianceCoolDownCost3Star;
    CoolDownCost allianceCoolDownCost4Star;
    CoolDownCost allianceCoolDownCostHero;
    CoolDownCost allianceCoolDownCost5Star;
    CoolDownCost allianceCoolDownCost6Star;
    CoolDownCost allianceCoolDownCostRisingStar;
    CoolDownCost allianceCoolDownCost7Star;

    void Describe(Fields& f);
};
