/*
 * Carries chat lines between the player, the server and the game's events. What the player types
 * goes through Say, which adds each part to its channel and then posts it; what the server
 * delivers goes through OnChatMsgReceived or OnMsgHistoryReceived into ReceiveLine. Both paths end
 * in Take, which queues added messages in m_news until ReportNewMessages reports them at the end
 * of Update. Messages are found again by an id made of the sender's name and the line's number,
 * which serves to drop repetitions and to handle lines that couldn't be delivered. Clear must be
 * the last call, since it empties chatChannels.
 */
#include "backend/chat/QV_ChatHandler.h"

#include "backend/async/QV_AsyncMultiplayer.h"
#include "backend/async/QV_ServerLayer.h"
#include "backend/async/UserNameRules.h"
#include "backend/chat/ChatNames.h"
#include "backend/clans/QV_Clan.h"
#include "backend/client/Operations.h"
#include "backend/client/VXUser.h"
#include "engine/data/Text.h"
#include "engine/scene/Time.h"

#include <algorithm>

using Backend = QV_AsyncMultiplayer;
using ChatLine::Notice;
using Channel = QV_ChatHandler::Channel;

// Uses the device's clock until the backend's timer is ready, so the time may jump, even
// backwards, between two calls. NextNumber and IsAvailable are written to bear that.
static int64_t ServerMilliseconds()
{
    return (Backend::IsTimerInitialized() ? Backend::CurrentDateTime() : DateTime::UtcNow()).UnixMilliseconds();
}

static Channel MakeChannel(const std::string& name, ChatChannelType type)
{
    auto channel = std::make_shared<QV_ChatChannel>();
    channel->name = name;
    channel->channelType = type;
    return channel;
}

// Members are initialized in the order of their declaration: chatChannels first, then m_private
// from its front, then m_privateTalks from m_private. Changing that order in the class would read
// members that don't exist yet.
QV_ChatHandler::QV_ChatHandler()
    : chatChannels{MakeChannel(UserToUserChannelName, ChannelType::UserToUser)}, m_private(chatChannels.front()),
      m_privateTalks(*m_private), m_beganOn(ServerMilliseconds() / 1000)
{
    // Take doesn't look at muted users, so lines from the store are checked here, as ReceiveLine
    // does for lines from the server.
    m_fromStore.Add(m_privateTalks.OnLeftForPlayer, this, [this](const Message& left) {
        if (!IsBanned(left->fromName)) Take(*m_private, left);
    });
    m_fromStore.Add(m_privateTalks.OnRefused, this, &QV_ChatHandler::Refuse);
    m_fromStore.Add(m_privateTalks.OnUnread, this, [this] { Backend::OnChatMessageReceivedEvent(m_private); });
    // The receiver's game gets a Messages notice, which its Update answers by reading the private
    // talks.
    m_fromStore.Add(m_privateTalks.OnLeft, this, &QV_ChatHandler::SendNotificationRefresh);
    m_fromStore.Add(m_people.OnBannedOneReturned, this, &QV_ChatHandler::DropLinesOf);
    m_fromStore.Add(m_people.OnRenamed, this, [this](const auto&) { Backend::OnChatMessageReceivedEvent(m_private); });
}

// --- The connection

void QV_ChatHandler::RefreshChannelsConnected(const ChatConnectionInfo& info, Text clan_id)
{
    // The clan's id must be set before AddChannel runs below, which compares names with it to
    // recognize the clan's channel.
    m_clanId = clan_id;
    m_myName = ChatNames::NickName(info.nick);
    // AddChannel returns a known channel with its type unchanged, so "#77", once added as Group,
    // would stay one after the player joins clan 77. Leaving it first lets the loop create it as
    // Clan, if info.channels lists it.
    const Channel clans = clan_id.empty() ? nullptr : GetChannel(clan_id);
    // the player joined this channel before the game knew that it belongs to the clan
    if (clans && clans->channelType != ChannelType::Clan) LeaveChatChannel(clans->name);
    for (const std::string& name : info.channels) {
        AddChannel(name);
        JoinChannel(name);
    }
    SetServer(info);
}

void QV_ChatHandler::Clear()
{
    m_privateTalks.SaveIfPending();
    m_people.SaveChanges();
    Quit("Leaving");
    chatChannels.clear();
}

