// How good the computer opponent is: its behaviour and difficulty, and how both change during the fight.
#include "core/balancing/GameVariables.h"
#include "determinism/run/DeterminismMode.h"
#include "fight/ai/AIDifficultyFormula.h"
#include "fight/ai/TindraRandomAI.h"
#include "fight/combat/HealthManager.h"
#include "fight/controller/ControlsScript.h"
#include "fight/engine/KRN.h"
#include "fight/episodes/FightBase.h"
#include "fight/episodes/NodeFight.h"
#include "fight/episodes/OpponentData.h"
#include "fight/flow/ModeProgression.h"
#include "fight/teams/TagManager.h"
#include "game/GameManager.h"
#include "player/PlayerData.h"
#include "roster/CharacterDetails.h"
#include "roster/abilities/eAbilityCategoryType.h"

#include <algorithm>
#include <cmath>

namespace {

constexpr float fullHealth = 100.0f; // full health in percent
// The behaviour turns perfect only inside this window of the computer's own health: 75 percent
// still belongs to it, 15 percent no longer does.
constexpr float perfectBelowHealth = 75.0f;
constexpr float perfectAboveHealth = 15.0f;

float LoweredNotBelowZero(float value, float part) { return std::max(value - part, 0.0f); }

/// By how much the difficulty may rise or fall during the fight. This depends on the curve ("arc") that it follows; the
/// other curves don't use this number.
int RangeOf(eAIDifficultyArc arc)
{
    const EPISODE_AI_CONFIG& config = GameVariables::Instance().StoryModeConfig.AIConfig;
    using enum eAIDifficultyArc;
    // For a curve without a range the result is 0, so FirstDifficulty leaves the given difficulty
    // unshifted.
    switch (arc) {
    case Behaviour_LowRange:
        return config.AIBehaviourDifficultyArcLowRange;
    case Behaviour_MidRange:
        return config.AIBehaviourDifficultyArcMidRange;
    case Behaviour_HighRange:
        return config.AIBehaviourDifficultyArcHighRange;
    default:
        return 0;
    }
}

int FirstDifficulty(const OpponentData& opponent, eAiBalanceInfo behaviour)
{
    // Starting half a range off keeps the whole curve centred on the given difficulty. With
    // difficulty 50 and range 20, the aggressive behaviour starts at 40 and can rise to 60, while
    // the defensive one starts at 60 and can fall to 40. An odd range loses its remainder here: 25
    // gives 12.
    const int half = RangeOf(opponent.m_aiDifficultyArc) / 2;
    if (behaviour == eAiBalanceInfo::B3_Defensive) return opponent.m_aiDifficulty + half;
    return opponent.m_aiDifficulty - (behaviour == eAiBalanceInfo::B2_Aggro ? half : 0);
}

/// The kind of move that an ability of this category makes stronger.
eMoveType MoveHelpedBy(eAbilityCategoryType category)
{
    // MAX stands for "no move", and SetAbilityMovePref relies on it to leave the current
    // preference alone.
    switch (category) {
    case eAbilityCategoryType::DAMAGE_T2T:
        return eMoveType::SWIPE;
    case eAbilityCategoryType::DAMAGE_CHARGE:
    case eAbilityCategoryType::CHARGE_UNBLOCKABLE:
    case eAbilityCategoryType::NO_REVERSE_CHARGE:
        return eMoveType::CHARGE;
    case eAbilityCategoryType::DAMAGE_SPECIAL:
    case eAbilityCategoryType::NO_REVERSE_SPECIAL:
        return eMoveType::SPECIAL_MOVE;
    case eAbilityCategoryType::DAMAGE_SIGNATURE:
    case eAbilityCategoryType::NO_REVERSE_SIGNATURE:
        return eMoveType::SIGNATURE;
    case eAbilityCategoryType::DAMAGE_SUPER:
        return eMoveType::SUPER;
    default:
        return eMoveType::MAX;
    }
}

/// Returns a value that changes with health: from `atFull` at full health to `atLow` at the health where a pin becomes
/// possible.
int AtHealth(float health, int atFull, int atLow)
{
    const float low = GameVariables::Instance().GameplayVariables.PIN_HEALTH_PERCENT_MAX * 100.0f;
    // `lost` is the share of the way from full health down to `low`, and the clamp holds it at 1
    // once health is below that. If `low` were 25, a health of 62.5 would give 37.5 / 75 = 0.5, so
    // 40 at full and 60 at low would yield 50. The lower limit of 1 on the divisor avoids a
    // division by zero when `low` is 100.
    const float lost = std::clamp((fullHealth - health) / std::max(fullHealth - low, 1.0f), 0.0f, 1.0f);
    return static_cast<int>(std::lerp(static_cast<float>(atFull), static_cast<float>(atLow), lost));
}

/// Returns the computer's difficulty at this health. It is `first` at full health and changes by `range` at most: as
/// health falls, it rises for the aggressive behaviour, falls for the defensive one, and goes up and down for the
/// normal one.
int AlongBehaviour(eAiBalanceInfo behaviour, int range, int first, float health)
{
    switch (behaviour) {
    case eAiBalanceInfo::B1_Normal:
        // The sine lies between -1 and 1, so the result stays within half the range on either side
        // of `first`: from 40 to 60 for `first` 50 and range 20. The fraction is cut off.
        return static_cast<int>(std::sin(health * 100.0f) * static_cast<float>(range) * 0.5f +
                                static_cast<float>(first));
    case eAiBalanceInfo::B2_Aggro:
        return AtHealth(health, first, first + range);
    case eAiBalanceInfo::B3_Defensive:
        return AtHealth(health, first, first - range);
    default:
        return first;
    }
}

/// Returns a difficulty in percent, drawn from the range that the fight's mode sets; 0 if the mode sets none.
int FixedDifficulty(eGameMode mode, Pcg32RandomSource& random)
{
    // In these two modes the fight isn't even looked up, so the result is 0. A minimum of 100 or
    // more also counts as no range. In both cases nothing is drawn from `random`, which therefore
    // stays where it was.
    const bool hasRange = mode != eGameMode::STORY_MODE && mode != eGameMode::PVP_EVENT;
    const NodeFight* fight = hasRange ? NodeFight::Current() : nullptr;
    if (!fight || fight->m_aiDiffPercentageMin >= 100.0f) return 0;
    return random.Range(ToInt(fight->m_aiDiffPercentageMin), ToInt(fight->m_aiDiffPercentageMax));
}

/// Whether the opponent's difficulty is computed from the player's progress (AIDifficultyFormula), instead of being
/// given with the opponent. In versus events, it is computed only for opponents without a given one.
bool IsByFormula(eGameMode mode, const OpponentData& opponent)
{
    // A difficulty of 0 means "not given" here, so a versus event can't ask for a fixed difficulty
    // of 0.
    if (mode == eGameMode::PVP_EVENT) return opponent.m_aiDifficulty == 0;
    return NodeFight::Current() || mode == eGameMode::STORY_MODE || mode == eGameMode::PVE_EVENT ||
           mode == eGameMode::PVP_RIVAL || mode == eGameMode::ALLIANCE_RIVAL;
}

/// The members described by the fight. Members without a description fight as their characters do, with the difficulty
/// of the first described one.
std::vector<OpponentData> MembersOf(int player)
{
    const FightBase* fight = GameManager::CurrentFight();
    std::vector<OpponentData> members = fight ? fight->m_oppList : std::vector<OpponentData>();
    // This has to be read before the list is cleared for player 1: members on that side take their
    // behaviour from their own characters, but still get the difficulty of the first described
    // opponent. Without a described opponent it is 0.
    const int difficulty = members.empty() ? 0 : members.front().m_aiDifficulty;
    if (player == 1) members.clear();
    const TagTeam& team = *TagManager::Current().TeamOf(player);
    // Only the missing positions are filled, so the described members keep their places and an
    // index in the list remains a position in the team. If the fight describes two members of a
    // team of three, just the one at index 2 is added.
    for (int i = static_cast<int>(members.size()); i < team.GetSize(); ++i)
        members.push_back({.m_aiBehaviour = team.GetPlayerDetails(i)->m_aiType, .m_aiDifficulty = difficulty});
    return members;
}

int DifficultyFor(int fixedDifficulty, float luck)
{
    const TagManager& teams = TagManager::Current();
    // The ratings, rarities and colours come from the first character of each team, whichever
    // member the difficulty is for. Members thus differ only by `fixedDifficulty` and `luck`.
    // Without a mode progression, the streaks keep their default values and the target is 0.
    const Ptr<CharacterDetails> theirs = teams.m_opponentTagTeam->GetPlayerDetails(0);
    const Ptr<CharacterDetails> ours = teams.m_playerTagTeam->GetPlayerDetails(0);
    const ModeProgression* mode = ModeProgression::current.get();
    const ModeProgression::Streak streak = mode ? mode->GetStreak() : ModeProgression::Streak();
    return AIDifficultyFormula{
        .mode = GameManager::Mode(),
        .winStreak = streak.wins,
        .lossStreak = streak.losses,
        .winLossCount = streak.lead,
        .opponentRating = theirs->m_CharRatingClassBonus,
        .playerRating = ours->m_CharRatingClassBonus,
        .opponentRarity = theirs->m_characterRarity,
        .playerRarity = ours->m_characterRarity,
        .playerLevel = PlayerData::Level(),
        .difficulty = mode ? static_cast<int>(mode->GetPlace().target) : 0,
        .classAdvantage = CharacterDetails::checkClassBonus(ours->m_characterColors, theirs->m_characterColors),
        .fixedDifficulty = fixedDifficulty,
        .luck = luck}
        .Calculate();
}

}

