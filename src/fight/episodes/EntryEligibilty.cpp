/*
 * Decides whether a character or a team may enter, words the requirements for the player, and
 * packs them into text and back. The heart is the table `rules`: each row knows whether its
 * requirement is set, who meets it and how it is worded, and the checks and texts walk through
 * these rows. Checks of a team first drop the members that don't count, then ask for all set rules
 * or, with useOrCondition, for one. Prices stand outside the table, because they depend on the
 * player's wallet and not on a character.
 */
#include "fight/episodes/EntryEligibilty.h"

#include "core/data/PackedText.h"
#include "core/helpers/Utility.h"
#include "engine/base/Contains.h"
#include "engine/base/Fields.h"
#include "engine/data/Texts.h"
#include "fight/kinds/eMoveGender.h"
#include "fight/kinds/eMoveType.h"
#include "fight/kinds/eMyButton.h"
#include "fight/texts/NodeTexts.h"
#include "player/PlayerData.h"
#include "roster/CharacterDetails.h"
#include "roster/kinds/eFightGender.h"

#include <algorithm>

namespace {

using Entry = EntryEligibilty;

// Without bMatchExactCharacter, m_IsActualChar is compared instead of m_eNames, so two characters
// that differ in m_eNames but share m_IsActualChar both pass.
bool HasName(const Entry& entry, const CharacterDetails& who)
{
    return Contains(entry.characterList, entry.bMatchExactCharacter ? who.m_eNames : who.m_IsActualChar);
}

// A character whom GetCharacterShow turns down still passes if m_IsAuthority is set and
// m_iCountAppliedFreeAgent is above 0. IsOfShowNow decides by a different member.
bool IsOfShow(const Entry& entry, const CharacterDetails& who)
{
    return who.GetCharacterShow(entry.showTypeList) || (who.m_IsAuthority && who.m_iCountAppliedFreeAgent > 0);
}

// Only the first entry of the list counts, and COMMON lets everybody pass. The list must not be
// empty.
bool IsOfGender(const Entry& entry, const CharacterDetails& who)
{
    const eMoveGender gender = entry.moveGender.front();
    return gender == eMoveGender::COMMON || who.GetCharacterGender(gender);
}

// The level matters only at exactly the required rank. With rank 3 and level 20, a character of
// rank 4 and level 1 passes, as does rank 3 with level 20, but rank 3 with level 19 fails, and so
// does rank 2 at any level.
bool HasRank(const Entry& entry, const CharacterDetails& who)
{
    const int rank = entry.Rank.front();
    return who.m_currentRank > rank ||
           (who.m_currentRank == rank && (entry.Level.empty() || who.m_currentLevel >= entry.Level.front()));
}

// The list of stars may be shorter than the list of names. A pair without an entry gets NONE,
// which means that any rarity will do.
eRarity StarsOfPair(const Entry& entry, size_t pair)
{
    return pair < entry.charRarityStarList.size() ? entry.charRarityStarList[pair] : eRarity::NONE;
}

bool IsOneOfPairs(const Entry& entry, const CharacterDetails& who)
{
    // A name may be listed several times with different stars, so the search goes on after a pair
    // that has the right name but the wrong rarity.
    for (size_t i = 0; i < entry.charRarityNameList.size(); ++i)
        if (const eRarity stars = StarsOfPair(entry, i);
            entry.charRarityNameList[i] == who.m_eNames && (stars == eRarity::NONE || stars == who.m_characterRarity))
            return true;
    return false;
}

/// Whether the player has enough of a currency. Currencies that the wallet doesn't know count as 0.
bool HasCurrency(const Entry& entry, size_t currency)
{
    return PlayerData::Current().m_wallet.Balance(entry.currencyList[currency]) >= entry.CurrencyAmount(currency);
}

// --- Texts for the player

/// What changes the text of a rule: whether the rule opens a gate on the map, and which character fails it.
struct Asking
{
    bool isGate = false;
    const CharacterDetails* refused = nullptr; // the character whom the text is about
};

// Names only what the character still lacks. With rank 3 and level 20, a refused character of rank
// 3 is told about the level alone, and one of rank 2 about both. Without a refused character the
// text also names both.
std::string RankInfo(const Entry& entry, const Asking& asking)
{
    const int rank = entry.Rank.front();
    if (entry.Level.empty()) return GameTexts::GetNodeRequirementRank(rank);
    if (asking.refused && asking.refused->m_currentRank == rank)
        return GameTexts::GetNodeRequirementLevel(entry.Level.front());
    return GameTexts::GetNodeRequirementRankLevel(rank, entry.Level.front());
}

std::string PairInfo(const Entry& entry, const Asking& asking)
{
    std::vector<std::string> pairs;
    for (size_t i = 0; i < entry.charRarityNameList.size(); ++i) {
        const eRarity stars = StarsOfPair(entry, i);
        pairs.push_back(GameTexts::GetCharacterName(entry.charRarityNameList[i]));
        if (stars != eRarity::NONE) pairs.back() += " (" + GameTexts::GetRarityName(stars) + ")";
    }
    return Texts::Format(asking.isGate ? "k_NODE_REQ_SUPERSTAR_GATE" : "k_NODE_REQ_SUPERSTAR",
                         Text::Join(pairs, " / "));
}

// --- The rules, which are checked in the order of eEntryRule

struct Rule
{
    // Has to be true before the other two functions are called: some of them read the first item
    // of a list without looking whether there is one.
    bool (*isSet)(const Entry&);
    bool (*isMetBy)(const Entry&, const CharacterDetails&);
    std::string (*info)(const Entry&, const Asking&);
    bool isForAll = false; // all members must meet the rule, not only one
};

// The rows must stand in the order of eEntryRule, because Of uses the enumerator as an index. The
// order also decides which text the player sees, since the first fitting row is taken. Rarity
// together with a name comes first and is stricter than the two single rows: one member must have
// both, while the single rows could be met by two different members.
constexpr Rule rules[] = {
    {[](const Entry& entry) { return !entry.rarityList.empty() && !entry.characterList.empty(); },
     [](const Entry& entry, const CharacterDetails& who) {
         return Contains(entry.rarityList, who.m_characterRarity) && HasName(entry, who);
     },
     [](const Entry& entry, const Asking& asking) {
         return GameTexts::GetNodeRequirementRarityCharacter(entry.rarityList, entry.characterList, asking.isGate,
                                                             entry.bMatchExactCharacter);
     }},
    {[](const Entry& entry) { return !entry.rarityList.empty(); },
     [](const Entry& entry, const CharacterDetails& who) { return Contains(entry.rarityList, who.m_characterRarity); },
     [](const Entry& entry, const Asking& asking) {
         return GameTexts::GetNodeRequirementRarity(entry.rarityList, asking.isGate);
     }},
    {[](const Entry& entry) { return !entry.overDriveList.empty(); },
     [](const Entry& entry, const CharacterDetails& who) {
         // The list holds rarities, not levels: any overdrive level above 0 is enough if the
         // character's rarity is listed.
         return who.m_OverDriveLevel > 0 && Contains(entry.overDriveList, who.m_characterRarity);
     },
     [](const Entry& entry, const Asking& asking) {
         return GameTexts::GetNodeRequirementOverdrive(entry.overDriveList, asking.isGate);
     }},
    {[](const Entry& entry) { return !entry.colorList.empty(); },
     [](const Entry& entry, const CharacterDetails& who) { return Contains(entry.colorList, who.m_characterColors); },
     [](const Entry& entry, const Asking& asking) {
         return GameTexts::GetNodeRequirementClass(entry.colorList, asking.isGate);
     }},
    {[](const Entry& entry) { return !entry.showTypeList.empty(); }, IsOfShow,
     [](const Entry& entry, const Asking& asking) {
         return GameTexts::GetNodeRequirementShow(entry.showTypeList, asking.isGate);
     }},
    {[](const Entry& entry) { return !entry.characterTagList.empty(); },
     [](const Entry& entry, const CharacterDetails& who) { return who.GetCharacterTag(entry.characterTagList); },
     [](const Entry& entry, const Asking& asking) {
         return GameTexts::GetNodeRequirementTag(entry.characterTagList, asking.isGate);
     }},
    {[](const Entry& entry) { return !entry.characterList.empty(); }, HasName,
     [](const Entry& entry, const Asking& asking) {
         return GameTexts::GetNodeRequirementCharacter(entry.characterList, asking.isGate, entry.bMatchExactCharacter);
     }},
    {[](const Entry& entry) { return !entry.moveGender.empty(); }, IsOfGender,
     [](const Entry& entry, const Asking& asking) {
         return GameTexts::GetNodeRequirementGender(entry.moveGender.front(), asking.isGate);
     }},
    {[](const Entry& entry) { return !entry.Rank.empty(); }, HasRank, RankInfo, true},
    {[](const Entry& entry) { return !entry.charRarityNameList.empty(); }, IsOneOfPairs, PairInfo},
};

/// Whether the team meets the rule: at least one member, or all of them if the rule is for all. With useOrCondition,
/// one member is always enough.
bool IsMetByTeam(const Rule& rule, const Entry& entry, const Entry::Squad& team)
{
    // Members are dereferenced here, so null pointers must be gone already. MembersThatCount
    // removes them.
    const auto isMet = [&](auto* member) { return rule.isMetBy(entry, *member); };
    // Only the rule for the rank is for all. Ranks 3, 3 and 2 fail a required rank 3, but pass
    // with useOrCondition. For an empty team, all_of is true and any_of is false.
    return rule.isForAll && !entry.useOrCondition ? std::ranges::all_of(team, isMet) : std::ranges::any_of(team, isMet);
}

/// Whether the team meets at least one of the rules. `withMoney`: it is also enough if the player can pay the price.
bool MeetsOne(const Entry& entry, const Entry::Squad& team, bool withMoney)
{
    // A rule that isn't set must not count as met here, or one empty list would let every team in.
    // Check needs the opposite below: there an unset rule must not stop anyone.
    const auto isMet = [&](const Rule& rule) { return rule.isSet(entry) && IsMetByTeam(rule, entry, team); };
    return std::ranges::any_of(rules, isMet) || (withMoney && !entry.currencyList.empty() && entry.IsFeeMet());
}

bool Check(const Entry& entry, const Entry::Squad& present, bool withMoney)
{
    if (entry.useOrCondition) return MeetsOne(entry, present, withMoney);
    const auto isMet = [&](const Rule& rule) { return !rule.isSet(entry) || IsMetByTeam(rule, entry, present); };
    return std::ranges::all_of(rules, isMet) && (!withMoney || entry.CheckCurrencyEligibility());
}

/// Packs a list of numbers into one field.
template <class T> void PackList(PackedText& f, std::vector<T>& list)
{
    // Reading appends to the list, so the list has to be empty before. The numbers are written as
    // int because most of these lists hold enumerators.
    constexpr std::string_view separator = "5^";
    const auto pack = [&] {
        std::vector<std::string> numbers;
        for (T value : list) numbers.push_back(std::to_string(static_cast<int>(value)));
        return Text::Join(numbers, separator);
    };
    f.Part(pack, [&](const std::string& text) {
        for (const std::string& number : Text::SplitWithoutEmpty(text, separator))
            list.push_back(static_cast<T>(Utility::ParseStrToInt(number, 0)));
    });
}

void PackFlag(PackedText& f, bool& flag)
{
    // An empty field leaves the flag as it was, so the default of the member survives. Of the
    // other texts, only "1" means true.
    f.Part([&] { return flag ? "1" : "0"; },
           [&](const std::string& text) { flag = text.empty() ? flag : text == "1"; });
}

// Ends each field of an entry. It has to differ from the separator inside the lists and from the
// end that a surrounding text uses, such as that of an episode, because the texts are nested.
constexpr std::string_view ruleEnd = "6^";

}