void QV_ChatHandler::OnConnectionComplete()
{
    // Without a usable name, the setup ends here: the game is told, and no stored talks are read.
    if (ChatNames::NickName(m_client->Me->Nick).empty()) return Backend::OnChatUserNickArbitrary();
    m_privateTalks.Read();
    m_people.RequestUsersAgain();
    AskNextOnline(); // asks again whether users are online, since the last server may not have answered
}

void QV_ChatHandler::OnDisconnected(const Failure& why, bool wasConnected)
{
    // The channels and their messages stay; only the lists of users are emptied. The event for
    // m_changed follows in the next Update.
    for (const Channel& channel : chatChannels) {
        channel->users.clear();
        channel->usersOnline.clear();
        m_changed.push_back(channel);
    }
    // The list is emptied before the callbacks run, so a callback that asks again can't change the
    // vector that is being walked.
    for (const OnlineQuestion& question : std::exchange(m_onlineQuestions, {}))
        question.callback(question.userName, false);
    Backend::OnChatConnectionError(why.code, why.message);
    if (wasConnected) Backend::OnChatServerDisconnected();
}

void QV_ChatHandler::OnServerOutdated()
{
    if (Backend::Instance()) Backend::Instance()->ReconnectChatServer();
}

void QV_ChatHandler::HandleApplicationPause(bool isPaused)
{
    // if the game was paused for more seconds than this, the server may have ended the connection
    constexpr double longPause = 10.0;
    const double now = Time::RealSinceStart();
    if (isPaused)
        m_pausedAt = now;
    else if (now - m_pausedAt >= longPause && IsConnected())
        m_client->Ping();
    SendStatus(!isPaused);
}

void QV_ChatHandler::Update()
{
    // The base class comes first and ReportNewMessages last, so that what the steps between them
    // add to m_news is still reported in this frame.
    ChatHandler::Update();
    m_privateTalks.Update();
    m_people.Update();
    // While SilentMessagingEnable is false, m_refreshes.Update() isn't even called, so notices
    // scheduled earlier wait until it is true again. Several Messages notices that are due
    // together cause one Read.
    if (SilentMessagingEnable && std::ranges::count(m_refreshes.Update(), Notice::Messages) > 0) m_privateTalks.Read();
    ReportNewMessages();
}

// --- Channels

static std::string WithSign(const std::string& name) { return name.starts_with('#') ? name : "#" + name; }

Channel QV_ChatHandler::GetChannel(Text name) const
{
    const auto found =
        std::ranges::find(chatChannels, WithSign(name), [](const Channel& it) -> Text { return it->name; });
    return found == chatChannels.end() ? nullptr : *found;
}

Channel QV_ChatHandler::GetChannel(ChannelType channelType) const
{
    // Several channels may be of type Group; this finds the one added first.
    const auto found = std::ranges::find(chatChannels, channelType, [](const Channel& it) { return it->channelType; });
    return found == chatChannels.end() ? nullptr : *found;
}

// Only creates the local object; callers join the channel on the server themselves. In clan 77,
// "77" becomes "#77" of type Clan, "#Alias77" is an Alias, and other names give a Group.
Channel QV_ChatHandler::AddChannel(Text name)
{
    if (const Channel known = GetChannel(name)) return known;
    const std::string full = WithSign(name);
    ChannelType type = ChannelType::Group;
    if (!m_clanId.empty() && full == "#" + m_clanId) type = ChannelType::Clan;
    if (full.starts_with("#Alias")) type = ChannelType::Alias;
    return chatChannels.emplace_back(MakeChannel(full, type));
}

bool QV_ChatHandler::IsChannelConnected(Text name) const
{
    return IsConnected() && m_client->FindChannel(WithSign(name));
}

void QV_ChatHandler::JoinChatChannel(Text name, const ReplyTag& tag)
{
    const Channel channel = AddChannel(name);
    if (IsChannelConnected(channel->name)) return Backend::OnJoinChatChannelSuccessEvent(channel, tag);
    // The tag is stored before the request, because OnChannelEntered takes it from here when the
    // server lets the player in. A second request for the same channel replaces the first one's
    // tag.
    m_joining[channel->name] = tag;
    JoinChannel(channel->name);
}

void QV_ChatHandler::LeaveChatChannel(Text name)
{
    // This pointer keeps the channel alive beyond the erase, so `name` may refer to the channel's
    // own name, as it does in RefreshChannelsConnected.
    const Channel channel = GetChannel(name);
    if (!channel || channel == m_private) return;
    LeaveChannel(channel->name);
    std::erase(chatChannels, channel);
}

