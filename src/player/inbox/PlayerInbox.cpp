/*
 * Keeps the player's messages from two sources: those of the server, which Refresh rebuilds, and
 * local ones, which are part of the save. Marks by message id remember what was read or deleted,
 * and Add applies them whenever a message is read again. The RewardLedger decides whether a reward
 * was paid, under a key made from the same id. Begin works on the state that Load has restored: it
 * clears finished messages and asks the server, whose answer leads to Refresh.
 */
#include "player/inbox/PlayerInbox.h"

#include "backend/QV_Player.h"
#include "backend/async/QV_AsyncMultiplayer.h"
#include "engine/data/JsonRecords.h"
#include "engine/data/Texts.h"
#include "game/GameManager.h"
#include "items/ItemId.h"
#include "player/rewards/Givable.h"
#include "player/rewards/RewardLedger.h"
#include "player/save/PlayerSaveData.h"
#include "player/save/PlayersHere.h"
#include "services/liveops/QVTimer.h"
#include "services/remotedata/PluginsCloudPref.h"
#include "ui/framework/PanelNotification.h"
#include "ui/framework/UIManager.h"

#include <algorithm>
#include <utility>

PlayerInbox& PlayerInbox::Current()
{
    // Stands in while the game has no inbox, so that callers get a valid reference.
    static PlayerInbox& none = *new PlayerInbox;
    auto* inbox = GameManager::Manager<PlayerInbox>();
    return inbox ? *inbox : none;
}

// Marks the save as changed before the listeners run. Refresh calls OnChanged alone, since the
// server's messages aren't saved.
void PlayerInbox::MarkChanged()
{
    PlayerSaveData::MarkDirty(eSave::PENDING_REWARDS);
    OnChanged();
}

// --- Messages

/// Whether the game's content on this device has all items that the message gives. Rewards from another device with
/// newer content wait until this device has that content, too.
static bool IsKnownHere(const InboxMessage& message)
{
    return std::ranges::all_of(message.m_RewardItem, [](const RewardItem& item) {
        return IsGivable({item.m_ItemCategory, item.m_subType1, item.m_subType2});
    });
}

static bool IsShown(const InboxMessage& message)
{
    const Inbox::Reward& sent = message.m_RefRewardMsg;
    // A server's message can be scheduled by a creation time in the future. Local ones skip this
    // check; one that was created in this very millisecond would otherwise be hidden.
    return message.shouldShowMessage && !sent.IsExpired() && IsKnownHere(message) &&
           (sent.isLocal || sent.createdTimeStamp < QVTimer::CurrentMilliSeconds());
}

static bool IsClaimable(const InboxMessage& message)
{
    // Messages that bring an earlier save have no items and so aren't claimable here; RestoreSave
    // handles them.
    return message.m_bIsRewardMessage && !message.m_isVisited && !message.m_RewardItem.empty() && IsShown(message);
}

PlayerInbox::Messages PlayerInbox::GetMessages() const
{
    Messages shown;
    std::ranges::copy_if(m_messages, std::back_inserter(shown), [](const MessagePtr& it) { return IsShown(*it); });
    // The stable sort keeps the order of equal times, so reversing first puts the one added later
    // in front. A and B from time 5 and C from time 9, added in this order, give C, B, A.
    std::ranges::reverse(shown);
    std::ranges::stable_sort(shown, std::greater(),
                             [](const MessagePtr& it) { return it->m_RefRewardMsg.createdTimeStamp; });
    return shown;
}

int PlayerInbox::GetUnreadCount() const
{
    return static_cast<int>(
        std::ranges::count_if(m_messages, [](const MessagePtr& it) { return !it->m_isVisited && IsShown(*it); }));
}

int PlayerInbox::GetClaimableCount() const
{
    return static_cast<int>(std::ranges::count_if(m_messages, [](const MessagePtr& it) { return IsClaimable(*it); }));
}

PlayerInbox::Messages::const_iterator PlayerInbox::Find(const std::string& uniqueId) const
{
    // Messages without an id must not match each other. Otherwise PushLocalRewardData would take a
    // second piece of news for the first one.
    return uniqueId.empty() ? m_messages.end() : std::ranges::find_if(m_messages, [&](const MessagePtr& it) {
        return it->m_RefRewardMsg.uniqueIdForDev == uniqueId;
    });
}

bool PlayerInbox::IsInboxMessagePresent(const std::string& uniqueId) const
{
    return Find(uniqueId) != m_messages.end();
}

