#include "screens/events/PanelMenuCampaignEventObject.h"

#include "engine/base/Fields.h"
#include "engine/scene/ListedComponent.h"
#include "engine/ui/Widgets.h"
#include "modes/events/CampaignEventProgressionData.h"
#include "modes/events/EventData.h"
#include "screens/events/PanelMenuCampaignEventDataObject.h"
#include "screens/events/PanelMenuCampaignEvents.h"
#include "screens/events/PanelPopupCampaignEventInfo.h"
#include "screens/story/PanelPopupSeasonRewards.h"
#include "ui/framework/popups/Popups.h"

#include <algorithm>

LISTED_COMPONENT(PanelMenuCampaignEventObject);

void PanelMenuCampaignEventObject::Describe(Fields& f)
{
    PanelMenuEventsObject::Describe(f);
    MEMBERS(f, widgetSeasons, gridSeasons, &PanelMenuCampaignEventObject::OnButton_Story);
    SKIPPED(f, m_expanded, m_seasons);
}

void PanelMenuCampaignEventObject::EnableEvent(const std::shared_ptr<EventData>& event)
{
    PanelMenuEventsObject::EnableEvent(event);
    const std::shared_ptr<CampaignEventProgressionData> campaign = CampaignEventProgressionData::Of(event);
    const size_t count = campaign->m_episodes.size();
    while (m_seasons.size() < count)
        m_seasons.push_back(Templates::Make<PanelMenuCampaignEventDataObject>(
            "03_UI_Assets/Prefabs/Menu/PanelMenuCampaignEventDataObject", gridSeasons->Object()));
    for (size_t i = 0; i < m_seasons.size(); ++i) {
        m_seasons[i]->Object().SetActive(i < count);
        if (i < count) m_seasons[i]->EnableSeason(campaign, event, static_cast<int>(i));
    }
    gridSeasons->Reposition();
    buttonRewards->SetActive(true);
    ExpandMode(IsOpen(), 0.0f);
}

/// Returns the progress in the chapter that is nearest to its end.
std::optional<float> PanelMenuCampaignEventObject::Progress() const
{
    const std::shared_ptr<CampaignEventProgressionData> campaign = CampaignEventProgressionData::Of(m_data);
    float best = 0.0f;
    for (size_t i = 0; i < campaign->m_episodes.size(); ++i)
        best = std::max(best, campaign->GetProgressTotal(static_cast<int>(i)));
    return best;
}

/// Returns the progress in percent, rounded as on the cards of the chapters.
int PanelMenuCampaignEventObject::Percent(float progress) const { return MapProgression::PercentOf(progress); }

PanelMenuCampaignEventDataObject* PanelMenuCampaignEventObject::GetSeasonObject(size_t chapter) const
{
    return chapter < m_seasons.size() ? m_seasons[chapter].Get() : nullptr;
}

void PanelMenuCampaignEventObject::ExpandMode(bool expand, float seconds)
{
    m_expanded = expand;
    SceneObject& seasons = widgetSeasons->Object();
    if (expand) seasons.SetActive(true);
    TweenAlpha::Begin(seasons, seconds, expand ? 1.0f : 0.0f,
                      {.ease = Ease::InOut, .then = [&seasons, expand] { seasons.SetActive(expand); }});
}

/// Returns the first chapter that is open and not yet won; null if there is none.
PanelMenuCampaignEventDataObject* PanelMenuCampaignEventObject::NextChapter() const
{
    const auto next = std::ranges::find_if(
        m_seasons, [](const auto& season) { return season->Object().IsSetActive() && season->IsUnfinished(); });
    return next != m_seasons.end() ? next->Get() : nullptr;
}

/// Enters the next chapter. Once all are won, folds them away or unfolds them again.
void PanelMenuCampaignEventObject::OnButton_Select()
{
    constexpr float seconds = 0.35f;
    // the base class tells the player why the campaign is closed
    if (!IsOpen()) return PanelMenuEventsObject::OnButton_Select();
    if (PanelMenuCampaignEventDataObject* next = m_expanded ? NextChapter() : nullptr) return next->OnButton_Select();
    ExpandMode(!m_expanded, seconds);
    PanelMenuCampaignEvents::OnCampaignModeShiftEvent(seconds);
}

void PanelMenuCampaignEventObject::OnButton_Rewards()
{
    Popups::Open<PanelPopupSeasonRewards>(m_data->league->name, *CampaignEventProgressionData::Of(m_data));
}

void PanelMenuCampaignEventObject::OnButton_Story()
{
    Popups::Open<PanelPopupCampaignEventInfo>(*m_data, CampaignEventProgressionData::Of(m_data)->Campaign());
}
