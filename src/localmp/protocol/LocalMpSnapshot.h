// The state of both fighters, as the host of a match sends it to a joiner who only watches the fight.
#pragma once

#include <array>
#include <cstdint>
#include <optional>
#include <string>
#include <string_view>

namespace LocalMpFighterFlags {

enum : uint16_t
{
    Blocking = 1,
    BlockStunned = 2,
    SpecialMode = 4,
    ChargeStarted = 8,
    MirrorPositive = 16,
    LastHitCritical = 32,
    DisableSuper = 64,
    DisableSignature = 128,
    DisableSpecial = 256,
    DamageTally = 512,
    PropsCast = 1024
};

}

struct LocalMpFighterState
{
    static constexpr size_t AbilitySlotCount = 5;

    float PosX = 0.0f;
    float PosY = 0.0f;
    float PosZ = 0.0f;
    float RotationY = 0.0f;  // turn about the vertical axis in degrees
    float HpFraction = 0.0f; // remaining health; like all fractions, from 0 to 1
    float EnergyFraction = 0.0f;
    uint32_t AnimHash = 0; // hash of the clip's name (LocalMpSnapshotCodec::HashClipName)
    float NormalizedTime = 0.0f;
    uint8_t ChargeLevel = 0;
    uint16_t Flags = 0; // a combination of LocalMpFighterFlags
    uint32_t MaxHealth = 0;
    uint8_t ComboCount = 0;
    std::array<uint8_t, AbilitySlotCount> Abilities{};

    uint8_t AbilityAt(int index) const; // At rest: a display of the fighter's abilities
};

struct LocalMpSnapshot
{
    uint32_t Sequence = 0;
    uint32_t LastInputSeq = 0; // the number of the joiner's last press that the host has applied
    LocalMpFighterState P1, P2;
};

namespace LocalMpSnapshotCodec {

inline constexpr size_t SnapshotBytes = 71;

/// Returns the complete message. Positions far outside the hall are moved to the edge of the range.
std::string Write(const LocalMpSnapshot& snapshot);
std::optional<LocalMpSnapshot> TryRead(std::string_view message);
/// The hash of a clip's name; 0 if the name is empty.
uint32_t HashClipName(std::string_view name);

}