/// Returns the key under which the RewardLedger notes the message's rewards.
static std::string KeyOf(const InboxMessage& message)
{
    // Message 42 has the key "inbox/42". With another format, the ledger would no longer recognize
    // rewards that it has paid.
    return "inbox/" + std::to_string(message.m_RefRewardMsg.rewardId);
}

// --- New messages

/// The key under which the player's other devices note that a server's message was claimed.
static std::string CloudKey(int64_t id) { return std::to_string(id) + "_isCollected"; }
static bool WasClaimedElsewhere(const Inbox::Reward& message)
{
    // Ids of local messages come from this device's clock, so the cloud is asked only about the
    // server's.
    return !message.isLocal && PluginsCloudPref::GetStringFromCloud(CloudKey(message.rewardId)) == "yes";
}

void PlayerInbox::Add(const Inbox::Reward& message, const Messages& before)
{
    auto mark = m_marks.find(message.rewardId);
    // The server may go on sending a message that the player has deleted; the mark keeps it from
    // coming back.
    if ((mark != m_marks.end() && mark->second == Gone) || WasClaimedElsewhere(message)) return;
    MessagePtr read = InboxMessage::Read(message);
    if (!read) return;
    const RewardLedger& ledger = RewardLedger::Current();
    // The flag isn't saved, so it is worked out again from the marks and the ledger. This keeps a
    // paid reward from being offered again after a restart.
    read->m_isVisited =
        mark != m_marks.end() || ledger.IsPaid(KeyOf(*read)) || ledger.IsLostSince(message.createdTimeStamp);
    read->m_RefRewardMsg.Translate();
    const auto known =
        std::ranges::find(before, message.rewardId, [](const MessagePtr& it) { return it->m_RefRewardMsg.rewardId; });
    // Writes the new contents into the existing object, so that whoever holds a pointer to the
    // message sees the update and Delete still finds it by its address.
    if (known != before.end()) {
        **known = std::move(*read);
        read = *known;
    }
    m_messages.push_back(std::move(read));
}

/// Returns the id of the player's account, also while the game isn't logged in yet. Empty if there is none.
static std::string AccountOfPlayer()
{
    using Backend = QV_AsyncMultiplayer;
    if (Backend::IsInitialized()) return Backend::Instance()->player->vx_id;
    const PlayersHere::Player here = PlayersHere::Current();
    return here.isGuest ? "" : here.id;
}

void PlayerInbox::Refresh()
{
    // Moves local messages to the front and returns the range of the others, with the order kept
    // in both groups.
    const auto sent =
        std::ranges::stable_partition(m_messages, [](const MessagePtr& it) { return it->m_RefRewardMsg.isLocal; });
    // Copies the pointers before they are erased, so that the objects survive for Add to reuse.
    // What the server no longer sends isn't added again.
    const Messages before(sent.begin(), sent.end());
    m_messages.erase(sent.begin(), sent.end());
    for (const Inbox::Reward& message : Inbox::GetServerRewards(AccountOfPlayer())) Add(message, before);
    OnChanged();
}

PlayerInbox::MessagePtr PlayerInbox::PushLocalRewardData(Inbox::Reward message)
{
    // Makes repeated calls harmless: a message with the same unique id is returned as it is, even
    // if it was already visited.
    if (auto known = Find(message.uniqueIdForDev); known != m_messages.end()) return *known;
    const int64_t now = QVTimer::CurrentMilliSeconds();
    message.isLocal = true;
    // translates the text again: a gift may have been sent long ago, when the player used another language
    message.Translate();
    // A gift that already has a creation time keeps it, and with it its place in the list.
    if (message.createdTimeStamp < 0) message.createdTimeStamp = now;
    MessagePtr read = message.IsExpired() ? nullptr : InboxMessage::Read(std::move(message));
    // An expired, invalid or hidden message isn't stored, so callers must expect null.
    if (!read || !read->shouldShowMessage) return nullptr;
    // With a clock at 5000 and a last id of 7000, the next id is 7001. A repeated id would take
    // over the marks and the paid state of another message.
    read->m_RefRewardMsg.rewardId = m_lastId = std::max(now, m_lastId + 1); // ids must grow even if the clock goes back
    m_messages.push_back(read);
    MarkChanged();
    return read;
}

