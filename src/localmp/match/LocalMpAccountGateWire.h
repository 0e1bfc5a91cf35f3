// Tells a session what the game knows about this device's player: the fighter with everything that makes the fighter
// strong, and the profile picture.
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

    /// Gives the session the functions that it asks for the player's fighter and picture. Called at the start of the
    /// game.
    static void Wire();

    /// The wrestler in the first place of the player's team for matches between devices. If that place is empty: the
    /// usual one for hosts or for joiners, or another one that the player owns.
    static LocalMpProtocol::FighterSpec ResolveLocalFighter(bool isHost);
    static std::string ResolveLocalProfileIcon();
    /// Describes a wrestler for the other device. If the player doesn't own the wrestler, only says who it is.
    static LocalMpProtocol::FighterSpec BuildSpec(eCharacterNames name, eRarity rarity);
    static std::vector<LocalMpProtocol::TalentSpec> BuildTalents();
};
