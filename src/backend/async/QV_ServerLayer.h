// The settings for the game's backend: the game's identity, enabled features, and how often it is asked. The game's own
// values are set once before the first request; remote variables may change them.
#pragma once

#include "engine/base/NamedEnum.h"

#include <cstdint>
#include <memory>
#include <string>
#include <vector>

class VXInventory;
class VXUser;
class VXUserInventory;

class QV_ServerLayer
{
public:
    NAMED_MEMBER_ENUM(DisplayName, UserName, FirstName, FirstName_LastName, Email, Default, Max)

    /// Whether the game has a server's address.
    static bool IsEnabled();
    /// Creates the backend's client, VXManager, if there is none.
    static void Init();

    static inline std::string QV_GameID, QV_GameName = "ZPL", QV_DeviceID, QV_Version;
    static inline int NotificationPollInterval = 120; // seconds between two requests for notifications
    static inline int NotificationPollMsgLimit = 50;
    static inline int ClanActivityPollInterval = 30; // seconds between two requests for the clan's news
    static inline int ClanActivityPollMsgLimit = 10;
    static inline int64_t ClanActivityBeforeSeconds = 86400;
    static inline int AutoSyncDuration = 120; // seconds after which the game asks for the server's time again
    static inline DisplayName DisplayNameSetting = DisplayName::Default;
    static inline bool IsLeagueEnabled = true; // false: the game doesn't ask the server for leagues
    static inline bool IsClanEnabled = true, IsGiftingEnabled = false;
    static inline bool IgnoreUserNameCase = true;
    // id of the leaderboard on which all alliances are ranked
    static inline std::string GlobalLeaderboardId = "clans/x11";

    static inline bool IsChatEnabled = true;
    static inline std::string ProfanityReplaceBy = "****";
    static inline int ChatHistoryLimit = 100, LocalChatHistoryLimit = 50;
    // how many seconds back the chat's history is fetched; 0: no limit
    static inline int64_t ChatHistorySecondsBefore = 0;
    static inline int64_t LocalChatHistoryExpirySeconds = 1296000;
    /// Channels that every player joins; "<clan_id>" stands for the player's clan.
    static inline auto& DefaultChatChannels = *new std::vector<std::string>{"#AllianceEventChat_<clan_id>"};

    // true: the game may ask the server to count again how many members of a clan have each role
    static inline bool IsEnabledResetClanRolesCounts = true;
    // true: if the game's files were copied from another device, the player must log in again
    static inline bool IsEnabledUserNameAntiHack = true;
    // true: the player may copy the game's files to another device, and stays logged in there
    static inline bool IsEnabledAccountTransfer = false;

    /// Creates the list of all items and the list of the user's items, if they don't exist. Called after the login.
    static void InitInventory(const std::shared_ptr<VXUser>& user);
    static void ClearInventory();
    static inline auto& VXGlobalInventory = *new std::shared_ptr<VXInventory>;
    static inline auto& VXPlayerInventory = *new std::shared_ptr<VXUserInventory>;

private:
    /// Reads a remote variable with which a tester's game identifies itself as another device, game or version.
    static void LoadTestProfile();
    static void CreateVXManager();
};
