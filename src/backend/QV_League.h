// A league: a period with leaderboards in which players compete, and the settings that modes need. Whether a league has
// started or ended is decided by the game's clock alone.
#pragma once

#include "backend/QV_LeagueConfigs.h"

#include <memory>
#include <vector>

class QV_LeagueGroup;
struct VXLeague;

NAMED_ENUM(QV_LeagueStatus, None, Started, Completed, UpComing, Max)

/// The phases of a league. A league may skip some of them.
NAMED_ENUM(eProcessing, none, upcoming, started, ending, completed, max)

class QV_League
{
public:
    /// Seconds that are added to a league's start and end, since the clocks of devices and servers may differ a little.
    static constexpr int64_t timeOffsetSec = 30;

    std::string id;
    std::string type_id;
    std::string name, description; // the league's name and description in the player's language
    std::string LeagueHashCode;
    int64_t startTimeStamp = -1, endTimeStamp = -1; // the league's start and end, in seconds since 1970
    bool bIsEligible = false;                       // true if the player may take part in the league
    bool IsInExisting = false;                      // whether the player takes part. At rest: code that reads it
    bool IsEndless = false;                         // true if the league never ends by itself

    std::vector<QV_LeaderboardConfig> leaderboardConfigs;
    std::vector<QV_PlatformConfig> platformConfigs;
    std::vector<QV_GroupConfig> groupConfigs;
    // the league's settings, which the game's modes read. At rest: code that reads eligiblityConfigs
    std::vector<Json> rewardConfigs, eligiblityConfigs, customConfigs, extrasConfigs;
    Json skipProcessingConfig;
    std::shared_ptr<QV_LeagueGroup> groupInfo; // null if the player is in no group, or if the server hasn't told it yet
    int revision = 0;                          // how often the server has changed the league's rewards, prices or tasks

    static QV_LeagueStatus GetStatus(const VXLeague& league, int64_t now);

    /// Updates name and description after the player has chosen another language.
    void Translate();
    /// Copies what the backend has sent about the league. Leaderboards that the backend doesn't mention stay as they
    /// are.
    void CopyFrom(const VXLeague& league, int64_t now);

    QV_LeagueStatus Status() const { return m_status; }
    /// Changes the status; returns false if the league has it already. When the league ends, the known scores are
    /// dropped, since they aren't final.
    bool SetStatus(QV_LeagueStatus status);
    /// Updates the status by the clock. Returns false if nothing has changed.
    bool Update(int64_t now);
    /// Returns the seconds until the league's start or end; 0 if it is over, -1 if that isn't known.
    int64_t TimeRemaining(int64_t now) const;
    // These two return the league's start and end by the game's clock, for screens.
    int64_t StartTime() const { return startTimeStamp + timeOffsetSec; }
    int64_t EndTime() const { return endTimeStamp + timeOffsetSec; }

    /// Whether the league is meant for this game and device.
    bool IsValidLeague(const std::string& game, const std::string& device) const;
    bool IsProcessSkipped(eProcessing phase) const; // At rest: leagues that skip a phase
    bool IsGroupingBased() const;
    /// Returns the leaderboard with this id; null if there is none.
    QV_LeaderboardConfig* GetLeaderboard(const std::string& leaderboard);
    const QV_LeaderboardConfig* GetLeaderboard(const std::string& leaderboard) const;

private:
    QV_LeagueStatus m_status = QV_LeagueStatus::None;
    std::string m_writtenName, m_writtenDescription; // name and description for languages without a translation
    std::vector<Json> m_translations;
};
