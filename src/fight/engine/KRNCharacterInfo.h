// A fighter as the fight's engine knows it: body, moves, and remaining health. Each fighter of a match has its own
// copy.
#pragma once

#include "engine/base/NamedEnum.h"

#include "engine/base/Color.h"
#include "engine/data/DataAsset.h"
#include "fight/engine/HeadLook.h"
#include "fight/engine/PhysicsData.h"
#include "fight/moves/MoveSetData.h"

class QuickCharacterController;

/// What plays the fighter's clips.
NAMED_ENUM(AnimationType, Legacy, Animator)

/// What advances the animator: the fight's steps, or the drawn frames.
NAMED_ENUM(AnimationFlow, KRNEngine, EngineEngine)

class KRNCharacterInfo : public DataAsset
{
public:
    std::string characterName;
    bool enableAlternativeColor = false; // whether the second fighter gets another colour if both look the same
    Color alternativeColor{0.0f, 0.0f, 0.0f, 0.0f};
    int lifePoints = 1000;
    int maxGaugePoints = 0;
    Ref<QuickCharacterController> m_charController;
    int hitStreakTimeOut = 0;         // seconds until a streak of hits ends
    Ref<SceneObject> characterPrefab; // the fighter's model
    PhysicsData physics;
    HeadLook headLook;
    float executionTiming = 0.3f; // most seconds between two presses of a sequence that begins a move
    int possibleAirMoves = 1;
    // Seconds in which a clip blends into the next one: in general, in a block, and in standing.
    float blendingTime = 0.1f;
    float blockBlendTime_inBlock = 0.02f;
    float blockBlendTime_inStand = 0.05f;
    AnimationType animationType = AnimationType::Legacy;
    bool applyRootMotion = false;
    AnimationFlow animationFlow = AnimationFlow::KRNEngine;
    std::vector<MoveSetData> moves; // the fighter's moves, one set for each stance

    // State of the running fight
    CombatStances currentCombatStance = CombatStances::Stance1;
    float currentLifePoints = 0.0f;
    float currentGaugePoints = 0.0f;
    int playerNum = 0; // number of the fighter's player: 1 or 2

    /// Whether there is a standing pose for each stance.
    bool IsFit() const override;
    void Describe(Fields& f) override;
};
