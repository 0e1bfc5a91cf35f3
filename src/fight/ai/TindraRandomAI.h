// The computer opponent, or the player's own fighter while the computer plays it. It gets the events of both fighters
// and chooses by rules and weighted tables which buttons its side presses. It runs once a frame, outside the fight's
// steps, with its own random numbers: its choices reach the fight through Decisions, as a person's do. The class's
// sources are sorted by subject, as its operations are below.
#pragma once

#include "determinism/services/Pcg32RandomSource.h"
#include "engine/base/Event.h"
#include "fight/ai/AiTuning.h"
#include "fight/ai/Habits.h"
#include "fight/ai/MoveWeightMatrix.h"
#include "fight/ai/OpponentBalanceManager.h"
#include "fight/ai/ReactionWeightMatrix.h"
#include "fight/hands/AbstractInputController.h"
#include "fight/hands/Hands.h"
#include "fight/hands/IComputerOpponent.h"
#include "fight/kinds/eAIDifficultyArc.h"
#include "fight/kinds/eButton.h"

#include <limits>

class CallBackManager;
class Card;
class CharacterDetails;
class ControlsScript;
class Hit;
class MoveInfo;
class MoveMapBase;
struct OpponentData;
enum class eAbilityCategoryType : int;

class TindraRandomAI : public AbstractInputController, public IComputerOpponent
{
public:
    /// Returns the computer opponent that plays this side; null if the side has no controller, or one of another kind.
    static TindraRandomAI* Of(int player);

    // --- Set-up, frames and presses (TindraRandomAI.cpp)

    void Initialize(const std::vector<Ptr<InputReferences>>& references) override;
    void DoUpdate() override;
    void DoFixedUpdate() override;
    /// Restarts the computer's random numbers.
    void Seed(uint64_t seed) { m_random.Reset(seed); }
    void ExecuteDecision(eButton button);
    void ResetInputs() override;
    /// Forgets all plans of the computer.
    void ResetAll();
    void Hold(bool isHeld) override;
    void PauseDecisions(float seconds) override;
    void OnlyDefendFor(float seconds) override;
    void DisableAIDecisions(bool isOff);
    void SetDecisionChannels(bool attacks, bool countersAndReactions);
    void CancelAllInvokes() { ForgetDecisions(); }

    // --- The computer's own initiative (Situations.cpp, Specials.cpp)

    void TakeDecisionForRegularAttack();
    void AttemptDecisionForCustomType(eAiCustEnum situation, float delay);
    /// Carries out the decision after this many seconds.
    void AttemptDecision(eButton decision, float delay);
    bool canDoSpecial() const { return CanPay(eButton::MOVE_3); }
    bool canDoSignature() const { return CanPay(eButton::MOVE_2); }
    bool canPlayerReverseSignature() const;
    bool canPlayerReverseSpecial() const;
    bool canPlayerReverseCharge() const;
    void SetCharge(bool doNotCombo);

    // --- Blocks (Blocks.cpp)

    void SetBlock();
    void ResetBlock();
    void EnableContinuousBlock(bool isOn);

    // --- Reactions to events (Reactions.cpp, Counters.cpp, ReversalDecisions.cpp)

    void TakeDecisionForBlockSuccess(bool isComboEnder, bool isSpecial, bool countSpam);
    void TakeDecisionForHitSuccess(bool isComboEnder);
    void TakeDecisionForHitBlocked(bool isComboEnder);
    void TakeDecisionForGotHit(bool isComboEnder);
    void TakeDecisionForCounterMove(Ptr<MoveInfo> move);
    void TakeDecisionForOpponentTauntAbility() override;
    void OnOpponentIdle();
    void DelayReverseTillEnd();
    void TakeDecisionForOpponentStun() override;

    // --- For a learned agent that leads instead of the rules (AgentLink.cpp)

    void MLUpdateMethods(float seconds);
    /// For a learned agent: strikes after a successful block or parry.
    void ForcePunish();
    void StopLongBlock();
    void ParryNow();

