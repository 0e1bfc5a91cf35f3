#include "engine/net/UdpPeers.h"

#include "engine/base/Random.h"
#include "engine/data/bytes/ByteWriter.h"
#include "engine/data/bytes/Digest.h"

#include <algorithm>

constexpr double ConnectSeconds = 1.0; // seconds between two attempts to connect
constexpr double AnswerSeconds = 0.25;
constexpr double GiveUpSeconds = 60.0;
constexpr double MoveSeconds = 2.0; // seconds of silence after which a peer may continue from another address
constexpr double DisconnectSeconds = 30.0;
constexpr double LeaveSeconds = 1.0;
constexpr double PastSeconds = 5.0;
constexpr double Unknown = -1.0;
constexpr size_t MostPeers = 64;
constexpr int MostDatagrams = 1024; // most datagrams that are read in one frame

enum : uint8_t
{
    Question = 0xD1, // a program asks to connect, with a random number
    Challenge,       // the host returns the program's random number, with a key
    // the program sends back its random number and the host's key, and so proves that it receives messages at its
    // address
    Answer,
    Talk, // the connection's key, and a datagram of its PacketStream
    Leave // the sender ends the connection: the key, and how many reliable messages it has sent
};

static bool IsTalk(uint8_t kind) { return kind == Talk || kind == Leave; }

static uint64_t RandomNumber() { return ByteReader(Random::Secret(sizeof(uint64_t))).Read<uint64_t>(); }

UdpPeers::UdpPeers() { m_secret = Random::Secret(32); }

// --- Those who talk

Result<void> UdpPeers::Listen(const NetAddress& address)
{
    m_isListening = true;
    return m_socket.Open(address);
}

Result<UdpPeers::Id> UdpPeers::Connect(const NetAddress& host, const std::vector<NetAddress>& elsewhere)
{
    // looks up the host's address in digits, because the address from which its answers come is known in digits, too
    const auto digits = Socket::LookUp(host.host, host.port, true);
    if (!digits) return digits.Why();
    if (!m_socket.IsOpen())
        if (Result<void> opened = m_socket.Open({UdpSocket::EveryNetwork, 0}); !opened) return opened.Why();
    return Add({.address = digits->front(), .elsewhere = elsewhere, .nonce = RandomNumber(), .lastHeardAt = Unknown});
}

UdpPeers::Id UdpPeers::Add(Peer peer)
{
    peer.id = ++m_lastId;
    m_peers.push_back(std::move(peer));
    return m_lastId;
}

UdpPeers::Id UdpPeers::Accept()
{
    auto next = std::ranges::find(m_peers, false, &Peer::isAccepted);
    if (next == m_peers.end()) return 0;
    next->isAccepted = true;
    return next->id;
}

UdpPeers::Peer* UdpPeers::Find(Id id)
{
    auto found = std::ranges::find(m_peers, id, &Peer::id);
    return found == m_peers.end() ? nullptr : &*found;
}

UdpPeers::Peer* UdpPeers::FindKey(uint64_t key)
{
    auto found = std::ranges::find(m_peers, key, &Peer::key);
    return found == m_peers.end() || key == 0 ? nullptr : &*found;
}

UdpPeers::State UdpPeers::StateOf(Id id) const
{
    const Peer* peer = Find(id);
    return peer ? peer->state : State::Disconnected;
}

NetAddress UdpPeers::AddressOf(Id id) const
{
    const Peer* peer = Find(id);
    return peer ? peer->address : NetAddress();
}

double UdpPeers::SilentSeconds(Id id) const
{
    const Peer* peer = Find(id);
    return peer ? m_now - peer->lastHeardAt : 0.0;
}

bool UdpPeers::Send(Id id, std::string_view message, bool isReliable)
{
    Peer* peer = Find(id);
    if (!peer || peer->state != State::Connected) return false;
    bool isTaken = peer->stream.Send(message, isReliable);
    // the connection ends, since a reliable message would be missing on the other side
    if (isReliable && !isTaken) peer->state = State::Disconnected;
    return isTaken;
}

std::optional<std::string> UdpPeers::Receive(Id id)
{
    Peer* peer = Find(id);
    return peer ? peer->stream.Receive() : std::nullopt;
}

