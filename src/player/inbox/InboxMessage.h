// A message of the inbox as the game reads it: its kind, its rewards, and the screen to which it leads. Its data is a
// text of up to twelve fields, separated by commas:
//
//     YES,YES,,,CURRENCY;Gold;;20~GACHA;DAILY;;1       a reward that expires
//     NO,NO,,,                                        only a text
//     YES,,,,INBOX_PROGRESSION;before                 an earlier save of the player, which the server keeps under that
//     name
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
    /// Null where its data makes no sense. A reward of which something can't be read isn't shown.
    static std::shared_ptr<InboxMessage> Read(Inbox::Reward message);
    /// Reads an entry like "CURRENCY;Gold;;20"; absent if there is no such item.
    static std::optional<RewardItem> ReadItem(const std::string& entry);
    /// Returns the data of a message that gives these items.
    static std::string RewardData(const std::vector<RewardItem>& items, bool expires);
    static std::string InviteData(const QV_ClanInvite& invite);

    std::string DisplayTitle() const;
    /// 0 if the message doesn't expire.
    int64_t SecondsLeft() const;

    Inbox::Reward m_RefRewardMsg;
    bool m_isVisited = false; // read, or its reward claimed

    bool m_bIsRewardMessage = false;
    bool m_bIsTimerActive = false; // the message shows how long it will stay
    std::string m_URL, m_URLText;
    std::vector<RewardItem> m_RewardItem;
    std::string version;              // name of an earlier save that the player gets instead of items
    std::string m_InviteID, m_ClanID; // ids of an invitation and its alliance; empty for other messages
    UIFeedNavigation navigate = UIFeedNavigation::NONE;
    std::string m_buttonName;      // text of the button that leads to the screen
    std::string m_productId;       // product that the store then shows
    bool m_showPopup = false;      // the store also opens the product's popup
    bool shouldShowMessage = true; // the message is for players like this one

private:
    void ReadAudience(const std::vector<std::string>& fields);
    /// Returns false if the message gives an unknown item.
    bool ReadItems(const std::string& payload);
    void ReadInvite(const std::string& payload);
};
