/*
 * Plays a fighter by asking a network at intervals which actions it wants, and turning those
 * wishes into one button at a time for the rules to press. The wishes stand between two decisions,
 * so a button can follow in any frame in which input is possible. Beside the network, two timers
 * parry endless blows and end long blocks. Events of the fight add to a reward, which is handed on
 * with each decision if a learning function is set.
 */
#include "fight/ai/agents/QVAgent.h"

#include "engine/base/Contains.h"
#include "engine/data/Text.h"
#include "engine/scene/SceneObject.h"
#include "fight/ai/TindraRandomAI.h"
#include "fight/cards/Card.h"
#include "fight/controller/ControlsScript.h"
#include "fight/engine/KRN.h"

#include <cmath>

namespace {

using enum eAiCustEnum;

constexpr float edge = 3.0f;
constexpr float shortestLongBlock = 3.5f;
constexpr float longestLongBlock = 6.0f;
constexpr int hitGoal = 30; // number of hits by one fighter after which a run of the agent's training ends

const Card* SpecialOf(const ControlsScript* fighter)
{
    const Ptr<Card> card = fighter ? fighter->GetCurrentCard() : nullptr;
    return card && card->isSpecial() ? card.Get() : nullptr;
}

bool IsCharge(const Card* special) { return special && special->m_specialTier == eCardTier::SP_CHARGE; }

}

// Situations come directly from the rules, while parries, dodges and interrupted charges come
// through the senses, which read them from the fight's notices.
QVAgent::QVAgent(TindraRandomAI& rules, uint64_t seed)
    : m_rules(rules), m_senses(rules),
      m_situations(rules.OnChangeState.Connect([this](eAiCustEnum situation) { ChangeStateReward(situation); })),
      m_actions(
          m_senses.OnAction.Connect([this](int player, eGameplayAction action) { ActionReward(player, action); })),
      m_random(seed)
{}

ControlsScript* QVAgent::OwnFighter() const { return KRN::GetControlsScript(m_rules.GetPlayer()); }
// The players are numbered 1 and 2, so 3 minus one of them gives the other.
ControlsScript* QVAgent::Other() const { return KRN::GetControlsScript(3 - m_rules.GetPlayer()); }

bool QVAgent::IsBusy() const { return KRN::IsInCinematicMode() || KRN::IsInSpecial(); }

void QVAgent::Update(float seconds)
{
    const ControlsScript* own = OwnFighter();
    // The two timers below use the fighter without testing it, so they depend on this return.
    if (!own || !KRN::gameRunning) return;
    // Added once per frame and not by the seconds passed, as long as the fighter stands more than
    // this far towards its own corner.
    if (AgentSenses::PlaceOf(*own) > edge) m_reward += rewardSO->positionReward;
    if (hitCount >= hitGoal || gothitcount >= hitGoal) EndEpisode();
    StopSpamWithParry(seconds);
    StopLongBlocking(seconds);
    if ((m_untilDecision -= seconds) <= 0.0f) Decide();
    m_inputBufferPause -= seconds;
    PressInput();
}

void QVAgent::Decide()
{
    // Set anew and not added to, so a long frame isn't followed by several decisions that catch
    // up.
    m_untilDecision = secondsPerDecision;
    if (!model) return;
    const std::vector<float> seen = m_senses.ReadInputs(!m_rules.chargeInputDisable);
    const std::vector<float> answers = model->Answer(seen);
    for (size_t i = 0; i < m_wishes.size(); ++i) {
        // Turns an output into a chance: 0 gives 0.5, and 2 gives about 0.88. While learning, the
        // wish is drawn with this chance, so that other actions get tried as well. Otherwise an
        // output above 0 means yes, which is the same as a chance above one half.
        const float chance = 1.0f / (1.0f + std::exp(-answers[i]));
        m_wishes[i] = learn ? m_random.Value() < chance : answers[i] > 0.0f;
    }
    if (m_wishes[Block]) m_reward += rewardSO->negativeBlockReward;
    // Reward and end mark are reset as they are handed over, so that each counts for one decision
    // only.
    if (learn) learn(seen, m_wishes, std::exchange(m_reward, 0.0f), std::exchange(m_isEnd, false));
}

void QVAgent::EndEpisode()
{
    // If both fighters have reached the goal, the run counts as won.
    m_reward += hitCount >= hitGoal ? rewardSO->endEpPositiveReward : rewardSO->endEpNegativeReward;
    // Without the reset, the run would end again in the next frame.
    hitCount = gothitcount = 0;
    m_isEnd = true;
}

std::string QVAgent::ToString() const
{
    // The order has to match the indices of the wishes.
    constexpr const char* names[] = {"back", "forward", "block", "strike", "charge"};
    std::string text = "agent wants:";
    for (size_t i = 0; i < m_wishes.size(); ++i)
        if (m_wishes[i]) text += std::string(" ") + names[i];
    return text + "\nworth since the last decision: " + Text::Format("{0:0.00}", m_reward) + "\n";
}

// --- From the agent's wishes to a button

