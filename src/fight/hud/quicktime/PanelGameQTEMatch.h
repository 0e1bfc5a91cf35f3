// The arrows of a submission: swiping a row of them in order changes the time that the hold lasts. A held player makes
// it shorter, an attacking one longer. The fight itself calculates the damage. On a ladder the player defends with the
// arrows: a row that isn't finished in time means a blow, and later rows are easier.
#pragma once

#include "engine/base/Color.h"
#include "fight/hud/quicktime/PanelGameQTEObject.h"

class FightButtonHint;
class PanelGameQTEMatchObject;
class ProgressBar;
class Widget;
struct Gesture;

class PanelGameQTEMatch : public PanelGameQTEObject
{
public:
    Ref<ProgressBar> barTimer;
    Ref<Widget> spriteTimerFill;
    Ref<SceneObject> objMatchTargets;
    Ref<Label> labelTask;      // explains the arrows
    Ref<Label> labelTime;      // tells what `barTimer` shows, while `labelTask` doesn't explain the arrows
    Ref<FightButtonHint> hint; // the key for the next arrow, shown above that arrow
    Color colorDefault;
    Color colorSuccess;
    Color colorFailure;

    void InitQTE() override;
    void EnableQTE(EventType type, float health, const QTEInfo& info) override;
    void OnControllerSwipe(SwipeDirection direction) override;
    std::optional<int> CountForComputer() const override;

    /// Seconds that the hold still lasts.
    float MatchTimer() const { return matchTimer; } // At rest: a display of these seconds
    /// The next arrow to swipe; null between two rows.
    const PanelGameQTEMatchObject* Next() const;

    void Describe(Fields& f) override;

private:
    enum class Turn
    {
        Open,
        Won,
        Lost
    };
    void LoadTargets(int count);
    void Emphasize(PanelGameQTEMatchObject& target) const;
    static void HintAt(PanelGameQTEMatchObject& target);
    void ShowTime();
    static void ShowLoss(float healthBefore, bool goesOn);
    bool AcceptsSwipes() const { return !matchError && Next() && matchTimer > 0.0f; }
    void OnMatchSwipe(const Gesture& gesture);
    void ApplySwipe(SwipeDirection direction);
    void NextTarget();
    void FinishRow();
    Routine LetPlayerLook();
    Routine Hold();
    Routine MissTarget();
    Routine CompleteSet();
    Routine Defend();
    void ShowTurn();

    std::vector<Ref<PanelGameQTEMatchObject>> matchObjects;
    size_t matchIndex = 0;
    size_t matchCount = 0;    // number of arrows in this row
    float m_distance = 0.0f;  // distance between two arrows in units
    Turn m_turn = Turn::Open; // whether the player has won the present row of arrows; only used on a ladder
    float matchTimer = 0.0f;
    float matchTimerMax = 1.0f;
    bool playerPin = false;     // whether the player's fighter is held
    std::vector<int> m_swiping; // fingers whose swipe began during this quick-time event; each swipe counts once
    bool matchReset = false;    // whether the next row of arrows is just coming in
    bool matchError = false;    // whether a mistake is just being shown
};
