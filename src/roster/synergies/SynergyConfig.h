// A synergy as one wrestler offers it: which teammates activate it, and how many of them are in the team.
#pragma once

#include "items/kinds/eCharacterNames.h"
#include "roster/kinds/eSynergyID.h"

#include <memory>
#include <vector>

class CharMasterCollection;
class CharacterDetails;
class Fields;
struct SynergyData;
enum class eGameMode : int;

struct SynergyRequirements
{
    std::vector<eCharacterNames> m_eEnablingCharName;

    bool Contains(eCharacterNames name) const;
    void Describe(Fields& f);
};

struct SynergyConfig
{
    eSynergyID m_eSynergyID = eSynergyID::None;
    SynergyRequirements m_Requirements;
    std::shared_ptr<const SynergyData> m_SynergyData; // the synergy's entry in the table of synergies
    int m_ActiveCount = 0;                            // number of teammates who activate the synergy

    /// Adds the wrestlers who activate the synergy by its definition, except the wrestler who offers it. A versus
    /// synergy only connects wrestlers of the same gender.
    void Set(eCharacterNames character, std::shared_ptr<const SynergyData> data, eCharacterNames actualCharacter,
             const CharMasterCollection& roster);
    /// Whether the synergy counts in that mode; MAX matches any mode.
    bool Valid(eGameMode mode) const;
    /// Whether that wrestler can benefit from the synergy.
    bool Valid(const CharacterDetails& character) const;

    void Describe(Fields& f);
};
