// Base of all screens, panels of a fight, parts of panels, and popups. Controls whether the panel is visible, and runs
// its hooks in a fixed order. The code that creates a panel initialises it, and then shows and hides it with Enable and
// Disable.
//
//     void PanelMenuInbox::RegisterListeners() { whileShown.Add(OnInboxRefreshEvent, this, &PanelMenuInbox::Refresh); }
//
// Initialise: InitializeComponents, InitializePanel, then the hooks of showing or hiding. Show:
// PrepareEnablePanel, the transition, CompleteEnablePanel, RefreshComponents, RegisterListeners. Hide:
// PrepareDisablePanel, UnRegisterListeners, the transition, CompleteDisablePanel. Destroy:    UnRegisterListeners,
// DestroyPanel.
#pragma once

#include "engine/base/Connections.h"
#include "engine/base/NamedEnum.h"
#include "engine/scene/SceneObject.h"

#include <functional>

class TweenAlpha;
class TweenPosition;

class PanelBase : public Component
{
public:
    NAMED_MEMBER_ENUM(PanelTransition,
                      NULL_, // the panel jumps to its place
                      TWEEN, // the panel moves to its place
                      ALPHA, // the panel fades in or out
                      DELAY  // the panel jumps to its place, but the transition ends only after a delay
    )

    // The layout sets these members.
    PanelTransition trans = PanelTransition::NULL_;
    bool autoEnable = false; // whether the panel is shown as soon as it is initialised
    Vec3 posOn{0.0f};
    Vec3 posOff{0.0f, 4096.0f, 0.0f};
    float delayOn = 0.0f; // seconds that the transition takes when the panel is shown
    float delayOff = 0.0f;
    float alphaOn = 0.0f;
    float alphaOff = 0.0f;

    void Describe(Fields& f) override;
    void OnDestroyed() override;

    /// Prepares the panel; must be called once. With `full`, it also prepares all widgets in the panel. Screens do that
    /// for the panels inside them, too, and so prepare these with `full` false, in their InitializePanel.
    void Initialize(bool full);
    /// Shows the panel. `instant` leaves out animations and delays; the hooks run in any case.
    void Enable(bool instant);
    /// Hides the panel. It takes no touches from now on.
    void Disable(bool instant);
    void CompleteEnable();
    void CompleteDisable();
    /// Runs RegisterListeners or UnRegisterListeners, while the panel stays shown or hidden.
    void EnableListeners(bool enable);
    void DestroyPanelBase(bool full);

    /// True from the moment when the panel begins to show until it begins to hide.
    bool IsOpen() const { return m_isOpen; }
    /// Returns a function that tells whether the panel has stayed open since now, and wasn't filled again. Used for
    /// questions to the player, and for answers that may come late.
    std::function<bool()> StillOpen();
    bool GetInTransition() const { return _inTransition; }
    /// Whether the panel is fully shown. This only changes when a transition ends, and is true before the first one.
    bool GetActive() const { return _active; }
    void SetActive(bool active) { _active = active; }
    bool GetInit() const { return _init; }

protected:
    virtual void InitializeComponents();
    virtual void RefreshComponents();
    /// Called once: find children, fill fixed texts, initialise parts of the panel.
    virtual void InitializePanel() {}
    /// Fill the panel with the present data.
    virtual void PrepareEnablePanel(bool instant) {}
    virtual void CompleteEnablePanel() {}
    virtual void PrepareDisablePanel(bool instant) {}
    virtual void CompleteDisablePanel() {}
    /// Called before the panel is destroyed, possibly more than once.
    virtual void DestroyPanel() {}
    virtual void RegisterListeners() {}
    virtual void UnRegisterListeners() {}

    Connections whileShown; // connections from RegisterListeners; dropped when the panel begins to hide
    // connections from PrepareEnablePanel, for data that the panel shows; dropped when the panel begins to hide
    Connections sinceFilled;
    Connections untilDestroyed;  // connections from InitializePanel; dropped when the panel is destroyed
    Ref<TweenPosition> tweenPos; // the latest animations that the panel has begun
    Ref<TweenAlpha> tweenAlpha;

private:
    void StopListening();
    void SetDrawAlpha(float alpha);
    Routine DelayedEnable();
    Routine DelayedDisable();

    bool _inTransition = false;
    bool _active = true;
    bool _init = false;
    bool _destroyed = false;
    bool _listenersRegistered = false;
    bool m_isOpen = false;
    int m_timesOpened = 0;
};
