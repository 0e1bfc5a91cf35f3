// Base of the small games that decide a quick-time event. The panel of these events owns them and opens one at a time.
// Results are reported by QuickTimeEvents::OnQTEResultEvent.
#pragma once

#include "fight/hud/quicktime/PanelGameQTE.h"

class Label;

class PanelGameQTEObject : public Component
{
public:
    using EventType = PanelGameQTE::EventType;
    using EventResult = PanelGameQTE::EventResult;

    /// Prepares the game. Called once, when the panel is made.
    virtual void InitQTE() {}
    virtual void EnableQTE(EventType type, float health, const QTEInfo& info);
    /// Ends the quick-time event without a result.
    virtual void LocalMpAbort();
    virtual void DisableQTE();

    /// For players who let the computer fight in their place: returns the count of a pin from which on it may press for
    /// them. Absent if the player's turn is over, or if the player loses nothing by not pressing.
    virtual std::optional<int> CountForComputer() const { return std::nullopt; }

    // Called when the player presses a key or gamepad button while the game is open.
    virtual void OnControllerPress() {}
    virtual void OnControllerSwipe(SwipeDirection direction) {}

    void OnActivated() override;
    void OnDeactivated() override;
    void Describe(Fields& f) override;

protected:
    void Report(EventResult result, int count, bool isLast) const;
    /// Lets a player who is new to the game look at it first: the fight stands still until the player has done what the
    /// game asks for, or for `longest` seconds.
    Routine WaitForPlayer(double longest);
    void EndPause();
    bool IsWaiting() const { return m_isWaiting; }
    /// Shows the text in the variant for the current device, and changes it with the device. An empty key clears the
    /// label.
    void ShowText(Label& label, const std::string& key);
    /// Duration of a blow in the running hold or ladder attack.
    static float BlowSeconds();

    EventType _type = EventType::NULL_;
    Connections m_touches; // connections to the events of touches; empty while touches have no effect

private:
    struct Said
    {
        Ref<Label> label;
        std::string key, text;
    };
    void ShowKeysOfDevice();

    Said m_said;
    Connection m_device;
    bool m_isWaiting = false;
};
