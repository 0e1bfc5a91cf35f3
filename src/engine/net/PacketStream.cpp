#include "engine/net/PacketStream.h"

#include "engine/data/bytes/ByteWriter.h"

#include <algorithm>
#include <cmath>

constexpr uint32_t Window = 64; // how many messages may be on their way after the first one that is missing
constexpr double KeepAliveSeconds = 0.25;
constexpr double LeastResendSeconds = 0.1, MostResendSeconds = 1.0;

enum : uint8_t
{
    Empty, // acknowledges messages and carries none
    Loose,
    Reliable
};

bool PacketStream::Send(std::string_view message, bool isReliable)
{
    if (m_waiting.size() + m_loose.size() >= MostWaiting) return false;
    if (isReliable)
        m_waiting.push_back({m_nextNumber++, std::string(message)});
    else
        m_loose.emplace_back(message);
    return true;
}

std::string PacketStream::Datagram(uint8_t kind, uint32_t number, std::string_view message) const
{
    uint64_t early = 0;
    for (const auto& [earlyNumber, text] : m_early) early |= uint64_t{1} << (earlyNumber - m_expected - 1);
    ByteWriter datagram;
    datagram.Write(m_expected);
    datagram.Write(early);
    datagram.Write(kind);
    datagram.Write(number);
    datagram.WriteBytes(message);
    return datagram.TakeBytes();
}

void PacketStream::Flush(double now, const std::function<void(std::string_view)>& put)
{
    auto send = [&](uint8_t kind, uint32_t number, std::string_view message) {
        put(Datagram(kind, number, message));
        m_lastSentAt = now;
        m_owesReceipt = false;
    };
    for (Waiting& next : m_waiting) {
        if (next.number - m_waiting.front().number >= Window) break;
        if (now < next.sendAt) continue;
        bool isFirst = next.firstSentAt < 0.0;
        next.patience = isFirst ? m_resendSeconds : std::min(next.patience * 2.0, MostResendSeconds);
        next.sendAt = now + next.patience;
        // The network's delay is only measured with messages that were sent once. Otherwise, nobody knows which copy
        // was acknowledged.
        next.firstSentAt = isFirst ? now : INFINITY;
        send(Reliable, next.number, next.message);
    }
    for (const std::string& message : m_loose) send(Loose, 0, message);
    m_loose.clear();
    if (m_owesReceipt || now - m_lastSentAt >= KeepAliveSeconds) send(Empty, 0, {});
}

void PacketStream::FlushLast(const std::function<void(std::string_view)>& put)
{
    for (const Waiting& next : m_waiting)
        if (next.number - m_waiting.front().number < Window) put(Datagram(Reliable, next.number, next.message));
}

bool PacketStream::ReceiveDatagram(std::string_view datagram, double now)
{
    ByteReader bytes(datagram);
    auto expected = bytes.Read<uint32_t>();
    auto early = bytes.Read<uint64_t>();
    auto kind = bytes.Read<uint8_t>();
    auto number = bytes.Read<uint32_t>();
    if (!bytes.IsWhole() || kind > Reliable || expected > m_nextNumber) return false;
    HandleReceipt(expected, early, now);
    if (kind == Loose && m_received.size() < MostWaiting) m_received.emplace_back(bytes.Rest());
    if (kind == Reliable) HandleReliable(number, bytes.Rest());
    return true;
}

void PacketStream::HandleReceipt(uint32_t expected, uint64_t early, double now)
{
    std::erase_if(m_waiting, [&](const Waiting& sent) {
        bool hasCome = sent.number < expected || (sent.number > expected && sent.number - expected <= Window &&
                                                  early >> (sent.number - expected - 1) & 1);
        if (hasCome && sent.firstSentAt >= 0.0 && std::isfinite(sent.firstSentAt)) Measure(now - sent.firstSentAt);
        return hasCome;
    });
}

void PacketStream::Measure(double roundTripSeconds)
{
    if (m_roundTrip < 0.0) {
        m_roundTrip = roundTripSeconds;
        m_deviation = roundTripSeconds / 2.0;
    } else {
        m_deviation += (std::abs(roundTripSeconds - m_roundTrip) - m_deviation) / 4.0;
        m_roundTrip += (roundTripSeconds - m_roundTrip) / 8.0;
    }
    m_resendSeconds = std::clamp(m_roundTrip + 4.0 * m_deviation, LeastResendSeconds, MostResendSeconds);
}

void PacketStream::HandleReliable(uint32_t number, std::string_view message)
{
    m_owesReceipt = true;
    bool isNew = number >= m_expected && number - m_expected <= Window;
    // drops the message; if it is needed, the sender will repeat it
    if (!isNew || m_received.size() >= MostWaiting) return;
    m_early.emplace(number, message);
    for (auto next = m_early.begin(); next != m_early.end() && next->first == m_expected; ++m_expected) {
        m_received.push_back(std::move(next->second));
        next = m_early.erase(next);
    }
}

std::optional<std::string> PacketStream::Receive()
{
    if (m_received.empty()) return std::nullopt;
    std::string message = std::move(m_received.front());
    m_received.pop_front();
    return message;
}