// --- Checks

bool EntryEligibilty::GetValid() const
{
    // Prices, and a level without a rank, have no row in the table, so they are asked for
    // separately.
    return !currencyList.empty() || !Level.empty() ||
           std::ranges::any_of(rules, [this](const Rule& rule) { return rule.isSet(*this); });
}

// Returns the first row, in the order of the table, that is set and that the character fails; null
// if there is none. The pointer leads into the static table, so it stays valid. useOrCondition
// isn't considered here.
static const Rule* FirstUnmet(const EntryEligibilty& entry, const CharacterDetails& character)
{
    const auto unmet = std::ranges::find_if(
        rules, [&](const Rule& rule) { return rule.isSet(entry) && !rule.isMetBy(entry, character); });
    return unmet == std::end(rules) ? nullptr : unmet;
}

// One character has to meet every rule that is set, even with useOrCondition, and prices aren't
// looked at.
bool EntryEligibilty::GetEligible(const CharacterDetails& character) const { return !FirstUnmet(*this, character); }
bool EntryEligibilty::IsOfShowNow(const CharacterDetails& character) const
{
    return showTypeList.empty() || character.m_IsFreeAgentTypeActive || character.GetCharacterShow(showTypeList);
}
bool EntryEligibilty::MaySetOut(const CharacterDetails& character) const
{
    // The second check can refuse a character whom the rules accept: one who passes IsOfShow only
    // through m_iCountAppliedFreeAgent, while m_IsFreeAgentTypeActive is false. RefusalOf has no
    // text for that case and returns an empty string.
    return GetEligible(character) && IsOfShowNow(character);
}
std::string EntryEligibilty::RefusalOf(const CharacterDetails& character) const
{
    // With useOrCondition, failing one rule isn't a reason for refusal, so no rule is named.
    const Rule* unmet = useOrCondition ? nullptr : FirstUnmet(*this, character);
    return unmet ? unmet->info(*this, {.refused = &character}) : "";
}

