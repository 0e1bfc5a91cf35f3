#include "modes/versus/VersusProgression.h"

#include "backend/LeagueSource.h"
#include "core/balancing/GameVariables.h"
#include "fight/episodes/EpisodeNode.h"
#include "fight/episodes/FightBase.h"
#include "fight/teams/TagManager.h"
#include "game/GameManager.h"
#include "items/tables/Boosts.h"
#include "modes/events/EventManager.h"
#include "modes/versus/FoundOpponents.h"
#include "modes/versus/TagEvent.h"
#include "modes/versus/VersusMode.h"
#include "online/AsyncMatchMaking.h"
#include "online/LeaguePromo.h"
#include "player/GameStatsEvents.h"
#include "player/PlayerData.h"
#include "player/inventory/PlayerInventory.h"
#include "player/progress/PlayerProgressionData.h"
#include "player/save/PlayerSaveData.h"
#include "roster/teams/TeamSystem.h"
#include "services/analytics/Reports.h"

#include <algorithm>

static PvPProgressionData& Records() { return PlayerProgressionData::Current().m_PvPProgressionData; }

/// Returns the player's wins and losses in a row in the current mode. In an event, only the event's wins count.
ModeProgression::Streak VersusProgression::GetStreak() const
{
    const VersusMode& mode = VersusMode::Current();
    return {mode.OwnRecord().Winstreak, Records().m_PvPStatsData.ResultsIn(mode.Mode).LossStreak};
}

// --- Respect for a win

int VersusProgression::RespectFor(float playerRating, float opponentRating)
{
    return GameVariables::Instance().m_PvP_1v1_Config.RespectFor(opponentRating - playerRating);
}

static int RespectForThisFight()
{
    const VersusMode& mode = VersusMode::Current();
    const TagTeam& team = *TagManager::Current().m_playerTagTeam;
    float rating = 0.0f;
    for (int i = 0; i < team.GetSize(); ++i) rating += team.GetPlayerDetails(i)->m_CharRatingClassBonus;
    if (mode.ModeEvent) {
        const EventSpecificData record = mode.EventRecord();
        return TagEvent(*mode.ModeEvent).RespectFor(rating, record.m_Winsteak, record.m_IsDeathSquad == 1);
    }
    const auto opponents = GameManager::CurrentFight()->GetAllOpponents();
    return VersusProgression::RespectFor(rating, opponents.front()->m_CharRatingClassBonus);
}

/// Whether the event is sponsored. The sponsor gives the rewards, and wrestlers needn't rest.
static bool IsSponsored()
{
    const auto& event = VersusMode::Current().ModeEvent;
    return event && event->m_bSponsored;
}

/// Adds the respect to the event and the season. Returns false if a leaderboard hasn't counted it.
static bool CountRespect(int respect)
{
    const VersusMode& mode = VersusMode::Current();
    bool isTold = true;
    if (mode.ModeEvent) {
        EventData& event = *mode.ModeEvent;
        const VersusBoostBase* boost =
            IsSponsored() ? nullptr : PlayerData::Current().m_inventory->GetActiveVersusBoost();
        Records().m_EventSpecificDataHandler.Of(*event.league, event.mode).AddWin(respect);
        isTold = EventManager::Current().SubmitScore(event, respect, respect / (boost ? boost->Factor() : 1.0f)) &&
                 !LeagueSource::Current().IsBelowLeastScore(event.league->id);
    }
    if (!IsSponsored()) VersusMode::AddToSeason(respect);
    return isTold;
}

// --- After a fight

static void ReportToSponsor()
{
    const VersusMode& mode = VersusMode::Current();
    if (IsSponsored())
        LeaguePromo::SendScore(*mode.ModeEvent->league, {.score = std::max(mode.ModeEvent->Score(), 0.0),
                                                         .wins = mode.EventRecord().m_WinCount,
                                                         .fightSeconds = GameManager::m_instance->m_fightTime});
}

/// Lets the team's wrestlers rest after a match, and empties the team, so that others can be chosen. Forgets the
/// opponent, who was kept until now.
static MatchOutcome LetTeamRest(MatchOutcome outcome)
{
    ReportToSponsor();
    VersusMode::Current().RememberFighter();
    FoundOpponents::Current().SetInHub({});
    PlayerData& player = PlayerData::Current();
    if (!IsSponsored()) player.SetPvpCooldowns();
    player.m_teamSystem->m_pvpEventTeam.ResetAllPlayerSelections();
    PlayerSaveData::MarkDirty(eSave::MY_CHARACTERS | eSave::PROGRESSION);
    outcome.isUrgent = true;
    return outcome;
}

MatchOutcome VersusProgression::HandleWin()
{
    VersusMode& mode = VersusMode::Current();
    MatchOutcome outcome;
    outcome.Add(GameManager::m_instance->m_episodeNode->m_nodeFightList.front().m_reward.m_ItemList);
    if (!IsSponsored()) outcome.Give("REWARD_PVP");
    mode.ModePoints = RespectForThisFight();
    mode.ModeProgress = true;
    Records().m_PvPStatsData.AddWin(mode.Mode, mode.ModePoints);
    if (CountRespect(mode.ModePoints))
        AsyncMatchMaking::SendSession({.opponent = m_userName,
                                       .mode = mode.Mode,
                                       .respect = mode.ModePoints,
                                       .league = mode.ModeEvent ? mode.ModeEvent->league.get() : nullptr});
    GameStatsEvents::RecordVersusFightsWon();
    GameStatsEvents::RecordVersusWinStreak();
    VersusMode::CountAsProgress(mode.ModePoints);
    PlayerSaveData::RefreshProfile();
    Reports::Record("OnVersusEnded", {{"isWon", true}});
    return LetTeamRest(std::move(outcome));
}

MatchOutcome VersusProgression::HandleLoss()
{
    VersusMode& mode = VersusMode::Current();
    mode.ModeProgress = false;
    Records().m_PvPStatsData.AddLoss(mode.Mode);
    if (mode.ModeEvent)
        Records().m_EventSpecificDataHandler.Of(*mode.ModeEvent->league, mode.ModeEvent->mode).AddLoss();
    Reports::Record("OnVersusEnded", {{"isWon", false}});
    return LetTeamRest({});
}