// --- The opponent's description

void TindraRandomAI::InitializeMoveMapAI()
{
    // Call this before the other methods that need a partner or a balance row. The old partners
    // must go first, because new ones are appended and UpdateAI finds them by team position. The
    // balance manager must be set before UpdateAI, which ends in SetDifficulty and reads a row
    // from it.
    const GAMEPLAY_VARIABLES& variables = GameVariables::Instance().GameplayVariables;
    startTagProb = currTagProb = variables.startTagProb;
    m_partners.clear();
    TagOppNum = 0;
    balanceManager = OpponentBalanceManager::Current();
    for (OpponentData& member : MembersOf(GetPlayer())) {
        // Each member gets its own draws from m_random, in team order: first the fixed difficulty,
        // if the mode has a range, then the luck, if the formula is used. Changing this order
        // would change the results for the same random sequence.
        const int fixed = FixedDifficulty(GameManager::Mode(), m_random);
        if (fixed > 0 || IsByFormula(GameManager::Mode(), member))
            member.m_aiDifficulty = DifficultyFor(fixed, m_random.Range(-1.0f, 1.0f));
        SetBehaviour(member);
    }
    // The synergies must be known before UpdateAI, since SetDifficulty subtracts them while it
    // computes the tuning. They are taken from player 1's character, and only when this AI
    // controls player 2.
    if (GetPlayer() == 2) WeakenBySynergies(*KRN::GetControlsScript(1)->m_CharacterDetailsRef);
    UpdateAI(0);
}

