#include "modes/versus/VersusProgression.h"

#include "core/balancing/GameVariables.h"
#include "fight/episodes/EpisodeNode.h"
#include "fight/episodes/FightBase.h"
#include "fight/teams/TagManager.h"
#include "game/GameManager.h"
#include "items/eItemCategory.h"
#include "modes/events/EventManager.h"
#include "modes/versus/VersusMode.h"
#include "player/GameStatsEvents.h"
#include "player/PlayerData.h"
#include "player/progress/PlayerProgressionData.h"
#include "player/save/PlayerSaveData.h"
#include "roster/CharacterDetails.h"
#include "roster/teams/TeamSystem.h"

#include <algorithm>
#include <cmath>

static PvPProgressionData& Versus() { return PlayerProgressionData::Current().m_PvPProgressionData; }

ModeProgression::Streak VersusProgression::GetStreak() const
{
    const PvPStatsData::Record& record = Versus().m_PvPStatsData.Of(VersusMode::Current().Mode);
    return {record.Winstreak, record.LossStreak};
}

int VersusProgression::RespectFor(float playerRating, float opponentRating)
{
    const PVP_1v1_CONFIG& config = GameVariables::Instance().m_PvP_1v1_Config;
    const float range = config.MaxRating - config.MinRating;
    const float part = range > 0.0f ? (opponentRating - playerRating - config.MinRating) / range : 0.0f;
    return config.BaseRespectPoints +
           static_cast<int>(std::floor(std::lerp(config.PointsMin, config.PointsMax, std::clamp(part, 0.0f, 1.0f))));
}

/// Whoever has fought rests, and makes room for others.
static void LetTeamRest()
{
    PlayerData& player = PlayerData::Current();
    player.SetPvpCooldowns();
    player.m_teamSystem->m_pvpEventTeam.ResetAllPlayerSelections();
    PlayerSaveData::MarkDirty(eSave::MY_CHARACTERS | eSave::PROGRESSION);
}

static void AddToSeason(int respect)
{
    const std::shared_ptr<EventData> season = VersusMode::Season();
    if (season && EventManager::Current().SelectEvent(season)) EventManager::Current().SubmitScore(*season, respect);
}

MatchOutcome VersusProgression::HandleWin()
{
    const GameManager& game = *GameManager::m_instance;
    VersusMode& mode = VersusMode::Current();
    MatchOutcome outcome;
    outcome.isUrgent = true;
    outcome.Add(game.m_episodeNode->m_nodeFightList.front().m_reward.m_ItemList);
    outcome.Give("REWARD_PVP");
    const auto player = TagManager::Current().m_playerTagTeam->GetPlayerDetails(0);
    mode.ModePoints = RespectFor(player->m_CharRatingClassBonus,
                                 game.m_currentFight->GetAllOpponents().front()->m_CharRatingClassBonus);
    mode.ModeProgress = true;
    Versus().m_PvPStatsData.AddWin(mode.Mode, mode.ModePoints);
    AddToSeason(mode.ModePoints);
    GameStatsEvents::RecordVersusFightsWon();
    GameStatsEvents::RecordVersusWinStreak();
    constexpr float worth = 0.0001f;
    GameManager::m_instance->UpdateProgression(eItemCategory::MAX, 0, static_cast<float>(mode.ModePoints) * worth);
    PlayerSaveData::RefreshProfile();
    LetTeamRest();
    return outcome;
}

MatchOutcome VersusProgression::HandleLoss()
{
    VersusMode::Current().ModeProgress = false;
    Versus().m_PvPStatsData.AddLoss(VersusMode::Current().Mode);
    LetTeamRest();
    MatchOutcome outcome;
    outcome.isUrgent = true;
    return outcome;
}
