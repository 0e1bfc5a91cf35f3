#include "backend/chat/PrivateTalkStore.h"

#include "backend/async/QV_AsyncMultiplayer.h"
#include "backend/async/QV_ServerLayer.h"
#include "backend/client/Operations.h"
#include "backend/client/VXAppState.h"
#include "backend/client/VXException.h"
#include "backend/client/VXManager.h"
#include "backend/client/VXUser.h"
#include "engine/data/Text.h"
#include "engine/scene/Time.h"

#include <algorithm>

using Backend = QV_AsyncMultiplayer;
using Stored = Vantorix::Events::Storage;

static constexpr const char *latestVersion = "latest", *keptKey = "#LH#|#Private|0", *leftKey = "#OLH#|#Private|0|";
// key of the list that says until when the player has read each conversation
static constexpr const char* readKey = "#RH#|#Private|0";
static constexpr const char* othersTag = "#OLH#"; // prefix of keys with lines that other players have left for this one
static constexpr const char* talksTag = "PRIVATE_TALKS";

/// Adds this device's id to a key. Otherwise, the player's devices would overwrite each other's lines.
static std::string DevicesKey(const char* key = keptKey)
{
    return std::string(key) + "|" + QV_ServerLayer::QV_DeviceID;
}

static bool IsFresh(const QV_ChatMessage& message)
{
    return Backend::TimeInSeconds() - message.timeStampSec < QV_ServerLayer::LocalChatHistoryExpirySeconds;
}

// --- The player's own lines

void PrivateTalkStore::Read()
{
    if (!Backend::IsInitialized()) return;
    m_readAgainAt = 0.0;
    const auto take = [this](const auto&, Text, const std::optional<std::vector<std::string>>& keys) {
        ReadTalks(keys.value_or(std::vector<std::string>()));
    };
    const auto hasNone = std::make_shared<bool>(false);
    const auto fail = [this, hasNone] { *hasNone ? ReadTalks({}) : ReadLater(); };
    ::VXManager::ListAppStateKeys(Backend::Instance()->currentPlayerUser, latestVersion,
                                  ReplyTag(talksTag)
                                      .Either(Stored::OnStateKeysRetrieved, Bind(this, take), Bind(this, fail))
                                      .When(Stored::OnStateKeyRetrievalFailed, [hasNone](const VXException& why) {
                                          *hasNone = why.err_str == "E_STORAGE_NO_STATE";
                                      }));
}

/// Called when the stored lines couldn't be read: tries it again later, since other players may have left lines for
/// this one.
void PrivateTalkStore::ReadLater() { m_readAgainAt = Time::UnscaledNow() + VXAppState::pauseAfterLoss; }

void PrivateTalkStore::ReadTalks(const std::vector<std::string>& keys)
{
    std::vector<std::string> ofTalks;
    std::ranges::copy_if(keys, std::back_inserter(ofTalks), [](Text key) {
        return key.starts_with(keptKey) || key.starts_with(othersTag) || key.starts_with(readKey);
    });
    m_hasRead = ofTalks.empty();
    if (ofTalks.empty() || !Backend::IsInitialized()) return;
    const auto take = [this](const auto&, Text, const VXAppState& state) {
        for (const VXAppStateEntry& entry : state.entries) ReceiveEntry(entry.key, entry.value);
        MarkUnread();
        m_hasRead = true;
        if (!m_taken.empty()) SaveNow();
    };
    ::VXManager::FetchAppState(
        Backend::Instance()->currentPlayerUser, latestVersion, ofTalks,
        ReplyTag(talksTag).Either(Stored::OnStateRetrieved, Bind(this, take), Bind(this, [this] { ReadLater(); })));
}

/// Reads a text that the servers have stored for this player. If it was written by another player, its key names that
/// player. This can be trusted, since the servers let players write only under their own name.
void PrivateTalkStore::ReceiveEntry(Text key, Text value)
{
    if (key.starts_with(keptKey)) return ReceiveTalk(key, value);
    if (key.starts_with(readKey)) return ReceiveReadMarks(value);
    if (!key.starts_with(othersTag)) return;
    m_taken.push_back(key);
    const std::vector<std::string> parts = ::Text::Split(key, "|");
    const Message message = QV_ChatMessage::Unpack(value);
    if (message && parts.size() > 4 && message->IsMatched(parts[3]) && IsFresh(*message)) OnLeftForPlayer(message);
}

/// Reads the lines that one of the player's devices has stored. Once all lines of another device are too old, notes its
/// text as one that can be deleted.
void PrivateTalkStore::ReceiveTalk(Text key, Text value)
{
    bool isOver = key != DevicesKey();
    for (const std::string& packed : ::Text::SplitWithoutEmpty(value, ">")) {
        const Message message = QV_ChatMessage::Unpack(packed);
        if (!message || !IsFresh(*message)) continue;
        isOver = message->bIsNew = false;
        m_channel.AddMessage(message);
    }
    if (isOver) m_taken.push_back(key);
}

