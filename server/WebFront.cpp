#include "server/WebFront.h"

#include "engine/base/program/Log.h"
#include "engine/data/Text.h"
#include "server/Limits.h"
#include "server/WorkTime.h"

#include <algorithm>
#include <arpa/inet.h>
#include <filesystem>
#include <mutex>
#include <netinet/in.h>
#include <netinet/tcp.h>
#include <optional>
#include <sys/resource.h>
#include <sys/socket.h>
#include <unordered_map>

using namespace Servers;

static constexpr const char* here = "127.0.0.1";

void WebFront::AllowManyConnections()
{
    rlimit files{};
    if (getrlimit(RLIMIT_NOFILE, &files) != 0) return;
    files.rlim_cur = files.rlim_max;
    setrlimit(RLIMIT_NOFILE, &files);
}

Result<void> WebFront::Open(uint16_t port)
{
    Result<void> bound = m_socket.Bind(Socket::Kind::Stream, {here, port});
    if (bound && listen(m_socket.Descriptor(), SOMAXCONN) != 0) bound = NetFailure("listening");
    return bound ? bound : Failure{"Port " + std::to_string(port) + " is taken."};
}

std::string WebFront::Url(const std::string& path) const
{
    return "http://" + std::string(here) + ":" + std::to_string(Port()) + path;
}

void WebFront::Begin(OnQuestion answer, RecentOf recentOf)
{
    m_answer = std::move(answer);
    m_recentOf = std::move(recentOf);
    m_thread = std::jthread([this](const std::stop_token& stop) { Run(stop); });
}

// --- Connections

void WebFront::Run(const std::stop_token& stop)
{
    // Wakes the loop below when the thread is asked to end.
    const std::stop_callback wake(stop, [this] { shutdown(m_socket.Descriptor(), SHUT_RDWR); });
    while (!stop.stop_requested()) {
        constexpr int aWhile = 1000, aMoment = 100;
        const double now = SteadyTime();
        int rest = HasRoom() ? aWhile : aMoment; // milliseconds until a request may be answered that rests now
        const auto wakeAt = [&](double time) {
            if (time > now) rest = std::min(rest, static_cast<int>((time - now) * 1000.0) + 1);
        };
        wakeAt(m_slowRestUntil);
        bool isBehind = false;
        for (Guest& guest : m_guests) {
            if (std::exchange(guest.hasMore, false)) LineUp(guest), Watch(guest);
            if (!guest.IsWaiting()) continue;
            const bool isNext = IsNext(guest, now);
            isNext ? (void)(rest = 0) : wakeAt(guest.restsUntil);
            isBehind |= isNext && !GivesWay(guest, now);
        }
        NoteRush(isBehind, now);
        Hear(rest);
        AnswerSome();
        MakeRoom();
    }
    m_guests.clear();
}

void WebFront::NoteRush(bool isBehind, double now)
{
    if (!isBehind) m_keptUpAt = now;
    if (now - m_keptUpAt < m_rush) return;
    Log::Error("More players play than this machine can serve, and wait for their answers: see \"How many players\" in "
               "server/RUNNING.md.");
    m_keptUpAt = now;
}

void WebFront::Watch(Guest& guest) const
{
    using For = SocketWatch::For;
    if (guest.isGone) guest.socket = Socket();
    const For wanted = guest.IsWaiting() ? For::Nothing : guest.unsent.empty() ? For::Reading : For::Writing;
    if (!guest.isGone && wanted != std::exchange(guest.awaited, wanted))
        m_watch.Add(guest.socket.Descriptor(), wanted, &guest);
}

void WebFront::Hear(int longest)
{
    // While there is no room, new connections aren't accepted; the system keeps them with what they have sent.
    const bool hasRoom = HasRoom();
    m_watch.Add(m_socket.Descriptor(), hasRoom ? SocketWatch::For::Reading : SocketWatch::For::Nothing, this);
    bool isAsked = false;
    for (void* who : m_watch.Wait(longest)) {
        isAsked |= who == this;
        if (who != this && who != m_answered) Serve(*static_cast<Guest*>(who));
    }
    if (isAsked) Accept();
}

bool WebFront::HasRoom() const
{
    const auto mayGo = [now = SteadyTime()](const Guest& guest) { return guest.MayGo(now); };
    return m_guests.size() < m_mostGuests || std::ranges::any_of(m_guests, mayGo);
}

