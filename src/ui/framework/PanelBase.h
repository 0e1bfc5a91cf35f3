// Base of every screen, fight-HUD panel, sub-panel and popup. Owns the panel's visibility and runs its hooks in a fixed
// order; whoever loads a panel initialises it and shows and hides it with Enable and Disable.
//
//     void PanelMenuInbox::RegisterListeners() { whileShown.Add(OnInboxRefreshEvent, this, &PanelMenuInbox::Refresh); }
//
// Initialise: InitializeComponents, InitializePanel, then the hooks of showing or hiding.
// Show:       PrepareEnablePanel, the transition, CompleteEnablePanel, RefreshComponents, RegisterListeners.
// Hide:       PrepareDisablePanel, UnRegisterListeners, the transition, CompleteDisablePanel.
// Destroy:    UnRegisterListeners, DestroyPanel.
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
                      NULL_, // jumps to its place
                      TWEEN, // moves there
                      ALPHA, // fades
                      DELAY  // jumps there, and is complete after a wait
    )

    // Set by the layout.
    PanelTransition trans = PanelTransition::NULL_;
    bool autoEnable = false; // shown as soon as it is initialised
    Vec3 posOn{0.0f};
    Vec3 posOff{0.0f, 4096.0f, 0.0f};
    float delayOn = 0.0f; // seconds of the transition
    float delayOff = 0.0f;
    float alphaOn = 0.0f;
    float alphaOff = 0.0f;

    void Describe(Fields& f) override;
    void OnDestroyed() override;

    /// Once, by whoever made it: a screen does it for its sub-panels with full false, from its InitializePanel.
    void Initialize(bool full);
    /// Instant skips tweens and waits; the hooks run all the same.
    void Enable(bool instant);
    /// From now on the panel takes no touches.
    void Disable(bool instant);
    void CompleteEnable();
    void CompleteDisable();
    /// Outside of showing and hiding.
    void EnableListeners(bool enable);
    void DestroyPanelBase(bool full);

    /// From the moment it begins to show until it begins to hide.
    bool IsOpen() const { return m_isOpen; }
    /// Whether it still is, and hasn't been filled anew since: for what it asks, and for answers that come late.
    std::function<bool()> StillOpen();
    bool GetInTransition() const { return _inTransition; }
    /// Changes when a transition completes; true before the first one.
    bool GetActive() const { return _active; }
    void SetActive(bool active) { _active = active; }
    bool GetInit() const { return _init; }

protected:
    virtual void InitializeComponents();
    virtual void RefreshComponents();
    /// Once: find children, fill fixed texts, initialise sub-panels.
    virtual void InitializePanel() {}
    /// Fill the screen with what is true now.
    virtual void PrepareEnablePanel(bool instant) {}
    virtual void CompleteEnablePanel() {}
    virtual void PrepareDisablePanel(bool instant) {}
    virtual void CompleteDisablePanel() {}
    /// May be called more than once.
    virtual void DestroyPanel() {}
    virtual void RegisterListeners() {}
    virtual void UnRegisterListeners() {}

    Connections whileShown;      // from RegisterListeners; gone as soon as the panel begins to hide
    Connections sinceFilled;     // the same from PrepareEnablePanel, for what it has filled the panel with
    Connections untilDestroyed;  // from InitializePanel
    Ref<TweenPosition> tweenPos; // the last ones that the panel began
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
