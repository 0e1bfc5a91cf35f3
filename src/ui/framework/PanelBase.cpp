#include "ui/framework/PanelBase.h"

#include "engine/base/Fields.h"
#include "engine/base/program/Guarded.h"
#include "engine/scene/UnscaledWait.h"
#include "engine/ui/drawing/DrawGroup.h"
#include "engine/ui/pointer/UiPointer.h"
#include "engine/ui/tweens/Tweens.h"
#include "engine/ui/widgets/Label.h"
#include "ui/framework/UIManager.h"

void PanelBase::Describe(Fields& f)
{
    MEMBERS(f, trans, autoEnable, posOn, posOff, delayOn, delayOff, alphaOn, alphaOff);
    f("tweenPos", tweenPos).SetByCode();
    f("tweenAlpha", tweenAlpha).SetByCode();
    MEMBERS(f, _inTransition, _active, _init, _destroyed, _listenersRegistered);
    SKIPPED(f, whileShown, sinceFilled, untilDestroyed, m_isOpen, m_timesOpened);
    MEMBERS(f, &PanelBase::CompleteEnable, &PanelBase::CompleteDisable, &PanelBase::DelayedEnable,
            &PanelBase::DelayedDisable);
}

/// Runs one of the panel's hooks. If the hook fails, a part of the panel may be missing, but the panel can still be
/// opened and closed.
template <class Hook> static void Run(const PanelBase& panel, Hook hook)
{
    Guarded(hook, [&panel] { return "in " + (panel.IsDestroyed() ? "(destroyed)" : panel.Object().Path()); });
}

void PanelBase::OnDestroyed() { DestroyPanelBase(true); }

void PanelBase::Initialize(bool full)
{
    if (full) InitializeComponents();
    Run(*this, [&] { InitializePanel(); });
    if (autoEnable)
        Enable(false);
    else
        Disable(true);
    _init = true;
}

void PanelBase::InitializeComponents()
{
    for (Widget* widget : Object().GetAllInChildren<Widget>(true)) {
        widget->UpdateAnchors();
        if (widget->resizesTouchArea) widget->ResizeTouchArea();
    }
}

void PanelBase::RefreshComponents()
{
    for (Label* label : Object().GetAllInChildren<Label>()) label->MarkChanged();
}

// --- Showing

void PanelBase::Enable(bool instant)
{
    constexpr float tweenDelaySeconds = 0.1f;
    Object().SetActive(true);
    UiPointer::SetDeaf(Object(), false);
    m_isOpen = true;
    ++m_timesOpened;
    _inTransition = true;
    sinceFilled.Clear();
    if (trans != PanelTransition::DELAY) Run(*this, [&] { PrepareEnablePanel(instant); });
    bool takesTime = !instant && delayOn > 0.0f;
    switch (trans) {
    case PanelTransition::NULL_:
        Object().SetLocalPosition(posOn);
        return CompleteEnable();
    case PanelTransition::TWEEN:
        if (takesTime) {
            tweenPos =
                TweenPosition::Begin(Object(), delayOn, posOn,
                                     {.delay = tweenDelaySeconds, .ease = Ease::InOut, .thenCall = "CompleteEnable"});
            return;
        }
        if (tweenPos) tweenPos->SetEnabled(false);
        Object().SetLocalPosition(posOn);
        return CompleteEnable();
    case PanelTransition::ALPHA:
        if (takesTime) {
            tweenAlpha = TweenAlpha::Begin(Object(), delayOn, alphaOn, {.thenCall = "CompleteEnable"});
            return;
        }
        if (tweenAlpha) tweenAlpha->SetEnabled(false);
        SetDrawAlpha(alphaOn);
        return CompleteEnable();
    case PanelTransition::DELAY:
        StopAllRoutines();
        Run(*this, [&] { PrepareEnablePanel(instant); });
        Object().SetLocalPosition(posOn);
        if (takesTime)
            StartRoutine("DelayedEnable");
        else
            CompleteEnable();
        return;
    }
}