void WebFront::Accept()
{
    while (HasRoom()) {
        Socket socket(accept4(m_socket.Descriptor(), nullptr, nullptr, SOCK_NONBLOCK | SOCK_CLOEXEC));
        // whether this program can't open more connections, since the system limits them
        const bool isFull = !socket && (errno == EMFILE || errno == ENFILE);
        if (isFull && !m_guests.empty()) DropOne();
        if (!socket) return;
        const int on = 1;
        setsockopt(socket.Descriptor(), IPPROTO_TCP, TCP_NODELAY, &on, sizeof on);
        if (m_guests.size() >= m_mostGuests) DropOne();
        Guest& guest = m_guests.emplace_back(Guest{.socket = std::move(socket), .since = SteadyTime()});
        m_watch.Add(guest.socket.Descriptor(), guest.awaited, &guest);
        Serve(guest); // reads the request at once, since most clients have sent it by now
    }
}

bool WebFront::Guest::IsWaiting() const
{
    return question && (question->refused != 0 || received.size() >= question->size + question->bodySize);
}

bool WebFront::Guest::MayGo(double now) const
{
    if (isGone || isHasty) return true;
    const bool isIdle = received.empty() && unsent.empty();
    return IsWaiting() ? recent.isSlow : (isIdle && hasAsked) || now - since > Limits::secondsWhereFull;
}

void WebFront::DropOne()
{
    const auto place = [now = SteadyTime()](const Guest& guest) {
        return std::tuple(!guest.isGone, !guest.MayGo(now), guest.since);
    };
    m_guests.erase(std::ranges::min_element(m_guests, {}, place));
    ++m_dropped;
}

void WebFront::MakeRoom()
{
    constexpr double often = 0.05;
    const double now = SteadyTime();
    if (now < m_tidiedAt + often) return;
    m_tidiedAt = now;
    size_t held = 0;
    for (Guest& guest : m_guests) {
        const auto moved = static_cast<double>(guest.received.size() + guest.sent);
        const bool isIdle = guest.received.empty() && guest.unsent.empty() && !guest.isLast;
        const double allowed =
            isIdle ? Limits::secondsIdle : Limits::secondsForHead + moved / Limits::slowestBytesASecond;
        guest.isGone |= !guest.IsWaiting() && now - guest.since > allowed;
        held += guest.Held();
    }
    std::erase_if(m_guests, [](const Guest& guest) { return guest.isGone; });
    if (held <= Limits::heldBytes) return;
    // the address that holds the most gives way, not whoever sends a single long save
    const auto addressOf = [](const Guest& guest) {
        return guest.question ? guest.question->request.from : std::string();
    };
    std::unordered_map<std::string, size_t> ofAddresses;
    for (const Guest& guest : m_guests) ofAddresses[addressOf(guest)] += guest.Held();
    while (held > Limits::heldBytes && !m_guests.empty()) {
        const auto largest = std::ranges::max_element(
            m_guests, {}, [&](const Guest& guest) { return std::pair(ofAddresses[addressOf(guest)], guest.Held()); });
        held -= largest->Held();
        ofAddresses[addressOf(*largest)] -= largest->Held();
        m_guests.erase(largest);
    }
}

// --- Requests

void WebFront::Serve(Guest& guest)
{
    guest.unsent.empty() ? Receive(guest) : Send(guest);
    LineUp(guest);
    Watch(guest);
}

void WebFront::Receive(Guest& guest)
{
    char bytes[1 << 16];
    const ssize_t size = recv(guest.socket.Descriptor(), bytes, sizeof bytes, 0);
    if (size < 0 && (errno == EAGAIN || errno == EINTR)) return;
    guest.isGone = size <= 0;
    if (size > 0 && guest.isLast) guest.isGone = (guest.dropped += static_cast<size_t>(size)) > Limits::dropped;
    if (guest.isGone || guest.isLast) return;
    if (guest.received.empty()) guest.since = SteadyTime();
    guest.received.append(bytes, static_cast<size_t>(size));
}

