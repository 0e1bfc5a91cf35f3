#include "screens/story/PanelMenuStoryModeSeasonDataObject.h"

#include "engine/base/Fields.h"
#include "engine/data/Texts.h"
#include "engine/scene/ListedComponent.h"
#include "engine/ui/Widgets.h"
#include "modes/story/StoryModeProgressionData.h"
#include "modes/story/StoryNames.h"
#include "screens/nodemap/MapBoss.h"
#include "screens/story/PanelMenuStory.h"
#include "screens/story/PanelMenuStoryModeObject.h"
#include "ui/framework/PanelTooltip.h"

LISTED_COMPONENT(PanelMenuStoryModeSeasonDataObject);

void PanelMenuStoryModeSeasonDataObject::Describe(Fields& f)
{
    MEMBERS(f, labelTitle, spriteButton, textureCharacter, labelProgress, objLocked,
            &PanelMenuStoryModeSeasonDataObject::OnButton_Select);
    SKIPPED(f, m_story, m_season, m_locked);
}

std::string PanelMenuStoryModeSeasonDataObject::TitleOf(int tour, int season)
{
    return Text::Format("{0}: {1}", season + 1, StoryNames::OfSeason(tour, season));
}

void PanelMenuStoryModeSeasonDataObject::EnableSeason(const StoryModeProgressionData& story, int season)
{
    constexpr Color dark{0.35f, 0.35f, 0.35f, 1.0f};
    const SeasonProgressionData& record = *story.GetSeasonData(season);
    m_story = story.StoryIndex();
    m_season = season;
    m_locked = record.m_status == eStatus::LOCKED;
    const float progress = record.GetProgressTotal();
    const Color shade = m_locked ? dark : Color();
    labelTitle->SetText(TitleOf(m_story, season));
    labelTitle->SetColor(shade);
    spriteButton->SetSpriteName(progress >= 1.0f ? "ButtonGreen" : "Row");
    spriteButton->SetColor(shade);
    MapBoss::Show(*textureCharacter, PanelMenuStoryModeObject::LastMap(*story.Story()->GetSeason(season)));
    textureCharacter->SetColor(shade);
    labelProgress->Object().SetActive(!m_locked);
    labelProgress->SetText(Texts::Format("k_EVENT_COMPLETE_PROGRESS", MapProgression::PercentOf(progress)));
    objLocked->SetActive(m_locked);
}

void PanelMenuStoryModeSeasonDataObject::OnButton_Select()
{
    if (!m_locked) return PanelMenuStory::OnStoryModeSelectEvent(m_story, m_season);
    PanelTooltip::AttemptShowTooltip(
        Object(), Texts::Format("k_STORY_LOCKED_SEASON", StoryNames::OfSeason(m_story, m_season - 1)),
        {.offset = 64.0f, .width = 304, .hue = 0.0f, .seconds = 1.5f, .fontSize = 34});
}
