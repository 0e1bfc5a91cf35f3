#include "screens/war/PanelMenuAllianceWarSeasonObject.h"

#include "backend/clans/QV_Clan.h"
#include "engine/base/Fields.h"
#include "engine/data/Texts.h"
#include "engine/scene/ListedComponent.h"
#include "engine/ui/Widgets.h"
#include "game/GameManager.h"
#include "modes/events/EventData.h"
#include "social/alliance/AllianceManager.h"
#include "social/alliance/Question.h"
#include "social/war/AllianceWarManager.h"
#include "ui/framework/popups/PanelPopupOk.h"
#include "ui/framework/popups/Popups.h"

#include <algorithm>
#include <utility>

LISTED_COMPONENT(PanelMenuAllianceWarSeasonObject);

void PanelMenuAllianceWarSeasonObject::Describe(Fields& f)
{
    PanelMenuVersusSeasonObject::Describe(f);
    MEMBERS(f, &PanelMenuAllianceWarSeasonObject::OnButton_Info);
    SKIPPED(f, m_own, m_askedAt, m_hadResult);
}

void PanelMenuAllianceWarSeasonObject::EnableSeason(const std::shared_ptr<EventData>& season)
{
    constexpr int64_t fresh = 30; // seconds
    PanelMenuVersusSeasonObject::EnableSeason(season);
    const QV_LeaderboardConfig* board = season ? season->GetLeaderboardWith_lb_tag("alliance") : nullptr;
    const int64_t now = GameManager::TimeInSeconds();
    if (!board || !QV_AsyncMultiplayer::IsInitialized()) return;
    const bool hasResult = AllianceWarManager::Instance()->ResultInfo() != nullptr; // which counts for the season
    if (std::exchange(m_hadResult, hasResult) == hasResult && now - m_askedAt < fresh) return;
    m_askedAt = now;
    AskForBoard(board->id);
}

void PanelMenuAllianceWarSeasonObject::AskForBoard(const std::string& board)
{
    constexpr int most = 50;
    const auto read = [this](const QV_GameScores* scores) {
        const auto clan = AllianceManager::MyClan();
        if (!scores || !clan) return;
        const auto own = std::ranges::find(scores->global, clan->id, &QV_GameScore::clanId);
        m_own = own == scores->global.end() ? scores->you : *own;
        LoadSeasonRank();
    };
    Question::Ask(
        QV_AsyncMultiplayer::OnGetGameScoresSuccessEvent, QV_AsyncMultiplayer::OnGetGameScoresFailureEvent,
        [board](QV_AsyncMultiplayer& backend, const std::string& tag) { backend.GetGameScores(board, most, {}, tag); },
        Bind(this, read), true);
}

void PanelMenuAllianceWarSeasonObject::LoadSeasonRank()
{
    PanelMenuVersusSeasonObject::LoadSeasonRank();
    const bool hasPlace = m_own && m_own->score > 0.0;
    labelRespect->SetText(Texts::Fill("{0:n0}", hasPlace ? m_own->score : 0.0));
    labelRank->Object().SetActive(hasPlace);
    if (hasPlace) labelRank->SetText(Texts::Format("k_REWARDS_RANK", Texts::Fill("{0:n0}", m_own->rank)));
}

void PanelMenuAllianceWarSeasonObject::OnButton_Info()
{
    Popups::Open<PanelPopupOk>(Texts::Get("k_WAR_TITLE"), Texts::Get("k_WAR_INFO"), false);
}