    // --- Changing places with a partner (TagDecisions.cpp)

    void ForceAITagOut(); // At rest: only tests call this yet

    // --- Difficulty (Difficulty.cpp)

    /// Sets the behaviour and the difficulty of each member of the computer's team for the current fight.
    void InitializeMoveMapAI() override;
    void SetBehaviour(const OpponentData& opponent);
    /// Sets the difficulty in percent, until the team's next fighter enters the ring.
    void SetDifficulty(int difficulty);
    /// Sets the difficulty in percent, for all members of the team.
    void SetTeamDifficulty(int difficulty);
    /// Takes over the behaviour and the difficulty of the team's member with the number `partner`.
    void UpdateAI(int partner);
    void CheckDifficultyArcAfterSpecial() override;
    void RestAfterSpecial() override;
    float SecondsBeforeStart() const override { return tuning.m_idleAfterStart; }
    void SetAbilityMovePref(int player, eAbilityCategoryType category) override;
    void CancelAbilityMovePref(int player, eAbilityCategoryType category) override;

    // --- Written by the fight: rewound with it

    float m_idleAfterSpecial = 0.0f; // seconds for which the computer waits after a special
    // How much the synergies of the other team reduce the computer's blocks, parries, reversals and difficulty, from 0
    // to 1.
    float m_aiBlockSynergyPercent = 0.0f;
    float m_aiParrySynergyPercent = 0.0f;
    float m_aiReveralSynergyPercent = 0.0f;
    float m_aiDifficultySynergyPercent = 0.0f;

    // --- The computer's plans and memory, which aren't a part of the fight

    /// The situation that has just come up, and the button that the rules would press: for agents that learn from them.
    Event<eAiCustEnum> OnChangeState;
    Event<eButton> OnSendButton;
    /// Set while a learned agent leads: the rules press nothing themselves, and only propose specials.
    bool DecisionsTakenOverByML = false;
    eButton mlInputButton = eButton::MAX; // the button that the agent wants to press
    bool chargeInputDisable = false;      // the computer ignores the agent's charges for a moment
    bool m_DEBUG_disableAllDecisions = false;
    bool m_DEBUG_disableMakeDecisions = false;
    bool m_DEBUG_disableCounterDecisions = false;
    bool m_DEBUG_disableReactionDecisions = false;
    bool m_DEBUG_disableSpecialMoves = false;
    AiTuning tuning;
    int aiDifficulty = 0; // the computer's difficulty in percent
    eAiBalanceInfo currentAIBehavior = eAiBalanceInfo::B1_Normal;
    MoveWeightMatrix m_weightMatrix; // the weights by which the computer chooses a counter to a move
    ReactionWeightMatrix m_WtMat; // the weights by which the computer chooses what to do after something has happened

    void Describe(Fields& f) override;

protected:
    InputEvents ReadInput(Ptr<InputReferences>) override { return {}; }

private:
    /// An action that runs once its time has come.
    struct Plan
    {
        using Deed = void (TindraRandomAI::*)(int argument);
        double at = 0.0; // when the action runs, by the game's time
        Deed deed = nullptr;
        int argument = 0;
    };
    /// A member of the computer's team.
    struct Partner
    {
        eAiBalanceInfo behaviour = eAiBalanceInfo::B1_Normal;
        eAIDifficultyArc arc = eAIDifficultyArc::Classic;
        int difficulty = 0;
    };

    // What the computer sees of the fight, such as its own fighter. Both fighters exist as long as the computer runs.
    ControlsScript& Self() const;
    ControlsScript& Opponent() const;
    MoveMapBase& Moves() const;
    static float EnergyOf(const ControlsScript& fighter);
    static bool IsStunned(const ControlsScript& fighter);
    static bool IsOnSpecial(const ControlsScript& fighter);
    /// Whether the fighter steps or dashes, or is about to. The fight drops charges and specials that are pressed
    /// meanwhile.
    static bool IsStepping(const ControlsScript& fighter);
    bool IsAwake() const;
    /// Whether the computer may make its fighter act now.
    bool IsFree() const;
    int Distance() const;
    eButton ButtonFor(eMoveType move) const;
    bool IsCloseToEdge(int distance) const;
    float Chance() { return m_random.Value(); }

