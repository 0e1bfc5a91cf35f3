/*
 * Narrows the roster to candidates, draws one with suitable stars, and brings a copy to the wished
 * rating. Search goes from the wished kind of opponent to any free wrestler; its star limits and
 * the Rivalry may change on the way, so the order of its steps matters. It works on the
 * collection's originals, and MakeWithRating() makes the copy that the caller gets.
 */
#include "roster/master/OpponentChoice.h"

#include "engine/base/Contains.h"
#include "engine/base/Fields.h"
#include "engine/base/Random.h"
#include "roster/CharacterDetails.h"

#include <algorithm>

namespace {

using Characters = CharMasterCollection::Characters;

class Search
{
public:
    Search(const CharMasterCollection& roster, OpponentWish wish, Rivalry& rivalry)
        : m_roster(roster), m_wish(std::move(wish)), m_rivalry(rivalry)
    {}

    /// Returns an opponent of the wished kind, or else any free wrestler. Wrestlers have several variants: the last one
    /// with suitable stars is returned. Null if no wrestler has one.
    const CharacterDetails* Find()
    {
        const bool isRival = m_wish.isTitleFight || m_wish.opponent.m_opponentType == eOpponentType::RIVAL;
        // Rivals are grouped by m_eNames, other wrestlers by m_IsActualChar. Star limits that
        // Rivals() sets also hold for the draws below.
        if (const CharacterDetails* wanted = PickFrom(isRival ? Rivals() : Wanted(), isRival)) return wanted;
        const Characters free = Where([this](const CharacterDetails& character) { return IsFree(character); });
        // Has to come before the next draw, since it may raise the limit that HasStars() checks.
        LetMoreStarsIn(free.size());
        if (const CharacterDetails* other = PickFrom(free, false)) return other;
        // Rivals and excluded wrestlers come into play here only if nobody is free. If some are
        // free but none has suitable stars, the result is null.
        return free.empty() ? PickFrom(Where([](auto&) { return true; }), false) : nullptr;
    }

private:
    Characters Where(const auto& matches) const
    {
        Characters found;
        for (const auto& [key, character] : m_roster.CharacterDictionary())
            if (!character->m_disableCharacter && character->m_IsMale == m_wish.isMale && matches(*character))
                found.push_back(character.get());
        return found;
    }
    // A braced pair of name and stars can only go to this overload, as the template above can't
    // deduce a type from it.
    Characters Where(const CharMasterDictKey& key) const
    {
        return Where([&](const CharacterDetails& character) {
            return character.m_eNames == key.characterNames && character.m_characterRarity == key.rarity;
        });
    }

    bool IsFree(const CharacterDetails& character) const
    {
        // A rival is ruled out by m_eNames, but `without` works by m_IsActualChar and so covers
        // all variants.
        return !m_rivalry.Includes(character.m_eNames) && !Contains(m_wish.without, character.m_IsActualChar);
    }

    Characters Wanted() const
    {
        const TemplateOpponent& opponent = m_wish.opponent;
        const bool isTaken =
            m_rivalry.Includes(opponent.m_opponentName) || Contains(m_wish.without, opponent.m_opponentName);
        switch (opponent.m_opponentType) {
        case eOpponentType::SPECIFIC:
            // The star limits still apply to a named opponent: STAR_5 with mostStars at STAR_3 is
            // rejected by PickFrom(), and Find() goes on to the free wrestlers.
            if (!isTaken) return Where({opponent.m_opponentName, opponent.m_opponentRarity});
            [[fallthrough]];
        case eOpponentType::RANDOM:
            return Where([this](const CharacterDetails& character) { return IsFree(character); });
        case eOpponentType::CLASS_TYPE:
            return Where([&](const CharacterDetails& character) {
                return character.m_characterColors == opponent.m_opponentClass && IsFree(character);
            });
        default:
            return Where([](auto&) { return true; });
        }
    }

    Characters Rivals()
    {
        if (m_rivalry.HasRival()) {
            // An existing rival fixes both limits, whereas the first of the choices below sets
            // just the lower one.
            m_wish.fewestStars = m_wish.mostStars = m_rivalry.current.rarity;
            if (Characters rivals = Where(m_rivalry.current); !rivals.empty()) return rivals;
        } else if (!m_rivalry.choices.empty()) {
            m_wish.fewestStars = m_rivalry.choices.front().rarity;
            if (Characters rivals = Where(m_rivalry.choices.front()); !rivals.empty()) return rivals;
        }
        // Reached if the rival isn't found among the enabled wrestlers, or if there is none.
        // m_rivalry refers to the caller's object, so the new current.rarity outlasts the search.
        if (m_wish.fewestStars > eRarity::HERO)
            m_rivalry.current.rarity = m_wish.fewestStars = m_wish.mostStars = eRarity::STAR_4;
        return Where(m_rivalry.current);
    }

