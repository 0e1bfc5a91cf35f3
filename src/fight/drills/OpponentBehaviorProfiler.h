// Makes the computer do what a drill needs: stand there, tap at a steady pace, answer for some seconds, or play
// specials.
#pragma once

#include "engine/base/Event.h"
#include "engine/scene/Component.h"
#include "fight/kinds/eButton.h"
#include "player/drills/ScenarioDef.h"

#include <optional>

class Card;
class EnergySystem;
class MoveMapBase;
class TindraRandomAI;

// At rest: all of it.
class OpponentBehaviorProfiler : public Component
{
public:
    NAMED_MEMBER_ENUM(HoldPreference, None, Pin, Submission)
    static constexpr float DEFAULT_SCRIPTED_CADENCE = 1.2f; // seconds
    static constexpr float REACTIVE_WINDOW_SECONDS = 5.0f;
    static constexpr float SPECIAL_ATTACK_CADENCE = 1.0f;

    /// Null before the first drill.
    static OpponentBehaviorProfiler* Instance();
    static inline std::optional<eButton> ForcedSpecialSlot; // he plays no other special
    using CardFilter = bool (*)(const MoveMapBase& moves, const Card& card);
    static inline CardFilter SpecialSelectionFilter = nullptr; // nor any that it refuses

    /// That of TrainingFightSetup::SelectedOpponentProfile.
    void ApplyProfile(const ScenarioDef& scenario, Difficulty difficulty);
    void RestoreProfile();
    void ClearProfile();
    void SetOpponentAIDisabled(bool isDisabled);
    // The drill is over.
    void HaltOpponent();
    void ReassertHalt();
    void ReleaseHalt();

    /// In percent.
    static int GetDifficultyValue(Difficulty difficulty);
    /// MAX while he can't pay for any.
    static eButton SelectSpecialButton(const MoveMapBase& moves, const EnergySystem& energy, HoldPreference preference);
    /// The special ends in a pin.
    static bool IsHoldTriggerCard(const MoveMapBase& moves, const Card& card);
    /// Of the first special that ends in a hold or a pin; 0 without one.
    static float GetOpeningHoldSpecialCost(const MoveMapBase& moves, bool wantSubmission);

    void OnCreated() override;
    void OnDestroyed() override;
    void Describe(Fields& f) override;

private:
    static TindraRandomAI* GetAI();
    void ReapplyAIState();
    void TeardownRuntimeBehaviors();
    Routine AttackByScript();
    Routine ReactForAWhile();
    Routine PlaySpecials();

    const ScenarioDef* _activeScenario = nullptr;
    Difficulty _activeDifficulty = Difficulty::Beginner;
    OpponentBehaviorProfile _activeProfile = OpponentBehaviorProfile::TrainingDummy;
    bool _profileActive = false;
    int _aiDifficultyValue = 0;
    float _reversalSynergy = 0.0f;
    bool _offensiveDecisions = false, _counterReactionDecisions = false;
    bool _disableSpecials = false;
    RoutineHandle _scriptedRoutine, _reactiveWindowRoutine, _specialRoutine;
    Connection m_moves;
    bool _forceDisabled = false;
    bool _halted = false;
    Ref<TindraRandomAI> _haltedAI;
};