std::optional<WebFront::Head> WebFront::HeadOf(const std::string& received)
{
    const std::string_view begin = std::string_view(received).substr(0, Limits::head);
    const size_t end = begin.find("\r\n\r\n");
    if (end == begin.npos) return begin.size() < Limits::head ? std::nullopt : std::optional(Head{.refused = 431});
    Head head{.size = end + 4};
    const std::vector<std::string> lines = Text::Split(std::string(begin.substr(0, end)), "\r\n");
    const std::vector<std::string> first = Text::Split(lines[0], " "); // for example "GET /path?query HTTP/1.1"
    if (first.size() != 3 || !first[1].starts_with('/') || !first[2].starts_with("HTTP/1.")) {
        head.refused = 400;
        return head;
    }
    HttpRequest& request = head.request;
    const size_t question = std::min(first[1].find('?'), first[1].size());
    request.method = first[0];
    request.path = first[1].substr(0, question);
    request.query = first[1].substr(std::min(question + 1, first[1].size()));
    for (size_t i = 1; i < lines.size(); ++i) {
        const size_t colon = std::min(lines[i].find(':'), lines[i].size());
        request.headers.Add(lines[i].substr(0, colon),
                            Text::Trim(lines[i].substr(std::min(colon + 1, lines[i].size()))));
    }
    const std::string connection = Text::ToLower(request.headers.Get("Connection"));
    head.isLast = first[2] == "HTTP/1.0" ? connection != "keep-alive" : connection == "close";

    int64_t size = 0;
    int lengths = 0;
    for (const auto& [name, value] : request.headers.All())
        if (Text::EqualsIgnoringCase(name, "Content-Length")) size = Text::ToInt64(value).value_or(-1), ++lengths;
    head.bodySize = static_cast<size_t>(std::max<int64_t>(size, 0));
    if (size < 0 || lengths > 1)
        head.refused = 400;
    else if (head.bodySize > Limits::body)
        head.refused = 413;
    else if (request.headers.Has("Transfer-Encoding"))
        head.refused = 411; // refuses a request that doesn't tell its length
    else if (request.headers.Has("Content-Encoding"))
        head.refused = 415; // refuses a compressed body, since its real size isn't known before it is unpacked
    else if (request.method != "POST" && request.method != "GET" && request.method != "HEAD")
        head.refused = 405;
    return head;
}

static std::string NameIn(const std::string& host)
{
    return host.substr(0, host.find(':', host.starts_with('[') ? host.find(']') : 0));
}
static bool IsThisMachine(const std::string& name) { return name == here || name == "localhost" || name == "[::1]"; }

/// Whether the request was made for another server's name, or by a page of another site.
bool WebFront::IsForeign(const HttpRequest& request) const
{
    const std::string host = Text::ToLower(request.headers.Get("Host")), origin = request.headers.Get("Origin");
    const std::string name = NameIn(host);
    const bool isOwn = host.empty() || (m_name.empty() ? IsThisMachine(name) : name == Text::ToLower(m_name));
    // "play.example.org:1@elsewhere.org" is an address of elsewhere.org, which must not get proofs of players' keys
    return !isOwn || Text::Contains(host, "@") ||
           (!origin.empty() && Text::ToLower(origin.substr(std::min(origin.find("//") + 2, origin.size()))) != host);
}

/// Shortens IPv6 addresses to 56 bits, since a home often gets all addresses that begin with these. Some homes get all
/// that begin with 48 bits, and so count as up to 256 homes. Addresses aren't shortened to 48 bits, since neighbours of
/// whom each has 56 could then lock each other out.
static std::string WithoutDevice(const std::string& address)
{
    in6_addr parts{};
    if (inet_pton(AF_INET6, address.c_str(), &parts) != 1) return address;
    constexpr int ofHome = 56 / 8; // bytes of an address that all devices of a home share
    char text[INET6_ADDRSTRLEN];
    // an IPv4 address in the form "::ffff:10.0.0.1", which some web servers send
    if (IN6_IS_ADDR_V4MAPPED(&parts)) return inet_ntop(AF_INET, std::end(parts.s6_addr) - 4, text, sizeof text);
    std::fill(std::begin(parts.s6_addr) + ofHome, std::end(parts.s6_addr), 0);
    return inet_ntop(AF_INET6, &parts, text, sizeof text);
}

std::string WebFront::AskerOf(const HttpRequest& request) const
{
    if (m_name.empty()) return here;
    const std::string address = request.headers.Get("X-Real-IP");
    static std::once_flag isTold;
    if (address.empty())
        std::call_once(isTold, [] {
            Log::Error("The web server before this one doesn't say who asks (X-Real-IP): see \"Let others in\" in "
                       "server/RUNNING.md.");
        });
    return WithoutDevice(address);
}

