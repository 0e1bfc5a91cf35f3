// The small game of holds that hurt blow by blow, and of attacks on a ladder. A circle shrinks, and the attacker must
// tap when it meets the ring. Each success hurts the opponent and starts a faster circle; a miss ends the small game.
// While the computer attacks, the circle moves by itself.
#pragma once

#include "engine/base/Color.h"
#include "fight/hud/quicktime/PanelGameQTEObject.h"

class Label;
class Widget;

class PanelGameQTECircle : public PanelGameQTEObject
{
public:
    Ref<SceneObject> objCombo;
    Ref<Label> labelCombo;
    Ref<Label> labelTap;
    Ref<Widget> spriteCircle;
    Ref<Widget> spriteTarget;
    Ref<Widget> spriteFlash;
    Color colorCircle;
    Color colorSuccess;
    Color colorFailure;

    void EnableQTE(EventType type, float health, const QTEInfo& info) override;
    void OnControllerPress() override;
    std::optional<int> CountForComputer() const override;
    /// Whether a tap at this moment would be a success.
    bool IsOnTarget() const;

    void Describe(Fields& f) override;

private:
    /// The speed of the circles.
    struct Pace
    {
        int hits = 0; // the hold or attack ends after this number of hits
        float shrinkSeconds = 1.0f;
        float shrinkLeast = 1.0f;
        float shrinkStep = 0.0f;
        float pauseSeconds = 1.0f;
        float pauseLeast = 1.0f;
        float pauseStep = 0.0f;

        void SpeedUp();
    };
    Pace FirstPace() const;
    float DrawTarget() const;

    Routine RunForPlayer();
    Routine RunByItself();
    float UntilBlow() const;
    void ShowVerdict(bool isHit);
    void SetRadius(float radius);
    void SetCombo(int combo);

    float m_radius = 0.0f; // size of the circle as a part of the full one
    float m_target = 0.0f;
    bool m_isShrinking = false;
    bool m_isTapped = false;
};
