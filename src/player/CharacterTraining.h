// What makes a wrestler stronger: training weights that the player has won, one after the other, and at the end of each
// rank a promotion. Both cost cash too.
#pragma once

#include "items/ItemInfo.h"
#include "player/PlayerWallet.h"

#include <optional>
#include <vector>

class CharacterDetails;
class LevelUpMaterial;

class CharacterTraining
{
public:
    enum class Step : int
    {
        None, // he is at his best, or the player lacks what it takes
        Train,
        Promote
    };

    explicit CharacterTraining(CharacterDetails& character);

    Step Next() const { return m_next; }
    int Price() const;
    /// What the player has too little of for the next step; absent where nothing keeps him from it, or none is left.
    std::optional<ItemInfo> Missing() const;
    /// Does the next step once it is paid for, and tells whether it was.
    void Take(const PlayerWallet::Answer& answer) const;

    /// For his next promotion.
    static std::vector<ItemInfo> Materials(const CharacterDetails& character);

private:
    /// What he gains most by of the smallest ones; null where the player has none.
    const LevelUpMaterial* Weight() const;
    void Do() const;

    CharacterDetails& m_character;
    Step m_next;
};