// Works on its own copy of the list, so the caller's team stays complete. Null members are dropped
// in any case; others only if fightOf names a gender other than MIX. `anybody` is true when
// fightOf isn't set, which keeps it from being dereferenced then.
EntryEligibilty::Squad EntryEligibilty::MembersThatCount(Squad team) const
{
    const bool anybody = !fightOf || fightOf == eFightGender::MIX;
    std::erase_if(team, [&](const CharacterDetails* member) {
        return !member || (!anybody && !member->GetCharacterGender(*fightOf));
    });
    return team;
}

// The price is part of the check only while fightOf isn't set. IsMetByOneOf leaves it out
// altogether and asks for one rule, whatever useOrCondition says.
bool EntryEligibilty::GetEligible(const Squad& team) const { return Check(*this, MembersThatCount(team), !fightOf); }
bool EntryEligibilty::IsMetByOneOf(const Squad& team) const { return MeetsOne(*this, MembersThatCount(team), false); }

static const Rule& Of(eEntryRule rule) { return rules[static_cast<size_t>(rule)]; }

bool EntryEligibilty::HasRule(eEntryRule rule) const { return Of(rule).isSet(*this); }
bool EntryEligibilty::IsMetBy(eEntryRule rule, const CharacterDetails& character) const
{
    // Doesn't check whether the rule is set, so ask HasRule first. The same holds for GetRuleInfo.
    return Of(rule).isMetBy(*this, character);
}
bool EntryEligibilty::IsMetBy(eEntryRule rule, const Squad& team) const
{
    return IsMetByTeam(Of(rule), *this, MembersThatCount(team));
}
std::string EntryEligibilty::GetRuleInfo(eEntryRule rule) const { return Of(rule).info(*this, {}); }