void QV_ChatHandler::GetChatHistory(const QV_ChatChannel& channel)
{
    const int64_t before = QV_ServerLayer::ChatHistorySecondsBefore;
    // With a setting of 3600 seconds and a time of 10000, history is requested from 6400 on. A
    // setting of zero or less passes 0 as the start.
    RequestHistory(channel.name, QV_ServerLayer::ChatHistoryLimit, before > 0 ? Backend::TimeInSeconds() - before : 0);
}

// --- Sending

bool QV_ChatHandler::IsMe(Text userName) const
{
    return UserNameRules::IsMatched(userName, m_myName) || Backend::IsMatched(userName);
}

bool QV_ChatHandler::IsAvailable(int64_t timestamp) const
{
    constexpr int64_t coolDownSec = 2;
    // After a line at second 1000, 1001 is refused and 1002 allowed. The absolute difference
    // matters if the clock is put back: at 990 the player may write, rather than wait until 1002.
    return IsConnected() && std::abs(timestamp - m_saidOn) >= coolDownSec;
}

bool QV_ChatHandler::CanSay() const { return IsAvailable(ServerMilliseconds() / 1000); }

bool QV_ChatHandler::SendMessage(const QV_ChatChannel& channel, Text message)
{
    // The caller's object only supplies the name. The message goes into the channel held in
    // chatChannels, so one that the player has left is refused, as is m_private, which names no
    // receiver.
    const Channel own = GetChannel(channel.name);
    const std::string typed = QV_ChatMessage::Clean(message);
    if (!own || own == m_private || typed.empty() || !CanSay()) return false;
    Say(*own, own->name, typed, {}, {});
    return true;
}

bool QV_ChatHandler::SendPrivateMessage(Text uName, Text dName, Text message)
{
    const std::string typed = QV_ChatMessage::Clean(message);
    if (uName.empty() || IsMe(uName) || typed.empty() || !CanSay()) return false;
    Say(*m_private, ChatNames::IrcNickName(uName), typed, uName, dName);
    return true;
}

/// Returns how many bytes a text may have. A whole line has 512 bytes, including the sender's name, which the server
/// adds.
static size_t MostBytesOfText(const Palavrix::IrcUser& sender, const std::string& target, const std::string& frame)
{
    // With 10 bytes each for nick and user, a target of 12 and a frame of 35, `taken` is 150: a
    // user gets 360 bytes of text, a channel 260. The inner min keeps the unsigned subtraction
    // from wrapping around when names are very long; then `least` applies.
    constexpr size_t aLine = 510, longestHost = 63, marks = 20, history = 100, least = 40;
    const size_t taken = sender.Nick.size() + sender.User.size() + longestHost + target.size() + frame.size() + marks;
    return std::max(least, aLine - std::min(aLine, taken + (target.starts_with('#') ? history : 0)));
}

/// Returns a unique number for a line: the time in milliseconds, followed by three digits that belong to the player, in
/// case another player writes at the same time.
int64_t QV_ChatHandler::NextNumber() const
{
    constexpr int64_t others = 1000;
    const auto own = static_cast<int64_t>(std::hash<std::string>()(m_myName) % others);
    // At millisecond 1700000000123 with own digits 045, the number is 1700000000123045. A second
    // line in that millisecond gets 1700000000124045, since adding 1000 keeps the last digits. The
    // maximum also keeps numbers rising if the clock goes back.
    return std::max(m_lastNumber + others, ServerMilliseconds() * others + own);
}

void QV_ChatHandler::Say(QV_ChatChannel& channel, Text target, Text typed, Text toName, Text toDisplayName)
{
    // This line without text is only measured, to learn how much room the number and names take
    // from each part.
    const std::string frame = ChatLine::Write({NextNumber(), {}, toName, toDisplayName});
    for (const std::string& part : ChatLine::SplitLongText(typed, MostBytesOfText(*m_client->Me, target, frame))) {
        // NextNumber only computes; storing the result is what uses the number up. The id and the
        // posted line below must both carry this same number.
        m_lastNumber = NextNumber();
        const auto said = std::make_shared<QV_ChatMessage>();
        said->fromName = said->displayName = m_myName;
        said->toName = toName;
        said->toDisplayName = toDisplayName.empty() ? toName : toDisplayName;
        said->message = part;
        said->timeStampSec = ServerMilliseconds() / 1000;
        said->id = m_myName + "|" + std::to_string(m_lastNumber);
        said->bIsNew = false;
        // The message must be in the channel before its line is posted, because OnNobodyThere and
        // OnRefused look for it there.
        Take(channel, said);
        Post(target, ChatLine::Write({m_lastNumber, part, toName, toDisplayName}));
    }
    // Set after the loop, so a text split into several lines costs one pause. The event below
    // likewise reports the whole text once.
    m_saidOn = ServerMilliseconds() / 1000;
    Backend::OnChatMessageSentSuccessEvent(GetChannel(channel.name), m_myName, typed, {});
}

