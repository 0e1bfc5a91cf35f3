/*
 * Shows one season of versus as a line with its name, the time left, the player's points and a bar
 * of prizes. EnableSeason is the way in: it keeps the season, sets the widths and then places the
 * prizes by the bar's new width. The bar and the rank exclude each other, and LoadSeasonRank
 * decides between them, at first and again whenever the league source reports a board. A second
 * component draws each prize at the position that the bar's code has worked out for it.
 */
#include "screens/versus/PanelMenuVersusSeasonObject.h"

#include "backend/LeagueSource.h"
#include "engine/base/Fields.h"
#include "engine/data/Texts.h"
#include "engine/render/Screen.h"
#include "engine/scene/ListedComponent.h"
#include "engine/ui/Widgets.h"
#include "engine/ui/widgets/UiBounds.h"
#include "modes/events/EventData.h"
#include "modes/versus/VersusMode.h"
#include "screens/boards/EventBoards.h"
#include "screens/versus/PanelMenuVersus.h"
#include "ui/framework/UIManager.h"
#include "ui/shared/CountdownLabel.h"
#include "ui/shared/PanelMenuItemObject.h"

#include <algorithm>
#include <cmath>

LISTED_COMPONENT(PanelMenuVersusSeasonObject);
LISTED_COMPONENT(PanelMenuVersusSeasonMilestoneObject);

void PanelMenuVersusSeasonObject::Describe(Fields& f)
{
    MEMBERS(f, labelName, labelTimer, labelRespect, areaPrizes, barMilestone, objMilestoneMarkers, labelRank,
            tableButtons, buttonLeaderboard, &PanelMenuVersusSeasonObject::OnButton_Rewards,
            &PanelMenuVersusSeasonObject::OnButton_Leaderboard);
    SKIPPED(f, m_data, m_milestones, m_boards, m_window);
}

void PanelMenuVersusSeasonObject::EnableSeason(std::shared_ptr<EventData> season)
{
    // The season is stored even if it is null, and LoadSeasonRank and ShowPrizes test for that,
    // since a board event can still call them after the object was hidden.
    m_data = std::move(season);
    Object().SetActive(m_data != nullptr);
    if (!m_data) return;
    FitWindow();
    m_window = Screen::SizeChanged().Connect([this] { FitWindow(); });
    labelName->SetText(m_data->league->name);
    labelTimer->Show(m_data->league->EndTime());
    buttonLeaderboard->SetActive(HasBoard(*m_data));
    // Has to come after the leaderboard button is switched on or off, since the buttons' bounds
    // limit the bar, and before LoadSeasonMilestones, which reads the bar's width.
    FitPrizes();
    const double score = std::floor(std::max(m_data->Score(), 0.0));
    labelRespect->SetText(Texts::Fill("{0:n0}", score));
    LoadSeasonMilestones(score);
    LoadSeasonRank();
    m_boards = LeagueSource::Current().OnBoardEvent.Connect([this](auto&&...) { LoadSeasonRank(); });
}

bool PanelMenuVersusSeasonObject::HasBoard(const EventData& season) const { return season.bIsSelected; }

void PanelMenuVersusSeasonObject::FitWindow()
{
    constexpr float wide = 1900.0f; // width in units of the layout, with the distance from the screen's edges
    Object().SetLocalScale(Vec3(UIManager::ScaleToFit(wide)));
}

/// Lets the bar and its prizes end before the buttons.
void PanelMenuVersusSeasonObject::FitPrizes()
{
    // The last prize stands at the very end of the bar, so the bar stops 90 units early to leave
    // room for it. The press area runs on to the gap before the buttons.
    constexpr float lastPrize = 90.0f, gap = 10.0f;
    tableButtons->Reposition();
    const float end = UiBounds::InParent(tableButtons->Object()).x - gap;
    const float bar = barMilestone->Object().Parent()->LocalPosition().x;
    barMilestone->Get<Widget>()->SetWidth(ToInt(end - lastPrize - bar));
    areaPrizes->SetWidth(ToInt(end - areaPrizes->Object().LocalPosition().x));
}