    void PlanLater(float seconds, Plan::Deed deed, int argument = 0);
    void CancelPlans(Plan::Deed deed);
    void ForgetDecisions();
    void RunPlans();
    void CountTimers();
    /// Whether the button's strike would miss because the opponent is too far away.
    bool IsOutOfReach(eButton button) const;
    eButton StepIn();
    void PressLater(eButton button);
    void PressBuffered();
    void DecideTo(Hands::Act act, int argument = 0) const;
    Hands& OwnHands() const { return Hands::Of(GetPlayer()); }
    /// Connects to the events of both fighters, as soon as they exist.
    bool HandleRegisterations();

    // Functions for situations, to which the computer reacts
    void Report(eAiCustEnum situation);
    bool IsOpenFor(eAiCustEnum situation) const;
    eMoveType ChooseMove(eAiCustEnum situation);
    eMoveType PreferSpecial(eAiCustEnum situation, eMoveType move);
    eMoveType PreferForAbilities(eAiCustEnum situation, eMoveType move);
    eMoveType Prefer(eMoveType preferred, eMoveType move) const;
    eMoveType SuitOpponent(eAiCustEnum situation, eMoveType move);
    eButton SuitPlace(eAiCustEnum situation, eButton decision);
    bool WaitOutStun(eAiCustEnum situation, float& delay) const;
    void SetTimers(eAiCustEnum situation, float delay);
    void SetDecisionTime(float delay);
    void DelayDecision(int button);

    // Functions for specials
    bool CanPay(eButton special) const;
    bool CanOpponentReverse(eButton special) const;
    static int Rank(const ControlsScript& fighter, bool isReversal);
    /// Whether the computer wants to play a special now. Asked before it considers other actions.
    bool BeginsWithSpecial();
    /// The special with which the fighter must win the match; MAX: any special will do.
    eButton SpecialToWinWith() const;
    eButton ChooseSpecial();
    eButton ChooseSafeSpecial() const;
    eButton ChooseRiskySpecial(int rank);
    void ApproachOrPlaySpecial(float leadInChance);
    void BeginWithLightAttack(Plan::Deed next);
    void PlaySpecial(int = 0);
    bool IsRepetition(eButton special) const;
    bool IsOverwhelming(eButton special) const;
    void SetChargeStart(int followsBlow = 0);
    bool HoldsCharges() const;
    void HoldCharge();
    void EndCharge(int = 0) { DecideTo(Hands::Act::HoldCharge, false); }
    void ClearSPAttemptInput(int = 0) { m_spAttempt = false; }
    void ClearTauntAttemptInput(int = 0) { m_tauntAttempt = false; }

    // Functions for blocks
    void EndBlock(int = 0) { ResetBlock(); }

    // Functions for reactions and counters
    void OnSelfIdle();
    void OnSelfSetMove(Ptr<MoveInfo> move);
    void OnSelfHit(Ptr<Hit> hit);
    void OnSelfBlockHit(Ptr<Hit> hit);
    void OnOpponentSetMove(Ptr<MoveInfo> move);
    void OnOpponentHit(Ptr<Hit> hit);
    void OnOpponentBlockHit(Ptr<Hit> hit);
    void OnOppReversalWindowOpen(float seconds);
    bool CanReact() const;
    /// Whether the opponent begins with a tap or a swipe that follows no other blow.
    bool OpponentOpensSeries() const;
    bool CanCounter() const;
    bool IsWorthCounter(const Card& card, const MoveInfo& move) const;
    bool WillReach(const MoveInfo& move) const;
    void CheckForPerfectTaunt();
    void TauntCounter(int = 0) { MakeCounterDecision(eMoveType::TAP); }
    eMoveType ChooseCounter(const Card& card, const MoveInfo& move);
    eMoveType SuitPlace(eMoveType counter) const;
    float TimeBlock(const Card& card, const MoveInfo& move, float delay);
    void BreakOut();
    void DelayCounterDecision(int move);
    void MakeCounterDecision(eMoveType move);
    bool WantsReversal();
    void SetReversal(int isTried);
    void CancelAllPlans(int = 0) { ResetAll(); }

