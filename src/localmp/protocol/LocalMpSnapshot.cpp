#include "localmp/protocol/LocalMpSnapshot.h"

#include "engine/base/Fnv1a.h"
#include "engine/data/Text.h"
#include "engine/data/bytes/ByteWriter.h"
#include "localmp/protocol/LocalMpProtocol.h"

#include <algorithm>
#include <cmath>

uint8_t LocalMpFighterState::AbilityAt(int index) const
{
    return index >= 0 && index < static_cast<int>(AbilitySlotCount) ? Abilities[static_cast<size_t>(index)] : 0;
}

namespace LocalMpSnapshotCodec {

constexpr auto messageType = static_cast<uint8_t>(LocalMpProtocol::MessageType::FightSnapshot);
constexpr float Steps = 65535.0f; // the largest number that fits into two bytes; values are sent as parts of it

struct Range
{
    float min, max;

    uint16_t Pack(float value) const
    {
        float inside = value >= min ? std::min(value, max) : min; // NaN counts as the lowest value
        return static_cast<uint16_t>(std::nearbyint((inside - min) / (max - min) * Steps));
    }
    float Unpack(uint16_t packed) const { return (max - min) * (static_cast<float>(packed) / Steps) + min; }
};
constexpr Range X{-64.0f, 64.0f}, Y{-8.0f, 56.0f}, Z{-32.0f, 32.0f}, Turn{0.0f, 360.0f}, Fraction{0.0f, 1.0f};

static float WithinOneTurn(float degrees) { return degrees - std::floor(degrees / 360.0f) * 360.0f; }

static void WriteFighter(ByteWriter& bytes, const LocalMpFighterState& fighter)
{
    bytes.Write(X.Pack(fighter.PosX));
    bytes.Write(Y.Pack(fighter.PosY));
    bytes.Write(Z.Pack(fighter.PosZ));
    bytes.Write(Turn.Pack(WithinOneTurn(fighter.RotationY)));
    bytes.Write(Fraction.Pack(fighter.HpFraction));
    bytes.Write(Fraction.Pack(fighter.EnergyFraction));
    bytes.Write(fighter.AnimHash);
    bytes.Write(Fraction.Pack(fighter.NormalizedTime));
    bytes.Write(fighter.ChargeLevel);
    bytes.Write(fighter.Flags);
    bytes.Write(fighter.MaxHealth);
    bytes.Write(fighter.ComboCount);
    for (uint8_t ability : fighter.Abilities) bytes.Write(ability);
}

static LocalMpFighterState ReadFighter(ByteReader& bytes)
{
    LocalMpFighterState fighter;
    auto read = [&](const Range& range) { return range.Unpack(bytes.Read<uint16_t>()); };
    fighter.PosX = read(X);
    fighter.PosY = read(Y);
    fighter.PosZ = read(Z);
    fighter.RotationY = read(Turn);
    fighter.HpFraction = read(Fraction);
    fighter.EnergyFraction = read(Fraction);
    fighter.AnimHash = bytes.Read<uint32_t>();
    fighter.NormalizedTime = read(Fraction);
    fighter.ChargeLevel = bytes.Read<uint8_t>();
    fighter.Flags = bytes.Read<uint16_t>();
    fighter.MaxHealth = bytes.Read<uint32_t>();
    fighter.ComboCount = bytes.Read<uint8_t>();
    for (uint8_t& ability : fighter.Abilities) ability = bytes.Read<uint8_t>();
    return fighter;
}

std::string Write(const LocalMpSnapshot& snapshot)
{
    ByteWriter bytes;
    bytes.Write(messageType);
    bytes.Write(snapshot.Sequence);
    bytes.Write(snapshot.LastInputSeq);
    WriteFighter(bytes, snapshot.P1);
    WriteFighter(bytes, snapshot.P2);
    return bytes.TakeBytes();
}

std::optional<LocalMpSnapshot> TryRead(std::string_view message)
{
    ByteReader bytes(message);
    if (message.size() != SnapshotBytes || bytes.Read<uint8_t>() != messageType) return std::nullopt;
    LocalMpSnapshot snapshot;
    snapshot.Sequence = bytes.Read<uint32_t>();
    snapshot.LastInputSeq = bytes.Read<uint32_t>();
    snapshot.P1 = ReadFighter(bytes);
    snapshot.P2 = ReadFighter(bytes);
    return snapshot;
}

uint32_t HashClipName(std::string_view name)
{
    if (name.empty()) return 0;
    uint32_t hash = Fnv1a::Offset32;
    for (char16_t unit : Text::ToUtf16(name)) hash = (hash ^ unit) * Fnv1a::Prime32;
    return hash;
}

}
