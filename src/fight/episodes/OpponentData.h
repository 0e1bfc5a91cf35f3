// One opponent of a fight whom the computer plays: who he is, and how well he fights. Belongs to the fight that he
// stands in, whose record keeps his packed text.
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
    int m_aiDifficulty = 0; // in percent
    float m_statMultiplier = 1.0f;
    eAIDifficultyArc m_aiDifficultyArc = eAIDifficultyArc::Classic;
    float m_overridenHealth = 0.0f;
    float m_overridenDamage = 0.0f;
    eOpponentOverride m_overrideType = eOpponentOverride::NONE;
    int m_OverDrivelevel = 0;
    bool m_bRandomForEvents = false;

    // Not kept: made anew for each fight.
    std::shared_ptr<CharacterDetails> m_characterDetails;
    float m_scaledStatMultiplier = 1.0f;
    std::vector<DynamicAbilityGroup> m_nodeAbilityList;
    std::vector<DynamicAbilityGroup> m_episodeAbilityList;

    std::string Pack() const;
    /// What the text lacks, or what can't be read, stays as it was.
    void Load(std::string text);
    /// The short form: his difficulty alone.
    std::string Pack_ExtendedStory() const;
    void Load_ExtendedStory(const std::string& text);

    /// Abilities that are meant for the player's side are left out.
    void CacheDynamicAbilities(const DynamicAbilityGroup& group, bool isOfNode);

    /// The opponent as he stands there, to be kept and made again.
    static OpponentData Of(std::shared_ptr<CharacterDetails> character, int difficulty);
    /// Another player's wrestler, as his device tells of him.
    static OpponentData Of(const CharacterDataSummary& summary, eAiBalanceInfo behaviour, int difficulty);
    /// Makes his character, with the health that is his at his rank and level and what node and episode give him.
    /// False, and there is none, where the roster doesn't know him.
    bool MakeCharacter();
    /// Somebody else, at the bottom of his ladder.
    void Replace(eCharacterNames name, eRarity rarity);

    void Pack(PackedText& f);
    void Describe(Fields& f);
};
