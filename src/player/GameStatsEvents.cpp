#include "player/GameStatsEvents.h"

#include "player/COwnedCharacter.h"
#include "player/PlayerData.h"
#include "player/progress/PlayerProgressionData.h"
#include "roster/CharacterDetails.h"
#include "roster/stats/WholeRating.h"
#include "services/analytics/QVGooglePlayGames.h"

/// Sends one value of the player to the platform's game service. While no game runs, this is the value of a new player.
template <class ValueOf> static void Record(const char* event, const char* property, const ValueOf& valueOf)
{
    QVGooglePlayGames::RecordEvent(event, {{property, static_cast<int64_t>(valueOf(PlayerData::Current()))}});
}

void GameStatsEvents::RecordTotalZaruveroze()
{
    Record("superstarUpdated", "totalZaruveroze", [](const PlayerData& it) { return it.m_ownedCharacters.size(); });
}

static double HighestRating(const PlayerData& player)
{
    PlayerData::OwnedCharacters best = player.GetTopCharacters(1);
    return best.empty() ? 0.0 : WholeRating(best[0]->m_character->m_CharRating);
}
void GameStatsEvents::RecordHighestRating() { Record("superstarUpdated", "highestRating", HighestRating); }

void GameStatsEvents::RecordTotalBaseRating()
{
    Record("superstarUpdated", "totalBaseRating", [](const PlayerData& it) { return it.GetTotalRating(); });
}

void GameStatsEvents::RecordProgressUpdate()
{
    Record("progressUpdate", "currentProgress", [](const PlayerData& it) { return it.m_XpLevels.m_CurrentXpLevel; });
}

static const PvPStatsData::Record& OneOnOne()
{
    return PlayerProgressionData::Current().m_PvPProgressionData.m_PvPStatsData.Single;
}

void GameStatsEvents::RecordVersusFightsWon()
{
    Record("versusMatchCompleted", "versusFightsWon", [](const PlayerData&) { return OneOnOne().WinCount; });
}
void GameStatsEvents::RecordVersusWinStreak()
{
    Record("versusMatchCompleted", "highestVersusWinStreak",
           [](const PlayerData&) { return OneOnOne().HighestWinstreak; });
}

void GameStatsEvents::ConfigureDelivery()
{
    static bool isConfigured = false;
    if (std::exchange(isConfigured, true)) return;
    constexpr bool persistAcrossRuns = true, uploadOnPause = true;
    constexpr int uploadEvery = 1;
    QVGooglePlayGames::ConfigureEventCache(persistAcrossRuns);
    QVGooglePlayGames::ConfigureAutoUpload(uploadEvery, uploadOnPause);
}
