#include "screens/story/PanelPopupSeasonRewards.h"

#include "engine/base/Fields.h"
#include "engine/data/Texts.h"
#include "engine/scene/ListedComponent.h"
#include "engine/ui/Widgets.h"
#include "fight/episodes/EpisodeData.h"
#include "modes/events/CampaignEventProgressionData.h"
#include "modes/story/StoryModeProgressionData.h"
#include "screens/story/PanelPopupSeasonRewardsObject.h"

#include <algorithm>

LISTED_COMPONENT(PanelPopupSeasonRewards);

void PanelPopupSeasonRewards::Describe(Fields& f)
{
    PopUpBase::Describe(f);
    MEMBERS(f, labelTitle, panelScroll, tableRewards);
}

void PanelPopupSeasonRewards::ShowPopup(const std::string& title, const StoryModeProgressionData& story)
{
    labelTitle->SetText(title);
    const SeasonDataList& written = *story.Story();
    const auto rows = Templates::MakeMany<PanelPopupSeasonRewardsObject>(
        "03_UI_Assets/Prefabs/Popup/PanelPopupSeasonRewardsObject", tableRewards->Object(),
        written.m_seasons.size() + 1, "Rewards_{0:D2}");
    rows.front()->EnableRewards(Texts::Get("k_POP_REWARDS_SEASON_TOUR_TITLE"), written.m_completionReward,
                                story.m_CompletionRwdGiven(), written.m_completionReward100,
                                story.m_Completion100RwdGiven());
    for (int i = 0; i < written.Count(); ++i) {
        const SeasonData& season = *written.m_seasons[static_cast<size_t>(i)];
        const SeasonProgressionData* record = story.GetSeasonData(i);
        rows[static_cast<size_t>(i) + 1]->EnableRewards(
            Texts::Format("k_POP_REWARDS_SEASON_TITLE", i + 1), season.m_completionReward,
            record && record->m_CompletionRwdGiven(), season.m_completionReward100,
            record && record->m_Completion100RwdGiven());
    }
    tableRewards->Reposition();
    panelScroll->ResetPosition();
}

void PanelPopupSeasonRewards::ShowPopup(const std::string& title, const CampaignEventProgressionData& campaign)
{
    labelTitle->SetText(title);
    const CampaignData& written = campaign.Campaign();
    const auto rows = Templates::MakeMany<PanelPopupSeasonRewardsObject>(
        "03_UI_Assets/Prefabs/Popup/PanelPopupSeasonRewardsObject", tableRewards->Object(),
        written.m_CampaignDiffData.size() + 1, "Rewards_{0:D2}");
    const auto isDone = [](const EpisodeProgressionData& chapter) { return chapter.m_status == eStatus::COMPLETED; };
    rows.front()->EnableRewards(Texts::Get("k_POP_REWARDS_CAMPAIGN_TITLE"), written.m_campaignReward,
                                std::ranges::any_of(campaign.m_episodes, isDone), {}, false);
    for (size_t i = 0; i < written.m_CampaignDiffData.size(); ++i)
        rows[i + 1]->EnableRewards(
            EpisodeDifficulty::GetDifficultyText(campaign.GetChapterDifficulty(static_cast<int>(i))),
            written.m_CampaignDiffData[i].m_campaignDiffReward, isDone(campaign.m_episodes[i]), {}, false);
    tableRewards->Reposition();
    panelScroll->ResetPosition();
}
