// How the player's possessions improve the player's characters.
#pragma once

#include "roster/stats/ICharacterOwner.h"

class CharacterOwner final : public ICharacterOwner
{
public:
    static void Install();

private:
    int OverDriveLevelOf(const CharacterDetails& character, const COwnedCharacter* otherUserCharacter) override;
    void ApplyBoostsOnStat(const CharacterDetails& character, float& health, float& damage) override;
    void UpdateSlotHealthInRatio(const CharacterDetails& character) override;
    bool HasRankupMaterial(const CharacterDetails& character) override;
    void ConsumeRankupMaterial(const CharacterDetails& character) override;
};
