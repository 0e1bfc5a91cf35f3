// The hub of the running fight: who fights, the round's clock, what is delayed. All static; there is one fight at a
// time.
#pragma once

#include "engine/base/Action.h"
#include "engine/base/Event.h"
#include "engine/base/Ref.h"

#include <memory>
#include <vector>

class CameraScript;
class ControlsScript;
class Fields;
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

// At rest: set-up, fixed step, rounds, events of moves and hits.
class KRN
{
public:
    static Event<int>& OnRoundBegins;
    /// Winner and loser.
    static Event<const KRNCharacterInfo*, const KRNCharacterInfo*>& OnGameEnds;

    static inline std::shared_ptr<GlobalInfo> config;
    static inline Ref<LevelManager> MyLevelManager;
    static inline Ref<CameraScript> cameraScript;
    static inline Ref<KRNController> p1Controller;
    static inline Ref<KRNController> p2Controller;
    static inline Ref<ControlsScript> p1ControlsScript;
    static inline Ref<ControlsScript> p2ControlsScript;

    // Rewound with the fight.
    static inline float timer = 0.0f; // seconds left in the round
    static inline int intTimer = 0;
    static inline bool pauseTimer = false;
    static inline bool newRoundCasted = false;
    static inline std::vector<DelayedAction> delayedLocalActions;
    static inline std::vector<DelayedAction> delayedSynchronizedActions;
    static inline bool freeCamera = false;
    static inline bool freezePhysics = false;

    /// Null when there is no such player.
    static const KRNCharacterInfo* GetPlayer1();
    static const KRNCharacterInfo* GetPlayer2();

    static void DescribeStatics(Fields& f);
};
