#include "screens/story/PanelMenuStoryModeSeasonObject.h"

#include "engine/base/Fields.h"
#include "engine/data/Texts.h"
#include "engine/scene/ListedComponent.h"
#include "engine/ui/Widgets.h"
#include "modes/story/StoryModeProgressionData.h"
#include "modes/story/StoryNames.h"
#include "screens/story/PanelMenuStory.h"
#include "screens/story/PanelMenuStoryModeSeasonDataObject.h"

#include <algorithm>

LISTED_COMPONENT(PanelMenuStoryModeSeasonObject);

void PanelMenuStoryModeSeasonObject::Describe(Fields& f)
{
    PanelMenuStoryModeObject::Describe(f);
    MEMBERS(f, objProgress, barProgress, labelProgress, labelLocked, widgetSeasons, gridSeasons,
            &PanelMenuStoryModeSeasonObject::OnButton_Rewards);
    SKIPPED(f, m_expanded, m_next, m_seasons);
}

void PanelMenuStoryModeSeasonObject::EnableMode(const StoryModeProgressionData& story, bool isMain)
{
    PanelMenuStoryModeObject::EnableMode(story, isMain);
    m_next = isMain && !m_locked ? story.m_currentSeasonIndex : none;
    const size_t count = story.m_seasonProgressionData.size();
    while (m_seasons.size() < count)
        m_seasons.push_back(Templates::Make<PanelMenuStoryModeSeasonDataObject>(
            "03_UI_Assets/Prefabs/Menu/PanelMenuStoryModeSeasonDataObject", gridSeasons->Object()));
    float progress = 0.0f;
    for (size_t i = 0; i < count; ++i) {
        m_seasons[i]->EnableSeason(story, static_cast<int>(i));
        const SeasonProgressionData& season = story.m_seasonProgressionData[i];
        if (season.m_status != eStatus::LOCKED) progress += season.GetProgressTotal();
    }
    gridSeasons->Reposition();
    progress /= static_cast<float>(std::max<size_t>(count, 1));
    objProgress->SetActive(!m_locked);
    barProgress->SetValue(progress, false);
    labelProgress->SetText(Texts::Format("k_EVENT_COMPLETE_PROGRESS", MapProgression::PercentOf(progress)));
    labelLocked->SetText(StoryNames::OfTour(std::max(m_story - 1, 0)));
    ExpandMode(m_expanded && !m_locked, 0.0f);
}

/// Shows or hides the seasons. The Enter key first opens the card, and then leads to the season in which the player
/// goes on.
void PanelMenuStoryModeSeasonObject::ExpandMode(bool expand, float seconds)
{
    m_expanded = expand;
    Get<Button>()->isMain = m_next != none && !expand;
    for (size_t i = 0; i < m_seasons.size(); ++i)
        m_seasons[i]->Get<Button>()->isMain = expand && static_cast<int>(i) == m_next;
    SceneObject& seasons = widgetSeasons->Object();
    if (expand) seasons.SetActive(true);
    TweenAlpha::Begin(seasons, seconds, expand ? 1.0f : 0.0f,
                      {.ease = Ease::InOut, .then = [&seasons, expand] { seasons.SetActive(expand); }});
}

void PanelMenuStoryModeSeasonObject::OnButton_Select()
{
    if (!m_locked) PanelMenuStory::OnStoryModeShiftEvent(m_story, !m_expanded);
}

void PanelMenuStoryModeSeasonObject::OnButton_Rewards() { PanelMenuStory::OnStoryModeRewardsEvent(m_story); }
