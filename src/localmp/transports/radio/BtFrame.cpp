/*
 * Turns a message into bytes for a stream, and finds the messages again in whatever pieces arrive.
 * The receiver calls Append for each piece, then TryRead until it returns nothing. A length above
 * the limit stops the reader until Reset, since nothing in the stream marks where the next message
 * begins.
 */
#include "localmp/transports/radio/BtFrame.h"

#include "engine/data/Text.h"
#include "engine/data/bytes/ByteWriter.h"
#include "localmp/protocol/LocalMpNetConstants.h"

#include <utility>

constexpr size_t HeaderBytes = 4;
constexpr uint8_t FlagReliable = 1;

std::string BtFrame::Encode() const
{
    ByteWriter bytes;
    bytes.Write(static_cast<uint16_t>(Payload.size()));
    bytes.Write(static_cast<uint8_t>(Reliable ? FlagReliable : 0));
    bytes.Write(Channel);
    bytes.WriteBytes(Payload);
    return bytes.TakeBytes();
}

void BtFrameReader::Append(std::string_view bytes)
{
    if (!m_failure.empty()) return;
    // Bytes already read are removed here, so reading ten messages from one piece moves the rest
    // once, not ten times.
    m_buffer.erase(0, std::exchange(m_start, 0));
    m_buffer += bytes;
}

std::optional<BtFrame> BtFrameReader::TryRead()
{
    if (!m_failure.empty() || BufferedBytes() < HeaderBytes) return std::nullopt;
    ByteReader bytes(std::string_view(m_buffer).substr(m_start));
    size_t length = bytes.Read<uint16_t>();
    if (length > LocalMpNetConstants::MaxPayloadBytes) {
        m_failure = Text::Format("frame length {0} B exceeds MaxPayloadBytes {1} - stream desynchronised", length,
                                 LocalMpNetConstants::MaxPayloadBytes);
        return std::nullopt;
    }
    // A 5-byte payload needs 9 bytes. With 8, nothing is consumed, and the next call reads the
    // header again.
    if (BufferedBytes() < HeaderBytes + length) return std::nullopt;
    bool isReliable = bytes.Read<uint8_t>() & FlagReliable;
    auto channel = bytes.Read<uint8_t>();
    m_start += HeaderBytes + length;
    return BtFrame{channel, isReliable, std::string(bytes.Take(length))};
}
