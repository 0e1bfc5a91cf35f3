// The messages between the two devices of a local match: a byte with the type, and the body. Most bodies are a record
// as JSON (LobbyMessages.h, FightMessages.h), and the record knows its message type:
//
//     transport.SendReliable(LocalMpProtocol::ChannelControl, LocalMpProtocol::BuildJson(ready));
//     if (auto ready = LocalMpProtocol::TryParseJson<LocalMpProtocol::ReadyPayload>(message)) ...
//
// Values, keys and their order are fixed: devices with another version of them refuse each other.
#pragma once

#include "engine/data/JsonRecords.h"

#include <optional>

namespace LocalMpProtocol {

enum class MessageType : uint8_t
{
    None = 0,
    Hello = 1,
    HelloAck = 2,
    Ready = 3,
    ReadyAck = 4,
    StartMatch = 5,
    Pause = 6,
    Resume = 7,
    Quit = 8,
    Rematch = 9,
    Ping = 10, // reserved and never sent, like Pong and FightEvent
    Pong = 11,
    InputFrame = 12,
    MatchEnd = 13,
    FightReady = 14,
    FightEvent = 15,
    QteStart = 17,
    QteVerdict = 18,
    QteResolve = 19,
    FightSnapshot = 21, // see LocalMpSnapshotCodec
    PresenterHeartbeat = 22,
    InputBurst = 23,
    CharacterLocked = 24,
    CharacterUnlocked = 25,
    BigScreenNotice = 26,
    HealthNumber = 27,
    DamageBarStart = 28,
    DamageBarResult = 29,
    DamageBarCancel = 30,
    SpecialPresentation = 31,
    ReversalOffer = 32,
    ReversalAnswer = 33,
    ReversalClose = 34,
    QteCount = 35,
    SubmissionStart = 36,
    SubmissionSet = 37,
    SubmissionEnd = 38,
    SubmissionTap = 39,
    LockstepFrame = 40,  // see LocalMpLockstepCodec
    LockstepTables = 41, // see TableLink
    PauseKeepalive = 42, // this message and the next one have no body
    LobbyKeepalive = 43,
    MatchTuning = 44, // see MatchTuning.h
};

inline constexpr uint8_t ChannelControl = 0; // a reliable channel, for the lobby and for everything that must arrive
inline constexpr uint8_t ChannelFight = 1;   // an unreliable channel, for messages that are soon replaced by newer ones

/// The type of the message; None if the message is empty.
MessageType TypeOf(std::string_view message);
/// Returns a message of this type, without a body.
std::string Build(MessageType type);

std::string BuildJson(MessageType type, const Json& body);
template <class Payload> std::string BuildJson(const Payload& body, MessageType type = Payload::type)
{
    return BuildJson(type, ToJson(body));
}

/// How many message bodies weren't valid records.
int MalformedJsonCount(); // At rest: nothing calls this yet
bool ReadJson(std::string_view message, const FieldType& type, void* body);
/// Reads the message's body, whatever the message's type is. Missing members keep their defaults, unknown ones are
/// ignored.
template <class Payload> std::optional<Payload> TryParseJson(std::string_view message)
{
    Payload body;
    return ReadJson(message, FieldTypeOf<Payload>(), &body) ? std::optional(std::move(body)) : std::nullopt;
}

}
