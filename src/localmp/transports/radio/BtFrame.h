// The format of messages on a byte stream, as radio links use it: a BtFrame is a message with its channel, and whether
// it must arrive. On the stream, it begins with its length.
#pragma once

#include <cstdint>
#include <optional>
#include <string>
#include <string_view>

struct BtFrame
{
    uint8_t Channel = 0;
    bool Reliable = false;
    std::string Payload;

    /// Returns the message's bytes for the stream. The payload has at most LocalMpNetConstants::MaxPayloadBytes.
    std::string Encode() const;
};

/// Finds the messages in a stream that arrives in pieces of any size.
class BtFrameReader
{
public:
    void Append(std::string_view bytes);
    std::optional<BtFrame> TryRead();
    void Reset() { *this = {}; }

    /// Why the stream can't be read any more; empty while it can.
    const std::string& FailureReason() const { return m_failure; }
    size_t BufferedBytes() const { return m_buffer.size() - m_start; }

private:
    std::string m_buffer;
    size_t m_start = 0; // the bytes before this position have been read
    std::string m_failure;
};
