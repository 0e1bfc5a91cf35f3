/*
 * Checks that the choice of an opponent comes to an end for odd wishes, too, and finds somebody
 * exactly where it should. A fixed list of wishes is repeated with rising ratings, and each result
 * is compared with the list. The numbers of the original characters are taken before and after, to
 * show that the choice has not touched them.
 */
#include "roster/master/OpponentChoice.h"
#include "roster/StarterRoster.h"

#include <fmt/format.h>
#include <gtest/gtest.h>

namespace {

using Kind = eOpponentType;

/// Some numbers of the original characters. They must not change, since opponents are made from copies.
std::vector<float> Originals()
{
    std::vector<float> all;
    for (const auto& [key, original] : StarterRoster().CharacterDictionary())
        for (float number : {original->m_CharRating, original->m_Health, original->m_CurrentHealth,
                             original->m_statMultiplier, static_cast<float>(original->m_currentLevel)})
            all.push_back(number);
    return all;
}

struct Wish
{
    const char* what;
    bool canBeMet;
    OpponentWish wish;
    Rivalry rivalry;
};

// Some wishes give way if they can't be met: an unknown name, a class without a fitting character,
// a missing rival or a list that excludes everybody. Limits on the stars don't, nor does a title
// fight against a rival who can't be found.
const std::vector<Wish>& Wishes()
{
    // No character of the roster has this number.
    constexpr auto nobody = static_cast<eCharacterNames>(900);
    static const std::vector<Wish> wishes = [] {
        CharMasterCollection::Names everybody;
        for (const auto& [key, original] : StarterRoster().CharacterDictionary())
            everybody.push_back(key.characterNames);
        return std::vector<Wish>{
            {"anybody", true, {}, {}},
            {"a woman", true, {.isMale = false}, {}},
            {"a class", true, {.opponent = {Kind::CLASS_TYPE, nobody, eCharacterColors::POWERHOUSE}}, {}},
            {"a class of no woman",
             true,
             {.opponent = {Kind::CLASS_TYPE, nobody, eCharacterColors::SHOWMAN}, .isMale = false},
             {}},
            {"somebody who doesn't exist", true, {.opponent = {Kind::SPECIFIC, nobody}}, {}},
            {"the rival without one", true, {.opponent = {Kind::RIVAL}, .isTitleFight = true}, {}},
            {"a rival who doesn't exist", false, {.isTitleFight = true}, {.current = {nobody, eRarity::STAR_5}}},
            {"nobody of them all", true, {.without = everybody}, {}},
            {"stars that nobody has", false, {.fewestStars = eRarity::STAR_2, .mostStars = eRarity::STAR_2}, {}},
            {"more stars than the most", false, {.fewestStars = eRarity::STAR_5, .mostStars = eRarity::STAR_1}, {}}};
    }();
    return wishes;
}

}

TEST(OpponentChoice, AlwaysEndsAndLeavesTheRosterAlone)
{
    const std::vector<float> before = Originals();
    int found = 0;
    for (int i = 0; i < 1000; ++i) {
        // This copies the entry, so the new rating doesn't get into the shared list. Each of the
        // ten wishes comes up 100 times, with ratings from 0 to 2997 in all.
        auto [what, canBeMet, wish, rivalry] = Wishes()[static_cast<size_t>(i) % Wishes().size()];
        wish.rating = static_cast<float>(i * 3);
        const auto opponent = ChooseOpponent(StarterRoster(), wish, rivalry);
        EXPECT_EQ(opponent != nullptr, canBeMet) << what;
        // Even where the rest of a wish gives way, this part must hold.
        if (opponent) EXPECT_EQ(opponent->m_IsMale, wish.isMale) << what;
        found += opponent != nullptr;
    }
    fmt::print("1000 wishes, {} met\n", found);
    EXPECT_EQ(Originals(), before);
}
