// The hub of the running fight: who fights, the round's clock, what is delayed. All static; there is one fight at a
// time.
#pragma once

#include "engine/base/Action.h"
#include "engine/base/Event.h"
#include "engine/scene/Component.h"

#include <memory>
#include <vector>

class CameraScript;
class ControlsScript;
class GlobalInfo;
class KRNCharacterInfo;
class KRNController;
class LevelManager;

struct DelayedAction
{
    Action action;
    int steps = 0; // of the hub, still to wait

    void Describe(Fields& f);
};

// At rest: set-up, round timer, events of moves and hits.
class KRN : public Component
{
public:
    static Event<int>& OnRoundBegins;
    /// Winner and loser. Who wants to hear of the next fight's end joins again.
    static Event<const KRNCharacterInfo*, const KRNCharacterInfo*>& OnGameEnds;

    static inline std::shared_ptr<GlobalInfo> config;
    static inline Ref<LevelManager> MyLevelManager;
    static inline Ref<CameraScript> cameraScript;
    static inline Ref<KRNController> p1Controller;
    static inline Ref<KRNController> p2Controller;
    static inline Ref<ControlsScript> p1ControlsScript;
    static inline Ref<ControlsScript> p2ControlsScript;
    static inline bool gameRunning = false; // from the first round to the end of the match

    // Rewound with the fight.
    static inline float timer = 0.0f; // seconds left in the round
    static inline int intTimer = 0;
    static inline bool pauseTimer = false;
    static inline bool newRoundCasted = false;
    static inline std::vector<DelayedAction> delayedLocalActions; // go on while the fight is paused
    static inline std::vector<DelayedAction> delayedSynchronizedActions;
    static inline bool freeCamera = false;
    static inline bool freezePhysics = false;

    /// Null when there is no such player, 1 or 2.
    static KRNController* GetController(int player);
    static const KRNCharacterInfo* GetPlayer1();
    static const KRNCharacterInfo* GetPlayer2();
    static void SetCPU(int player, bool isCpu);
    static bool GetCPU(int player);
    static bool isPaused();

    static void DelaySynchronizedAction(const Action& action, float seconds);
    static void DelayLocalAction(const Action& action, float seconds);

    static void FireGameEnds(const KRNCharacterInfo* winner, const KRNCharacterInfo* loser);

    /// One step of the fight. Whoever winds the fight on calls it as often as he needs.
    void DeterminismRunFixedStep();
    void OnFixedStep() override { DeterminismRunFixedStep(); }
    void OnFrame() override;

    static void DescribeStatics(Fields& f);
};
