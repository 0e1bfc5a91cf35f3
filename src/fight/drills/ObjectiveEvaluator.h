// Watches the fight while one objective of a drill is due, counts what it asks for, and tells ScenarioController when
// it is done or lost. Until then the player can only do what it is about.
#pragma once

#include "engine/base/Connections.h"
#include "engine/scene/Component.h"
#include "fight/flow/QTEInfo.h"
#include "fight/flow/TaughtFight.h"
#include "player/drills/ScenarioDef.h"

#include <set>

class Card;
class Hit;
class MoveInfo;
class MoveMapBase;

// At rest: all of it.
class ObjectiveEvaluator : public Component
{
public:
    [[clang::no_destroy]] static inline constinit Event<int> OnCountChanged;
    [[clang::no_destroy]] static inline constinit Event<int> OnStreakChanged;

    /// Null before the first drill.
    static ObjectiveEvaluator* Instance();

    void StartEvaluatingObjective(const ObjectiveDef& objective, const ScenarioDef& scenario);
    /// A drill without objectives, by its own rules.
    void StartEvaluating(const ScenarioDef& scenario);
    /// All that the objective has held back comes back.
    void StopEvaluating();
    void ResetScenarioScopedState() { _tauntLandedThisScenario = false; }
    void ResetForNewFight();
    void Pass(bool immediate);
    void CompleteObjective() { Pass(false); }
    bool IsActiveType(ObjectiveType type) const;
    int CurrentCount() const { return _currentCount; }
    int CurrentStreak() const { return _currentStreak; }
    /// The fight waits for the first right answer to a hold.
    bool IsQTEInputFreezeActive() const { return _qteFreezeActive; }

    // --- Which specials a drill is about

    using CardFilter = bool (*)(const MoveMapBase& moves, const Card& card);
    static CardFilter GetScenarioSPRestriction(const std::string& drill); // null for most
    static bool IsSmashCard(const Card& card);

    void OnCreated() override;
    void OnFrame() override;
    void Describe(Fields& f) override;

private:
    void IncrementAndCheck();

    // What the objective holds back
    void SetPlayerInputBlocked(bool isBlocked);
    void SetOpponentAIDisabled(bool isDisabled);
    void SetSpecialTierGate(SpecialTierGate gate);
    static void ApplyOpponentSpecialTierGate(SpecialTierGate gate);
    void ApplyScenarioSPRestrictionIfNeeded();
    static void ApplyObjectiveEnergyPolicy(const ObjectiveDef* objective);
    void EngageQTEInputFreeze(QTEInfo::EventType type);
    void ReleaseQTEInputFreeze();
    float EnergyTarget() const;

    const ScenarioDef* _activeScenario = nullptr;
    const ObjectiveDef* _activeObjective = nullptr;
    bool _isEvaluating = false;
    int _currentCount = 0, _currentStreak = 0;
    bool _objectivePassed = false;
    bool _energyWasFull = false;
    bool _healthThresholdReached = false;
    bool _tauntLandedThisScenario = false;
    int _damageDealtToOpponent = 0;
    int _lastP1ComboHits = 0;
    std::set<std::string> _uniqueMovesExecuted;
    Ptr<MoveInfo> _lastP1MoveInfo;
    bool _lastP1MoveCredited = false;
    bool _autoAdvancePending = false;
    bool _restageReversalPending = false, _restageSawBusy = false;

    TaughtFight m_held;
    bool _playerInputBlocked = false;
    bool _opponentAIDisabled = false;
    SpecialTierGate _appliedSpecialTierGate = SpecialTierGate::Any;
    bool _qteFreezeActive = false;
    QTEInfo::EventType _qteFreezeType{};
    Connections m_fightEvents;
};
