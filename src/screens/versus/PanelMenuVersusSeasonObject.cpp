#include "screens/versus/PanelMenuVersusSeasonObject.h"

#include "engine/base/Fields.h"
#include "engine/scene/ListedComponent.h"
#include "engine/ui/Widgets.h"
#include "modes/events/EventData.h"
#include "screens/versus/PanelMenuVersus.h"
#include "ui/shared/CountdownLabel.h"

#include <algorithm>
#include <cmath>

LISTED_COMPONENT(PanelMenuVersusSeasonObject);

void PanelMenuVersusSeasonObject::Describe(Fields& f)
{
    MEMBERS(f, labelName, labelTimer, labelRespect, barMilestone, buttonLeaderboard,
            &PanelMenuVersusSeasonObject::OnButton_Rewards, &PanelMenuVersusSeasonObject::OnButton_Leaderboard);
    SKIPPED(f, m_data);
}

void PanelMenuVersusSeasonObject::EnableSeason(std::shared_ptr<EventData> season)
{
    m_data = std::move(season);
    Object().SetActive(m_data != nullptr);
    if (!m_data) return;
    labelName->SetText(m_data->league->name);
    labelTimer->Show(m_data->league->endTimeStamp + QV_League::timeOffsetSec);
    buttonLeaderboard->SetActive(m_data->bIsSelected); // he has earned something in it
    const double score = std::floor(std::max(m_data->Score(), 0.0));
    const auto next = static_cast<size_t>(m_data->progressRewardIndex + 1);
    const bool hasNext = next < m_data->progressRewards.size();
    const double limit = hasNext ? m_data->progressRewards[next].Limit() : score;
    labelRespect->SetText(hasNext ? Text::Format("{0:n0} / {1:n0}", score, limit) : Text::Format("{0:n0}", score));
    barMilestone->SetValue(hasNext ? static_cast<float>(std::clamp(score / limit, 0.0, 1.0)) : 1.0f);
}

void PanelMenuVersusSeasonObject::OnButton_Rewards() { PanelMenuVersus::OnVersusEventRewardsEvent(m_data); }
void PanelMenuVersusSeasonObject::OnButton_Leaderboard() { PanelMenuVersus::OnVersusEventLeaderboardEvent(m_data); }
