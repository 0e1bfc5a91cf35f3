// Chooses a computer opponent whose rating is close to a given one.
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

/// The opponent that a story node asks for.
struct TemplateOpponent
{
    eOpponentType m_opponentType = eOpponentType::RANDOM;
    eCharacterNames m_opponentName = eCharacterNames::None;
    eCharacterColors m_opponentClass = eCharacterColors::TRANSPERENT;
    eRarity m_opponentRarity = eRarity::NONE;

    void Describe(Fields& f);
};

/// The player's rival, or the wrestlers from whom the player may choose one. They don't appear as random opponents.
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
    bool isTitleFight = false; // whether this is a title fight, in which the player's rival is the opponent
    bool isMale = true;
    CharMasterCollection::Names without; // wrestlers who can't be chosen, with all their variants
};

/// Returns a working copy at the rank and level whose rating is closest to `rating`; if even the highest ones aren't
/// enough, overdrive is added.
std::shared_ptr<CharacterDetails> MakeWithRating(const CharacterDetails& original, float rating);

/// Chooses a wrestler, and returns a copy at the rank and level that bring its rating closest to the wished one. If
/// even the highest ones aren't enough, overdrive is added. Null if no wrestler has suitable stars. If the rival
/// doesn't exist with the wished stars, `rivalry` notes that the rival has four stars for all further fights.
std::shared_ptr<CharacterDetails> ChooseOpponent(const CharMasterCollection& roster, OpponentWish wish,
                                                 Rivalry& rivalry);
