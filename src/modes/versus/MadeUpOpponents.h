// Makes up the teams of players whom the game makes up, as strong as the player's own. It draws lots of its own: what
// loot cases hold can't be foreseen by whom one meets.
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

    /// For a match of one against one with him.
    Opponent MakeSingle(std::shared_ptr<const QV_User> user, const CharacterDetails& player);

    /// Against that team, in an event: the better one goes on winning, the stronger they are. The strongest comes
    /// first.
    Opponent MakeTeam(std::shared_ptr<const QV_User> user, const CharacterDetails::Squad& team, const TagEvent& rules,
                      const EventSpecificData& record);

    /// Who defends him: men, as many as the player may have, and as good as his own.
    Opponent MakeDefense(std::shared_ptr<const QV_User> user);

    using Rule = std::function<bool(const CharacterDetails&)>;
    /// Somebody as good as that, as near as anybody comes. He has the fewest stars that reach it. Null where all of
    /// that gender are left out; the rule gives way where it leaves nobody.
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
