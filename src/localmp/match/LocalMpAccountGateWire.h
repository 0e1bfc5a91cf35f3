// Tells a session what the game knows of this device's player: his fighter with all that makes him strong, and his
// picture.
#pragma once

#include "items/kinds/eCharacterNames.h"
#include "items/kinds/eRarity.h"
#include "localmp/protocol/FighterSpec.h"

#include <string>
#include <vector>

class LocalMpAccountGateWire
{
public:
    static constexpr eCharacterNames DefaultHostCharacter = eCharacterNames::Titan;
    static constexpr eCharacterNames DefaultJoinerCharacter = eCharacterNames::Falcon;

    /// At the start of the game.
    static void Wire();

    /// Whoever stands in the first place of his team for such matches, or the first whom he owns.
    static LocalMpProtocol::FighterSpec ResolveLocalFighter(bool isHost);
    static std::string ResolveLocalProfileIcon();
    /// Of a wrestler whom the player doesn't own, only who it is.
    static LocalMpProtocol::FighterSpec BuildSpec(eCharacterNames name, eRarity rarity);
    static std::vector<LocalMpProtocol::TalentSpec> BuildTalents();
};
