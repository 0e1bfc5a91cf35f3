// Connections between programs over one UDP port, each a PacketStream: one program listens, the others connect to it.
//
//     UdpPeers host;
//     host.Listen({UdpSocket::EveryNetwork, 7777});
//     // every frame:
//     host.Update(now);
//     while (UdpPeers::Id joiner = host.Accept()) ...
//     while (std::optional<std::string> message = host.Receive(joiner)) ...
//
// A program that connects proves its address: it sends back a number that is only sent there, and all its later
// datagrams carry that number. Until then, the host stores nothing about it. Polled from the frame.
#pragma once

#include "engine/net/PacketStream.h"
#include "engine/net/UdpSocket.h"

class UdpPeers
{
public:
    using Id = int; // 0: no peer
    enum class State
    {
        Disconnected,
        Connecting,
        Connected
    };
    static constexpr size_t MostBytes = 1400; // largest datagram; larger ones may be split on the way

    UdpPeers();
    ~UdpPeers() { Close(); }
    UdpPeers(const UdpPeers&) = delete;
    UdpPeers& operator=(const UdpPeers&) = delete;

    Result<void> Listen(const NetAddress& address);
    /// Begins to connect to an address in digits. Update continues this, and StateOf tells the result. `elsewhere`
    /// lists further addresses that the host may have: each is asked a second after the one before it, and the first
    /// that answers counts.
    Result<Id> Connect(const NetAddress& host, const std::vector<NetAddress>& elsewhere = {});
    /// The next peer that has connected to this program; 0 if there is none.
    Id Accept();
    /// Ends the connection and tells the peer, after sending again all reliable messages that may not have arrived.
    void Disconnect(Id id);
    /// Disconnects all peers and frees the port.
    void Close();
    NetAddress LocalAddress() const { return m_socket.LocalAddress(); }

    /// Reads what has come and sends what is due. The clock is in seconds and never goes back.
    void Update(double now);
    void Flush();
    /// Sends a message. False if the peer is gone, or if too many messages wait for it already. If a reliable message
    /// is refused, the connection ends.
    bool Send(Id id, std::string_view message, bool isReliable);
    /// The peer's next message, even if the peer has left since it came; absent if there is none.
    std::optional<std::string> Receive(Id id);

    State StateOf(Id id) const;
    NetAddress AddressOf(Id id) const;
    /// Seconds since the peer's last datagram. Connected peers send several each second, even without messages.
    double SilentSeconds(Id id) const;

private:
    struct Peer
    {
        Id id = 0;
        NetAddress address;
        std::vector<NetAddress> elsewhere; // other addresses where the host may be
        // for a peer that has connected to this program: the address of this device at which the peer's latest datagram
        // came in (see Datagram::way)
        std::string way;
        uint64_t nonce = 0; // random number of the program that connects; 0 on the host's side
        uint64_t key = 0;   // key of the connection; 0 until the other side has sent it
        State state = State::Connecting;
        bool isAccepted = true;
        int attempts = 0;
        double nextAttemptAt = 0.0;
        double lastHeardAt = 0.0;
        std::optional<uint32_t> endsAt; // set once the peer has left: how many reliable messages it had sent
        double endsBy = 0.0;
        PacketStream stream;
    };

    Peer* Find(Id id);
    const Peer* Find(Id id) const { return const_cast<UdpPeers*>(this)->Find(id); }
    Peer* FindKey(uint64_t key);
    Id Add(Peer peer);
    void PutTalk(const Peer& peer, uint8_t kind, std::string_view rest);
    void Put(const NetAddress& to, uint8_t kind, uint64_t nonce, uint64_t key, const std::string& way = {});

    void HandleDatagram(const Datagram& datagram);
    void HandleQuestion(const Datagram& question, uint64_t nonce);
    void HandleChallenge(const NetAddress& from, uint64_t nonce, uint64_t key);
    void HandleAnswer(const Datagram& answer, uint64_t nonce, uint64_t key);
    void HandleTalk(const Datagram& talk, uint8_t kind, uint64_t key, std::string_view rest);
    uint64_t KeyFor(const NetAddress& address, uint64_t nonce) const;

    void Tick(Peer& peer);
    void TryToConnect(Peer& peer);

    UdpSocket m_socket;
    bool m_isListening = false;
    std::string m_secret; // random bytes from which the keys are computed, so that nobody can guess a key
    double m_now = 0.0;
    Id m_lastId = 0;
    std::vector<Peer> m_peers;
    struct Past
    {
        uint64_t key;
        double until;
    };
    std::vector<Past> m_past; // connections that are over, since a late Answer may still come for them
};
