// The race of a super that spins: for as long as it lasts, each tap fills a meter that drains whenever the player
// rests. The fuller it is in the end, the more the super hurts, or the less, where he is struck.
#pragma once

#include "fight/hud/quicktime/PanelGameQTEObject.h"

class Label;
class ProgressBar;

class PanelGameQTETap : public PanelGameQTEObject
{
public:
    // The meter goes from 0 to its greatest value. The layout knows better ones for all of these.
    float meterMaxVal = 100.0f;
    float incrementVal = 1.0f;       // by a tap
    float decementVal = 5.0f;        // a second, once nobody has tapped
    float decrementAfterTime = 0.5f; // for so many
    float minDamValue = 80.0f;       // percent, of an empty meter
    float maxDamValue = 150.0f;      // and of a full one
    float shake = 20.0f;             // units
    Ref<ProgressBar> progressBar;
    Ref<Label> descLabel;
    Ref<Label> damageLabel;
    Ref<SceneObject> widgetContainer; // shakes
    Ref<SceneObject> textContainer;   // pops

    /// The event lasts so many seconds.
    void EnableQTE(EventType type, float seconds, const QTEInfo& info) override;
    void OnControllerPress() override;
    /// Percent.
    int CurrentDamage() const;

    void Describe(Fields& f) override;

private:
    Routine Race(float seconds);
    void DisplayMeter();

    bool m_isPlayersMove = true;
    bool m_isActive = false;
    float m_meter = 0.0f;
    float m_beforeDrain = 0.0f; // seconds
};
