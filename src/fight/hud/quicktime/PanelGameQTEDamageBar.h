// The bar of a strong move: it fills once, and a tap stops it. Whoever strikes hurts more when he hits one of the two
// zones, and whoever is struck suffers less. The stronger fighter's zones are wider.
#pragma once

#include "engine/base/Color.h"
#include "fight/hud/quicktime/PanelGameQTEObject.h"

class Label;
class ProgressBar;
class Widget;

class PanelGameQTEDamageBar : public PanelGameQTEObject
{
public:
    Ref<ProgressBar> barMeter;
    Ref<Widget> spriteHitZone;    // perfect
    Ref<Widget> spriteHitZoneSec; // good, to the right of it
    Ref<SceneObject> objMarker;
    Ref<SceneObject> objIndicator;
    Ref<Label> labelResult;
    Ref<Label> labelResultDamage;
    Color colorPerfect;
    Color colorGood;
    Color colorMiss;

    /// The event lasts so many seconds.
    void EnableQTE(EventType type, float duration, const QTEInfo& info) override;
    void OnControllerPress() override;
    /// What a tap now is worth.
    EventResult GetMeterResult() const;

    /// A place on the bar, as parts of it.
    struct Zone
    {
        float from = 0.0f;
        float to = 0.0f;

        bool Contains(float value) const { return value > from && value < to; }
    };
    /// The wider, the more the player's fighter is ahead of the other one.
    static float ZoneSize(float ratingDifference);
    const Zone& Perfect() const { return m_perfect; }
    const Zone& Good() const { return m_good; }

    void Describe(Fields& f) override;

private:
    void ChooseZones(float ratingDifference);
    static void LayOut(Widget& sprite, const Zone& zone);
    Routine Run(float duration);
    int Judge(EventResult verdict) const;

    Zone m_perfect, m_good;
    bool m_isPlayersMove = true;
    bool m_waits = false; // in the green, for whoever has yet to learn it; before, no press is too early
    bool m_isMoving = false;
    bool m_isTapped = false;
};
