// A league: a stretch of time with leaderboards, in which players compete, and what the modes made of it need to know.
// Leagues go by the game's clock, and by nothing else.
#pragma once

#include "backend/QV_LeagueConfigs.h"

#include <memory>
#include <vector>

class QV_LeagueGroup;
struct VXLeague;

NAMED_ENUM(QV_LeagueStatus, None, Started, Completed, UpComing, Max)

/// The phases of a league that its owner may have skipped.
NAMED_ENUM(eProcessing, none, upcoming, started, ending, completed, max)

class QV_League
{
public:
    /// Everybody is given this much longer: devices and servers don't agree to the second.
    static constexpr int64_t timeOffsetSec = 30;

    std::string id;
    std::string type_id;
    std::string name, description; // in the player's language
    std::string LeagueHashCode;
    int64_t startTimeStamp = -1, endTimeStamp = -1; // in seconds since 1970
    bool bIsEligible = false;                       // the player may take part
    bool IsInExisting = false;                      // he does
    bool IsEndless = false;                         // it never ends by itself

    std::vector<QV_LeaderboardConfig> leaderboardConfigs;
    std::vector<QV_PlatformConfig> platformConfigs;
    std::vector<QV_GroupConfig> groupConfigs;
    std::vector<Json> rewardConfigs, eligiblityConfigs, customConfigs, extrasConfigs; // objects
    Json skipProcessingConfig;
    std::shared_ptr<QV_LeagueGroup> groupInfo; // null: he is in none, or the server hasn't said in which
    int revision = 0;                          // it has come with other rewards, prices or tasks so many times

    static QV_LeagueStatus GetStatus(const VXLeague& league, int64_t now);

    /// The player has chosen another language.
    void Translate();
    /// Everything that the backend says. What is known of a leaderboard stays where it says nothing new.
    void CopyFrom(const VXLeague& league, int64_t now);

    QV_LeagueStatus Status() const { return m_status; }
    /// False where it had that status already. Scores from before the end are no final ones: they go.
    bool SetStatus(QV_LeagueStatus status);
    /// Follows the clock. False where nothing changes.
    bool Update(int64_t now);
    /// In seconds, to its start or its end; 0 for what is over, -1 where it isn't known.
    int64_t TimeRemaining(int64_t now) const;
    // By the game's clock, for whoever tells them.
    int64_t StartTime() const { return startTimeStamp + timeOffsetSec; }
    int64_t EndTime() const { return endTimeStamp + timeOffsetSec; }

    /// The league is meant for this game on this device.
    bool IsValidLeague(const std::string& game, const std::string& device) const;
    bool IsProcessSkipped(eProcessing phase) const;
    bool IsGroupingBased() const;
    /// Null where there is none.
    QV_LeaderboardConfig* GetLeaderboard(const std::string& leaderboard);
    const QV_LeaderboardConfig* GetLeaderboard(const std::string& leaderboard) const;

private:
    QV_LeagueStatus m_status = QV_LeagueStatus::None;
    std::string m_writtenName, m_writtenDescription; // for languages without any of their own
    std::vector<Json> m_translations;
};