void UdpPeers::Disconnect(Id id)
{
    Peer* peer = Find(id);
    if (!peer) return;
    ByteWriter end;
    end.Write(peer->stream.NextNumber());
    // a peer is told of the connection's end even if it was silent: its device may only have been asleep
    const bool mayListen = peer->key != 0 && !peer->endsAt;
    // Sends the message about the connection's end three times, since this side can't repeat it later.
    for (int copy = 0; copy < 3 && mayListen; ++copy) {
        peer->stream.FlushLast([&](std::string_view datagram) { PutTalk(*peer, Talk, datagram); });
        PutTalk(*peer, Leave, end.Bytes());
    }
    m_past.push_back({peer->key, m_now + PastSeconds});
    m_peers.erase(m_peers.begin() + (peer - m_peers.data()));
}

void UdpPeers::Close()
{
    while (!m_peers.empty()) Disconnect(m_peers.back().id);
    m_past.clear();
    m_socket.Close();
    m_isListening = false;
}

// --- The frame

void UdpPeers::Update(double now)
{
    m_now = now;
    for (int i = 0; i < MostDatagrams; ++i) {
        std::optional<Datagram> datagram = m_socket.Receive();
        if (!datagram) break;
        HandleDatagram(*datagram);
    }
    for (Peer& peer : m_peers) Tick(peer);
    std::erase_if(m_peers, [](const Peer& peer) { return !peer.isAccepted && peer.state == State::Disconnected; });
    std::erase_if(m_past, [&](const Past& past) { return now >= past.until; });
    Flush();
}

void UdpPeers::Flush()
{
    for (Peer& peer : m_peers)
        if (peer.state == State::Connected)
            peer.stream.Flush(m_now, [&](std::string_view datagram) { PutTalk(peer, Talk, datagram); });
}

void UdpPeers::Tick(Peer& peer)
{
    if (peer.state == State::Connecting) TryToConnect(peer);
    bool hasLeft = peer.endsAt && (peer.stream.Expected() >= *peer.endsAt || m_now >= peer.endsBy);
    if (hasLeft || (peer.state == State::Connected && m_now - peer.lastHeardAt >= DisconnectSeconds))
        peer.state = State::Disconnected;
}

void UdpPeers::TryToConnect(Peer& peer)
{
    if (peer.lastHeardAt == Unknown) peer.lastHeardAt = m_now;
    if (m_now - peer.lastHeardAt >= GiveUpSeconds) peer.state = State::Disconnected;
    if (m_now < peer.nextAttemptAt) return;
    // asks for a new key now and then, since the host may have restarted
    bool hasKey = peer.key != 0, asksAgain = peer.attempts % 4 == 0;
    peer.nextAttemptAt = m_now + (hasKey ? AnswerSeconds : ConnectSeconds);
    if (hasKey) Put(peer.address, Answer, peer.nonce, peer.key);
    if (!hasKey || asksAgain) Put(peer.address, Question, peer.nonce, 0);
    const size_t reached = hasKey ? 0 : std::min(static_cast<size_t>(peer.attempts), peer.elsewhere.size());
    for (size_t i = 0; i < reached; ++i) Put(peer.elsewhere[i], Question, peer.nonce, 0);
    ++peer.attempts;
}

// --- The wire

// Sends a datagram on an established connection. If the network doesn't take it now, it is treated like one that was
// lost on its way.

void UdpPeers::PutTalk(const Peer& peer, uint8_t kind, std::string_view rest)
{
    ByteWriter datagram;
    datagram.Write(kind);
    datagram.Write(peer.key);
    datagram.WriteBytes(rest);
    datagram.Write(Digest::Crc32(datagram.Bytes()));
    // if the peer was silent for a while, the address at which it reached this device may no longer work
    const bool isHeard = m_now - peer.lastHeardAt < MoveSeconds;
    [[maybe_unused]] Result<void> sent = m_socket.Send(peer.address, datagram.Bytes(), isHeard ? peer.way : "");
}