void PanelMenuVersusSeasonObject::LoadSeasonRank()
{
    // The rank needs all three: a completed season, a board for it and the player's own entry on
    // that board. Until the board has arrived, the bar stays visible.
    const bool isComplete = m_data && VersusProgressDisplay::Standing::Of(m_data.get()).Complete;
    const QV_GameScores* board = isComplete ? EventBoards::ScoresOf(*m_data) : nullptr;
    const bool hasRank = board && board->you;
    labelRank->Object().SetActive(hasRank);
    if (hasRank) labelRank->SetText(Texts::Format("k_REWARDS_RANK", board->you->rank));
    ShowPrizes(!hasRank);
}

void PanelMenuVersusSeasonObject::ShowPrizes(bool isShown)
{
    isShown = isShown && m_data && !m_data->progressRewards.empty();
    barMilestone->Object().SetActive(isShown);
    objMilestoneMarkers->SetActive(isShown);
}

/// Fills the bar. Each prize has an equally long part of it, however many points it needs.
void PanelMenuVersusSeasonObject::LoadSeasonMilestones(double score)
{
    const std::vector<RwdData>& rewards = m_data->progressRewards;
    const auto parts = static_cast<double>(std::max<size_t>(rewards.size(), 1));
    const float length = static_cast<float>(barMilestone->Get<Widget>()->Width());
    // Markers are created only when there are too few, and kept for later seasons; the loop below
    // hides those beyond the current prizes.
    while (m_milestones.size() < rewards.size())
        m_milestones.push_back(Templates::Make<PanelMenuVersusSeasonMilestoneObject>(
            "03_UI_Assets/Prefabs/Menu/PanelMenuVersusSeasonMilestoneObject", *objMilestoneMarkers));
    double filled = rewards.empty() ? 1.0 : 0.0, before = 0.0;
    for (size_t i = 0; i < m_milestones.size(); ++i) {
        const bool isThere = i < rewards.size();
        m_milestones[i]->Object().SetActive(isThere);
        if (!isThere) continue;
        const double limit = rewards[i].Limit();
        const auto place = static_cast<float>((static_cast<double>(i) + 1.0) / parts);
        m_milestones[i]->EnableMilestone(rewards[i], score, place * length);
        // With prizes at 100 and 300 and a score of 200, the first part is full (0.5) and the
        // second half full (0.25), so the bar shows 0.75. The limits have to be in ascending
        // order. The divisor is at least 1, so equal limits don't cause a division by zero.
        filled += std::clamp((score - before) / std::max(limit - before, 1.0), 0.0, 1.0) / parts;
        before = limit;
    }
    barMilestone->SetValue(static_cast<float>(filled));
}

void PanelMenuVersusSeasonMilestoneObject::Describe(Fields& f) { MEMBERS(f, item, objWon, labelRespect); }

void PanelMenuVersusSeasonMilestoneObject::EnableMilestone(const RwdData& prize, double score, float position)
{
    constexpr double thousand = 1000.0;
    const double milestone = prize.Limit();
    const bool isWon = score >= milestone;
    // A limit of 950 is written as "950", and one of 1500 as "1.5k".
    labelRespect->SetText(milestone < thousand ? Texts::Fill("{0:n0}", std::floor(milestone))
                                               : Texts::Fill("{0:0.#}k", milestone / thousand));
    if (!prize.rewards.empty()) {
        item->InitItem(false);
        item->EnableItem(ItemInfo(prize.rewards.front()), false);
        item->SetInactive(isWon);
        item->ToggleInput(false);
        for (const auto& number : {item->objInfo, item->objCount}) number->SetActive(false); // too small to be read
    }
    objWon->SetActive(isWon);
    Object().SetLocalPosition({position, 0.0f, 0.0f});
}

void PanelMenuVersusSeasonObject::OnButton_Rewards() { PanelMenuVersus::OnVersusEventRewardsEvent(m_data); }
void PanelMenuVersusSeasonObject::OnButton_Leaderboard() { PanelMenuVersus::OnVersusEventLeaderboardEvent(m_data); }
