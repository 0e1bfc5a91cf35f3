// The arrows of a submission: whoever swipes a row of them in order moves the time that the hold lasts. Held, he
// shortens it; holding, he makes it longer. What the hold hurts is the fight's matter.
#pragma once

#include "engine/base/Color.h"
#include "fight/hud/PanelGameQTEObject.h"

class PanelGameQTEMatchObject;
class ProgressBar;
class Widget;

// At rest: the turns of a ladder's defence.
class PanelGameQTEMatch : public PanelGameQTEObject
{
public:
    Ref<ProgressBar> barTimer;
    Ref<Widget> spriteTimerFill;
    Ref<SceneObject> objMatchTargets;
    Color colorDefault;
    Color colorSuccess;
    Color colorFailure;

    void InitQTE() override;
    void EnableQTE(EventType type, float health, const QTEInfo& info) override;
    void OnControllerSwipe(SwipeDirection direction) override;

    /// Seconds left.
    float MatchTimer() const { return matchTimer; }

    void Describe(Fields& f) override;

private:
    void LoadTargets();
    void ShowTime();
    void OnMatchSwipe(float angle);
    void ApplySwipe(SwipeDirection direction);
    void NextTarget();
    Routine Hold();
    Routine MissTarget();
    Routine CompleteSet();

    std::vector<Ref<PanelGameQTEMatchObject>> matchObjects;
    size_t matchIndex = 0;
    float matchTimer = 0.0f;
    float matchTimerMax = 1.0f;
    bool playerPin = false;   // the player is held
    bool matchActive = false; // a swipe counts once, until the finger is up
    bool matchReset = false;  // the next row comes in
    bool matchError = false;  // a wrong one is shown
};