void UdpPeers::Put(const NetAddress& to, uint8_t kind, uint64_t nonce, uint64_t key, const std::string& way)
{
    ByteWriter datagram;
    datagram.Write(kind);
    datagram.Write(nonce);
    datagram.Write(key);
    [[maybe_unused]] Result<void> sent = m_socket.Send(to, datagram.Bytes(), way);
}

/// Returns the datagram without its checksum. Empty if it was damaged on the way, which the network itself doesn't
/// always notice.
static std::string_view Whole(std::string_view datagram)
{
    if (datagram.size() < sizeof(uint32_t)) return {};
    const std::string_view told = datagram.substr(datagram.size() - sizeof(uint32_t));
    datagram.remove_suffix(told.size());
    return ByteReader(told).Read<uint32_t>() == Digest::Crc32(datagram) ? datagram : std::string_view();
}

void UdpPeers::HandleDatagram(const Datagram& datagram)
{
    const bool isTalk = !datagram.bytes.empty() && IsTalk(static_cast<uint8_t>(datagram.bytes.front()));
    ByteReader bytes(isTalk ? Whole(datagram.bytes) : std::string_view(datagram.bytes));
    auto kind = bytes.Read<uint8_t>();
    auto first = bytes.Read<uint64_t>();
    if (!bytes.IsWhole()) return;
    if (IsTalk(kind)) return HandleTalk(datagram, kind, first, bytes.Rest());
    auto key = bytes.Read<uint64_t>();
    if (!bytes.IsWhole()) return;
    if (kind == Question) HandleQuestion(datagram, first);
    if (kind == Challenge) HandleChallenge(datagram.from, first, key);
    if (kind == Answer) HandleAnswer(datagram, first, key);
}

uint64_t UdpPeers::KeyFor(const NetAddress& address, uint64_t nonce) const
{
    std::string text = address.host + ":" + std::to_string(address.port) + " " + std::to_string(nonce);
    std::string digest = Digest::HmacSha256(text, m_secret);
    return ByteReader(digest).Read<uint64_t>() | 1; // never 0, which means "no key"
}

void UdpPeers::HandleQuestion(const Datagram& question, uint64_t nonce)
{
    if (m_isListening) Put(question.from, Challenge, nonce, KeyFor(question.from, nonce), question.way);
}

void UdpPeers::HandleChallenge(const NetAddress& from, uint64_t nonce, uint64_t key)
{
    for (Peer& peer : m_peers) {
        if (peer.state != State::Connecting || peer.key == key || peer.nonce != nonce) continue;
        const bool isElsewhere = peer.key == 0 && std::ranges::count(peer.elsewhere, from) > 0;
        if (peer.address != from && !isElsewhere) continue;
        peer.address = from;
        peer.key = key;
        peer.nextAttemptAt = m_now;
    }
}

void UdpPeers::HandleAnswer(const Datagram& answer, uint64_t nonce, uint64_t key)
{
    bool isOver = std::ranges::find(m_past, key, &Past::key) != m_past.end();
    const bool isAddressProven = key == KeyFor(answer.from, nonce);
    if (!m_isListening || isOver || FindKey(key) || m_peers.size() >= MostPeers || !isAddressProven) return;
    Add({.address = answer.from,
         .way = answer.way,
         .key = key,
         .state = State::Connected,
         .isAccepted = false,
         .lastHeardAt = m_now});
}

void UdpPeers::HandleTalk(const Datagram& talk, uint8_t kind, uint64_t key, std::string_view rest)
{
    Peer* peer = FindKey(key);
    if (!peer || peer->state == State::Disconnected) return;
    if (talk.from != peer->address) {
        if (m_now - peer->lastHeardAt < MoveSeconds) return;
        peer->address = talk.from;
    }
    // If the peer has begun the connection, this device must answer from the address that the peer has called. If this
    // device has begun it, it may answer from any of its addresses.
    const bool isCaller = peer->nonce == 0;
    if (isCaller) peer->way = talk.way;
    if (kind == Talk && !peer->stream.ReceiveDatagram(rest, m_now)) return;
    if (kind == Leave && !peer->endsAt) {
        peer->endsAt = ByteReader(rest).Read<uint32_t>();
        peer->endsBy = m_now + LeaveSeconds;
    }
    peer->lastHeardAt = m_now;
    peer->state = State::Connected;
}
