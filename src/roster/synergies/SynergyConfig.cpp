/*
 * Decides whom a synergy connects. Set links the config to its table entry and collects the names
 * that activate it. Then one Valid function is asked about the mode while teammates are counted,
 * and the other about each possible receiver. Without a table entry, both return false.
 */
#include "roster/synergies/SynergyConfig.h"

#include "engine/base/Contains.h"
#include "engine/base/Fields.h"
#include "roster/CharacterDetails.h"
#include "roster/master/CharMasterCollection.h"
#include "roster/synergies/SynergyData.h"

bool SynergyRequirements::Contains(eCharacterNames name) const { return ::Contains(m_eEnablingCharName, name); }

void SynergyConfig::Set(eCharacterNames character, std::shared_ptr<const SynergyData> data,
                        eCharacterNames actualCharacter, const CharMasterCollection& roster)
{
    m_SynergyData = std::move(data);
    if (!m_SynergyData) return;
    const bool isOfOneGender = m_SynergyData->m_eReqGameMode == eGameMode::PVP_EVENT;
    for (eCharacterNames name : m_SynergyData->m_eBonusEnabledCharacters) {
        // Both names are compared, so that a variant isn't listed as activating its own synergy
        // under either name.
        const bool isSame = name == character || name == actualCharacter;
        const bool suits = !isOfOneGender || roster.GetCharacterMale(name) == roster.GetCharacterMale(character);
        // Names are added to those already in the list, which isn't cleared. The last check keeps
        // each name from being added twice, even if Set runs again.
        if (!isSame && suits && !m_Requirements.Contains(name)) m_Requirements.m_eEnablingCharName.push_back(name);
    }
}

bool SynergyConfig::Valid(eGameMode mode) const
{
    if (!m_SynergyData) return false;
    const eGameMode only = m_SynergyData->m_eReqGameMode;
    const bool isInAll = only == eGameMode::NONE || only == eGameMode::MAX || mode == eGameMode::MAX;
    // A synergy that nobody can activate counts in no mode.
    return (isInAll || only == mode) && !m_Requirements.m_eEnablingCharName.empty();
}

bool SynergyConfig::Valid(const CharacterDetails& character) const
{
    if (!m_SynergyData) return false;
    const SynergyData& data = *m_SynergyData;
    // Only the first show in the list matters. A wrestler of FREE_AGENT suits every required show,
    // while one without a show only suits synergies that require none.
    const eShowType show = character.m_ShowList.empty() ? eShowType::NONE : character.m_ShowList.front();
    const bool isOfShow =
        data.m_eReqShowType == eShowType::NONE || show == eShowType::FREE_AGENT || data.m_eReqShowType == show;
    const bool isOfClass =
        data.m_eReqClassType == eCharacterColors::TRANSPERENT || data.m_eReqClassType == character.m_characterColors;
    // The list is compared with m_IsActualChar, so one entry covers all variants that share this
    // name.
    return isOfShow && isOfClass &&
           (data.m_eAffectedCharacters.empty() || ::Contains(data.m_eAffectedCharacters, character.m_IsActualChar));
}

void SynergyRequirements::Describe(Fields& f) { MEMBERS(f, m_eEnablingCharName); }

void SynergyConfig::Describe(Fields& f)
{
    MEMBERS(f, m_eSynergyID, m_Requirements);
    // These two are filled in by Set and by the counting for a squad.
    SKIPPED(f, m_SynergyData, m_ActiveCount);
}
