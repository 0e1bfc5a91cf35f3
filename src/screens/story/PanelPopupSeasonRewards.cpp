#include "screens/story/PanelPopupSeasonRewards.h"

#include "engine/base/Fields.h"
#include "engine/data/Texts.h"
#include "engine/scene/ListedComponent.h"
#include "engine/ui/Widgets.h"
#include "modes/story/StoryModeProgressionData.h"
#include "screens/story/PanelPopupSeasonRewardsObject.h"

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
                                story.m_CompletionRwdGiven, written.m_completionReward100,
                                story.m_Completion100RwdGiven);
    for (int i = 0; i < written.Count(); ++i) {
        const SeasonData& season = *written.m_seasons[static_cast<size_t>(i)];
        const SeasonProgressionData* record = story.GetSeasonData(i);
        rows[static_cast<size_t>(i) + 1]->EnableRewards(
            Texts::Format("k_POP_REWARDS_SEASON_TITLE", i + 1), season.m_completionReward,
            record && record->m_CompletionRwdGiven, season.m_completionReward100,
            record && record->m_Completion100RwdGiven);
    }
    tableRewards->Reposition();
    panelScroll->ResetPosition();
}
