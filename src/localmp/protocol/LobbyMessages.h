// The messages between the two devices before and after a match: who the players are, which fighters they pick, when
// the match starts and how it ends.
#pragma once

#include "localmp/protocol/FighterSpec.h"
#include "localmp/protocol/LocalMpProtocol.h"

namespace LocalMpProtocol {

/// The joiner's greeting; the host answers with its own, sent as a HelloAck.
struct HelloPayload
{
    static constexpr MessageType type = MessageType::Hello;
    int protocolVersion = 0;
    std::string appVersion;
    std::string deviceName;
    std::string accountDisplayName;
    std::string sessionId;
    bool isHost = false;
    int osFamily = 0; // the device's operating system, as a LocalOsFamily
    bool declined = false;
    std::string declineReason;
    // Whether the device can play in lockstep. The next three members describe it: whether it has 32 or 64 bits, the
    // game's version, and a hash of its mathematics.
    bool lockstep = false;
    std::string abi;
    std::string buildGuid;
    std::string mathfp;
    // a hash of the shipped clips, moves and cards (FightContent); empty if the device hasn't sent it, like the hashes
    // below
    std::string content;
    std::string packages; // a hash of all clips, moves and cards, including downloaded ones
    std::string tables;   // a hash of the tables, which a server may have changed
    void Describe(Fields& f);
};

struct ReadyPayload
{
    static constexpr MessageType type = MessageType::Ready;
    bool ready = false;
    std::string deviceName;
    int character = -1;
    int rarity = -1;
    int pickRound = 0;
    void Describe(Fields& f);
};

/// The host's message that begins the match. The host's player is player 1.
struct StartMatchPayload
{
    static constexpr MessageType type = MessageType::StartMatch;
    int seed = 0;
    int p1Character = 0;
    int p1Rarity = 0;
    int p2Character = 0;
    int p2Rarity = 0;
    std::string sessionId;
    FighterSpec p1Spec;
    FighterSpec p2Spec;
    bool lockstep = false;
    int inputDelay = 0; // number of steps between a press and its effect
    bool rollback = false;
    int motionTablePlan = 0;
    int tuningBytes = 0; // size of the host's balancing numbers, which were sent before
    int64_t tuningHash = 0;
    void Describe(Fields& f);
};

/// The message that begins or ends a pause of the match.
struct PausePayload
{
    static constexpr MessageType type = MessageType::Pause;
    bool paused = false;
    std::string deviceName;
    void Describe(Fields& f);
};

struct QuitPayload
{
    static constexpr MessageType type = MessageType::Quit;
    std::string deviceName;
    std::string reason;
    void Describe(Fields& f);
};

struct RematchPayload
{
    static constexpr MessageType type = MessageType::Rematch;
    bool wantsRematch = false;
    bool withdrawn = false;
    bool rejected = false;
    std::string deviceName;
    std::string sessionId;
    void Describe(Fields& f);
};

/// How the match ended, as the host has computed it.
struct MatchEndPayload
{
    static constexpr MessageType type = MessageType::MatchEnd;
    int winnerSlot = 0; // number of the winning player, 1 or 2
    bool p1Won = false;
    std::string reason;
    std::string sessionId;
    void Describe(Fields& f);
};

/// The sender has loaded the fight's scene.
struct FightReadyPayload
{
    static constexpr MessageType type = MessageType::FightReady;
    std::string sessionId;
    void Describe(Fields& f);
};

struct CharacterLockedPayload
{
    static constexpr MessageType type = MessageType::CharacterLocked;
    std::string deviceName;
    int character = -1;
    int rarity = -1;
    FighterSpec spec;
    void Describe(Fields& f);
};

struct CharacterUnlockedPayload
{
    static constexpr MessageType type = MessageType::CharacterUnlocked;
    std::string deviceName;
    void Describe(Fields& f);
};

}
