#include "screens/story/PanelMenuStoryModeObject.h"

#include "engine/base/Fields.h"
#include "engine/scene/ListedComponent.h"
#include "engine/ui/Widgets.h"
#include "fight/episodes/EpisodeData.h"
#include "modes/story/StoryModeProgressionData.h"
#include "screens/story/PanelMenuStory.h"
#include "ui/shared/cards/PanelMenuSquadObject.h"

LISTED_COMPONENT(PanelMenuStoryModeObject);

void PanelMenuStoryModeObject::Describe(Fields& f)
{
    MEMBERS(f, labelName, labelInfo, textureCharacter, widgetCard, objUnavailable, objLocked,
            &PanelMenuStoryModeObject::OnButton_Select);
    SKIPPED(f, m_story, m_locked);
}

/// The last one who is met in the season that the player has reached.
static OpponentData* LastOpponent(const StoryModeProgressionData& story)
{
    const auto season = story.Story()->GetSeason(story.m_currentSeasonIndex);
    if (!season || season->m_episodeData.empty()) return nullptr;
    EpisodeDifficulty* map = season->m_episodeData.back()->GetDifficulty(0);
    const EpisodeNode* last = map ? map->GetLastFight() : nullptr;
    return last ? map->GetNode(last->m_id)->GetOpponent(0, 0) : nullptr;
}

void PanelMenuStoryModeObject::EnableMode(const StoryModeProgressionData& story, const std::string& name,
                                          const std::string& info, bool isMain)
{
    constexpr float pale = 0.25f;
    m_story = story.StoryIndex();
    m_locked = story.m_status == eStatus::LOCKED;
    labelName->SetText(name);
    labelInfo->SetText(info);
    OpponentData* boss = LastOpponent(story);
    const bool isKnown = boss && boss->MakeCharacter();
    textureCharacter->SetEnabled(isKnown);
    if (isKnown)
        textureCharacter->SetTexture(PanelMenuSquadObject::GetCharacterTexture(boss->m_characterDetails.get()));
    widgetCard->SetAlpha(m_locked ? pale : 1.0f);
    objLocked->SetActive(m_locked);
    objUnavailable->SetActive(false);
    Get<Button>()->isMain = isMain && !m_locked;
    Object().SetActive(true);
}

void PanelMenuStoryModeObject::ShowComingSoon()
{
    constexpr float pale = 0.25f;
    m_story = -2;
    labelName->SetText("");
    labelInfo->SetText("");
    textureCharacter->SetEnabled(false);
    widgetCard->SetAlpha(pale);
    objLocked->SetActive(false);
    objUnavailable->SetActive(true);
    Get<Button>()->isMain = false;
}

void PanelMenuStoryModeObject::OnButton_Select()
{
    if (m_story >= StoryModeProgressionData::mainStory && !m_locked)
        PanelMenuStory::OnStoryModeSelectEvent(m_story, -1);
}