Routine PanelBase::DelayedEnable()
{
    co_await Seconds(delayOn);
    CompleteEnable();
}

void PanelBase::CompleteEnable()
{
    _inTransition = false;
    Run(*this, [&] { CompleteEnablePanel(); });
    _active = true;
    RefreshComponents();
    EnableListeners(true);
}

std::function<bool()> PanelBase::StillOpen()
{
    return [panel = Ref(this), times = m_timesOpened] {
        return panel && panel->m_isOpen && panel->m_timesOpened == times;
    };
}

// --- Hiding

void PanelBase::Disable(bool instant)
{
    m_isOpen = false;
    UiPointer::SetDeaf(Object(), true);
    if (UIManager* screens = UIManager::GetInstance()) screens->HideOver(*this, instant);
    _inTransition = true;
    Run(*this, [&] { PrepareDisablePanel(instant); });
    StopListening();
    sinceFilled.Clear();
    bool takesTime = !instant && delayOff > 0.0f;
    switch (trans) {
    case PanelTransition::NULL_:
        Object().SetLocalPosition(posOff);
        return CompleteDisable();
    case PanelTransition::TWEEN:
        if (takesTime) {
            tweenPos =
                TweenPosition::Begin(Object(), delayOff, posOff, {.ease = Ease::InOut, .thenCall = "CompleteDisable"});
            return;
        }
        Object().SetLocalPosition(posOff);
        return CompleteDisable();
    case PanelTransition::ALPHA:
        if (takesTime) {
            tweenAlpha = TweenAlpha::Begin(Object(), delayOff, alphaOff, {.thenCall = "CompleteDisable"});
            return;
        }
        SetDrawAlpha(alphaOff);
        return CompleteDisable();
    case PanelTransition::DELAY:
        StopAllRoutines();
        if (_active && takesTime) {
            StartRoutine("DelayedDisable");
            return;
        }
        Object().SetLocalPosition(posOff);
        return CompleteDisable();
    }
}

Routine PanelBase::DelayedDisable()
{
    co_await UnscaledSeconds(delayOff); // tips also go while a fight is paused
    Object().SetLocalPosition(posOff);
    CompleteDisable();
}

void PanelBase::CompleteDisable()
{
    _inTransition = false;
    Run(*this, [&] { CompleteDisablePanel(); });
    _active = false;
    Object().SetActive(false);
    // Lets the panel receive touches again. Enable would do this, too, but the panel may be shown next without it.
    UiPointer::SetDeaf(Object(), false);
}

void PanelBase::SetDrawAlpha(float alpha)
{
    if (auto* group = Get<DrawGroup>()) group->SetAlpha(alpha);
}

// --- Listeners and the end

void PanelBase::EnableListeners(bool enable)
{
    StopListening();
    if (!enable) return;
    Run(*this, [&] { RegisterListeners(); });
    _listenersRegistered = true;
}

void PanelBase::StopListening()
{
    if (_listenersRegistered) Run(*this, [&] { UnRegisterListeners(); });
    _listenersRegistered = false;
    whileShown.Clear();
}

void PanelBase::DestroyPanelBase(bool full)
{
    if (_destroyed) return;
    m_isOpen = false;
    StopAllRoutines();
    StopListening();
    sinceFilled.Clear();
    std::vector<Ref<PanelBase>> panels; // references, since destroying one panel may destroy others
    if (full)
        for (PanelBase* panel : Object().GetAllInChildren<PanelBase>(true)) panels.emplace_back(panel);
    else
        panels.emplace_back(this);
    for (const Ref<PanelBase>& panel : panels) {
        if (panel) Run(*panel, [&] { panel->DestroyPanel(); });
        if (panel) panel->untilDestroyed.Clear();
    }
    _destroyed = true;
}
