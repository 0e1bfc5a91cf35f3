/*
 * Packs a lockstep packet into bytes and reads it back. The bytes carry no names, so Encode and
 * TryDecode must handle the same members with the same widths in the same order; any change to
 * that needs a new Version. Lists are preceded by their length in one byte.
 */
#include "localmp/protocol/LocalMpLockstepFrame.h"

#include "engine/base/program/Log.h"
#include "engine/data/bytes/ByteWriter.h"
#include "localmp/protocol/LocalMpProtocol.h"

namespace LocalMpLockstepCodec {

constexpr auto messageType = static_cast<uint8_t>(LocalMpProtocol::MessageType::LockstepFrame);

std::string Encode(const LocalMpLockstepFrame& frame)
{
    // TryDecode refuses longer lists, so a packet beyond these limits would be lost as a whole at
    // the receiver.
    ASSERT(frame.Masks.size() <= MaxFrames, "too many frames");
    ASSERT(frame.Events.size() <= MaxEvents, "too many events");
    ByteWriter bytes;
    bytes.Write(messageType);
    bytes.Write(Version);
    bytes.Write(frame.Player);
    bytes.Write(frame.FirstFrame);
    bytes.Write(static_cast<uint8_t>(frame.Masks.size()));
    for (uint16_t mask : frame.Masks) bytes.Write(mask);
    bytes.Write(static_cast<uint8_t>(frame.Events.size()));
    for (const LocalMpLockstepEvent& event : frame.Events) {
        bytes.Write(event.Frame);
        bytes.Write(event.Kind);
        for (int32_t argument : {event.A, event.B, event.C}) bytes.Write(argument);
    }
    bytes.Write(frame.AckFrame);
    bytes.Write(frame.HashFrame);
    bytes.Write(frame.Hash);
    bytes.Write(frame.Advantage);
    return bytes.TakeBytes();
}

static LocalMpLockstepEvent ReadEvent(ByteReader& bytes)
{
    LocalMpLockstepEvent event;
    event.Frame = bytes.Read<int32_t>();
    event.Kind = bytes.Read<uint8_t>();
    for (int32_t* argument : {&event.A, &event.B, &event.C}) *argument = bytes.Read<int32_t>();
    return event;
}

std::optional<LocalMpLockstepFrame> TryDecode(std::string_view message)
{
    ByteReader bytes(message);
    // Comes first because the layout of everything after these two bytes depends on the version.
    if (bytes.Read<uint8_t>() != messageType || bytes.Read<uint8_t>() != Version) return std::nullopt;
    LocalMpLockstepFrame frame;
    frame.Player = bytes.Read<uint8_t>();
    frame.FirstFrame = bytes.Read<int32_t>();
    size_t maskCount = bytes.Read<uint8_t>();
    // The count comes from the other device, so it is checked before the loop relies on it.
    if ((frame.Player != 1 && frame.Player != 2) || maskCount > MaxFrames) return std::nullopt;
    for (size_t i = 0; i < maskCount; ++i) frame.Masks.push_back(bytes.Read<uint16_t>());
    size_t eventCount = bytes.Read<uint8_t>();
    if (eventCount > MaxEvents) return std::nullopt;
    for (size_t i = 0; i < eventCount; ++i) frame.Events.push_back(ReadEvent(bytes));
    frame.AckFrame = bytes.Read<int32_t>();
    frame.HashFrame = bytes.Read<int32_t>();
    frame.Hash = bytes.Read<uint64_t>();
    frame.Advantage = bytes.Read<int8_t>();
    // The reads above aren't checked one by one; a packet that was too short is turned down here,
    // as is one with bytes left over.
    return bytes.IsWhole() && bytes.Rest().empty() ? std::optional(std::move(frame)) : std::nullopt;
}

}
