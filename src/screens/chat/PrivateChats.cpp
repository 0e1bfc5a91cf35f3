/*
 * Derives the private talks from the single channel that holds all messages between players, and
 * stores nothing itself. Messages filters and sorts them, All groups them by partner, and ChatWith
 * picks out one partner's. Each call goes through Chat(), which is null until the backend is
 * initialized; the lists are then empty, and marking or blocking does nothing.
 */
#include "screens/chat/PrivateChats.h"

#include "backend/QV_User.h"
#include "backend/async/QV_AsyncMultiplayer.h"
#include "backend/chat/QV_ChatHandler.h"
#include "backend/clans/QV_Clan.h"
#include "engine/data/Texts.h"
#include "screens/alliance/AllianceNames.h"
#include "screens/alliance/PanelMenuAllianceBase.h"
#include "ui/framework/popups/PanelPopupYesNo.h"
#include "ui/framework/popups/Popups.h"

#include <algorithm>

static QV_ChatHandler* Chat()
{
    return QV_AsyncMultiplayer::IsInitialized() ? QV_AsyncMultiplayer::Instance()->chatHandler.get() : nullptr;
}

/// Returns the player as the alliance or the chat server knows them. Null if neither does.
static std::shared_ptr<const QV_User> Known(const std::string& userName)
{
    const auto clan = PanelMenuAllianceBase::MyClan();
    const std::shared_ptr<const QV_User> member = clan ? clan->GetMember(userName) : nullptr,
                                         heard = Chat() ? Chat()->WhoIs(userName) : nullptr;
    // whether the alliance's record of the member is up to date; if the chat server has another name, the member has
    // changed it since
    const bool isLatest = member && (!heard || member->IsMatched(heard->userName));
    // If only one of the two knows the player, that record is returned. If both do, the alliance's
    // wins as long as the names match, and the chat server's otherwise.
    return isLatest ? member : heard;
}

std::shared_ptr<const QV_User> PrivateChats::FindUser(const std::string& userName, const std::string& name)
{
    if (const auto known = Known(userName)) return known;
    // A player whom neither knows still gets a record, made from the names at hand, so callers can
    // use the result without a null check.
    const std::shared_ptr<QV_User> user = QV_User::Create(userName);
    user->name = name;
    return user;
}

static std::shared_ptr<const QV_User> PartnerOf(const QV_ChatMessage& message)
{
    // The partner is the receiver of the player's own messages and the sender of all others, so
    // the display name has to come from the same side.
    return PrivateChats::FindUser(message.Partner(), message.IsMine() ? message.toDisplayName : message.displayName);
}

int PrivateTalk::NewCount() const
{
    return static_cast<int>(std::ranges::count_if(messages, [](const auto& message) { return message->bIsNew; }));
}

/// Returns the messages of all chats, except those of players who are blocked now. They come back after unblocking.
static std::vector<std::shared_ptr<QV_ChatMessage>> Messages()
{
    const auto channel = Chat() ? Chat()->GetChannel(QV_ChatHandler::UserToUserChannelName) : nullptr;
    if (!channel) return {};
    // This is a copy, so removing and sorting leave the channel as it is, and an unblocked
    // player's messages are still there. The messages themselves are shared, so a change to bIsNew
    // shows in both.
    auto messages = channel->messages;
    // The player's own messages to a blocked player stay, so such a talk can remain in the list
    // and be opened to unblock them.
    std::erase_if(messages,
                  [](const auto& message) { return !message->IsMine() && Chat()->IsBanned(message->fromName); });
    // A stable sort keeps messages of the same second in the channel's order.
    std::ranges::stable_sort(messages, {}, [](const auto& message) { return message->timeStampSec; });
    return messages;
}

// Talks are ordered by their oldest message, and the messages within each run from old to new.
// Messages with A at 10, B at 20 and A at 30 give A with 10 and 30, then B with 20.
std::vector<PrivateTalk> PrivateChats::All()
{
    std::vector<PrivateTalk> talks;
    for (const auto& message : Messages()) {
        auto talk = std::ranges::find_if(
            talks, [&](const PrivateTalk& it) { return it.partner->IsMatched(message->Partner()); });
        if (talk == talks.end()) talk = talks.insert(talks.end(), {PartnerOf(*message), {}});
        talk->messages.push_back(message);
    }
    return talks;
}

PrivateTalk PrivateChats::ChatWith(const std::shared_ptr<const QV_User>& partner)
{
    const auto known = Known(partner->userName);
    // The known record takes precedence over the one passed in, since the filter below matches
    // names against it and the caller gets it back.
    PrivateTalk talk{known ? known : partner, Messages()};
    std::erase_if(talk.messages, [&](const auto& message) { return !talk.partner->IsMatched(message->Partner()); });
    return talk;
}

int PrivateChats::NewCount()
{
    int count = 0;
    // Counting through All leaves out the messages of blocked players.
    for (const PrivateTalk& talk : All()) count += talk.NewCount();
    return count;
}

bool PrivateChats::CanTalk() { return Chat() != nullptr; }
bool PrivateChats::IsBlocked(const QV_User& user) { return Chat() && Chat()->IsBanned(user.userName); }

void PrivateChats::MarkRead(const PrivateTalk& talk)
{
    // The handler is told the sender, not the message, so marking works by name.
    for (const auto& message : talk.messages)
        if (message->bIsNew && Chat()) Chat()->MarkRead(message->fromName);
}

void PrivateChats::ToggleBlocked(const std::shared_ptr<const QV_User>& user)
{
    if (!Chat()) return;
    // Unblocking happens at once; only blocking asks first.
    if (IsBlocked(*user)) return void(Chat()->UnbanUser(user->userName));
    // Holds its own reference to the user, as the answer comes after this method has returned. The
    // chat may be gone by then, so it is checked again.
    const auto block = [user] {
        if (Chat()) Chat()->BanUser(user->userName);
    };
    Popups::Ask<PanelPopupYesNo>(
        "ChatBlock", IfYes(block),
        PanelPopupYesNo::Question{.title = Texts::Get("k_BLOCK_CHAT"),
                                  .info = Texts::Format("k_CONFIRM_BLOCK_CHAT_MSG", AllianceNames::NameOf(*user))});
}