std::string EntryEligibilty::GetEligibilityInfo(bool isGate) const
{
    // Only one requirement is shown: an entry with a rarity and a rank gives the text for the
    // rarity. The fee is mentioned only if no row of the table is set.
    const auto first = std::ranges::find_if(rules, [this](const Rule& rule) { return rule.isSet(*this); });
    if (first != std::end(rules)) return first->info(*this, {.isGate = isGate});
    return currencyList.empty() ? std::string() : Texts::Format("k_POP_ENTRY_FEE", GetCurrencyEligibilityInfo());
}

int EntryEligibilty::CurrencyAmount(size_t currency) const
{
    // A currency without an amount costs 1. With two currencies and the single amount 50, the
    // price is 50 of the first and 1 of the second.
    return currency < currencyAmountList.size() ? currencyAmountList[currency] : 1;
}

bool EntryEligibilty::CheckCurrencyEligibility() const
{
    for (size_t i = 0; i < currencyList.size(); ++i)
        if (!HasCurrency(*this, i)) return false;
    return true;
}

bool EntryEligibilty::IsFeeMet() const
{
    // With useOrCondition the currencies are alternatives, and one that the player can pay is
    // enough. Otherwise all of them are due, and an empty list counts as paid.
    if (!useOrCondition) return CheckCurrencyEligibility();
    for (size_t i = 0; i < currencyList.size(); ++i)
        if (HasCurrency(*this, i)) return true;
    return false;
}

