// The settings that a fight is fought by, and the few of them that change while it lasts.
#pragma once

#include "engine/data/Asset.h"

#include <memory>

/// One fighter as the engine of the fight knows him.
class KRNCharacterInfo : public Asset
{
public:
    std::string characterName;
    int lifePoints = 1000;
    // Change in a fight.
    float currentLifePoints = 0.0f;
    float currentGaugePoints = 0.0f;
    int currentCombatStance = 0;

    void Describe(Fields& f) override;
};

// At rest: all options.
class GlobalInfo : public Asset
{
public:
    int fps = 60; // fixed steps that a second of delay counts as
    std::shared_ptr<KRNCharacterInfo> player1Character;
    std::shared_ptr<KRNCharacterInfo> player2Character;
    int currentRound = 0;
    bool lockInputs = false;
    bool lockMovements = false;

    void Describe(Fields& f) override;
};