/// Sets how much the synergies of the player's team weaken the computer opponent.
void TindraRandomAI::WeakenBySynergies(const CharacterDetails& player)
{
    m_aiBlockSynergyPercent = player.m_AIBlockReduceSynergy;
    m_aiParrySynergyPercent = player.m_AIParryReduceSynergy;
    m_aiReveralSynergyPercent = player.m_AIReversalReduceSynergy;
    // This one scales the difficulty as a whole: 0.1 turns a difficulty of 60 into 54. The parry
    // and reversal values above are instead subtracted from single chances.
    m_aiDifficultySynergyPercent = player.m_AIDifficultyReduceSynergy;
}

void TindraRandomAI::SetBehaviour(const OpponentData& opponent)
{
    // NONE and MAX aren't behaviours with a curve of their own, so such members fight as normal
    // ones. The replacement is made before FirstDifficulty, which chooses the starting point by
    // behaviour.
    const bool isKnown =
        opponent.m_aiBehaviour != eAiBalanceInfo::NONE && opponent.m_aiBehaviour != eAiBalanceInfo::MAX;
    const eAiBalanceInfo behaviour = isKnown ? opponent.m_aiBehaviour : eAiBalanceInfo::B1_Normal;
    m_partners.push_back({behaviour, opponent.m_aiDifficultyArc, FirstDifficulty(opponent, behaviour)});
}