/// Reads which lines the player has seen on another device: for each conversation, the time of the last one.
void PrivateTalkStore::ReceiveReadMarks(Text value)
{
    m_hasMarks = true;
    for (const std::string& mark : ::Text::SplitWithoutEmpty(value, ">")) {
        const size_t bar = std::min(mark.rfind('|'), mark.size());
        const auto time = ::Text::ToInt64(std::string_view(mark).substr(std::min(bar + 1, mark.size())));
        int64_t& until = m_readUntil[mark.substr(0, bar)];
        until = std::max(until, PastMoment(time.value_or(0)).IfKnown());
    }
}

void PrivateTalkStore::MarkUnread()
{
    if (!m_hasMarks) return;
    bool isAnyNew = false;
    for (const Message& message : m_channel.messages) {
        message->bIsNew = !message->IsMine() && message->timeStampSec > m_readUntil[message->fromName];
        isAnyNew |= message->bIsNew;
    }
    if (isAnyNew) OnUnread();
}

void PrivateTalkStore::MarkRead(Text userName)
{
    int64_t& until = m_readUntil[userName];
    for (const Message& message : m_channel.messages)
        if (message->fromName == userName) {
            message->bIsNew = false;
            until = std::max<int64_t>(until, message->timeStampSec);
        }
    SaveSoon();
}

/// Writes for each conversation the time of the last line that the player has seen. Leaves out users who haven't
/// written recently.
std::string PrivateTalkStore::PackReadMarks()
{
    std::map<std::string, int64_t> marks;
    for (const Message& message : m_channel.messages) {
        if (message->IsMine()) continue;
        int64_t& until = m_readUntil[message->fromName];
        if (!message->bIsNew) until = std::max<int64_t>(until, message->timeStampSec);
        marks[message->fromName] = until;
    }
    m_readUntil = marks;
    m_hasMarks = true;
    std::string packed;
    for (const auto& [name, until] : marks) packed += name + "|" + std::to_string(until) + ">";
    return packed;
}

void PrivateTalkStore::SaveSoon()
{
    constexpr double soon = 2.0; // seconds until new lines are stored, so that several lines can be stored together
    if (m_keepAt == 0.0) m_keepAt = Time::UnscaledNow() + soon;
}

void PrivateTalkStore::SaveNow()
{
    if (!m_hasRead || !Backend::IsInitialized()) return;
    m_keepAt = 0.0;
    const auto most = static_cast<size_t>(QV_ServerLayer::LocalChatHistoryLimit);
    const size_t first = m_channel.messages.size() - std::min(most, m_channel.messages.size());
    std::string kept;
    for (size_t i = first; i < m_channel.messages.size(); ++i)
        if (IsFresh(*m_channel.messages[i])) kept += m_channel.messages[i]->Pack() + ">";
    ::VXManager::States states{{DevicesKey(), kept}, {DevicesKey(readKey), PackReadMarks()}};
    for (const std::string& key : m_taken) states["-" + key] = "";
    const auto forget = [this, gone = m_taken](const auto&...) {
        // other keys may have been added during the request
        std::erase_if(m_taken, [&](Text key) { return std::ranges::count(gone, key) > 0; });
    };
    ::VXManager::UpdateAppState(
        Backend::Instance()->currentPlayerUser, states, latestVersion,
        ReplyTag(talksTag).Either(Stored::OnStateUpdated, Bind(this, forget),
                                  Bind(this, [this] { m_keepAt = Time::UnscaledNow() + VXAppState::pauseAfterLoss; })));
}

void PrivateTalkStore::Update()
{
    const auto isDue = [](double at) { return at > 0.0 && Time::UnscaledNow() >= at; };
    if (isDue(m_readAgainAt)) Read();
    if (isDue(m_keepAt)) SaveNow();
}

// --- Lines left for others

void PrivateTalkStore::StoreForAbsentUser(const Message& message)
{
    if (!Backend::IsInitialized()) return OnRefused(message, false);
    const auto isFull = std::make_shared<bool>(false);
    const auto tell = [this, message](const auto&...) { OnLeft(message->toName); };
    const auto refuse = [this, message, isFull] { OnRefused(message, *isFull); };
    ::VXManager::UpdateAppState(VXUser::Make("username", message->toName), {{leftKey + message->id, message->Pack()}},
                                latestVersion,
                                ReplyTag(talksTag)
                                    .Either(Stored::OnStateUpdated, Bind(this, tell), Bind(this, refuse))
                                    .When(Stored::OnStateUpdateFailed, [isFull](const VXException& why) {
                                        *isFull = why.err_str == "E_ILLEGAL_LOGIN";
                                    }));
}
