// What a player's belongings do for the wrestlers that the player owns. The player's data installs an implementation;
// until then, no wrestler is owned.
#pragma once

class CharacterDetails;
class COwnedCharacter;

class ICharacterOwner
{
public:
    virtual ~ICharacterOwner() = default;
    static ICharacterOwner& Current() { return *installed; }

    /// Returns the wrestler's overdrive level, which depends on the owner's copies and on the applied materials. The
    /// second parameter is null if this device's player is the owner.
    virtual int OverDriveLevelOf(const CharacterDetails&, const COwnedCharacter* /*ofSomebodyElse*/) { return 0; }
    /// Adds the owner's running boosts to the wrestler's health and damage (in this order) if they apply to the
    /// wrestler.
    virtual void ApplyBoostsOnStat(const CharacterDetails&, float&, float&) {}
    /// Adapts the wrestler's health in the slots of all teams to a new full health: the part that is left stays the
    /// same.
    virtual void UpdateSlotHealthInRatio(const CharacterDetails&) {}
    // Whether the owner has the materials for the wrestler's next rank. They aren't used up here.
    virtual bool HasRankupMaterial(const CharacterDetails&) { return true; }
    virtual void ConsumeRankupMaterial(const CharacterDetails&) {}

protected:
    static ICharacterOwner* installed;
};
