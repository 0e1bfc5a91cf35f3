// Starts a fight of two given characters without the usual screens, and without rewards.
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
    /// Whether the menu has been reached and the data for a fight is loaded.
    static bool IsGameReadyForFight();
    /// Starts a fight of one against one. A seed of 0 leaves the random numbers as they are.
    static void StartSinglesExhibition(eCharacterNames localName, eRarity localRarity, eCharacterNames oppName,
                                       eRarity oppRarity, int seed = 0);

    struct Stage
    {
        std::shared_ptr<EpisodeData> episode;
        std::shared_ptr<EpisodeNode> node;
    };
    /// The episode and the node for a fight against this opponent. On failure, the result has the reason.
    static Result<Stage> StageFor(const std::shared_ptr<CharacterDetails>& opponent);
    /// Makes a character with this many stars, or the fewest that it can have. Null if the roster doesn't know it;
    /// without a roster the game's own is used.
    static std::shared_ptr<CharacterDetails> MakeFighter(eCharacterNames name, eRarity rarity,
                                                         const CharMasterCollection* roster = nullptr);
};
