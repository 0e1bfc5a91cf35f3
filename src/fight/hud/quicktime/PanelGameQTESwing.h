// The pin meter: a bar that fills once for each of the three counts. The player taps when the bar's end is in the
// coloured zone. A pinning player must hit the zone at each count; a pinned player gets free with the first hit.
#pragma once

#include "core/balancing/GAMEPLAY_VARIABLES.h"
#include "fight/hud/quicktime/PanelGameQTEObject.h"

class Label;
class ProgressBar;
class Widget;

class PanelGameQTESwing : public PanelGameQTEObject
{
public:
    Ref<Label> labelDesc;
    Ref<Label> labelRule; // what decides the pin
    Ref<ProgressBar> barMeter;
    Ref<SceneObject> objBar; // the bar and its zone; hidden while no press can change the pin
    Ref<SceneObject> objHitZone;
    Ref<Widget> spriteHitZone;
    Ref<SceneObject> objMarker;
    Ref<Label> labelResult;
    Ref<SceneObject> objIndicator;
    Ref<SceneObject> hint; // the hint for the key, if the device has keys

    void EnableQTE(EventType type, float health, const QTEInfo& info) override;
    void LocalMpAbort() override;
    std::optional<int> CountForComputer() const override;
    void OnControllerPress() override { OnTouchStart(); }
    /// The result of a tap at this moment.
    EventResult GetMeterResult() const;
    // For tests: whether the bar is filling, and whether the player has tapped at this count.
    bool GetMeterActive() const { return meterActive; }
    bool GetMeterSet() const { return markerSet; }
    /// Whether the bar has stopped in the middle of the zone until the pinning player taps. It only does so while pins
    /// are explained: in the lesson about pins, and in the first pins after it. There, a tap that comes too early lets
    /// the bar begin again.
    bool GetMeterMiddle() const { return IsWaiting() && !isPlayerPinned; }
    bool GetTutorialFail() const { return tutorialFail; }

    void Describe(Fields& f) override;

private:
    struct Count
    {
        float health = 0.0f; // health of the pinned fighter
        int pass = 0;        // the count's difficulty: from 0, the easiest, to 2, the hardest
    };
    void EaseForBeginners();
    void ChooseExplanation();
    void ShowRule();
    const ControlsScript& Pinned() const;
    void LoadMeter();
    Count CountForPin() const;
    void StartLastChance();
    void SetUp(Count count);
    void LayOut();
    void HideMarks();
    void BeginCount(float silence);
    void EndCount(bool isBroken);
    void Advance();
    bool IsLesson() const;
    bool IsFromBefore() const;
    void OnTouchStart();
    bool Judge();
    void ShowVerdict();
    void CallNumber(float silence) const;

    Routine WaitInZone();
    Routine RunCount(std::string text, float seconds);
    Routine RunForcedCount();

    // this pin's copy of the game's settings; for players of low levels, the bar is slower and the zone wider
    GAMEPLAY_VARIABLES m_values;
    // Factors on the pinned fighter's health, on which the difficulty depends: at the last chance, and when an ability
    // allows an early pin. Both are drawn by chance for each pin.
    float m_lastChance = 1.0f;
    float m_earlyPin = 1.0f;

    float zoneSize = 0.0f; // size of the coloured zone as a part of the bar
    float zoneMiddle = 0.5f;
    float meterSpeed = 1.0f; // speed of the meter: how many bars it would fill in a second
    bool meterActive = false;
    bool markerSet = false;
    bool tutorialFail = false; // the player pressed too early in this count
    int pinCount = 0;
    float pinHealth = 0.0f;
    bool isPlayerPinned = false;
    std::string m_task; // the explanation, while the game is new to the player
    Ref<ControlsScript> m_pinning;
    EventResult m_verdict = EventResult::NULL_;
};
