// What the game reads out of one message of the inbox: what kind it is, what it gives, and where it leads. Its data is
// a text of up to twelve fields with commas between:
//
//     YES,YES,,,CURRENCY;Gold;;20~GACHA;DAILY;;1       a reward that expires
//     NO,NO,,,                                        words alone
//     YES,,,,INBOX_PROGRESSION;before                 the save that the server keeps of him under that name
//     NO,YES,,,ALLIANCE_INVITE_PREFIX`...             an alliance wants him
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
    /// "CURRENCY;Gold;;20" of its data. Absent where there is no such thing.
    static std::optional<RewardItem> ReadItem(const std::string& entry);
    /// The data of a message that gives that.
    static std::string RewardData(const std::vector<RewardItem>& items, bool expires);
    static std::string InviteData(const QV_ClanInvite& invite);

    std::string DisplayTitle() const;
    /// In seconds; 0 where it doesn't expire.
    int64_t SecondsLeft() const;

    Inbox::Reward m_RefRewardMsg;
    bool m_isVisited = false; // read, or its reward claimed

    bool m_bIsRewardMessage = false;
    bool m_bIsTimerActive = false; // it tells how long it will stay
    std::string m_URL, m_URLText;
    std::vector<RewardItem> m_RewardItem;
    std::string version;              // of an earlier save, which he gets instead of items
    std::string m_InviteID, m_ClanID; // of an invitation, and of the alliance that it is from; else empty
    UIFeedNavigation navigate = UIFeedNavigation::NONE;
    std::string m_buttonName;      // of the button that leads there
    std::string m_productId;       // which the store shows there
    bool m_showPopup = false;      // with a closer look at it
    bool shouldShowMessage = true; // it is meant for players like him

private:
    void ReadAudience(const std::vector<std::string>& fields);
    /// False where it gives something that nobody knows.
    bool ReadItems(const std::string& payload);
    void ReadInvite(const std::string& payload);
};