/// Returns the player's message that was sent as this line. Null if the line is a notice, or if the channel no longer
/// has the message.
QV_ChatHandler::Message QV_ChatHandler::FindOwnMessage(const QV_ChatChannel& channel, Text line) const
{
    // Rebuilds the id that Say has given: for the player Fox, a line numbered 1045 leads to
    // "Fox|1045".
    const std::optional<ChatLine::Talk> talk = ChatLine::ReadTalk(line);
    const std::string id = talk ? m_myName + "|" + std::to_string(talk->number) : "";
    const auto said = std::ranges::find(channel.messages, id, [](const Message& it) -> Text { return it->id; });
    return said == channel.messages.end() ? nullptr : *said;
}

/// Stores lines for a user who isn't connected, who will find them later.
void QV_ChatHandler::OnNobodyThere(Text, const std::vector<std::string>& lines)
{
    // Notices among the lines yield null and are dropped; only typed messages are stored.
    for (const std::string& line : lines)
        if (const Message said = FindOwnMessage(*m_private, line)) m_privateTalks.StoreForAbsentUser(said);
}

/// Removes the player's lines from the channel that the server has refused, since nobody else has received them.
void QV_ChatHandler::OnRefused(Text name, int code, const std::vector<std::string>& lines)
{
    const Channel channel = GetChannel(name);
    if (!channel) return;
    for (const std::string& line : lines) {
        const Message said = FindOwnMessage(*channel, line);
        if (!said) continue;
        channel->RemoveMessage(said);
        Backend::OnChatMessageSentFailureEvent(code, name, said->message);
    }
}

void QV_ChatHandler::Refuse(const Message& message, bool isFull)
{
    // The message is removed from the saved talks too, hence SaveSoon. The event names the
    // receiver, not the channel.
    m_private->RemoveMessage(message);
    m_privateTalks.SaveSoon();
    Backend::OnChatMessageSentFailureEvent(isFull ? LinesWait : 0, message->toName, message->message);
}

// --- Receiving

void QV_ChatHandler::Take(QV_ChatChannel& channel, const Message& message)
{
    // A message that the channel doesn't accept is neither reported nor saved.
    if (!channel.AddMessage(message)) return;
    m_news.emplace_back(GetChannel(channel.name), message);
    if (&channel == m_private.get()) m_privateTalks.SaveSoon();
}

void QV_ChatHandler::OnChatMsgReceived(const ChatMessage& line)
{
    const std::string from = ChatNames::NickName(line.nick);
    // A line without a channel was sent to the player directly, so it belongs to the private
    // talks.
    const Channel channel = line.channel.empty() ? m_private : GetChannel(line.channel);
    if (from.empty() || !channel) return;
    if (const std::optional<ChatLine::Talk> talk = ChatLine::ReadTalk(line.text))
        return ReceiveLine(line, *talk, false);
    if (const std::optional<ChatLine::Told> told = ChatLine::ReadNotice(line.text)) ReceiveNotice(channel, from, *told);
}

/// Returns whether the line is a repetition: after a change of name, a player's game sends lines again that may have
/// been lost, with their old numbers.
static bool IsKnownFromBefore(const QV_ChatChannel& channel, int64_t number, const std::string& text)
{
    // After Fox becomes Wolf, "Fox|1045" may return as "Wolf|1045"; the same number and text
    // reveal it. The "|" prevents 45 from matching 1045.
    const std::string end = "|" + std::to_string(number);
    return std::ranges::any_of(channel.messages, [&](const QV_ChatChannel::Message& it) {
        return it->message == text && it->id.ends_with(end);
    });
}

