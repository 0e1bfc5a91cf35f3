// The damage meter that is shown during certain supers: each tap fills it, and it drains when the taps stop. The fuller
// it is at the end, the more damage an attacking player does, or the less a defending one takes.
#pragma once

#include "fight/hud/quicktime/PanelGameQTEObject.h"

class Label;
class ProgressBar;

class PanelGameQTETap : public PanelGameQTEObject
{
public:
    // Settings of the meter, which the layout replaces. The meter goes from 0 to meterMaxVal.
    float meterMaxVal = 100.0f;
    float incrementVal = 1.0f;       // points that each tap adds to the meter
    float decementVal = 5.0f;        // points that the meter loses in a second when the taps stop
    float decrementAfterTime = 0.5f; // seconds without a tap after which the meter begins to drain
    float minDamValue = 80.0f;       // an attacking player's damage in percent if the meter is empty
    float maxDamValue = 150.0f;      // an attacking player's damage in percent if the meter is full
    float shake = 20.0f;             // how far the panel jumps aside at each tap, in units of the layout
    Ref<ProgressBar> progressBar;
    Ref<Label> descLabel;
    Ref<Label> damageLabel;
    Ref<SceneObject> widgetContainer; // the part of the panel that shakes
    Ref<SceneObject> textContainer;   // the panel's text, which grows for a moment at each tap

    /// `seconds` is the duration of the event.
    void EnableQTE(EventType type, float seconds, const QTEInfo& info) override;
    void OnControllerPress() override;
    /// The damage in percent that the meter stands for now.
    int CurrentDamage() const;

    void Describe(Fields& f) override;

private:
    Routine Race(float seconds);
    void DisplayMeter();

    bool m_isPlayersMove = true;
    bool m_isActive = false;
    float m_meter = 0.0f;
    float m_beforeDrain = 0.0f; // seconds until the meter begins to drain
};
