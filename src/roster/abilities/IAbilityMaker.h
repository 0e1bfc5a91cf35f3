// Creates the abilities with which wrestlers start. The fight implements and installs it, since only the fight knows
// what abilities do; until then, wrestlers have no abilities.
#pragma once

class CharacterDetails;
struct DynamicAbilityGroup;
struct TeamManagerAbilities;
enum class eTeamManagerName : int;

class IAbilityMaker
{
public:
    virtual ~IAbilityMaker() = default;
    static IAbilityMaker& Current() { return *installed; }

    // The functions are described in CharacterDetails.
    virtual void InitializeCharAbilities_Revamp(CharacterDetails&) {}
    virtual void ModifyAbilities(CharacterDetails&) {}
    virtual void AddDynamicAbility_Revamp(CharacterDetails&, const DynamicAbilityGroup&) {}
    virtual void RemoveDynamicAbilities_Revamp(CharacterDetails&) {}
    virtual void AddManagerAbility_Revamp(CharacterDetails&, const TeamManagerAbilities&, float, eTeamManagerName) {}
    virtual void RemoveManagerAbilities_Revamp(CharacterDetails&) {}

protected:
    static IAbilityMaker* installed;
};