void QV_ChatHandler::ReceiveLine(const ChatMessage& line, const ChatLine::Talk& talk, bool isHistory)
{
    const std::string from = ChatNames::NickName(line.nick);
    const Channel channel = line.channel.empty() ? m_private : GetChannel(line.channel);
    if (from.empty() || !channel || IsBanned(from)) return;
    const std::string id = from + "|" + std::to_string(talk.number), text = QV_ChatMessage::Clean(talk.text);
    // History may contain lines that were already heard live; their ids are the same, so they are
    // dropped here.
    if (channel->IsMessagePresent(id) || IsKnownFromBefore(*channel, talk.number, text)) return;
    const auto heard = std::make_shared<QV_ChatMessage>();
    heard->fromName = heard->displayName = from;
    if (channel == m_private) heard->toName = heard->toDisplayName = m_myName;
    heard->message = text;
    // PastMoment turns a time in the future into the present. Such times come while the servers' clock is ahead. Once
    // it is put back, the message would otherwise seem new again as soon as the clock reaches that time.
    heard->timeStampSec = static_cast<int64_t>(PastMoment(isHistory ? line.timestamp : ServerMilliseconds() / 1000));
    heard->id = id;
    heard->bHistory = isHistory;
    // If this object was created at second 5000, a line from 4990 counts as read and one from 5010
    // as new. The player's own lines are never new.
    heard->bIsNew = !IsMe(from) && heard->timeStampSec >= m_beganOn;
    Take(*channel, heard);
    // The sender may be a muted user under another name. The message is shown meanwhile; if the
    // answer reveals one, DropLinesOf removes it. History is left out, so that old lines cause no
    // requests.
    if (!isHistory && (channel == m_private || m_people.HasBanned())) m_people.RequestUser(from);
}

void QV_ChatHandler::OnMsgHistoryReceived(const std::vector<ChatMessage>& messages)
{
    // Notices in the history are skipped: they tell of past changes and must not start refreshes
    // now.
    for (const ChatMessage& line : messages)
        if (const std::optional<ChatLine::Talk> talk = ChatLine::ReadTalk(line.text)) ReceiveLine(line, *talk, true);
}

/// Called once a frame: reports new messages, and adds those of the clan's channel to the clan's feed.
void QV_ChatHandler::ReportNewMessages()
{
    const Backend::Clan clan = Backend::PlayersClan();
    const bool isClans = clan && clan->chatHandler.get() == this;
    std::vector<Channel> where;
    std::vector<Backend::Activity> activities;
    // The queue is emptied first, so messages that arrive while this runs are kept for the next
    // report.
    for (const auto& [channel, message] : std::exchange(m_news, {})) {
        // skips messages that the channel has dropped for newer ones
        if (std::ranges::count(channel->messages, message) == 0) continue;
        // A channel with five new messages is listed once and raises one event.
        if (std::ranges::count(where, channel) == 0) where.push_back(channel);
        if (isClans && channel == clan->chatChannel)
            if (const Backend::Activity added = clan->activities.AddActivity(*message); added && added->IsValid())
                activities.push_back(added);
    }
    if (!activities.empty()) {
        clan->activities.Sort();
        Backend::OnClanActivitiesReceived(clan->activities, activities, "QV_ChatMessage");
    }
    for (const Channel& channel : where) Backend::OnChatMessageReceivedEvent(channel);
    // Must precede the event: after 12 changes in a frame, only the first 10 have updated the
    // lists of users, and this call brings them up to date.
    RefreshChangedChannels();
    if (!m_changed.empty()) Backend::OnChatChannelsRefreshedEvent(std::exchange(m_changed, {}));
}

// --- Muted users

ChatPeople::User QV_ChatHandler::WhoIs(Text uName)
{
    // Doesn't wait for the answer: the call returns what is known so far.
    if (IsConnected() && !IsMe(uName)) m_people.RequestUser(uName);
    return m_people.Find(uName);
}

/// Removes what the user has said before they were recognized as muted.
void QV_ChatHandler::DropLinesOf(Text userName)
{
    // Walks a copy of each list, because RemoveMessage changes the original. Removed messages
    // still waiting in m_news are skipped by ReportNewMessages.
    for (const Channel& channel : chatChannels)
        for (const Message& message : std::vector(channel->messages))
            if (message->fromName == userName) channel->RemoveMessage(message);
    m_privateTalks.SaveSoon();
    Backend::OnChatMessageReceivedEvent(m_private);
}

bool QV_ChatHandler::BanUser(Text uName) { return !uName.empty() && !IsMe(uName) && m_people.Ban(uName); }
