// A synergy as one character offers it: who of his team brings it about, and how many of them are there.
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
    std::shared_ptr<const SynergyData> m_SynergyData; // of the table
    int m_ActiveCount = 0;                            // teammates who bring it about

    /// Adds those whom the definition names, but for the character himself. A versus synergy unites only men or only
    /// women.
    void Set(eCharacterNames character, std::shared_ptr<const SynergyData> data, eCharacterNames actualCharacter,
             const CharMasterCollection& roster);
    /// Whether it counts in that mode; MAX stands for any.
    bool Valid(eGameMode mode) const;
    /// Whether he can get it.
    bool Valid(const CharacterDetails& character) const;

    void Describe(Fields& f);
};
