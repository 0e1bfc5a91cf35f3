// The one player on this device: who he is, what he owns, how far he has come. The game manager owns him; the save
// keeps him.
#pragma once

#include "engine/base/Connections.h"
#include "items/kinds/eTitle.h"
#include "player/PlayerModeEnergy.h"
#include "player/PlayerWallet.h"
#include "player/ProfileSelectData.h"
#include "player/SpecialCurrencyManager.h"
#include "player/XpLevels.h"

#include <memory>

class PackedText;

// At rest: his characters, inventory, teams, managers, talents and passes. What the save has of them is kept as it is.
class PlayerData
{
public:
    PlayerData();
    ~PlayerData();

    // Of the game that runs; as for somebody who has just begun, without one.
    static int Level();
    static bool HasSeasonPass();

    /// Once the save is loaded.
    void Initialiaze();

    // --- Title and the video of the home screen

    void SetActiveTitle(eTitle title);
    eTitle GetActiveTitle() const { return m_activeSelectedTitle; }
    /// Starts the wait for the next one.
    void SetAdCoolDownTimeStamp();
    /// Seconds left.
    int64_t UpdateAdsTime();
    std::string GetAdAvailiabilityStr() const;

    // --- The save

    std::string Pack() const;
    /// False where a field can't be read; all others count. Notices another version of the game.
    bool Load(const std::string& data);
    void Pack(PackedText& f);

    PlayerWallet m_wallet;
    XpLevels m_XpLevels;
    PlayerModeEnergy m_PlayerModeEnergy;
    SpecialCurrencyManager m_SpecialCurrencyMgr;
    ProfileSelectData m_profileSelectData;
    std::vector<std::string> m_newOwnedCharacters; // names of those he hasn't looked at
    std::vector<std::string> m_newOwnedTeamManagers;

    bool IsEulaAccepted = false;
    std::array<bool, 4> m_bTitleBeltWon{};
    std::string m_buildVersion; // of the last run
    std::string m_previousBuildVersion;
    std::string m_intallDate; // in seconds since 1970, as all of his dates
    std::string m_LaunchDate;
    std::string m_lastLaunchDate; // the day
    int m_sessionCount = 0;
    std::string m_lastSpentIAPDate;
    double m_totalAmountSpent = 0.0;
    std::string m_lastIapItem;
    double m_lastAmountSpent = 0.0;
    std::string m_lastPvELeagueId;
    std::string m_lastAllianceLeagueId;
    int m_reservedStatus = 0;
    bool m_isFBLoginRewarded = false;
    bool m_hasUpdatedSources = false;
    std::string m_localRewardPushKey;
    int64_t m_lastAllianceActivityViewed = 0;
    std::string m_countryCode;
    std::string m_AssignedTeamManagerCollectionSet;
    std::string m_customProfileIcon;
    eTitle m_activeSelectedTitle = eTitle::NONE;
    int m_currentDailyQuestGachaIndex = 0;
    int m_currentBeginnerQuestGachaIndex = 0;
    int m_dailyQuestReadState = 0;
    int m_beginnerQuestReadState = 0;

    int64_t AdCoolDownTimeInSec = 21'600; // -1: there are no such videos
    int64_t AdCoolDownTimeStamp = 0;      // until then he waits for the next one
    int64_t AdCoolDownTimeLeft = 0;

private:
    void NoticeVersion();

    /// Packed texts of what isn't built yet.
    struct Unread
    {
        std::string inventory, belts, showTeam, shards, managers, vipPass;
    } m_unread;
};
