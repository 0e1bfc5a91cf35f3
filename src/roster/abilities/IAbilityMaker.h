// Who makes the abilities that characters bring along: the fight, which alone knows what they do. It installs itself;
// until then nobody has any.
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

    // CharacterDetails says what these do.
    virtual void InitializeCharAbilities_Revamp(CharacterDetails&) {}
    virtual void ModifyAbilities(CharacterDetails&) {}
    virtual void AddDynamicAbility_Revamp(CharacterDetails&, const DynamicAbilityGroup&) {}
    virtual void RemoveDynamicAbilities_Revamp(CharacterDetails&) {}
    virtual void AddManagerAbility_Revamp(CharacterDetails&, const TeamManagerAbilities&, float, eTeamManagerName) {}
    virtual void RemoveManagerAbilities_Revamp(CharacterDetails&) {}

protected:
    static IAbilityMaker* installed;
};
