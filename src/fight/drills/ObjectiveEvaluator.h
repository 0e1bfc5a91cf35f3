// Watches the fight while one objective of a drill is due, counts the actions that it asks for, and tells
// ScenarioController when it is done or lost. Until then the player can only do what the objective is about. The
// class's sources are sorted by subject, as its operations are below.
#pragma once

#include "engine/base/Connections.h"
#include "fight/drills/DrillPart.h"
#include "fight/flow/QuickTimeEvents.h"
#include "fight/flow/TaughtFight.h"
#include "player/drills/ScenarioDef.h"

#include <optional>
#include <set>

class KRNCharacterInfo;
class MoveInfo;
enum class eCardTier : int;

class ObjectiveEvaluator : public DrillPart<ObjectiveEvaluator>
{
public:
    [[clang::no_destroy]] static inline constinit Event<int> OnCountChanged;

    // --- Counted actions (ObjectiveEvaluator.cpp)

    void StartEvaluatingObjective(const ObjectiveDef& objective, const ScenarioDef& scenario);
    /// Begins a drill without objectives, which has its own rules.
    void StartEvaluating(const ScenarioDef& scenario);
    /// Ends all restrictions of the objective.
    void StopEvaluating();
    void ResetScenarioScopedState();
    void Pass(bool immediate);
    bool IsActiveType(ObjectiveType type) const;
    int CurrentCount() const { return _currentCount; }

    // --- Restrictions (ObjectiveRestrictions.cpp)

    /// Whether the fight waits for the first correct input in a hold.
    bool IsQTEInputFreezeActive() const { return _frozenHold.has_value(); }

    void OnFrame() override;
    void Describe(Fields& f) override;

private:
    void Begin(const ObjectiveDef* objective, const ScenarioDef& scenario);
    void ListenToFight();
    void OnMoveStart(const MoveInfo& move, const KRNCharacterInfo* who);
    void OnP1Hit();
    void OnP2Hit();
    void OnSpecialReversed();
    void OnSpecialDone(eCardTier tier);
    void OnDamage(float damage);
    void OnGameQTEResult(QTEInfo::EventType type, QuickTimeEvents::EventResult result, bool isLast);
    void SetCount(int count);
    void IncrementAndCheck();
    void CountIf(ObjectiveType type);
    static void Fail(FailReason reason);

    // Rules of drills without objectives (DrillRules.cpp)
    void JudgeMove(const MoveInfo& move);
    void JudgeHit();
    void JudgeReversal();
    void CheckCombo();
    void CheckRules();

    // Functions that restrict what the player can do
    void RestrictPlayer();
    void SetPlayerInputBlocked(bool isBlocked);
    void ForbidSpecials();
    void StageSpecial();
    static void MoveAwayFromRopes();
    void FillEnergy() const;
    void OnQTEMeterLive(QTEInfo::EventType type);
    void ReleaseQTEInputFreeze();
    float EnergyTarget() const;

    const ScenarioDef* _activeScenario = nullptr;
    const ObjectiveDef* _activeObjective = nullptr; // the objective that is due; null if the drill has rules instead
    bool _isEvaluating = false;
    bool _objectivePassed = false;
    int _currentCount = 0, _currentStreak = 0;
    bool _tauntLandedThisScenario = false;
    float _damageDealtToOpponent = 0.0f;
    std::set<std::string> _uniqueMovesExecuted;
    bool _lastP1MoveCredited = false; // whether the player's running move has been counted for the objective

    std::optional<TaughtFight> m_held;
    std::optional<QTEInfo::EventType> _frozenHold;
    Connections m_fightEvents;
};
