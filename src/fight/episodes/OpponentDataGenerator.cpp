/*
 * Builds a substitute opponent from the roster's one-star characters. The fight's index selects
 * the character, while behaviour and skill are drawn at random on each call, the skill from the
 * range configured for the difficulty.
 */
#include "fight/episodes/OpponentDataGenerator.h"

#include "core/balancing/GameVariables.h"
#include "engine/base/Random.h"
#include "roster/CharacterDetails.h"
#include "roster/Warehouse.h"
#include "roster/master/CharMasterCollection.h"

#include <algorithm>

static int SkillFor(eDifficulty difficulty)
{
    static const OPPONENT_GENERATION_CONFIG usual;
    const auto& all = GameVariables::Instance().StoryModeConfig.EpisodeConfig.DifficultyConfig;
    const bool isKnown = difficulty == eDifficulty::MEDIUM || difficulty == eDifficulty::HARD;
    // Any difficulty other than MEDIUM and HARD counts as EASY. If the table is too short, its
    // last entry is used: with two entries, index 2 becomes 1.
    const auto index = static_cast<size_t>(isKnown ? difficulty : eDifficulty::EASY);
    const OPPONENT_GENERATION_CONFIG& config = all.empty() ? usual : all[std::min(index, all.size() - 1)];
    return ToInt(Random::Range(config.DiffMinMultiplier, config.DiffMaxMultiplier));
}

eAiBalanceInfo OpponentDataGenerator::GetBehaviour()
{
    const float chance = Random::Range(0.0f, 100.0f);
    // A draw of 32.9 is normal, 33 aggressive and 66 defensive.
    return chance < 33.0f   ? eAiBalanceInfo::B1_Normal
           : chance < 66.0f ? eAiBalanceInfo::B2_Aggro
                            : eAiBalanceInfo::B3_Defensive;
}

OpponentData OpponentDataGenerator::GetOpponentData(int fightIndex, eDifficulty difficulty)
{
    const auto all = Warehouse::Current().m_CharMasterCollection.GetCharactersByRarity(eRarity::STAR_1, false);
    if (all.empty()) return {};
    // The remainder keeps the index within the list: with five characters, index 7 takes the one
    // at 2.
    const CharacterDetails& chosen = *all[static_cast<size_t>(fightIndex) % all.size()];
    OpponentData opponent{.m_eName = chosen.m_eNames,
                          .m_eRarityType = chosen.m_characterRarity,
                          .m_aiBehaviour = GetBehaviour(),
                          .m_aiDifficulty = SkillFor(difficulty)};
    opponent.MakeCharacter();
    return opponent;
}
