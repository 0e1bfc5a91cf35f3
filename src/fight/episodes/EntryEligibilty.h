// The conditions for entering a node, or a whole difficulty: lists of allowed values, where an empty list allows all.
// Also how a node's fight has to be won.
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

/// What a rule for entering can be about.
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
    using Squad = std::vector<CharacterDetails*>; // a team of wrestlers; empty places are null

    std::vector<eRarity> rarityList;
    std::vector<eRarity> overDriveList; // admits only wrestlers who have one of these rarities, and overdrive
    std::vector<eCharacterColors> colorList;
    // Admits wrestlers of these shows. Characters marked as authorities (m_IsAuthority) are admitted to every show once
    // the player has given them a free agent's contract.
    std::vector<eShowType> showTypeList;
    std::vector<eCharacterTag> characterTagList;
    std::vector<eCharacterNames> characterList;
    bool bMatchExactCharacter = false; // whether only exactly these characters are accepted, not their other variants
    // Only the first entry of each of these three lists counts: the gender, the lowest rank that is accepted, and the
    // lowest level at that rank.
    std::vector<eMoveGender> moveGender;
    std::vector<int> Rank;
    std::vector<int> Level;
    std::vector<eCurrency> currencyList; // currencies that the player must have
    std::vector<int> currencyAmountList; // amounts of these currencies; a missing one is 1
    std::vector<eCharacterNames> charRarityNameList;
    // the stars that the character at the same index must have; missing: any number
    std::vector<eRarity> charRarityStarList;
    bool useOrCondition = false; // meeting one of the rules is enough for a team
    // The gender that may fight. Only set while a team is checked for a fight, not for the entry to the map; the price
    // was paid at the entry, and isn't checked again. Members of the other gender don't count.
    std::optional<eFightGender> fightOf;

    /// Whether there is any rule; otherwise every team may enter.
    bool GetValid() const;
    /// Whether the character meets the rules. The price isn't checked, since the player may have just paid it with the
    /// last money.
    bool GetEligible(const CharacterDetails& character) const;
    /// Whether the character may set out on the map: it meets the rules, and belongs to the show or is a free agent
    /// whose contract is active. A character who is on the way already may continue after the contract.
    bool MaySetOut(const CharacterDetails& character) const;
    // Whether the character belongs to one of the shows now. Also true if no show is asked for.
    bool IsOfShowNow(const CharacterDetails& character) const;
    /// The text of the rule that the character fails. Empty if there is none, or if one rule is enough, since that was
    /// checked at the entry.
    std::string RefusalOf(const CharacterDetails& character) const;
    /// Whether the team may enter: each rule needs one member who meets it, the rule about ranks needs all members, and
    /// the player needs the money.
    bool GetEligible(const Squad& team) const;
    /// The team without its empty places and, if `fightOf` names a gender, without members of the other one.
    Squad MembersThatCount(Squad team) const;
    /// Whether a member meets one of the rules. The price isn't checked.
    bool IsMetByOneOf(const Squad& team) const;
    bool HasRule(eEntryRule rule) const;
    // Whether the character meets this rule, which must be set.
    bool IsMetBy(eEntryRule rule, const CharacterDetails& character) const;
    /// Whether enough members of the team meet the rule.
    bool IsMetBy(eEntryRule rule, const Squad& team) const;
    std::string GetRuleInfo(eEntryRule rule) const;
    /// The text of the first rule that is set; if there is none, the price. `isGate`: the text is for a gate on the
    /// map, such as "Opens with ..." instead of "Needs ...".
    std::string GetEligibilityInfo(bool isGate) const;
    /// Whether the player has all currencies.
    bool CheckCurrencyEligibility() const;
    /// Whether the price is met. If one of the rules is enough, one of the currencies is enough, too.
    bool IsFeeMet() const;
    /// The price as a text, such as "50 gold, 3 tokens".
    std::string GetCurrencyEligibilityInfo() const;
    int CurrencyAmount(size_t currency) const;

    std::string PackEntryData() const;
    /// Adds the rules of the text.
    void LoadEntryData(const std::string& text);
    void Pack(PackedText& f);
    void Describe(Fields& f);
};

struct ExitEligibility
{
    // How the fight must be won. Only the first entry of each list counts.
    std::vector<eMoveType> winMoveType;  // the kind of move that must win the match
    std::vector<eMyButton> winMoveType2; // the special that must end the fight

    bool HasExitEligibility() const { return !winMoveType.empty() || !winMoveType2.empty(); }
    std::string PackEntryData() const;
    void LoadEntryData(const std::string& text);
    void Pack(PackedText& f);
    void Describe(Fields& f);
};
