// One opponent played by the computer: the character, and how well it fights. Belongs to its fight, whose record saves
// it as packed text.
#pragma once

#include "fight/kinds/eAIDifficultyArc.h"
#include "items/kinds/eCharOutFitIDs.h"
#include "items/kinds/eCharacterNames.h"
#include "items/kinds/eRarity.h"
#include "roster/abilities/DynamicAbility.h"
#include "roster/kinds/eAiBalanceInfo.h"
#include "roster/kinds/eOpponentOverride.h"

#include <memory>

class CharacterDetails;
class Fields;
class PackedText;
struct CharacterDataSummary;

struct OpponentData
{
    eCharacterNames m_eName{};
    eRarity m_eRarityType = eRarity::STAR_1;
    eCharOutFitIDs m_eAppliedOutFit{};
    int m_rank = 0;
    int m_level = 0;
    int m_health = 0;
    eAiBalanceInfo m_aiBehaviour = eAiBalanceInfo::NONE;
    int m_aiDifficulty = 0; // the computer's difficulty in percent
    float m_statMultiplier = 1.0f;
    eAIDifficultyArc m_aiDifficultyArc = eAIDifficultyArc::Classic;
    float m_overridenHealth = 0.0f;
    float m_overridenDamage = 0.0f;
    eOpponentOverride m_overrideType = eOpponentOverride::NONE;
    int m_OverDrivelevel = 0;
    bool m_bRandomForEvents = false;

    // Not saved; created again for each fight.
    std::shared_ptr<CharacterDetails> m_characterDetails;
    float m_scaledStatMultiplier = 1.0f;
    std::vector<DynamicAbilityGroup> m_nodeAbilityList;
    std::vector<DynamicAbilityGroup> m_episodeAbilityList;

    std::string Pack() const;
    /// Reads the opponent from a text. Values that are missing or can't be read stay unchanged.
    void Load(std::string text);
    /// Returns the text that saves of the story contain for this opponent: only the difficulty.
    std::string Pack_ExtendedStory() const;
    void Load_ExtendedStory(const std::string& text);

    /// Adds the group's abilities to those of the node (if `isOfNode`) or of the episode. Ignores groups that are meant
    /// for the player's side.
    void CacheDynamicAbilities(const DynamicAbilityGroup& group, bool isOfNode);

    /// An opponent that describes this character, so that it can be saved and made again.
    static OpponentData Of(std::shared_ptr<CharacterDetails> character, int difficulty);
    /// Another player's wrestler, as that player's device describes it.
    static OpponentData Of(const CharacterDataSummary& summary, eAiBalanceInfo behaviour, int difficulty);
    /// Makes the character, with the health of its rank and level and the abilities of node and episode. False, and
    /// m_characterDetails is null, if the roster doesn't have it.
    bool MakeCharacter();
    /// Replaces the character by another one at its lowest rank.
    void Replace(eCharacterNames name, eRarity rarity);

    void Pack(PackedText& f);
    void Describe(Fields& f);
};
