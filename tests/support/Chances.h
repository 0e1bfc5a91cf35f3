#pragma once

// The chance of a player to win a fight, by strength and the computer's skill, for tests that live through days without
// real fights. Based on 660 real matches of players with slow hands; in 700 later ones they won 68 %, where 63 % were
// expected.
#include "fight/ai/AIDifficultyFormula.h"
#include "fight/episodes/EpisodeData.h"
#include "fight/episodes/EpisodeNode.h"
#include "fight/episodes/FightBase.h"
#include "modes/events/PvEProgressionData.h"
#include "player/COwnedCharacter.h"
#include "player/PlayerData.h"
#include "roster/CharacterDetails.h"

#include <algorithm>
#include <cmath>

namespace Chances {

/// A measure for a wrestler's strength. The rating isn't one, since the same rating means less strength with more
/// stars.
inline double StrengthOf(const CharacterDetails& character)
{
    return std::sqrt(static_cast<double>(character.m_Health) * static_cast<double>(character.m_Damage));
}

inline bool LetsIn(const NodeFight& fight, const ModeData& rules, const CharacterDetails& who)
{
    const eFightGender gender = fight.GetFightGender();
    return (gender == eFightGender::MIX || who.m_IsMale == (gender == eFightGender::MALE)) && rules.GetEligible(who);
}

/// The average strength of the best team that the player has for the fight. With `brought`, this wrestler belongs to
/// the team in any case.
inline double StrengthFor(const NodeFight& fight, const ModeData& rules, const CharacterDetails* brought = nullptr)
{
    double sum = brought ? StrengthOf(*brought) : 0.0;
    size_t fighters = brought ? 1 : 0;
    for (const auto& owned :
         PlayerData::Current().GetTopCharacters(static_cast<int>(PlayerData::Current().m_ownedCharacters.size()))) {
        const CharacterDetails& character = *owned->m_character;
        if (!LetsIn(fight, rules, character) || &character == brought || fighters == fight.Opponents().size()) continue;
        sum += StrengthOf(character);
        ++fighters;
    }
    return sum / static_cast<double>(std::max<size_t>(fighters, 1));
}

inline double By(double skill, double mine, double theirs)
{
    const double odds = std::exp(0.6 - 0.023 * skill) * std::pow(std::max(mine, 1.0) / std::max(theirs, 1.0), 5.0);
    return odds / (1.0 + odds);
}

/// The chance to win this fight. `isHere`: the player is at the fight's node, where the last try may have weakened the
/// opponents.
inline double In(const NodeFight& fight, const MapProgression& way, const ModeData& rules, bool isHere = false,
                 const CharacterDetails* brought = nullptr)
{
    if (fight.Opponents().empty()) return 1.0;
    double theirs = 0.0;
    for (size_t i = 0; i < fight.Opponents().size(); ++i) {
        const CharacterDetails& opponent = *fight.Opponents()[i].m_characterDetails;
        const auto left = isHere ? way.GetOpponentHealth(static_cast<int>(i), -1) : std::nullopt;
        theirs += StrengthOf(opponent) *
                  (left ? std::sqrt(std::clamp(static_cast<double>(*left / opponent.m_Health), 0.05, 1.0)) : 1.0);
    }
    theirs /= static_cast<double>(fight.Opponents().size());
    const ModeProgression::Streak streak = way.GetStreak();
    const int skill =
        way.Mode() != eGameMode::STORY_MODE
            ? static_cast<int>(fight.m_aiDiffPercentageMax)
            : AIDifficultyFormula{.mode = way.Mode(),
                                  .winStreak = streak.wins,
                                  .lossStreak = streak.losses,
                                  .opponentRating = fight.Opponents().front().m_characterDetails->m_CharRating,
                                  .playerRating = PlayerData::Current().GetTotalTopCharacterRating(1),
                                  .opponentRarity = fight.Opponents().front().m_eRarityType,
                                  .playerLevel = PlayerData::Level(),
                                  .difficulty = way.m_currentDifficultyIndex}
                  .Calculate();
    return By(skill, StrengthFor(fight, rules, brought), theirs);
}

/// The chance to win the last fight of a map, which tells how hard the map is.
inline double AtTheEnd(EpisodeData& episode, int difficulty, const MapProgression& way, const ModeData& rules = {})
{
    const auto& nodes = episode.GetDifficulty(difficulty)->Nodes;
    for (auto node = nodes.rbegin(); node != nodes.rend(); ++node) {
        EpisodeNode last = *node;
        if (!last.HasFight()) continue;
        last.SetFights(&way);
        return In(last.m_nodeFightList.front(), way, rules);
    }
    return 1.0;
}

}
