/*
 * Shows an event's rewards in one list that switches between those for points and those for ranks.
 * `ShowPopup` stores the event and the standing, which the later steps read, and then picks the
 * first list. `ToggleRewards` makes sure there are enough rows, hides them, and lets one of the
 * two loading methods fill and show those it needs. Rows are kept and reused when the player
 * switches.
 */
#include "screens/boards/PanelPopupEventRewards.h"

#include "engine/base/Fields.h"
#include "engine/data/Texts.h"
#include "engine/scene/ListedComponent.h"
#include "engine/ui/Widgets.h"
#include "screens/boards/PanelPopupEventRewardsObject.h"
#include "ui/framework/TabStrip.h"
#include "ui/framework/popups/PanelPopupOk.h"
#include "ui/framework/popups/Popups.h"

#include <algorithm>
#include <cmath>

LISTED_COMPONENT(PanelPopupEventRewards);

void PanelPopupEventRewards::Describe(Fields& f)
{
    PopUpBase::Describe(f);
    MEMBERS(f, labelTitle, labelPoints, labelRank, captionPoints, captionRank, tabs, panelRewards, gridRewards);
    SKIPPED(f, m_data, m_standing, m_rows);
}

void PanelPopupEventRewards::ShowPopup(std::shared_ptr<EventData> event, const EventStanding& standing, bool isRankOnly)
{
    m_data = std::move(event);
    m_standing = standing;
    // Takes the higher of the event's own score and the one passed in, and at least 0. A standing
    // without a score thus doesn't hide an event score of 700.
    m_standing.score = std::max({m_data->Score(), standing.score, 0.0});
    // Points into the event, which `m_data` keeps alive. It must follow the assignment of
    // `standing`, which would overwrite it.
    m_standing.targets = &m_data->reachedTargets;
    labelTitle->SetText(m_data->league->name);
    labelPoints->SetText(Texts::Fill("{0:n0}", std::floor(m_standing.score)));
    // Ranks start at 1, so anything lower means that the rank is unknown.
    labelRank->SetText(standing.rank < 1.0 ? "-" : Texts::Fill("{0:n0}", standing.rank));
    const bool isOfAlliance = !m_data->allianceRewards.empty();
    captionPoints->SetText(Texts::Get(isOfAlliance ? "k_REWARDS_ALLIANCE_POINTS" : "k_REWARDS_POINTS"));
    captionRank->SetText(Texts::Get(isOfAlliance ? "k_REWARDS_ALLIANCE_PLACE" : "k_REWARDS_PLACE"));
    // The tabs appear only if both lists have entries. With one list, the popup opens on it and
    // offers no choice.
    const bool hasPlaces = !PlaceRewards().empty(), hasPoints = !m_data->progressRewards.empty() && !isRankOnly;
    tabs->Init({"k_REWARDS_FOR_POINTS", "k_REWARDS_FOR_PLACES"}, [this](int tab) { OnButton_Toggle(tab == 0); });
    tabs->Object().SetActive(hasPlaces && hasPoints);
    // Calls this directly instead of `OnButton_Toggle`, so the notice about too few points appears
    // only when the player picks the tab, not on opening.
    ToggleRewards(hasPoints);
}

// A derived popup can override this to use its own kind of row; the lists are filled the same way.
Ref<PanelPopupEventRewardsObject> PanelPopupEventRewards::MakeRow()
{
    return Templates::Make<PanelPopupEventRewardsObject>("03_UI_Assets/Prefabs/Popup/PanelPopupEventRewardsObject",
                                                         gridRewards->Object());
}

// Rewards for alliances take precedence: if there are any, those for single players' ranks aren't
// listed.
const std::vector<RwdData>& PanelPopupEventRewards::PlaceRewards() const
{
    return m_data->allianceRewards.empty() ? m_data->rankRewards : m_data->allianceRewards;
}

/// Switches between the lists. If the player has too few points for a rank, a popup says so.
void PanelPopupEventRewards::OnButton_Toggle(bool milestone)
{
    const double least = m_data->MinScoreForLB();
    if (!milestone && least > 0.0 && m_standing.score < least)
        Popups::Open<PanelPopupOk>(Texts::Get("k_POP_SCORE_MIN_RANK_REWARDS_TITLE"),
                                   Texts::Format(m_data->Status() == QV_LeagueStatus::Completed
                                                     ? "k_POP_SCORE_MIN_RANK_REWARDS_COMPLTED_TEXT"
                                                     : "k_POP_SCORE_MIN_RANK_REWARDS_TEXT",
                                                 least),
                                   false);
    // The list switches even after the notice. With a minimum of 1000 and a score of 700, the
    // player sees the notice and can still look at the prizes.
    ToggleRewards(milestone);
}

void PanelPopupEventRewards::ToggleRewards(bool milestone)
{
    // The number of rows only grows. After a switch from 8 rewards to 3, five rows remain hidden
    // for later use.
    const size_t count = milestone ? m_data->progressRewards.size() : PlaceRewards().size();
    while (m_rows.size() < count) m_rows.push_back(MakeRow());
    tabs->Highlight(milestone ? 0 : 1);
    // Hides every row first, since loading shows just the ones it fills; otherwise, surplus rows
    // of the longer list would stay visible.
    for (const auto& row : m_rows) row->DisableRewards();
    milestone ? LoadMilestoneRewards() : LoadRankRewards();
    gridRewards->Reposition();
    panelRewards->InvalidateBounds();
    panelRewards->ResetPosition();
}

void PanelPopupEventRewards::LoadMilestoneRewards()
{
    const std::vector<RwdData>& rewards = m_data->progressRewards;
    for (size_t i = 0; i < rewards.size(); ++i) {
        const int index = static_cast<int>(i);
        // Highlights the reward after the last one reached: an index of 0 marks the second row,
        // and -1 the first.
        m_rows[i]->EnableReward(index, index == m_data->progressRewardIndex + 1, m_standing.score, rewards[i]);
    }
}

/// Lists the rewards for ranks: some rows name ranks, others the best percent of all players. After the event, the
/// player's own reward is highlighted.
void PanelPopupEventRewards::LoadRankRewards()
{
    const std::vector<RwdData>& rewards = PlaceRewards();
    const bool isOver = m_data->Status() == QV_LeagueStatus::Completed;
    // Null while the event runs or the rank is unknown, and then no row is highlighted. The
    // comparison below is by address, so `earned` has to point into this same list.
    const RwdData* earned = isOver && m_standing.rank >= 1.0 ? m_data->FindEarnedReward(rewards, m_standing) : nullptr;
    int64_t last = 0;
    for (size_t i = 0; i < rewards.size(); ++i) {
        // Ranks and percents are separate scales, so the lower bound starts anew. Otherwise, a row
        // for the best 5 percent after one for ranks up to 10 would be captioned as 10 to 5.
        if (i > 0 && rewards[i].First().IsTopPercent() != rewards[i - 1].First().IsTopPercent()) last = 0;
        m_rows[i]->EnablePlace(last, earned == &rewards[i], m_standing.score, rewards[i]);
        // Each limit becomes the lower bound of the next caption, so the captions rely on limits
        // that rise within a scale.
        last = static_cast<int64_t>(rewards[i].Limit());
    }
}
