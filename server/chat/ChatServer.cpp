#include "server/chat/ChatServer.h"

#include "backend/chat/ChatLine.h"
#include "backend/chat/ChatNames.h"
#include "engine/base/program/Guarded.h"
#include "engine/data/Text.h"
#include "server/Limits.h"
#include "server/WorkTime.h"
#include "server/clans/Groups.h"

#include <algorithm>
#include <optional>
#include <re2/re2.h>
#include <tuple>

namespace Servers {

static constexpr const char *name = "chat", *historyNick = "history", *userBegin = "username-";
static constexpr size_t longestLine = 510; // longest line of the chat in bytes, without the line's end
static constexpr double quiet = 10.0;      // seconds after which a player who writes nothing counts as quiet

/// Whether the chat name belongs to the user; further devices have a number behind the name.
static bool IsNickOf(const std::string& nick, const std::string& userName)
{
    const size_t number = nick.rfind('_') + 1;
    const std::optional<int> device = Text::ToInt(nick.substr(number, nick.size() - number - 1));
    return nick == ChatNames::IrcNickName(userName) || (device && nick == ChatNames::Alias(userName, *device));
}

/// Refuses names with characters that end a word or a line, since they would let a player speak as somebody else. Old
/// accounts may have such names.
static bool IsNick(const std::string& userName)
{
    return std::ranges::none_of(userName,
                                [](unsigned char c) { return c <= ' ' || c == '!' || c == '@' || c == ':'; }) &&
           ChatNames::NickName(ChatNames::IrcNickName(userName)) == userName;
}

// --- Connecting

Documents::Keys ChatServer::KeysOfPassword(const Json& password)
{
    return {{"device", password["device"].Text()}, {"ends", password["ends"].Double()}};
}

static const RE2 id("([0-9a-f]{32})"); // id of a clan or a player

/// Whether everybody may join the channel, such as the common one, which may have thousands of listeners.
static bool IsForAll(const std::string& channel) { return !RE2::PartialMatch(channel, id); }

/// Whether the player may join the channel. Names of private channels contain the ids of clans or players, such as both
/// sides of a war: only these may join, and nobody if they don't exist any more. All other channels are open.
static bool MayJoin(Documents& documents, const std::string& player, const std::string& channel)
{
    constexpr size_t longest = 200;
    if (!channel.starts_with('#') || channel.size() > longest) return false;
    bool isPrivate = false;
    re2::StringPiece rest = channel;
    for (std::string owner; RE2::FindAndConsume(&rest, id, &owner); isPrivate = true)
        if (const Json* clan = documents.Find("clan", owner); clan ? (*clan)["members"].Has(player) : owner == player)
            return true;
    return !isPrivate;
}

Json ChatServer::InviteOf(Call& call) const
{
    constexpr int64_t lasts = 7 * 86400;
    if (!m_thread.joinable()) return Refuse(-80001, "E_NO_CHAT", "They can't talk here.");
    if (!IsNick(call.player["attribs"]["username"].Text()))
        return Refuse(-80002, "E_CHAT_NAME", "Others would read it as somebody else's.");
    Documents& documents = call.documents;
    DropOver(documents, "chat password");
    const Documents::Condition before{"device", "=", IdOf(call.player) + call.device};
    for (const std::string& id : documents.IdsWhere("chat password", {before}, 10))
        documents.Remove("chat password", id);
    const std::string password = NewId(), userName = call.player["attribs"]["username"].Text();
    documents.Make("chat password", Hidden(password)) = Json::Members{
        {"player", IdOf(call.player)},
        {"device", IdOf(call.player) + call.device},
        {"home", call.request.from.empty() ? Players::HomeOf(call.player) : Players::HomeAt(call.request.from)},
        {"ends", Now() + lasts}};

    Json channels = Json::List();
    channels.Add("#" + call.app);
    if (const Json* clan = Groups::Of(documents, call.player)) channels.Add("#" + IdOf(*clan));
    for (const auto& [field, channel] : call.fields)
        if (field == "sess_id" && MayJoin(documents, IdOf(call.player), channel)) channels.Add(channel);
    const Json who = Json::Members{
        {"username", userBegin + userName}, {"password", password}, {"nick", ChatNames::IrcNickName(userName)}};
    return Json::Members{{"connect", Json::Members{{"server", m_address}, {"auth", who}, {"channels", channels}}}};
}

Result<void> ChatServer::Open(uint16_t port, std::string address)
{
    const std::string here = "127.0.0.1";
    if (Result<void> opened = m_listener.Open({here, port}); !opened) return opened;
    m_address = address.empty() ? here + ":" + std::to_string(m_listener.Port()) : std::move(address);
    m_thread = std::jthread([this](const std::stop_token& stop) { Run(stop); });
    return {};
}

void ChatServer::Run(const std::stop_token& stop)
{
    constexpr double tidiesEvery = 2.0, asksAfter = 60.0, waits = 120.0, waitsAtDoor = 10.0;
    double tidiedAt = SteadyTime();
    while (!stop.stop_requested()) {
        // milliseconds between two rounds. In each round, the server looks at every connection, which takes time.
        constexpr int soon = 40;
        if (m_listener.Wait(soon)) AcceptSome();
        ListenToAll();
        const double now = SteadyTime();
        for (Guest& guest : m_guests) {
            if (guest.IsIn() && now - std::max(guest.heardAt, guest.askedAt) > asksAfter) Ping(guest);
            if (now - guest.heardAt > (guest.IsIn() ? waits : waitsAtDoor)) guest.line->Close();
        }
        CloseSlow();
        DropGone();
        Guarded([&] { CheckSome(now); }, [] { return "the chat's channels"; });
        if (now - tidiedAt < tidiesEvery) continue;
        constexpr double kept = 0.95, little = 1e-4;
        for (auto& [player, work] : m_work) work *= kept;
        std::erase_if(m_work, [](const auto& entry) { return entry.second < little; });
        const auto isOver = [now](const auto& entry) { return entry.second < now - quiet; };
        std::erase_if(m_talksUntil, isOver);
        std::erase_if(m_homesTalkUntil, isOver);
        tidiedAt = now;
    }
}

void ChatServer::AcceptSome()
{
    constexpr double aMoment = 0.01; // seconds in each round of the server for which new connections are accepted
    const auto isAtDoor = [](const Guest& guest) { return !guest.IsIn(); };
    auto atDoor = std::ranges::count_if(m_guests, isAtDoor);
    for (const double end = SteadyTime() + aMoment; SteadyTime() < end; ++atDoor) {
        const std::shared_ptr<TcpConnection> line = m_listener.Accept();
        if (!line) return;
        if (atDoor >= Limits::guestsAtDoor) m_guests.erase(std::ranges::find_if(m_guests, isAtDoor)), --atDoor;
        Guest& guest = m_guests.emplace_back(Guest{.line = line, .heardAt = SteadyTime()});
        line->WatchBy(m_watch, &guest);
    }
}

void ChatServer::DropGone()
{
    for (Guest& guest : m_guests)
        if (guest.line->HasEnded())
            for (const std::string& channel : std::set(guest.channels))
                Leave(guest, channel, guest.Prefix() + " QUIT :gone");
    std::erase_if(m_guests, [](const Guest& guest) { return guest.line->HasEnded(); });
}

/// Closes the connections with the most unsent data, until the rest fits into memory.
void ChatServer::CloseSlow()
{
    const auto unsentTo = [](const Guest& guest) { return guest.line->HasEnded() ? 0 : guest.line->Unsent(); };
    size_t all = 0;
    for (const Guest& guest : m_guests) all += unsentTo(guest);
    while (all > Limits::unsentToGuests) {
        Guest& slowest = *std::ranges::max_element(m_guests, {}, unsentTo);
        all -= std::min(all, std::max<size_t>(unsentTo(slowest), 1));
        slowest.line->Close();
    }
}

/// Makes room for another connection of the player. If the whole chat is full, the player with the most connections
/// loses one, so that accounts with many don't push out players who only listen.
void ChatServer::MakeRoomFor(const std::string& player)
{
    const auto isThere = [](const Guest& guest) { return guest.IsIn() && !guest.line->HasEnded(); };
    std::map<std::string, int> connections; // number of connections of each player
    size_t all = 0;
    for (const Guest& guest : m_guests)
        if (isThere(guest)) ++connections[guest.player], ++all;
    const bool hasMany = connections[player] >= Limits::guestsOfOne;
    if (!hasMany && all < m_mostGuests) return;
    const auto place = [&](const Guest& guest) {
        const bool mayGo = isThere(guest) && (!hasMany || guest.player == player);
        // Puts the connection that is closed first: one that may go, of the player with the most connections. If there
        // are several, it is the one that has been silent for the longest time.
        return std::tuple(!mayGo, -connections[guest.player], guest.heardAt);
    };
    std::ranges::min_element(m_guests, {}, place)->line->Close();
}

// --- Lines

ChatServer::Line ChatServer::Line::Of(std::string text)
{
    // removes the sender's name at the line's beginning, which the server knows already
    if (text.starts_with(':')) text.erase(0, std::min(text.find(' '), text.size() - 1) + 1);
    Line line;
    const size_t last = std::min(text.find(" :"), text.size());
    line.parts = Text::SplitWithoutEmpty(text.substr(0, last), " ");
    if (last < text.size()) line.parts.push_back(text.substr(last + 2));
    if (line.parts.empty()) return line;
    line.command = Text::ToUpper(line.parts.front());
    line.parts.erase(line.parts.begin());
    return line;
}

const std::string& ChatServer::Line::operator[](size_t part) const
{
    static const std::string none;
    return part < parts.size() ? parts[part] : none;
}

void ChatServer::ListenToAll()
{
    // seconds of each round in which the server answers chat lines; lines that it doesn't reach wait for the next round
    constexpr double aRound = 0.05;
    for (void* who : m_watch.Wait(0)) static_cast<Guest*>(who)->hasSent = true;
    std::vector<std::pair<double, Guest*>> guests;
    for (Guest& guest : m_guests) {
        // a guest who is slow to receive needs a turn, too, since it sends what waits
        if (!std::exchange(guest.hasSent, false) && guest.received.empty() && guest.line->Unsent() == 0) continue;
        const auto work = m_work.find(guest.player);
        guests.emplace_back(work == m_work.end() ? 0.0 : work->second, &guest);
    }
    std::ranges::stable_sort(guests, {}, &std::pair<double, Guest*>::first);
    const double end = WorkTime() + aRound, aTurn = aRound / static_cast<double>(guests.size() + 1);
    for (const auto& [work, guest] : guests) Listen(*guest, WorkTime() < end ? aTurn : 0.0);
}

void ChatServer::Listen(Guest& guest, double turn)
{
    constexpr size_t mostWaiting = 1 << 14;
    const double now = SteadyTime();
    const double gone = now - std::exchange(guest.filledAt, now);
    guest.allowance = std::min(mostAtOnce, guest.allowance + commandsASecond * gone);
    if (guest.received.size() < mostWaiting) {
        const std::string bytes = guest.line->Receive(mostWaiting);
        if (!bytes.empty()) guest.heardAt = now;
        guest.received += bytes;
    }
    size_t begin = 0;
    const double until = WorkTime() + turn;
    for (size_t end; guest.allowance >= 1.0 && WorkTime() < until &&
                     (end = guest.received.find('\n', begin)) != std::string::npos;) {
        std::string text = guest.received.substr(begin, std::min(end - begin, longestLine));
        begin = end + 1;
        std::erase_if(text, [](char c) { return c == '\r' || c == '\0'; });
        // seconds of work that one line may take; a line that takes longer counts as several
        constexpr double aLineTakes = 0.002;
        const double begun = WorkTime();
        if (!text.empty()) Guarded([&] { Answer(guest, Line::Of(text)); }, [&] { return guest.nick; });
        const double work = WorkTime() - begun;
        guest.allowance -= std::max(1.0, work / aLineTakes);
        if (guest.IsIn()) m_work[guest.player] += work;
    }
    guest.received.erase(0, begin);
    if (guest.received.size() > 2 * longestLine && !Text::Contains(guest.received, "\n")) guest.received.clear();
}

void ChatServer::Send(const Guest& guest, const std::string& line)
{
    size_t end = std::min(line.size(), longestLine);
    // cuts the line between two characters, not within one that takes several bytes
    while (end < line.size() && end > 0 && (line[end] & 0xC0) == 0x80) --end;
    if (!guest.line->Send(line.substr(0, end) + "\r\n")) guest.line->Close();
}

void ChatServer::Reply(const Guest& guest, const char* number, const std::string& rest)
{
    Send(guest, std::string(":") + name + " " + number + " " + (guest.nick.empty() ? "*" : guest.nick) + " " + rest);
}

void ChatServer::SendAll(const std::string& channel, const std::string& line, const Guest* but)
{
    for (const Guest& guest : m_guests)
        if (&guest != but && guest.channels.contains(channel)) Send(guest, line);
}

// --- Sent lines are kept until a device of the player has confirmed them, since it may be asleep

static constexpr const char* toldKind = "told";

/// Returns the user name in a line's beginning, ":NICK!username-NAME@players".
static std::string SenderOf(const std::string& line)
{
    constexpr std::string_view before = "!username-", after = "@players";
    const size_t begin = line.find(before);
    if (begin == std::string::npos) return {};
    const size_t name = begin + before.size();
    return line.substr(name, line.find(after, name) - name);
}

static void KeepTold(Documents& documents, const std::string& player, const std::string& line)
{
    constexpr size_t most = 200;
    constexpr int64_t lasts = 15 * 86400; // seconds for which lines are kept, as long as in games
    DropOver(documents, toldKind);
    Json& told = documents.Make(toldKind, player);
    Json::Items lines = told["lines"].AllItems();
    lines.push_back(line);
    if (lines.size() > most) {
        std::vector<Share> shares;
        for (const Json& each : lines) {
            const Json* sender = Players::Find(documents, "username", SenderOf(each.Text()));
            shares.push_back(Players::ShareOf(documents, sender ? IdOf(*sender) : ""));
        }
        lines.erase(lines.begin() + static_cast<ptrdiff_t>(*FirstOfMost(shares)));
    }
    told = Json::Members{{"lines", std::move(lines)}, {"expires", Now() + lasts}};
}

static void DropTold(Documents& documents, const std::string& player, const std::vector<std::string>& heard)
{
    Json* told = documents.Change(toldKind, player);
    if (!told) return;
    Json::Items lines = (*told)["lines"].AllItems();
    std::erase_if(lines, [&](const Json& line) { return std::ranges::count(heard, line.Text()) > 0; });
    if (lines.empty()) return documents.Remove(toldKind, player);
    told->Set("lines", std::move(lines));
}

void ChatServer::Ping(Guest& guest)
{
    Send(guest, std::string("PING :") + name);
    guest.askedAt = SteadyTime();
    ++guest.asked;
}

void ChatServer::TellAndAsk(Guest& guest, const std::string& line)
{
    constexpr size_t most = 200; // as many as are kept for the player, whom the next connection tells them again
    Send(guest, line);
    Ping(guest);
    guest.told.emplace_back(guest.asked, line);
    if (guest.told.size() > most) guest.told.pop_front();
}

/// Removes the lines that the client has certainly received from those that the servers keep until the player gets
/// them.
void ChatServer::Confirm(Guest& guest)
{
    guest.answered = std::min(guest.answered + 1, guest.asked);
    std::vector<std::string> heard;
    for (; !guest.told.empty() && guest.told.front().first <= guest.answered; guest.told.pop_front())
        heard.push_back(std::move(guest.told.front().second));
    if (heard.empty()) return;
    m_operations.Do([&](Documents& documents) {
        DropTold(documents, guest.player, heard);
        return true;
    });
}

bool ChatServer::Guest::IsCalled(const std::string& name) const
{
    return (Text::EqualsIgnoringCase(nick, name) || Text::EqualsIgnoringCase(usualNick, name)) && IsIn() &&
           !line->HasEnded();
}

ChatServer::Guest* ChatServer::Find(const std::string& nick)
{
    const auto found = std::ranges::find_if(m_guests, [&](const Guest& guest) {
        return Text::EqualsIgnoringCase(guest.nick, nick) && guest.IsIn() && !guest.line->HasEnded();
    });
    return found == m_guests.end() ? nullptr : &*found;
}

/// Returns the current chat name of a user who has changed their name since.
std::string ChatServer::NickNow(const std::string& nick)
{
    return m_operations.Do([&](Documents& documents) {
        const Json* player = Players::Find(documents, "username", ChatNames::NickName(nick));
        return player ? ChatNames::IrcNickName((*player)["attribs"]["username"].Text()) : std::string();
    });
}

// --- Commands of clients

void ChatServer::Answer(Guest& guest, const Line& line)
{
    static const std::set<std::string_view> known = {"CAP",  "PASS", "NICK",    "USER",   "PING", "PONG",  "QUIT",
                                                     "JOIN", "PART", "PRIVMSG", "NOTICE", "ISON", "WHOIS", "MODE"};
    const std::string& command = line.command;
    if (!known.contains(command)) Reply(guest, "421", command + " :That can't be done here");
    // answers a client that asks for extensions of the protocol: there are none
    else if (command == "CAP" && line[0] != "END")
        Reply(guest, "CAP", line[0] == "REQ" ? "NAK :" + line[1] : line[0] + " :");
    else if (command == "PASS")
        guest.password = line[0];
    else if (command == "PING")
        Send(guest, std::string(":") + name + " PONG " + name + " :" + line[0]);
    else if (command == "PONG")
        Confirm(guest);
    else if (command == "QUIT")
        guest.line->Close();
    else if (!guest.IsIn()) {
        if (command == "NICK") guest.nick = line[0];
        guest.hasSaidWho |= command == "USER";
        if ((command == "NICK" || command == "USER") && !guest.nick.empty() && guest.hasSaidWho) LetIn(guest);
    } else if (command == "JOIN") {
        for (const std::string& channel : Text::SplitWithoutEmpty(line[0], ",")) Join(guest, channel);
    } else if (command == "PART") {
        Leave(guest, line[0], guest.Prefix() + " PART " + line[0]);
    } else if (command == "PRIVMSG") {
        for (const std::string& target : Text::SplitWithoutEmpty(line[0], ",")) Say(guest, target, line[1]);
    } else if (command == "ISON") {
        std::string online;
        const auto isThere = [this](const std::string& nick) {
            return std::ranges::any_of(m_guests, [&](const Guest& other) { return other.IsCalled(nick); });
        };
        for (const std::string& part : line.parts)
            for (const std::string& nick : Text::SplitWithoutEmpty(part, " "))
                if (nick == historyNick || isThere(nick)) online += (online.empty() ? "" : " ") + nick;
        Reply(guest, "303", ":" + online);
    } else if (command == "WHOIS") {
        TellWhoIs(guest, line[0]);
    } else if (command == "MODE" && line[0].starts_with('#') && line.parts.size() == 1) {
        Reply(guest, "324", line[0] + " +n");
    }
}

/// Whether the device still belongs to the player. The chat knows it by the player's id and its own.
static bool IsTheirs(const Json& player, const std::string& device)
{
    return Players::IsTheirs(player, device.substr(std::min(device.size(), IdOf(player).size())));
}

void ChatServer::LetIn(Guest& guest)
{
    std::string player, device;
    double home = 0.0;
    m_operations.Do([&](Documents& documents) {
        const Json* known = documents.Find("chat password", Hidden(guest.password));
        if (!known || (*known)["ends"].Int64() < Now()) return false;
        const Json* who = Players::Read(documents, (*known)["player"].Text());
        const std::string own = who ? (*who)["attribs"]["username"].Text() : "";
        if (own.empty() || !IsNickOf(guest.nick, own) || !IsTheirs(*who, (*known)["device"].Text())) return false;
        player = IdOf(*who);
        guest.userName = own;
        device = (*known)["device"].Text();
        home = (*known)["home"].Double(Players::HomeOf(*who));
        return true;
    });
    if (player.empty()) return Reply(guest, "464", ":Nobody comes in with that password"), guest.line->Close();
    // if the name is in use: the same device replaces its old connection, another device needs another name
    if (Guest* before = Find(guest.nick)) {
        if (before->device != device) return Reply(guest, "433", guest.nick + " :That is taken");
        before->line->Close();
    }
    MakeRoomFor(player);
    guest.player = player;
    guest.device = device;
    guest.home = home;
    guest.usualNick = ChatNames::IrcNickName(guest.userName);
    Reply(guest, "001", ":Welcome");
    Reply(guest, "005", "CHANTYPES=# PREFIX=(ov)@+ NICKLEN=71 CHANNELLEN=200 :are supported");
    Reply(guest, "422", ":There is no message of the day");
    Ping(guest);
    const Json told = m_operations.Do([&](Documents& documents) {
        const Json* kept = documents.Find(toldKind, player);
        return kept ? *kept : Json();
    });
    for (const Json& line : told["lines"].AllItems()) TellAndAsk(guest, line.Text());
}

bool ChatServer::IsSeen(const Guest& guest, const Guest& by, const std::string& channel)
{
    return !IsForAll(channel) || guest.player == by.player;
}

void ChatServer::TellOfMove(const Guest& guest, const std::string& channel, const std::string& line)
{
    for (const Guest& other : m_guests)
        if (other.channels.contains(channel) && IsSeen(guest, other, channel) && !other.line->HasEnded())
            Send(other, line);
}

void ChatServer::Join(Guest& guest, const std::string& channel)
{
    constexpr size_t most = 20;
    const bool mayJoin =
        m_operations.Do([&](Documents& documents) { return MayJoin(documents, guest.player, channel); });
    if (!mayJoin || guest.channels.size() >= most) return Reply(guest, "473", channel + " :That is for others");
    if (!guest.channels.insert(channel).second) return;
    TellOfMove(guest, channel, guest.Prefix() + " JOIN " + channel);
    std::string nicks;
    for (const Guest& other : m_guests) {
        if (!other.channels.contains(channel) || !IsSeen(other, guest, channel)) continue;
        nicks += other.nick + " ";
        constexpr size_t aLine = 300;
        if (nicks.size() > aLine) Reply(guest, "353", "= " + channel + " :" + std::exchange(nicks, ""));
    }
    Reply(guest, "353", "= " + channel + " :" + nicks);
    Reply(guest, "366", channel + " :End of the list");
}

void ChatServer::Leave(Guest& guest, const std::string& channel, const std::string& line)
{
    if (!guest.channels.contains(channel)) return;
    TellOfMove(guest, channel, line);
    guest.channels.erase(channel);
}

void ChatServer::CheckSome(double now)
{
    constexpr double looksEvery = 2.0;
    constexpr ptrdiff_t atOnce = 25; // most guests in a round; if there are thousands, each is looked at more rarely
    std::vector<Guest*> due;
    for (Guest& guest : m_guests)
        if (guest.IsIn() && now - guest.checkedAt > looksEvery) due.push_back(&guest);
    const auto end = due.begin() + std::min(atOnce, std::ssize(due));
    std::ranges::partial_sort(due, end, {}, &Guest::checkedAt);
    due.erase(end, due.end());
    for (Guest* guest : due) Check(*guest), guest->checkedAt = now;
}

void ChatServer::Check(Guest& guest)
{
    std::vector<std::string> left;
    const bool mayStay = m_operations.Do([&](Documents& documents) {
        for (const std::string& channel : guest.channels)
            if (!MayJoin(documents, guest.player, channel)) left.push_back(channel);
        const Json* player = Players::Read(documents, guest.player);
        return player && IsTheirs(*player, guest.device);
    });
    if (!mayStay) guest.line->Close();
    for (const std::string& channel : left)
        Leave(guest, channel, ":" + std::string(name) + " KICK " + channel + " " + guest.nick + " :Members only");
}

void ChatServer::TellWhoIs(Guest& guest, const std::string& nick)
{
    if (const Guest* found = Find(nick))
        Reply(guest, "311", found->nick + " " + userBegin + found->userName + " players * :" + found->userName);
    else
        Reply(guest, "401", nick + " :Nobody of that name is here");
    Reply(guest, "318", nick + " :That is all");
}

// --- Talk

/// Whether a person has written the text. Notices between games aren't kept.
static bool IsTalk(const std::string& text) { return ChatLine::ReadTalk(text).has_value(); }

/// Sends the line to all devices of the player. What a person has written is also kept until one of them has certainly
/// received it. Returns false if the player isn't there.
bool ChatServer::TellPlayer(const Guest& from, const std::string& nick, const std::string& text)
{
    bool isThere = false;
    for (Guest& guest : m_guests) {
        if (!guest.IsCalled(nick)) continue;
        const std::string line = from.Prefix() + " PRIVMSG " + guest.usualNick + " :" + text;
        IsTalk(text) ? TellAndAsk(guest, line) : Send(guest, line);
        if (IsTalk(text) && !isThere)
            m_operations.Do([&](Documents& documents) {
                KeepTold(documents, guest.player, line);
                return true;
            });
        isThere = true;
    }
    return isThere;
}

/// Whether the channel's lines are kept. Only those of alliances are, since anybody may invent other channels.
static bool IsKept(Documents& documents, const std::string& channel)
{
    const std::string group = channel.substr(channel.find_last_of("#_") + 1);
    return documents.Find("clan", group) && std::ranges::count(Groups::ChannelsOf(group), channel) > 0;
}

/// Stores a line of a channel. Returns false if it was stored already: games repeat lines that weren't confirmed, and
/// these aren't sent to others twice.
bool ChatServer::Keep(const std::string& from, double home, const std::string& channel, const std::string& text)
{
    constexpr size_t most = 100;
    return m_operations.Do([&](Documents& documents) {
        if (!IsKept(documents, channel)) return true;
        Json& talk = documents.Make("talk", channel);
        for (const Json& said : talk.AllItems())
            if (said["text"].Text() == text && said["from"].Text() == from) return false;
        PutFirst(talk, Json::Members{{"from", from}, {"home", home}, {"time", Now()}, {"text", text}}, most,
                 [](const Json& said) {
                     const std::string sender = SenderOf(said["from"].Text());
                     return Share{sender, 1, said.Has("home") ? said["home"].Double() : Players::HomeAt(sender)};
                 });
        return true;
    });
}

/// Lets players write some lines as fast as they like, and after these only as many as others can read. Notices are
/// counted apart, since games also send them to answer others, who could silence their players by asking. In each
/// channel, and to other players, all at an address together may write five times as many lines as one player, since
/// one person may have many accounts. Beyond that, those who have been quiet may still write, so that a few who write
/// without end don't silence a school.
bool ChatServer::MaySay(const Guest& guest, const std::string& target, const std::string& text)
{
    constexpr double longest = 5.0; // the lines of so many seconds may come at once
    constexpr double playersOfHome = 5.0;
    constexpr double notice = 0.2; // part of a line as which a notice counts: games send several, which nobody reads
    const bool isNotice = ChatLine::ReadNotice(text).has_value();
    const std::string kind = isNotice ? "notices " : "lines ", where = target.starts_with('#') ? target : "";
    const double now = SteadyTime(), takes = (isNotice ? notice : 1.0) / m_linesASecond;
    double &own = m_talksUntil[kind + guest.player], &ofHome = m_homesTalkUntil[{guest.home, kind + where}];
    const double ownEnd = std::max(own, now) + takes, endOfHome = std::max(ofHome, now) + takes / playersOfHome;
    const double mostOfHome = own < now - quiet ? 2.0 * longest : longest;
    if (ownEnd > now + longest || endOfHome > now + mostOfHome) return false;
    own = ownEnd;
    ofHome = endOfHome;
    return true;
}

/// Whether the text tells or asks who is there, outside of an alliance. Nobody sees that: games only list the members
/// of alliances, and their players' own devices. But each game would answer the question.
static bool IsUnseenStatus(const std::string& target, const std::string& text)
{
    const std::optional<ChatLine::Told> told = ChatLine::ReadNotice(text);
    const bool isOfStatus = told && told->notice <= ChatLine::Notice::AskStatus;
    return isOfStatus && (!target.starts_with('#') || IsForAll(target));
}

void ChatServer::Say(Guest& guest, const std::string& target, const std::string& text)
{
    if (text.empty()) return;
    if (target == historyNick) return TellHistory(guest, text);
    bool isHeard = false;
    if (target.starts_with('#') && !guest.channels.contains(target))
        return Reply(guest, "404", target + " :That is for others");
    if (IsUnseenStatus(target, text)) return;
    if (!MaySay(guest, target, text))
        return Reply(guest, "404", target + " :Nobody can read so many lines. Wait a moment");
    if (target.starts_with('#')) {
        if (IsTalk(text) && !Keep(guest.Prefix().substr(1), guest.home, target, text)) return;
        SendAll(target, guest.Prefix() + " PRIVMSG " + target + " :" + text, &guest);
    } else {
        isHeard = TellPlayer(guest, target, text) || TellPlayer(guest, NickNow(target), text);
    }
    const bool isAnswered = IsTalk(text) && AnswerForMadeUp(guest, target, text);
    if (!target.starts_with('#') && !isAnswered && !isHeard)
        Reply(guest, "401", target + " :Nobody of that name is here");
}

/// Sends earlier lines of a channel. The question has the form "scrollback #CHANNEL COUNT since TIME"; the last part is
/// optional.
void ChatServer::TellHistory(Guest& guest, const std::string& question)
{
    const std::vector<std::string> asked = Text::SplitWithoutEmpty(question, " ");
    if (asked.size() < 3 || asked[0] != "scrollback" || !guest.channels.contains(asked[1])) return;
    const auto number = [&](size_t at) { return at < asked.size() ? Text::ToInt64(asked[at]).value_or(0) : 0; };
    const Json talk = m_operations.Do([&](Documents& documents) {
        const Json* kept = documents.Find("talk", asked[1]);
        return kept ? *kept : Json();
    });
    std::vector<std::string> lines;
    for (const Json& said : talk.AllItems())
        if (static_cast<int64_t>(lines.size()) < number(2) && said["time"].Int64() >= number(4))
            lines.push_back(asked[1] + "::!!::" + said["from"].Text() + "::!!::" + said["time"].Write() +
                            "::!!::" + said["text"].Text());
    lines.push_back("BEGINHIST");
    std::ranges::reverse(lines); // turns the lines round, so that the oldest comes first
    lines.push_back("ENDHIST");
    for (const std::string& line : lines)
        Send(guest,
             std::string(":") + historyNick + "!" + historyNick + "@" + name + " PRIVMSG " + guest.nick + " :" + line);
}

bool ChatServer::AnswerForMadeUp(const Guest& guest, const std::string& target, const std::string& text)
{
    static constexpr const char* answers[] = {"Hi!", "Sure.", "After my next match.", "You first!", "Ha, good one."};
    std::string who;
    m_operations.Do([&](Documents& documents) {
        const Json* clan = target.starts_with('#') ? documents.Find("clan", target.substr(1)) : nullptr;
        if (const Json* player = clan ? nullptr : Players::Find(documents, "username", ChatNames::NickName(target)))
            if (Players::IsMadeUp(*player)) who = ChatNames::NickName(target);
        for (const auto& [id, membership] : (clan ? *clan : Call::nobody)["members"].AllMembers()) {
            const Json* member = Players::Read(documents, id);
            if (!member || !Players::IsMadeUp(*member)) continue;
            const std::string& first = (*member)["attribs"]["first_name"].Text();
            if (Text::Contains(Text::ToLower(text), Text::ToLower(first.substr(0, first.find(' ')))))
                who = (*member)["attribs"]["username"].Text();
        }
        return true;
    });
    if (who.empty()) return false;
    const bool isPrivate = !target.starts_with('#');
    const std::string said = ChatLine::Write({.number = Now() * 1000,
                                              .text = answers[text.size() % std::size(answers)],
                                              .toName = isPrivate ? guest.userName : ""});
    const std::string from = ":" + ChatNames::IrcNickName(who) + "!" + userBegin + who + "@players";
    if (isPrivate)
        Send(guest, from + " PRIVMSG " + guest.nick + " :" + said);
    else if (Keep(from.substr(1), Players::HomeAt(who), target, said))
        SendAll(target, from + " PRIVMSG " + target + " :" + said);
    return true;
}

}
