#include "screens/settings/PanelMenuAICheat.h"

#include "engine/base/Fields.h"
#include "engine/data/Text.h"
#include "engine/scene/ListedComponent.h"
#include "engine/ui/Widgets.h"
#include "fight/episodes/EpisodeData.h"
#include "modes/story/StoryModeProgressionData.h"
#include "roster/CharacterDetails.h"
#include "roster/Warehouse.h"
#include "roster/kinds/eAiBalanceInfo.h"
#include "ui/framework/PanelNotificationText.h"

#include <algorithm>
#include <map>

LISTED_COMPONENT(PanelMenuAICheat);

void PanelMenuAICheat::Describe(Fields& f)
{
    PopUpBase::Describe(f);
    MEMBERS(f, m_characterTypesList, m_rarityList, m_aiBehavourList, m_inputAIDifficulty);
    MEMBERS(f, &PanelMenuAICheat::OnCharacterTypeChanged, &PanelMenuAICheat::AssignSelectedCharacter);
    SKIPPED(f, m_wrestlers);
}

void PanelMenuAICheat::ShowPopup()
{
    std::map<std::string, std::vector<const CharacterDetails*>> byName;
    for (const auto& [key, character] : Warehouse::Current().m_CharMasterCollection.CharacterDictionary())
        byName[EnumText(character->m_eNames)].push_back(character.get());
    std::vector<std::string> names, behaviours;
    for (auto& [name, variants] : byName) {
        std::ranges::sort(variants, {}, &CharacterDetails::m_characterRarity);
        names.push_back(name);
        m_wrestlers.push_back(std::move(variants));
    }
    for (int kind = 0; kind < static_cast<int>(eAiBalanceInfo::MAX); ++kind)
        behaviours.push_back(EnumText(static_cast<eAiBalanceInfo>(kind)));
    m_characterTypesList->SetItems(names);
    m_aiBehavourList->SetItems(behaviours);
    m_inputAIDifficulty->SetValue("50", false);
    OnCharacterTypeChanged();
}

void PanelMenuAICheat::OnCharacterTypeChanged()
{
    std::vector<std::string> stars;
    for (const CharacterDetails* variant : m_wrestlers[static_cast<size_t>(m_characterTypesList->Index())])
        stars.push_back(EnumText(variant->m_characterRarity));
    m_rarityList->SetItems(stars);
}

/// Puts the chosen wrestler at the node where the player is.
void PanelMenuAICheat::AssignSelectedCharacter()
{
    const auto story = StoryModeProgressionData::Current();
    const auto node =
        story ? EpisodeData::ShareNode(story->Episode(), story->m_currentDifficultyIndex, story->m_currentNodeIndex)
              : nullptr;
    if (!node || node->m_nodeFightList.empty() || node->m_nodeFightList.front().m_opponentList.empty())
        return PanelNotificationText::AttemptShowText("Nobody fights in the story now.");
    const CharacterDetails& chosen =
        *m_wrestlers[static_cast<size_t>(m_characterTypesList->Index())][static_cast<size_t>(m_rarityList->Index())];
    OpponentData& opponent = node->m_nodeFightList.front().m_opponentList.front();
    opponent.Replace(chosen.m_eNames, chosen.m_characterRarity);
    opponent.m_aiBehaviour = static_cast<eAiBalanceInfo>(m_aiBehavourList->Index());
    opponent.m_aiDifficulty = std::clamp(Text::ToInt(m_inputAIDifficulty->Value()).value_or(0), 0, 100);
    ClosePopup(true);
}