void TindraRandomAI::UpdateAI(int partner)
{
    // An index outside the team changes nothing, so TagOppNum remains valid for
    // CheckDifficultyArcAfterSpecial, which uses it without a check of its own.
    if (partner < 0 || partner >= static_cast<int>(m_partners.size())) return;
    TagOppNum = partner;
    // The behaviour must be set first, because SetDifficulty picks the balance row by it. The
    // partner comes in with its starting difficulty; its health counts only at the next check
    // after a special.
    currentAIBehavior = m_partners[static_cast<size_t>(partner)].behaviour;
    SetDifficulty(m_partners[static_cast<size_t>(partner)].difficulty);
}

// --- The difficulty

void TindraRandomAI::SetDifficulty(int difficulty)
{
    const EPISODE_AI_CONFIG& config = GameVariables::Instance().StoryModeConfig.AIConfig;
    aiDifficulty = difficulty + config.AIDifficultyAdjustRating;
    // `hard` is the position between the easy settings (0) and the hard ones (1). An adjusted
    // difficulty of 80 with a synergy of 0.25 gives 0.6. The clamp also covers difficulties below
    // 0 or above 100, which the curves and the adjustment can produce.
    const float hard =
        std::clamp(static_cast<float>(aiDifficulty) / 100.0f * (1.0f - m_aiDifficultySynergyPercent), 0.0f, 1.0f);
    const OpponentBalanceInfo row = balanceManager.GetBalanceInfo(currentAIBehavior);
    // The tuning is built anew from the row on each call, so the synergy reductions below don't
    // add up when the difficulty changes repeatedly.
    tuning = AiTuning::FromRow(row, hard);
    m_idleAfterSpecial = tuning.m_idleAfterSpecial;
    // This replaces the row's values and so must come before the synergy reductions, which it
    // would otherwise undo. With limits of 0.2 and 0.8 and `hard` at 0.5, both fields become 0.5;
    // a reversal synergy of 0.1 then lowers only m_spReversalPercentage, to 0.4.
    if (config.AIDifficultySetReversal)
        tuning.m_spReversalPercentage = tuning.m_avoidReversalPercent =
            std::lerp(config.AIDifficultySetReversalMin, config.AIDifficultySetReversalMax, hard);
    tuning.parryAttemptPercent = LoweredNotBelowZero(tuning.parryAttemptPercent, m_aiParrySynergyPercent);
    tuning.m_spReversalPercentage = LoweredNotBelowZero(tuning.m_spReversalPercentage, m_aiReveralSynergyPercent);
    m_DEBUG_disableAllDecisions = row.m_DEBUG_disableAllDecisions;
    m_DEBUG_disableMakeDecisions = row.m_DEBUG_disableMakeDecisions;
    m_DEBUG_disableCounterDecisions = row.m_DEBUG_disableCounterDecisions;
    m_DEBUG_disableReactionDecisions = row.m_DEBUG_disableReactionDecisions;
    MixMatrices(row, hard);
}

void TindraRandomAI::SetTeamDifficulty(int difficulty)
{
    // The stored starting points change too; otherwise the next check after a special would
    // compute from the old ones. The value is taken as it is, without the half range that
    // FirstDifficulty adds or subtracts.
    for (Partner& partner : m_partners) partner.difficulty = difficulty;
    SetDifficulty(difficulty);
}

void TindraRandomAI::MixMatrices(const OpponentBalanceInfo& row, float hard)
{
    const EPISODE_AI_CONFIG& config = GameVariables::Instance().StoryModeConfig.AIConfig;
    const int percentage = static_cast<int>(hard * 100.0f);
    // Both matrices are configured before any rate is set, as the settings below change weights in
    // the finished counter matrix. The percentage is cut to a whole number: 0.547 becomes 54.
    m_weightMatrix.ConfigureDecisionMatrix(row.matrixCounterEasy(), row.matrixCounterHard(), percentage);
    m_WtMat.ConfigureDecisionMatrix(row.matrixDecisionEasy(), row.matrixDecisionHard(), percentage);
    if (config.AIDifficultySetBlock)
        m_weightMatrix.SetT2TBlockRate(std::lerp(config.AIDifficultySetBlockMin, config.AIDifficultySetBlockMax, hard) *
                                       100.0f);
    if (config.AIDifficultySetParry)
        m_weightMatrix.SetChargeParryRate(
            std::lerp(config.AIDifficultySetParryMin, config.AIDifficultySetParryMax, hard) * 100.0f);
    if (m_aiBlockSynergyPercent > 0.0f)
        m_weightMatrix.AdjustT2TBlockRate(
            LoweredNotBelowZero(m_weightMatrix.GetT2TBlockRate(), m_aiBlockSynergyPercent));
    if (m_aiParrySynergyPercent > 0.0f)
        m_weightMatrix.AdjustChargeParryRate(
            LoweredNotBelowZero(m_weightMatrix.GetChargeParryRate(), m_aiParrySynergyPercent));
}

