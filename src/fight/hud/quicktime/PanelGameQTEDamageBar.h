// The bar of a strong move: it fills once, and a tap stops it. In one of the two zones an attacking player does more
// damage, and a defending one takes less. The stronger fighter's zones are wider.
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
    Ref<Widget> spriteHitZone;    // the zone for a perfect result
    Ref<Widget> spriteHitZoneSec; // the zone for a good result, to the right of the perfect one
    Ref<SceneObject> objMarker;
    Ref<SceneObject> objIndicator;
    Ref<Label> labelResult;
    Ref<Label> labelResultDamage; // below the bar: the instruction, then the result
    Color colorPerfect;
    Color colorGood;
    Color colorMiss;

    /// Shows the bar, which fills within `duration` seconds.
    void EnableQTE(EventType type, float duration, const QTEInfo& info) override;
    void OnControllerPress() override;
    /// The result of a tap at this moment.
    EventResult GetMeterResult() const;

    /// A range on the bar, from 0 to 1.
    struct Zone
    {
        float from = 0.0f;
        float to = 0.0f;

        bool Contains(float value) const { return value > from && value < to; }
    };
    /// The width of a zone. The higher the player's fighter is rated above the opponent, the wider the zone.
    static float ZoneSize(float ratingDifference);
    const Zone& Perfect() const { return m_perfect; }

    void Describe(Fields& f) override;

private:
    void ChooseZones(float ratingDifference);
    static void LayOut(Widget& sprite, const Zone& zone);
    Routine Run(float duration);
    int Judge(EventResult verdict) const;

    Zone m_perfect, m_good;
    bool m_isPlayersMove = true;
    // whether the bar stops in the best zone until the player taps, and ignores earlier taps; this helps players who
    // have yet to learn the game
    bool m_waits = false;
    bool m_isMoving = false;
    bool m_isTapped = false;
};
