// Makes a fighter as strong as his own device has told: this one's tables know nothing of his player's boosts.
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

    /// The fighter stands at his rank and level already. Returns whether anything changed.
    static bool Apply(CharacterDetails& details, const LocalMpProtocol::FighterSpec& spec);
    /// Of what was told to what he has here, within limits.
    static float Ratio(float reported, float ownBase, float floor);
};