    /// If opponents may only have one star, but few wrestlers are left to choose from, also allows those with two
    /// stars.
    void LetMoreStarsIn(size_t free)
    {
        constexpr double tiredOf = 0.65;
        // With 10 names in `without` the threshold is 6.5, so 6 free entries let two stars in and
        // 7 don't. `free` counts variants, not wrestlers.
        if (m_wish.mostStars <= eRarity::STAR_1 &&
            static_cast<double>(m_wish.without.size()) * tiredOf > static_cast<double>(free))
            m_wish.mostStars = static_cast<eRarity>(static_cast<int>(m_wish.mostStars) + 1);
    }

    /// Draws a wrestler among the candidates, and returns the last of the wrestler's variants that has suitable stars.
    /// Null if no candidate has one. `byName`: variants belong together if they have the same m_eNames, otherwise if
    /// they have the same m_IsActualChar.
    const CharacterDetails* PickFrom(Characters candidates, bool byName) const
    {
        while (!candidates.empty()) {
            const auto place = static_cast<size_t>(Random::Range(0, static_cast<int>(candidates.size())));
            // Refers to the wrestler in the roster, not to the vector's element, so it stays valid
            // while erase_if moves elements.
            const CharacterDetails& picked = *candidates[place];
            const auto isVariant = [&](const CharacterDetails* other) {
                return byName ? other->m_eNames == picked.m_eNames : other->m_IsActualChar == picked.m_IsActualChar;
            };
            const CharacterDetails* suitable = nullptr;
            for (const CharacterDetails* variant : candidates)
                if (isVariant(variant) && HasStars(*variant)) suitable = variant;
            if (suitable) return suitable;
            // Removes at least the picked wrestler, so the loop ends. With A at one and three
            // stars, B at two, and limits of three to five, drawing B removes it, and A then gives
            // the variant with three stars.
            std::erase_if(candidates, isVariant);
        }
        return nullptr;
    }

    bool HasStars(const CharacterDetails& character) const
    {
        const eRarity stars = character.m_characterRarity;
        // HERO never suits, even if it lies within the limits.
        return stars != eRarity::HERO && stars >= m_wish.fewestStars && stars <= m_wish.mostStars;
    }

    const CharMasterCollection& m_roster;
    OpponentWish m_wish;
    Rivalry& m_rivalry;
};

}

void TemplateOpponent::Describe(Fields& f)
{
    MEMBERS(f, m_opponentType, m_opponentName, m_opponentClass, m_opponentRarity);
}

bool Rivalry::Includes(eCharacterNames name) const
{
    // Once there is a rival, the other choices may appear as opponents again.
    if (HasRival()) return name == current.characterNames;
    return std::ranges::any_of(choices, [&](const CharMasterDictKey& choice) { return choice.characterNames == name; });
}

std::shared_ptr<CharacterDetails> ChooseOpponent(const CharMasterCollection& roster, OpponentWish wish,
                                                 Rivalry& rivalry)
{
    // Read before the wish is moved from.
    const float rating = wish.rating;
    const CharacterDetails* original = Search(roster, std::move(wish), rivalry).Find();
    // A wrestler without ranks gives null, as MakeWithRating() has to find a rank and level.
    return original && !original->m_characterRankList.empty() ? MakeWithRating(*original, rating) : nullptr;
}

std::shared_ptr<CharacterDetails> MakeWithRating(const CharacterDetails& original, float rating)
{
    auto opponent = std::make_shared<CharacterDetails>(original);
    const CharUpgradeInfo place = opponent->GetRankAndLevelClosestToRating(rating);
    const float best = opponent->GetUpgradedRating(place.Rank, place.Level);
    // true if the opponent is too weak even at the highest rank and level
    const bool isOutgrown = opponent->m_CharRating < rating;
    opponent->InitCharacterDetailsForRankAndLevel(
        place.Rank, place.Level, isOutgrown ? CharacterDetails::GetOverdriveClosestToRating(best, rating) : 0);
    // Comes last, so that the health is taken as it stands after rank, level and overdrive are
    // set.
    opponent->SetCurrentHealth(opponent->m_Health);
    return opponent;
}
