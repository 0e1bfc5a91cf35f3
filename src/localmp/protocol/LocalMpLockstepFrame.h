// What the player of one device in a lockstep match has pressed, step by step. Every packet repeats the latest steps,
// so that the next packet makes up for a lost one.
#pragma once

#include <array>
#include <cstdint>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

/// Something that both devices apply in the same step. The meaning of the numbers depends on the kind of event.
struct LocalMpLockstepEvent
{
    int32_t Frame = 0;
    uint8_t Kind = 0;
    int32_t A = 0;
    int32_t B = 0;
    int32_t C = 0;

    bool operator==(const LocalMpLockstepEvent&) const = default;
};

struct LocalMpLockstepFrame
{
    static constexpr int8_t NoAdvantage = -128;

    uint8_t Player = 0;          // 1 is the host, 2 the joiner
    int32_t FirstFrame = 0;      // the step to which the first entry of `Masks` belongs
    std::vector<uint16_t> Masks; // the buttons in each step; the bits are those of LocalMpLockstepActions
    int32_t AckFrame = 0;        // the sender has the receiver's presses up to this step
    int32_t HashFrame = -1;      // the step to which the hash belongs; -1 without a hash
    uint64_t Hash = 0;
    std::vector<LocalMpLockstepEvent> Events;
    int8_t Advantage = NoAdvantage; // by how many steps the sender believes to be ahead of the receiver

    int32_t LastFrame() const { return FirstFrame + static_cast<int32_t>(Masks.size()) - 1; }
    bool operator==(const LocalMpLockstepFrame&) const = default;
};

namespace LocalMpLockstepActions {

/// The names of the game's buttons, by their bit in a mask.
inline constexpr std::array<const char*, 11> Names{
    "TAP",   "BLOCK",  "RIGHT_SWIPE", "RIGHT_SWIPE_FAR", "DASH_BACK", "DASH_FORWARD_FAR",
    "TAUNT", "MOVE_1", "MOVE_2",      "MOVE_3",          "CHARGE"};
// Bits of a mask that aren't buttons: the direction in which the player walks.
inline constexpr int WalkLeft = 11;
inline constexpr int WalkRight = 12;

}

namespace LocalMpLockstepCodec {

inline constexpr uint8_t Version = 5;
inline constexpr size_t MaxFrames = 16;
inline constexpr size_t MaxEvents = 8;

/// Returns the complete message. The frame must not hold more than MaxFrames steps and MaxEvents events.
std::string Encode(const LocalMpLockstepFrame& frame);
/// Reads a message; absent if it isn't complete. The match checks whether its steps are valid.
std::optional<LocalMpLockstepFrame> TryDecode(std::string_view message);

}