Budgets::Recent WebFront::RecentNow(const Guest& guest) const
{
    return m_recentOf && guest.question->refused == 0 ? m_recentOf(guest.question->request) : Budgets::Recent();
}

bool WebFront::IsNext(const Guest& guest, double now) const
{
    return guest.IsWaiting() && guest.restsUntil <= now && (!guest.recent.isSlow || m_slowRestUntil <= now);
}

void WebFront::LineUp(Guest& guest)
{
    if (guest.isGone) guest.question.reset();
    // Doesn't read a header while a request is still being received or answered, or if the client sends no more.
    if (guest.question || !guest.unsent.empty() || guest.isLast || guest.isGone) return;
    guest.question = HeadOf(guest.received);
    if (!guest.question) return;
    HttpRequest& request = guest.question->request;
    if (guest.question->refused == 0 && IsForeign(request)) guest.question->refused = 403;
    if (guest.question->refused == 0) request.from = AskerOf(request);
    guest.recent = RecentNow(guest);
    if (!guest.IsWaiting() && request.headers.Has("Expect")) guest.unsent = "HTTP/1.1 100 Continue\r\n\r\n";
}

bool WebFront::Insists(const Guest& guest, double now) const
{
    return now - guest.since > Limits::givesWayFor && now >= m_insistsFrom;
}

bool WebFront::GivesWay(const Guest& guest, double now) const
{
    return (guest.recent.isSlow || guest.recent.own > Limits::muchWork || guest.hasGivenWay) && !Insists(guest, now);
}

void WebFront::AnswerSome()
{
    // Seconds for which requests are answered before others are received. Among many connections, it takes longer to
    // find the next requests, so more are answered at once: finding them takes a tenth of the time at most.
    const double aMoment = 0.002 + 4e-6 * static_cast<double>(m_guests.size());
    constexpr double later = 10.0; // seconds by which each second of earlier work delays an asker's turn
    const ptrdiff_t most = 50 + std::ssize(m_guests) / 10;
    const double begun = SteadyTime();
    using Place = std::tuple<bool, size_t, double>;
    std::vector<std::pair<Place, std::list<Guest>::iterator>> next; // the requests that can be answered now
    for (auto guest = m_guests.begin(); guest != m_guests.end(); ++guest)
        if (IsNext(*guest, begun))
            next.emplace_back(Place(GivesWay(*guest, begun), 0, guest->since + later * guest->recent.work), guest);
    std::ranges::sort(next, {}, &decltype(next)::value_type::first);
    // Addresses take turns, with some requests each, however many wait there. So nobody waits for thousands of others'.
    constexpr size_t inTurn = 8;
    std::unordered_map<std::string_view, size_t> counts; // of waiting requests, by address
    for (auto& [place, guest] : next) std::get<1>(place) = counts[guest->question->request.from]++ / inTurn;
    const auto end = next.begin() + std::min(most, std::ssize(next));
    std::ranges::partial_sort(next, end, {}, &decltype(next)::value_type::first);
    const size_t dropped = m_dropped;
    for (auto each = next.begin(); each != end && SteadyTime() - begun < aMoment; ++each) {
        Guest& guest = *each->second;
        // Updates the client's cost: requests on other connections may have raised it since, which gives the request
        // another place in the next round.
        const Budgets::Recent before = std::exchange(guest.recent, RecentNow(guest));
        if (guest.recent.isSlow > before.isSlow || guest.recent.work > before.work) continue;
        // the connection whose request is answered, taken out of the list, since others may be opened and closed during
        // the answer
        std::list<Guest> answered;
        answered.splice(answered.begin(), m_guests, each->second);
        m_answered = &guest;
        Answer(guest);
        m_answered = nullptr;
        m_guests.splice(m_guests.end(), answered);
        Watch(guest);
        if (m_dropped != dropped) return; // others of `next` may have been closed
    }
}

bool WebFront::HearOthers()
{
    // seconds of work on a long answer after which it is checked again whether others wait
    constexpr double often = 0.0005;
    if (WorkTime() < m_looksAt) return false;
    Hear(0);
    m_looksAt = WorkTime() + often;
    const double now = SteadyTime();
    return std::ranges::any_of(m_guests,
                               [&](const Guest& guest) { return IsNext(guest, now) && !GivesWay(guest, now); });
}