void PlayerInbox::AddNews(const std::function<Inbox::Words()>& write)
{
    // These are exactly the five fields that InboxMessage::Read requires at least.
    Inbox::Reward message{.rewardData = "NO,NO,,,"};
    message.SetTexts(write);
    PushLocalRewardData(std::move(message));
}

void PlayerInbox::Announce(const std::string& uniqueId, const std::string& title) const
{
    NotificationMessage& told = PanelNotification::AddMessage("", title, Texts::Get("k_DD_INBOXREWARD"));
    told.Opens(UIManager::MenuState::SOCIAL);
    // Captures the id and not the message, and searches again at each call, because the prize may
    // have been claimed or deleted in the meantime.
    told.Holds = [uniqueId] {
        const PlayerInbox& inbox = Current();
        const auto prize = inbox.Find(uniqueId);
        return prize != inbox.m_messages.end() && IsClaimable(**prize);
    };
}

void PlayerInbox::ExpectGift(Gift gift)
{
    // New gifts go to the front, so EndExpecting finds the latest one if a key occurs twice.
    m_gifts.insert(m_gifts.begin(), std::move(gift));
    MarkChanged();
}

bool PlayerInbox::EndExpecting(const std::string& key, bool hasCome)
{
    const auto expected = std::ranges::find(m_gifts, key, &Gift::key);
    if (expected == m_gifts.end()) return false;
    // Takes the gift out before its entry is erased. It is no longer expected in either case, but
    // becomes a message only if it has come.
    const Gift gift = std::move(*expected);
    m_gifts.erase(expected);
    MarkChanged();
    if (hasCome) PushLocalRewardData(gift.message);
    return true;
}

// --- Reading, claiming and deleting

void PlayerInbox::SetMark(const InboxMessage& message, Mark mark) { m_marks[message.m_RefRewardMsg.rewardId] = mark; }

void PlayerInbox::MarkAsRead(InboxMessage& message)
{
    // A reward counts as visited when it is claimed, not when it is read. For other messages the
    // exchange returns the old flag, so reading again doesn't change the save.
    if (message.m_bIsRewardMessage || std::exchange(message.m_isVisited, true)) return;
    SetMark(message, Visited);
    MarkChanged();
}

// Neither kind of message can return: a local one leaves the save, and a server's one gets the
// mark Gone. That is why the ledger can forget its key.
void PlayerInbox::Delete(const InboxMessage& message)
{
    RewardLedger::Current().Forget(KeyOf(message));
    if (message.m_RefRewardMsg.isLocal)
        m_marks.erase(message.m_RefRewardMsg.rewardId);
    else
        SetMark(message, Gone);
    // May destroy the message if nobody else holds it, so it must not be used after this line.
    std::erase_if(m_messages, [&](const MessagePtr& it) { return it.get() == &message; });
    MarkChanged();
}

void PlayerInbox::RemoveInboxMessage(const std::string& uniqueId)
{
    auto found = Find(uniqueId);
    if (found == m_messages.end()) return;
    // Keeps the message alive while Delete removes it from the list.
    const MessagePtr message = *found;
    Delete(*message);
}

bool PlayerInbox::RemoveUnclaimed(const std::string& uniqueId)
{
    const auto found = Find(uniqueId);
    // Returns false for a message that was already claimed or read, which then stays in the inbox.
    if (found == m_messages.end() || (*found)->m_isVisited) return false;
    RemoveInboxMessage(uniqueId);
    return true;
}

PlayerInbox::Messages PlayerInbox::Claimable(const Messages& messages)
{
    Messages claimable;
    std::ranges::copy_if(messages, std::back_inserter(claimable),
                         [](const MessagePtr& it) { return IsClaimable(*it); });
    return claimable;
}

std::vector<RewardItem> PlayerInbox::Claim(const Messages& messages)
{
    std::vector<RewardLedger::Prize> prizes;
    // Filters again, since a message may have expired or been claimed after the caller got its
    // list.
    for (const MessagePtr& message : Claimable(messages)) {
        message->m_isVisited = true;
        prizes.push_back({KeyOf(*message), message->m_RewardItem});
    }
    // The ledger pays by key, and its result lists what was really given, which can be less than
    // the messages promise.
    const std::vector<RewardItem> given = RewardLedger::Current().PayOnce(prizes, "REWARD_INBOX");
    if (!given.empty()) MarkChanged();
    return given;
}

