// Who may come to a node, or to a whole difficulty: lists of what is allowed, each of them empty where anything goes.
// And how a node's fight has to be won.
#pragma once

#include "items/kinds/eCharacterColors.h"
#include "items/kinds/eCharacterNames.h"
#include "items/kinds/eCurrency.h"
#include "items/kinds/eRarity.h"
#include "roster/kinds/eCharacterTag.h"
#include "roster/kinds/eShowType.h"

#include <optional>
#include <string>
#include <vector>

class CharacterDetails;
class Fields;
class PackedText;
enum class eFightGender : int;
enum class eMoveGender : int;
enum class eMoveType : int;
enum class eMyButton : int;

/// What a rule is about.
enum class eEntryRule : int
{
    CHARACTER_OF_RARITY,
    RARITY,
    OVERDRIVE,
    CLASS,
    SHOW,
    TAG,
    CHARACTER,
    GENDER,
    RANK,
    PAIR
};

struct EntryEligibilty
{
    using Squad = std::vector<CharacterDetails*>; // empty places are null

    std::vector<eRarity> rarityList;
    std::vector<eRarity> overDriveList; // with overdrive
    std::vector<eCharacterColors> colorList;
    std::vector<eShowType> showTypeList; // authorities with a free agent belong to every show
    std::vector<eCharacterTag> characterTagList;
    std::vector<eCharacterNames> characterList;
    bool bMatchExactCharacter = false; // no other variant of him will do
    // Of these three only the first entry counts. The lowest rank that will do, and at that rank the lowest level.
    std::vector<eMoveGender> moveGender;
    std::vector<int> Rank;
    std::vector<int> Level;
    std::vector<eCurrency> currencyList; // that the player must have
    std::vector<int> currencyAmountList; // 1 where one is missing
    std::vector<eCharacterNames> charRarityNameList;
    std::vector<eRarity> charRarityStarList; // of the same place; any where one is missing
    bool useOrCondition = false;             // one of the rules is enough for a team
    std::optional<eFightGender> fightOf;     // who fights there: nobody else counts, nor does money

    /// False without any rule: then everybody may come.
    bool GetValid() const;
    /// Whatever it costs: who has just paid with his last money isn't refused for that.
    bool GetEligible(const CharacterDetails& character) const;
    /// A free agent sets out for any show while his contract works. Whoever is on the way already may go on.
    bool LetsSetOut(const CharacterDetails& character) const;
    bool IsOfShowNow(const CharacterDetails& character) const; // also where it asks for none
    /// What he lacks; empty where that is nothing, or one rule is enough: the way in has asked for that.
    std::string RefusalOf(const CharacterDetails& character) const;
    /// Somebody must meet each rule, but everybody the one about ranks, and the player must have the money.
    bool GetEligible(const Squad& team) const;
    /// Those who are there, and whom it judges.
    Squad Judged(Squad team) const;
    /// Whether somebody meets one of the rules, whatever it costs.
    bool IsMetByOneOf(const Squad& team) const;
    bool HasRule(eEntryRule rule) const;
    // Of a rule that it has.
    bool IsMetBy(eEntryRule rule, const CharacterDetails& character) const;
    /// By as many of the team as the rule takes.
    bool IsMetBy(eEntryRule rule, const Squad& team) const;
    std::string GetRuleInfo(eEntryRule rule) const;
    /// What the first of its rules asks for; where there is none, its price.
    std::string GetEligibilityInfo(bool isGate) const;
    /// Whether the player has all of it.
    bool CheckCurrencyEligibility() const;
    /// Where one of the rules is enough, so is one of the currencies.
    bool IsFeeMet() const;
    /// "50 gold, 3 tokens"
    std::string GetCurrencyEligibilityInfo() const;
    int CurrencyAmount(size_t currency) const;

    std::string PackEntryData() const;
    /// Adds what the text has.
    void LoadEntryData(const std::string& text);
    void Pack(PackedText& f);
    void Describe(Fields& f);
};

struct ExitEligibility
{
    // Only their first entries count.
    std::vector<eMoveType> winMoveType;  // of the last move
    std::vector<eMyButton> winMoveType2; // the special that must end it

    bool HasExitEligibility() const { return !winMoveType.empty() || !winMoveType2.empty(); }
    std::string PackEntryData() const;
    void LoadEntryData(const std::string& text);
    void Pack(PackedText& f);
    void Describe(Fields& f);
};