void WebFront::Answer(Guest& guest)
{
    const Head& head = *guest.question;
    if (head.refused != 0) {
        guest.isLast = true;
        Reply(guest, {.status = head.refused, .body = "That is no request to these servers."});
        guest.received = {};
        guest.question.reset();
        return Send(guest);
    }
    HttpRequest request = head.request;
    request.body = guest.received.substr(head.size, head.bodySize);
    // Adds the port to the request's "Host" if that names this machine, since other programs here have the same name
    // with other ports.
    if (const std::string name = NameIn(Text::ToLower(request.headers.Get("Host"))); IsThisMachine(name))
        request.headers.Set("Host", name + ":" + std::to_string(Port()));
    const bool hasBody = request.method != "HEAD";
    if (!hasBody) request.method = "GET";

    const double begun = SteadyTime(), workBefore = WorkTime();
    const bool insists = Insists(guest, begun);
    m_looksAt = workBefore + (GivesWay(guest, begun) ? Limits::timeOfMuch : Limits::timeOfOthers);
    bool givesWayNow = false; // whether work on the answer is dropped in favour of others
    request.mustGiveWay = [&] { return givesWayNow = !insists && HearOthers(); };
    const HttpReply reply = m_answer(request);
    const double took = WorkTime() - workBefore, now = SteadyTime();
    if (took > Limits::longAnswer && guest.recent.isSlow) m_slowRestUntil = now + took * Limits::restsAfterLong;
    if (insists) m_insistsFrom = now + took * Limits::restsAfterInsisting;
    guest.hasGivenWay = reply.isPutOff && givesWayNow;
    // seconds after which a request is handed over again that waits for another thread, not for other clients
    constexpr double aMoment = 0.005;
    if (reply.isPutOff && !givesWayNow) guest.restsUntil = now + aMoment;
    if (reply.isPutOff) return;

    guest.received.erase(0, head.size + head.bodySize);
    if (guest.received.empty()) guest.received.shrink_to_fit();
    guest.isLast = head.isLast;
    guest.hasAsked = true;
    guest.question.reset();
    constexpr int tooMuch = 429;
    constexpr double aWhile = 1.0; // seconds after which a client's cost is looked up again
    if (reply.status == tooMuch) guest.restsUntil = now + aWhile;
    Reply(guest, reply, hasBody);
    Send(guest);
    guest.hasMore = !guest.received.empty();
    guest.isHasty |= guest.hasMore;
}

void WebFront::Reply(Guest& guest, const HttpReply& reply, bool hasBody)
{
    std::error_code failure;
    const size_t size = reply.file.empty() ? reply.body.size() : std::filesystem::file_size(reply.file, failure);
    if (failure) return Reply(guest, {.status = 404}, hasBody);
    if (hasBody && !reply.file.empty()) guest.file = std::ifstream(reply.file, std::ios::binary), guest.left = size;
    std::string& text = guest.unsent;
    text = "HTTP/1.1 " + std::to_string(reply.status) + (reply.status < 400 ? " OK" : " Refused");
    for (const auto& [name, value] : reply.headers.All())
        if (std::ranges::none_of(value, [](unsigned char c) { return c < ' '; })) text += "\r\n" + name + ": " + value;
    if (guest.isLast) text += "\r\nConnection: close";
    text += "\r\nContent-Length: " + std::to_string(size) + "\r\n\r\n";
    if (hasBody) text += reply.body;
    guest.since = SteadyTime();
}

void WebFront::Send(Guest& guest)
{
    while (guest.sent < guest.unsent.size()) {
        const std::string_view rest = std::string_view(guest.unsent).substr(guest.sent);
        const ssize_t sent = send(guest.socket.Descriptor(), rest.data(), rest.size(), MSG_NOSIGNAL);
        if (sent < 0 && (errno == EAGAIN || errno == EINTR)) return;
        guest.isGone = sent < 0;
        if (guest.isGone) return;
        guest.sent += static_cast<size_t>(sent);
    }
    guest.sent = 0;
    guest.unsent = {};
    guest.since = SteadyTime();
    if (guest.left > 0) {
        constexpr size_t atOnce = 256 << 10;
        guest.unsent.resize(std::min(guest.left, atOnce));
        guest.left -= guest.unsent.size();
        guest.isGone = !guest.file.read(guest.unsent.data(), static_cast<std::streamsize>(guest.unsent.size()));
        return; // sends the rest after other clients have had their turn
    }
    // What the client still sends is read and dropped, so that it can receive the reason for the refusal.
    if (guest.isLast) shutdown(guest.socket.Descriptor(), SHUT_WR);
}
