// What a player's belongings do for the characters that are his. He installs himself; until then nobody owns any.
#pragma once

class CharacterDetails;
class COwnedCharacter;

class ICharacterOwner
{
public:
    virtual ~ICharacterOwner() = default;
    static ICharacterOwner& Current() { return *installed; }

    /// By the copies that he has, and the materials that were applied. Null: this device's player has him.
    virtual int OverDriveLevelOf(const CharacterDetails&, const COwnedCharacter* /*ofSomebodyElse*/) { return 0; }
    /// Adds the owner's running boosts, where they fit the character.
    virtual void ApplyBoostsOnStat(const CharacterDetails&, float&, float&) {}
    /// The character's places in all teams are as healthy as he is.
    virtual void UpdateSlotHealthInRatio(const CharacterDetails&) {}
    // The materials of his next rank.
    virtual bool HasRankupMaterial(const CharacterDetails&) { return true; }
    virtual void ConsumeRankupMaterial(const CharacterDetails&) {}

protected:
    static ICharacterOwner* installed;
};