bool PlayerInbox::RestoreSave(const InboxMessage& message)
{
    auto* save = GameManager::Manager<PlayerSaveData>();
    if (!save || message.m_isVisited || message.version.empty()) return false;
    // The packed inbox has to show the message as used, or the restored save would offer it again.
    // The marks are put back before the restoring starts, so a failure leaves the message
    // available.
    const auto marks = m_marks;
    SetMark(message, Visited);
    // Keys of rewards that the player has already claimed. The older save that is restored now may still show them as
    // unclaimed.
    Json claimed = Json::Object();
    for (const MessagePtr& each : m_messages)
        if (RewardLedger::Current().IsPaid(KeyOf(*each))) claimed.Set(KeyOf(*each), "");
    // Hands the present inbox and the paid keys over to the older save, each under its own save
    // key.
    Json noted = Json::Members{{saveKey, Pack()}, {RewardLedger::saveKey, claimed}};
    m_marks = marks;
    return save->RestoreVersion(message.version, std::move(noted));
}

// --- Saves

void PlayerInbox::Gift::Describe(Fields& f) { MEMBERS(f, key, itemId, units, message); }

void PlayerInbox::Saved::Describe(Fields& f)
{
    // These names are keys in the saved data; with a new name, the values of existing saves would
    // not be found.
    f("lastId", lastId);
    f("messages", messages).EachForItself();
    f("marks", marks);
    f("gifts", gifts).EachForItself();
}

Json PlayerInbox::Pack() const
{
    Saved saved{// `m_marks` may contain messages that the server doesn't send at the moment; they are saved, too
                .lastId = m_lastId,
                .marks = m_marks,
                .gifts = m_gifts};
    // The server's messages are fetched again, so only their marks need saving.
    for (const MessagePtr& message : m_messages)
        if (message->m_RefRewardMsg.isLocal) saved.messages.push_back(message->m_RefRewardMsg);
    return ToJson(saved);
}

bool PlayerInbox::Load(const Json& saved)
{
    Saved read;
    // Unsound data doesn't end the loading. The inbox is still emptied and takes over whatever was
    // read, which is the defaults if the data isn't an object; the caller learns of it by the
    // result.
    const bool isSound = saved.IsObject() && FromJson(saved, read);
    m_messages.clear();
    m_lastId = read.lastId;
    m_marks = std::move(read.marks);
    m_gifts = std::move(read.gifts);
    // The marks must be in place by now, because Add uses them to set the visited flag.
    for (const Inbox::Reward& message : read.messages) Add(message);
    return isSound;
}

static bool IsDone(const InboxMessage& message)
{
    constexpr int64_t millis = 1000;
    const Inbox::Reward& sent = message.m_RefRewardMsg;
    // LastDayOfPlay is scaled from seconds to the milliseconds of the stamps. With a value of
    // 1000, a local message that expired at 999,000 is over, while one that expired at 1,000,000
    // stays for now, though IsShown hides it.
    const bool isOver =
        sent.isLocal && sent.expiredTimeStamp >= 0 && sent.expiredTimeStamp < GameManager::LastDayOfPlay() * millis;
    // Claimed rewards are removed, whereas texts that were merely read stay.
    return isOver || (message.m_bIsRewardMessage && message.m_isVisited);
}

void PlayerInbox::AskServer()
{
    // The answer comes later, so it goes to the inbox that is current then, not to this object.
    Inbox::RefreshServerInboxData([] { Current().Refresh(); }, Texts::Language(), AccountOfPlayer());
}

void PlayerInbox::Begin()
{
    // Delete gives the mark Gone to the server's messages alone, so these ids mean the same on
    // other devices. Keys that are already set aren't written again.
    for (const auto& [id, mark] : m_marks)
        if (mark == Gone && PluginsCloudPref::GetStringFromCloud(CloudKey(id)) != "yes")
            // tells other devices only now that the message was claimed, since the save has certainly noted it
            PluginsCloudPref::SetStringInCloud(CloudKey(id), "yes");
    // Adds the server's messages that are already here, so that the loop below can also remove
    // finished ones among them.
    Refresh();
    // Delete erases from m_messages, so the loop runs over a copy, which also keeps each message
    // alive during the call.
    const Messages all = m_messages;
    for (const MessagePtr& message : all)
        if (IsDone(*message)) Delete(*message);
    m_language = Texts::Changed().Connect([this] {
        for (const MessagePtr& message : m_messages) message->m_RefRewardMsg.Translate();
        AskServer(); // gets the server's messages in the new language
    });
    AskServer();
}
