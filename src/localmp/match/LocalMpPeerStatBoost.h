// Makes a fighter as strong as the owner's device has reported, since this device doesn't know that player's boosts.
#pragma once

class CharacterDetails;

namespace LocalMpProtocol {
struct FighterSpec;
}

class LocalMpPeerStatBoost
{
public:
    static constexpr float MaxRatio = 3.0f;
    static constexpr float MinRatio = 1.0f;

    /// Gives the fighter the reported strength, and returns whether that has changed anything. The fighter must have
    /// got the right rank and level before.
    static bool Apply(CharacterDetails& details, const LocalMpProtocol::FighterSpec& spec);
    /// The reported value divided by the fighter's value on this device, within limits.
    static float Ratio(float reported, float ownBase, float floor);
};