    // Functions for learned agents, which may lead the fighter
    void LockAgent();
    void ProcessMLInputs();
    void Propose(eButton decision);
    bool CanMLBlock();
    bool ParriesForAgent();
    void PressBlows(eButton first, eButton second);
    void ResetStopMLBlock(int = 0) { m_StopMLBlock = false; }

    // Functions for tags: the change of partners
    void ValidateTagPossibility();
    bool ShouldTag();
    bool CanTagNow() const;
    void ConsiderTag();
    void TagOut();
    /// Takes the behaviour and difficulty of the member who is in the ring now.
    void AdaptToTaggedMember();
    void PressTag(int = 0);
    void PressTagAgain(int = 0);

    // Functions for the computer's difficulty. MixMatrices mixes the probabilities of decisions from an easy and a hard
    // table; `hard` is the share of the hard one, from 0 to 1.
    void MixMatrices(const OpponentBalanceInfo& row, float hard);
    void WeakenBySynergies(const CharacterDetails& player);
    bool* ReversalFlagOf(eAbilityCategoryType category);

    Pcg32RandomSource m_random{0};
    std::vector<Connection> m_hears;
    Ref<CallBackManager> m_heardSide;
    std::vector<Plan> m_plans;
    eButton m_BufferedDecision = eButton::MAX; // the button that waits until the light attack has ended

    bool m_isActive = true;        // whether the computer may begin attacks
    bool m_isHeld = false;         // a lesson keeps the computer from acting
    bool m_hasOverwhelmed = false; // the last special was one that a beginner couldn't reverse
    bool m_spAttempt = false;      // a special or a charge was begun just now
    bool m_tauntAttempt = false;   // a taunt was begun just now
    float m_decisionTime = 0.0f;   // seconds until the next attack that isn't a reaction
    // The following members are times of the game's clock, which advances with the frames. `never` is their value as
    // long as the event hasn't happened.
    static constexpr double never = -std::numeric_limits<double>::infinity();
    double m_pausedUntil = never; // time until which the computer decides nothing
    double timeLastDecision = never;
    double timeLastReactionDecision = never;
    double m_OpponentChargeStart = never;
    bool m_isInDecision = false;
    bool m_isInReactionDecision = false;
    bool m_isInSpecialCounterDecision = false;

    bool m_isInBlock = false;
    bool m_continuousBlockCheat = false;
    bool parryAttempted = false;
    int blockHits = 0; // blocked hits that the computer has noticed
    bool stopSpam = false;
    bool spamExploitCheck = false; // the computer's fighter was hit by the first blow of a series
    Habits m_habits;               // the opponent's last charges and specials
    bool m_isForeseen = false;     // whether the computer has expected the opponent's last charge or special

    eMoveType abilityMove = eMoveType::MAX; // the move that an ability makes stronger now
    // Whether an ability now keeps the opponent from reversing the moves of the computer's fighter: one flag each for
    // signatures, specials and charges.
    bool signatureVulnerableActive = false;
    bool specialVulnerableActive = false;
    bool chargeVulnerableActive = false;
    bool reverseAllActive = false; // the opponent can reverse all moves, whatever they cost

    eButton doSpecial = eButton::MAX; // the special or taunt that the rules propose to the agent
    eAiCustEnum lastSituation{};
    float chargeResetTime = 0.0f;
    bool m_StopMLBlock = false;
    float parryPity = 1.0f;

    OpponentBalanceManager balanceManager;
    std::vector<Partner> m_partners;
    int TagOppNum = 0; // number of the team's member who is in the ring

    bool m_shouldTag = false;
    int m_TagInIndex = -1;
    float startTagProb = 0.0f;
    float currTagProb = 0.0f;
};
