#include "screens/events/PanelMenuCampaignEventDataObject.h"

#include "engine/base/Fields.h"
#include "engine/data/Texts.h"
#include "engine/scene/ListedComponent.h"
#include "engine/ui/Widgets.h"
#include "fight/episodes/EpisodeData.h"
#include "modes/events/CampaignEventProgressionData.h"
#include "screens/events/PanelMenuCampaignEvents.h"
#include "screens/nodemap/MapBoss.h"
#include "ui/framework/PanelTooltip.h"

LISTED_COMPONENT(PanelMenuCampaignEventDataObject);

void PanelMenuCampaignEventDataObject::Describe(Fields& f)
{
    MEMBERS(f, labelTitle, spriteButton, textureImage, labelProgress, objLocked,
            &PanelMenuCampaignEventDataObject::OnButton_Select);
    SKIPPED(f, m_campaign, m_event, m_index);
}

static std::string NameOf(const CampaignEventProgressionData& campaign, int chapter)
{
    return EpisodeDifficulty::GetDifficultyText(campaign.GetChapterDifficulty(chapter));
}

void PanelMenuCampaignEventDataObject::EnableSeason(const std::shared_ptr<CampaignEventProgressionData>& campaign,
                                                    const std::shared_ptr<EventData>& event, int chapter)
{
    m_campaign = campaign;
    m_event = event;
    m_index = chapter;
    const bool isOpen = campaign->IsChapterOpen(chapter);
    const float progress = campaign->GetProgressTotal(chapter);
    labelTitle->SetText(Text::Format("{0}: {1}", chapter + 1, NameOf(*campaign, chapter)));
    const bool isCurrent = isOpen && chapter == campaign->m_currentEpisodeIndex;
    spriteButton->SetSpriteName(progress >= 1.0f ? "ButtonGreen" : isCurrent ? "ButtonBlue" : "Row");
    MapBoss::Show(*textureImage, campaign->Chapter(chapter).m_CampaignDiffEpisodeData->GetDifficulty(0));
    textureImage->SetGrey(!isOpen);
    labelProgress->Object().SetActive(isOpen);
    labelProgress->SetText(Texts::Format("k_EVENT_COMPLETE_PROGRESS", MapProgression::PercentOf(progress)));
    objLocked->SetActive(!isOpen);
}

bool PanelMenuCampaignEventDataObject::IsUnfinished() const
{
    return m_campaign && m_campaign->IsChapterOpen(m_index) && m_campaign->GetProgressTotal(m_index) < 1.0f;
}

void PanelMenuCampaignEventDataObject::OnButton_Select()
{
    if (m_campaign->IsChapterOpen(m_index)) return PanelMenuCampaignEvents::OnCampaignSelectEvent(m_event, m_index);
    const std::string reason = m_campaign->IsChapterMissing(m_index)
                                   ? Texts::Format("k_CAMPAIGN_LOCKED_DIFFICULTY", NameOf(*m_campaign, m_index - 1))
                                   : Texts::Format("k_EVENT_UNLOCKED_LEVEL", m_campaign->GetChapterLevel(m_index));
    PanelTooltip::AttemptShowTooltip(Object(), reason,
                                     {.offset = 64.0f, .width = 304, .hue = 0.0f, .seconds = 1.5f, .fontSize = 34});
}