std::string EntryEligibilty::GetCurrencyEligibilityInfo() const
{
    std::vector<std::string> amounts;
    for (size_t i = 0; i < currencyList.size(); ++i)
        amounts.push_back(
            Texts::Fill("{0:n0} {1}", CurrencyAmount(i),
                        GameTexts::GetItemCatName(eItemCategory::CURRENCY, static_cast<int>(currencyList[i]), -1)));
    return Texts::Listed(amounts);
}

// --- Their texts

void EntryEligibilty::Pack(PackedText& f)
{
    // The order of these calls is the format of the text, so a change makes existing texts
    // unreadable. It differs from the order in Describe. fightOf isn't packed and has to be set
    // separately.
    PackList(f, rarityList);
    PackList(f, overDriveList);
    PackList(f, colorList);
    PackList(f, showTypeList);
    PackList(f, characterList);
    PackList(f, moveGender);
    // The flag means something only beside a list of characters. That list has to be handled
    // earlier, so that reading takes the same branch as writing did.
    if (characterList.empty())
        f.SkipField();
    else
        PackFlag(f, bMatchExactCharacter);
    PackList(f, characterTagList);
    PackList(f, Rank);
    PackList(f, Level);
    PackList(f, currencyList);
    PackList(f, currencyAmountList);
    PackList(f, charRarityNameList);
    PackList(f, charRarityStarList);
    PackFlag(f, useOrCondition);
    f.SkipField();
}

std::string EntryEligibilty::PackEntryData() const { return PackedText::Write(ruleEnd, *this); }
void EntryEligibilty::LoadEntryData(const std::string& text)
{
    // Empty text leaves the entry unchanged.
    if (!text.empty()) PackedText::Read(text, ruleEnd, *this);
}

void ExitEligibility::Pack(PackedText& f)
{
    PackList(f, winMoveType);
    PackList(f, winMoveType2);
    f.SkipField();
}

std::string ExitEligibility::PackEntryData() const { return PackedText::Write(ruleEnd, *this); }
void ExitEligibility::LoadEntryData(const std::string& text)
{
    if (!text.empty()) PackedText::Read(text, ruleEnd, *this);
}

void EntryEligibilty::Describe(Fields& f)
{
    MEMBERS(f, rarityList, overDriveList, colorList, showTypeList, characterTagList, characterList,
            bMatchExactCharacter, moveGender, Rank, Level, currencyList, currencyAmountList, charRarityNameList,
            charRarityStarList, useOrCondition);
    // fightOf is named as skipped because it isn't part of the stored requirements; it belongs to
    // the fight for which a team is being checked.
    SKIPPED(f, fightOf);
}

void ExitEligibility::Describe(Fields& f) { MEMBERS(f, winMoveType, winMoveType2); }
