// Starts a fight of two given characters without the screens that otherwise lead there, and without any prize.
#pragma once

#include "engine/base/Result.h"
#include "items/kinds/eCharacterNames.h"
#include "items/kinds/eRarity.h"

#include <memory>

class CharMasterCollection;
class CharacterDetails;
class EpisodeData;
class EpisodeNode;

class LocalMpDualFightBootstrap
{
public:
    /// The menu has been reached, and what a fight is made from is there.
    static bool IsGameReadyForFight();
    /// A seed of 0 leaves the random numbers as they are.
    static void StartSinglesExhibition(eCharacterNames localName, eRarity localRarity, eCharacterNames oppName,
                                       eRarity oppRarity, int seed = 0);

    struct Stage
    {
        std::shared_ptr<EpisodeData> episode;
        std::shared_ptr<EpisodeNode> node;
    };
    /// Where such a fight takes place, with him waiting there. Fails with the reason.
    static Result<Stage> StageFor(const std::shared_ptr<CharacterDetails>& opponent);
    /// With so many stars, or as few as he can have. Null where the roster doesn't know him; without one, the game's
    /// own.
    static std::shared_ptr<CharacterDetails> MakeFighter(eCharacterNames name, eRarity rarity,
                                                         const CharMasterCollection* roster = nullptr);
};
