// One end of a talk by datagrams, which get lost, come twice or in another order. What must arrive is numbered, sent
// again until the other end has it, and handed out in order; the rest is handed out as it comes.
//
// It knows no socket: it makes datagrams and takes them, by whatever clock its owner has (in seconds).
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
    static constexpr size_t MostWaiting = 512; // messages
    static constexpr size_t HeaderBytes = 17;

    /// False when too many wait already.
    bool Send(std::string_view message, bool isReliable);
    /// Hands out what is to be sent now. Whoever has had nothing to say for a while says that he is there.
    void Flush(double now, const std::function<void(std::string_view datagram)>& put);
    /// All once more that the other end may not have: nothing comes after it.
    void FlushLast(const std::function<void(std::string_view datagram)>& put);
    /// False for nonsense.
    bool Take(std::string_view datagram, double now);
    /// The next message that has come.
    std::optional<std::string> Receive();

    /// The next number that this end gives to a message that must arrive, and the next that it waits for.
    uint32_t NextNumber() const { return m_nextNumber; }
    uint32_t Expected() const { return m_expected; }
    /// Until a message is sent again.
    double ResendSeconds() const { return m_resendSeconds; }

private:
    struct Waiting
    {
        uint32_t number;
        std::string message;
        double firstSentAt = -1.0;
        double sendAt = 0.0;
        double patience = 0.0; // grows with every time
    };

    std::string Datagram(uint8_t kind, uint32_t number, std::string_view message) const;
    void TakeReceipt(uint32_t expected, uint64_t early, double now);
    void Measure(double roundTripSeconds);
    void TakeReliable(uint32_t number, std::string_view message);

    std::deque<Waiting> m_waiting; // for the other end's receipt
    std::vector<std::string> m_loose;
    uint32_t m_nextNumber = 0;
    uint32_t m_expected = 0;
    std::map<uint32_t, std::string> m_early; // came before others that have to come first
    std::deque<std::string> m_received;
    bool m_owesReceipt = false;
    double m_lastSentAt = -1.0;

    double m_roundTrip = -1.0, m_deviation = 0.0; // smoothed, as TCP does it
    double m_resendSeconds = 0.25;
};
