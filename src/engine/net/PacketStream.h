// One end of a connection over datagrams, which may get lost, come twice or in another order. Reliable messages are
// numbered, sent again until the other end has them, and received in order; the others are received as they come.
//
// It knows no socket: its owner sends the datagrams that it produces, hands it those that come in, and tells it the
// time in seconds, by any clock.
#pragma once

#include <cstdint>
#include <deque>
#include <functional>
#include <map>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

class PacketStream
{
public:
    static constexpr size_t MostWaiting = 512; // how many messages may wait in each direction
    static constexpr size_t HeaderBytes = 17;

    /// Sends a message. False when too many messages wait already.
    bool Send(std::string_view message, bool isReliable);
    /// Calls `put` for each datagram that must be sent now. After a while without messages, sends an empty one to stay
    /// connected.
    void Flush(double now, const std::function<void(std::string_view datagram)>& put);
    /// Sends once more, before a connection ends, every message that the other end may not have.
    void FlushLast(const std::function<void(std::string_view datagram)>& put);
    /// Takes a datagram from the other end; false if it isn't valid.
    bool ReceiveDatagram(std::string_view datagram, double now);
    /// The next received message.
    std::optional<std::string> Receive();

    /// The next number that this end gives to a reliable message, and the next number that it expects from the other
    /// end.
    uint32_t NextNumber() const { return m_nextNumber; }
    uint32_t Expected() const { return m_expected; }
    /// Seconds after which a message is sent again if the other end hasn't acknowledged it.
    double ResendSeconds() const { return m_resendSeconds; } // for tests

private:
    struct Waiting
    {
        uint32_t number;
        std::string message;
        double firstSentAt = -1.0;
        double sendAt = 0.0;
        double patience = 0.0; // seconds until the message is sent again; more after each attempt
    };

    std::string Datagram(uint8_t kind, uint32_t number, std::string_view message) const;
    void HandleReceipt(uint32_t expected, uint64_t early, double now);
    void Measure(double roundTripSeconds);
    void HandleReliable(uint32_t number, std::string_view message);

    std::deque<Waiting> m_waiting; // reliable messages that the other end hasn't acknowledged yet
    std::vector<std::string> m_loose;
    uint32_t m_nextNumber = 0;
    uint32_t m_expected = 0;
    std::map<uint32_t, std::string> m_early; // messages that came before missing ones with lower numbers
    std::deque<std::string> m_received;
    bool m_owesReceipt = false;
    double m_lastSentAt = -1.0;

    // how long a message and its receipt take, and how much this varies, in seconds; smoothed as TCP does it; below 0:
    // not measured yet
    double m_roundTrip = -1.0, m_deviation = 0.0;
    double m_resendSeconds = 0.25;
};
