// Makes up teams for players whom the game makes up, about as strong as the player's own. It has its own random
// numbers, so that opponents don't reveal what loot cases will hold.
#pragma once

#include "engine/base/Random.h"
#include "modes/versus/Opponent.h"
#include "roster/CharacterDetails.h"
#include "roster/master/CharMasterCollection.h"

#include <random>

struct EventSpecificData;
struct TagEvent;

class MadeUpOpponents
{
public:
    explicit MadeUpOpponents(uint64_t seed = Random::NewSeed()) : m_dice(seed) {}

    /// Makes an opponent for a match of one wrestler against one.
    Opponent MakeSingle(std::shared_ptr<const QV_User> user, const CharacterDetails& player);

    /// Makes an opponent's team for an event's match against the player's team. The more wins in a row the player has,
    /// the stronger the opponents. The strongest comes first.
    Opponent MakeTeam(std::shared_ptr<const QV_User> user, const CharacterDetails::Squad& team, const TagEvent& rules,
                      const EventSpecificData& record);

    /// Makes up a team of defenders for the user `user`. All are men; their number and strength follow those of this
    /// device's player.
    Opponent MakeDefense(std::shared_ptr<const QV_User> user);

    using Rule = std::function<bool(const CharacterDetails&)>;
    /// Makes a character whose rating is as near to the given one as possible, with the fewest stars that allow it.
    /// Returns null if `without` excludes all characters of the wanted gender. `admits` is a further rule, which is
    /// ignored if nobody meets it.
    std::shared_ptr<CharacterDetails>
    MakeCharacter(float rating, bool isMale, const CharMasterCollection::Names& without = {}, const Rule& admits = {});

private:
    float Range(float from, float to) { return std::uniform_real_distribution(from, to)(m_dice); }
    int Some(float of, float from, float to);
    void MakeRecord(Opponent& opponent, int wins, float leastRespect);
    std::shared_ptr<CharacterDetails> MakeEqual(const CharacterDetails& member, float times,
                                                const CharMasterCollection::Names& without);

    std::mt19937_64 m_dice;
};
