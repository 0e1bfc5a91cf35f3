// A message of the inbox in the form that the game uses: its kind, its rewards, and the screen to which it leads. Its
// data is a text of up to twelve fields, separated by commas. The first one is YES if the message gives something, the
// second one if it shows how long it will stay in the inbox:
//
//     YES,YES,,,CURRENCY;Gold;;20~GACHA;DAILY;;1       a reward that expires
//     NO,NO,,,                                        only a text
//     YES,,,,INBOX_PROGRESSION;before                 an earlier save, which the server keeps under this name
//     NO,YES,,,ALLIANCE_INVITE_PREFIX`...             an alliance's invitation
#pragma once

#include "engine/base/NamedEnum.h"
#include "items/RewardItem.h"
#include "services/liveops/Inbox.h"

#include <memory>
#include <optional>

struct QV_ClanInvite;

/// Where a message or a piece of news leads.
NAMED_ENUM(UIFeedNavigation, NONE, ZARUVEROZE, STORY, EVENTS, LOOT_CASES, LOOT_STASH, LOOT_ITEMS, STORE, SETTINGS,
           SOCIAL, PVP_MODE, ALLIANCE_MODE, STORE_GOLD, STORE_OFFERS, STORE_LOOTCASES, STORE_HEAL, STORE_REVIVE,
           STORE_BOOST, STORE_ENERGY, STORE_FEATURED, STORE_HEAL_TEAM, STORE_REVIVE_TEAM, LOOT_GACHA, GET_MORE_GAMES,
           SEASON_PASS_OBJECTIVES, STORE_TAB, TEAM_MANAGER_TAB, COLLECTIONS)

class InboxMessage
{
public:
    /// Reads a message. Null if its data isn't valid. A message with a reward that can't be read completely isn't
    /// shown.
    static std::shared_ptr<InboxMessage> Read(Inbox::Reward message);
    /// Reads an entry like "CURRENCY;Gold;;20"; absent if there is no such item.
    static std::optional<RewardItem> ReadItem(const std::string& entry);
    /// Returns the data of a message that gives these items.
    static std::string RewardData(const std::vector<RewardItem>& items, bool expires);
    static std::string InviteData(const QV_ClanInvite& invite);

    std::string DisplayTitle() const;
    /// Seconds until the message expires; 0 if it doesn't expire.
    int64_t SecondsLeft() const;

    Inbox::Reward m_RefRewardMsg;
    bool m_isVisited = false; // whether the player has read the message or claimed its reward

    bool m_bIsRewardMessage = false;
    bool m_bIsTimerActive = false; // whether the message shows how long it will stay in the inbox
    std::string m_URL, m_URLText;
    std::vector<RewardItem> m_RewardItem;
    std::string version;              // name of an earlier save that the player gets instead of items
    std::string m_InviteID, m_ClanID; // ids of an invitation and its alliance; empty for other messages
    UIFeedNavigation navigate = UIFeedNavigation::NONE;
    std::string m_buttonName;      // text of the button that leads to the screen `navigate`
    std::string m_productId;       // id of the product that the store shows when the message leads there
    bool m_showPopup = false;      // whether the store also opens the product's popup
    bool shouldShowMessage = true; // whether the message is for players like this one, and can be read completely

private:
    void ReadAudience(const std::vector<std::string>& fields);
    /// Reads what the message brings: items, an earlier save, or an invitation. Returns false if an item isn't known.
    bool ReadItems(const std::string& payload);
    void ReadInvite(const std::string& payload);
};
