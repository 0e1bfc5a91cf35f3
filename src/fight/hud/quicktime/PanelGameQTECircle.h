// The circle of holds that hurt blow by blow, and of attacks on a ladder: it shrinks, and whoever attacks taps when it
// lies on the ring. Each hit hurts and lets a faster one come; a miss ends it. While the computer attacks, it plays by
// itself.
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
    /// Whether a tap now is a hit.
    bool IsOnTarget() const;

    void Describe(Fields& f) override;

private:
    /// How fast the circles come.
    struct Pace
    {
        int hits = 0; // at most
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

    float m_radius = 0.0f; // as parts of the full circle
    float m_target = 0.0f;
    bool m_isShrinking = false;
    bool m_isTapped = false;
};