eButton QVAgent::Button()
{
    // Several wishes can be true at once, but only one button can be pressed, so the order of
    // these lines is their priority. If the agent wants to block and to charge, it blocks.
    if (m_wishes[Block]) return eButton::BLOCK;
    if (m_wishes[Right]) return eButton::DASH_FORWARD_FAR;
    if (m_wishes[Left]) return eButton::DASH_BACK;
    if (m_wishes[TapSwipe]) return m_random.Value() < 0.5f ? eButton::TAP : eButton::RIGHT_SWIPE;
    return m_wishes[Charge] ? eButton::CHARGE : eButton::MAX;
}

void QVAgent::PressInput()
{
    if (m_rules.chargeInputDisable || KRN::IsInCinematicMode() || m_inputBufferPause > 0.0f) return;
    const eButton button = Button();
    // Wanting nothing starts no pause, so the next wish can be pressed at once.
    if (button == eButton::MAX) return;
    m_rules.mlInputButton = button;
    m_inputBufferPause = rewardSO->inputBufferDuration + addedPause;
}

// --- Rules that a network needn't learn

/// Parries once the fighter has been struck without a pause for some time, since that could go on for ever. Called each
/// frame.
void QVAgent::StopSpamWithParry(float seconds)
{
    ControlsScript& own = *OwnFighter();
    // A limit of 0 means that none has been drawn yet.
    if (spamLimit == 0.0f) spamLimit = m_random.Range(antiSpamMinimum, antiSpamMaximum);
    // If the minimum and maximum are both 0, the limit stays 0 and this parry is turned off.
    // Otherwise the time may run past the limit, since the parry waits until the fighter is in the
    // middle of a blocked blow.
    if (spamLimit != 0.0f && spamTime > spamLimit &&
        AgentSenses::MoveOf(own) == AgentSenses::CurrentMove::BlockingHighHit) {
        m_rules.ParryNow();
        spamTime = spamLimit = 0.0f;
    }
    constexpr eAiCustEnum struck[] = {BlockSuccess, BlockSuccessEnder, GotHit, GotHitEnder, BlockSuccessSpecial};
    const bool isStruck = !IsBusy() && Contains(struck, lastOrCurrentState);
    // The time starts over as soon as the last situation is another one, or a special or cinematic
    // runs.
    spamTime = isStruck ? spamTime + seconds : 0.0f;
}

void QVAgent::StopLongBlocking(float seconds)
{
    // Drawn again after each block that was ended here, between 3.5 and 6 seconds, so that the
    // length varies. A block that ends earlier resets the time but keeps the limit.
    if (longBlockLimit == 0.0f) longBlockLimit = m_random.Range(shortestLongBlock, longestLongBlock);
    const bool isBlocking = AgentSenses::MoveOf(*OwnFighter()) == AgentSenses::CurrentMove::BlockingHighPose;
    if (longBlockTime > longBlockLimit && isBlocking) {
        m_rules.StopLongBlock();
        longBlockTime = longBlockLimit = 0.0f;
    }
    longBlockTime = isBlocking && !IsBusy() ? longBlockTime + seconds : 0.0f;
}

// --- Rewards

void QVAgent::ChangeStateReward(eAiCustEnum situation)
{
    // Situations during a cinematic are not recorded either, so the timer for blows goes on from
    // the one before.
    if (KRN::IsInCinematicMode()) return;
    const RewardSO& rewards = *rewardSO;
    lastOrCurrentState = situation;
    switch (situation) {
    case FarRange:
        m_reward += rewards.farRange;
        break;
    case BlockSuccess:
        m_reward += rewards.blockSuccess;
        break;
    case BlockSuccessEnder:
        m_reward += rewards.blockSuccessEnder;
        // This acts on the fight and not just on the reward, so it matters without learning too.
        m_rules.ForcePunish();
        break;
    case HitSuccess:
        ++hitCount;
        // A hit with the fighter's own charge earns the charge's reward on top of the usual one.
        m_reward += rewards.hitSuccess + (IsCharge(SpecialOf(OwnFighter())) ? rewards.hitSuccessCharged : 0.0f);
        break;
    case HitBlocked:
        m_reward += rewards.hitBlocked;
        break;
    case GotHit:
        ++gothitcount;
        m_reward += rewards.gotHit;
        // The other fighter's special adds a second amount, which depends on whether it is a
        // charge.
        if (const Card* special = SpecialOf(Other()))
            m_reward += IsCharge(special) ? rewards.gotHitCharged : rewards.gotHitSpecial;
        break;
    case GotHitEnder:
        m_reward += rewards.gotHitEnder;
        break;
    default:
        break;
    }
}

void QVAgent::ActionReward(int player, eGameplayAction action)
{
    if (KRN::IsInCinematicMode()) return;
    const RewardSO& rewards = *rewardSO;
    const bool isOwn = player == m_rules.GetPlayer();
    // The p2 rewards are the agent's own, even if it plays the first fighter.
    if (action == eGameplayAction::DODGE) m_reward += isOwn ? rewards.p2Dodge : rewards.p1Dodge;
    if (action == eGameplayAction::CHARGE_INTERRUPT)
        m_reward += isOwn ? rewards.p2ChargeInterrupt : rewards.p1ChargeInterrupt;
    // What follows is for parries alone; an own parry also makes the rules punish.
    if (action != eGameplayAction::PARRY) return;
    m_reward += isOwn ? rewards.p2Parry : rewards.p1Parry;
    if (isOwn) m_rules.ForcePunish();
}