// --- Changes during the fight

void TindraRandomAI::RestAfterSpecial()
{
    // The pause comes first, so its length still belongs to the difficulty at which the special
    // was made; the check below may replace m_idleAfterSpecial.
    if (m_idleAfterSpecial > 0.0f) PauseDecisions(m_idleAfterSpecial);
    CheckDifficultyArcAfterSpecial();
}

void TindraRandomAI::CheckDifficultyArcAfterSpecial()
{
    const ControlsScript* self = KRN::GetControlsScript(GetPlayer());
    if (!self || !self->m_healthManager || m_partners.empty() || DeterminismMode::IsResimulating()) return;
    // The curves start from the partner's stored difficulty, not from the current aiDifficulty.
    // The result therefore depends on present health alone, and repeated checks at the same health
    // don't push it further.
    const Partner& partner = m_partners[static_cast<size_t>(TagOppNum)];
    const float health = self->m_healthManager->FactorHealth() * 100.0f;
    using enum eAIDifficultyArc;
    switch (partner.arc) {
    case Behaviour_LowRange:
    case Behaviour_MidRange:
    case Behaviour_HighRange:
        return SetDifficulty(AlongBehaviour(partner.behaviour, RangeOf(partner.arc), partner.difficulty, health));
    case Linear_AI_Health:
        // Both linear curves follow the health of the computer's own fighter, in opposite
        // directions. Halfway down to the pin health, a starting difficulty of 50 becomes 75 here
        // and 25 in the next case.
        return SetDifficulty(AtHealth(health, partner.difficulty, 100));
    case Linear_Opp_Health:
        return SetDifficulty(AtHealth(health, partner.difficulty, 0));
    case BecomePerfect:
        currentAIBehavior = health > perfectAboveHealth && health <= perfectBelowHealth ? eAiBalanceInfo::B8_Perfect
                                                                                        : partner.behaviour;
        // The number is unchanged, but the call is needed to load the row of the behaviour just
        // chosen.
        return SetDifficulty(partner.difficulty);
    default:
        return;
    }
}

// --- Preferences of abilities

bool* TindraRandomAI::ReversalFlagOf(eAbilityCategoryType category)
{
    // Setting and cancelling share this mapping through a pointer to the flag, so the two can't
    // disagree about which category owns which flag.
    switch (category) {
    case eAbilityCategoryType::NO_REVERSE_CHARGE:
        return &chargeVulnerableActive;
    case eAbilityCategoryType::NO_REVERSE_SPECIAL:
        return &specialVulnerableActive;
    case eAbilityCategoryType::NO_REVERSE_SIGNATURE:
        return &signatureVulnerableActive;
    default:
        return nullptr;
    }
}

void TindraRandomAI::SetAbilityMovePref(int player, eAbilityCategoryType category)
{
    if (player != GetPlayer()) {
        // An ability of the other side matters only if it reverses everything. The `|=` keeps the
        // flag set when an ability of another category follows.
        reverseAllActive |= category == eAbilityCategoryType::AUTO_REVERSE_ALL;
        return;
    }
    // The latest ability that helps a move wins. A category can do both things here:
    // NO_REVERSE_CHARGE prefers charges and also sets its flag.
    if (const eMoveType move = MoveHelpedBy(category); move != eMoveType::MAX) abilityMove = move;
    if (bool* isSafe = ReversalFlagOf(category)) *isSafe = true;
}

void TindraRandomAI::CancelAbilityMovePref(int player, eAbilityCategoryType category)
{
    if (player == GetPlayer()) {
        // The flags keep no count, so one cancel clears a flag however often it was set.
        if (bool* isSafe = ReversalFlagOf(category)) *isSafe = false;
    } else if (category == eAbilityCategoryType::AUTO_REVERSE_ALL) {
        reverseAllActive = false;
    }
}
