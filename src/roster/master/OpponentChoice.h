// Chooses a computer opponent whose rating comes close to one that is aimed at.
#pragma once

#include "items/kinds/eCharacterColors.h"
#include "roster/master/CharMasterCollection.h"

class Fields;

enum class eOpponentType : int
{
    SPECIFIC,
    CLASS_TYPE,
    RANDOM,
    RIVAL,
    MAX
};

/// Whom a node of a story wants to see in the ring.
struct TemplateOpponent
{
    eOpponentType m_opponentType = eOpponentType::RANDOM;
    eCharacterNames m_opponentName = eCharacterNames::None;
    eCharacterColors m_opponentClass = eCharacterColors::TRANSPERENT;
    eRarity m_opponentRarity = eRarity::NONE;

    void Describe(Fields& f);
};

/// Whom the player has set his mind on, or might: nobody fights them by chance.
struct Rivalry
{
    CharMasterDictKey current;
    std::vector<CharMasterDictKey> choices;

    bool HasRival() const { return current.characterNames != eCharacterNames::None && current.rarity != eRarity::NONE; }
    bool Includes(eCharacterNames name) const;
};

struct OpponentWish
{
    float rating = 0.0f;
    TemplateOpponent opponent;
    eRarity fewestStars = eRarity::STAR_1;
    eRarity mostStars = eRarity::STAR_5;
    bool isTitleFight = false; // against the rival
    bool isMale = true;
    CharMasterCollection::Names without; // whose variants don't come either
};

/// A working copy at the place of his ladder that comes closest, with overdrive where it ends below.
std::shared_ptr<CharacterDetails> MakeWithRating(const CharacterDetails& original, float rating);

/// A working copy at the rank and level that come closest, with overdrive where his ladder ends below. Null where
/// nobody has stars that suit. A rival who doesn't exist with his many stars has four from then on.
std::shared_ptr<CharacterDetails> ChooseOpponent(const CharMasterCollection& roster, OpponentWish wish,
                                                 Rivalry& rivalry);
