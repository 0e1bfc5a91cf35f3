/*
 * Follows a popup from its first frame to its end and passes button presses to the code that has
 * opened it. A press goes through Report, which first checks that the question still holds;
 * closing goes through ClosePopup to the PopupManager, at once or after a delay. The manager is
 * also told when the panel is enabled, disabled or closed, with the popup's tag and name.
 */
#include "ui/framework/popups/PopUpBase.h"

#include "engine/base/Fields.h"
#include "engine/render/Screen.h"
#include "engine/ui/drawing/DrawGroup.h"
#include "engine/ui/widgets/Widget.h"
#include "services/logging/Debug.h"
#include "ui/framework/UIManager.h"
#include "ui/framework/popups/PopupManager.h"

PopupManagerButtonDelegate IfYes(std::function<void()> then)
{
    return [then = std::move(then)](const std::string&, PopupButtonClick click, PopUpBase* popup) {
        if (click == PopupButtonClick::CloseButtonClick) return; // the cross closes the popup by itself
        popup->ClosePopup(true);
        // Closing has cleared the popup's callback, but `then` still exists, because Report runs a
        // copy.
        if (click == PopupButtonClick::RightButtonClick) then();
    };
}

void PopUpBase::Describe(Fields& f)
{
    PanelBase::Describe(f);
    MEMBERS(f, dontQueue, priorityOrder, forceOrderbyPriority, delayClosepopup, restrictBackbutton, isQuiet,
            callbackTag, creationOrder);
    SKIPPED(f, callback);
    MEMBERS(f, isOnScreen, wasOpened);
    MEMBERS(f, &PopUpBase::OnButton_Left, &PopUpBase::OnButton_Center, &PopUpBase::OnButton_Right,
            &PopUpBase::OnButton_Close, &PopUpBase::ClosePopupwithDelay);
}

const Widget* PopUpBase::Shade() const
{
    const SceneObject* behind = Object().FindDeep("shade");
    return behind && behind->IsActive() ? behind->Get<Widget>() : nullptr;
}

void PopUpBase::OnLateFrame()
{
    constexpr float dark = 0.75f;
    // In the first frame both flags are false, so OnOpened runs. Later frames find isOnScreen true
    // and call neither. After OnDeactivated has cleared it, wasOpened is already true, so the next
    // frame calls OnUncovered.
    if (!std::exchange(isOnScreen, true)) std::exchange(wasOpened, true) ? OnUncovered() : OnOpened();
    if (const Widget* shade = Shade(); shade && shade->FinalAlpha() > dark) Screen::DimScenes();
}

void PopUpBase::OnDeactivated() { isOnScreen = false; }

void PopUpBase::InitializePanel()
{
    if (UIManager* manager = UIManager::GetInstance()) manager->RefreshTheme(Object());
}

void PopUpBase::CompleteEnablePanel()
{
    Debug::Log("DateTimeChangePopup_CompleteEnablePanel pupupTag " + callbackTag);
    PopupManager::OnPopupEnableEvent(callbackTag, Name());
}

void PopUpBase::CompleteDisablePanel()
{
    Debug::Log("DateTimeChangePopup_CompleteDisablePanel pupupTag " + callbackTag);
    PopupManager::OnPopupDisableEvent(callbackTag, Name());
}

// Clears stillHolds as well, since nullptr is converted to a whole new delegate; StillHolds()
// returns true from then on.
void PopUpBase::DestroyPanel() { callback = nullptr; }

void PopUpBase::PutOverLoading()
{
    constexpr int overLoading = 750;
    if (auto* group = Get<DrawGroup>()) group->SetDepth(overLoading);
}

void PopUpBase::ClosePopup(bool isImmediate)
{
    Debug::Log("DateTimeChangePopup_ClosePopup pupupTag " + callbackTag);
    if (isImmediate)
        PopupManager::GetInstance()->DeactivatePopup(*this);
    else
        StartRoutine("ClosePopupwithDelay");
    // After an immediate close the popup is torn down, but its object exists until the end of the
    // frame, so tag and name can still be read. With a delay, this event comes before the popup is
    // gone.
    PopupManager::OnPopupCloseEvent(callbackTag, Name());
}

Routine PopUpBase::ClosePopupwithDelay()
{
    Debug::Log("DateTimeChangePopup_ClosePopupwithDelay pupupTag " + callbackTag);
    co_await Seconds(delayClosepopup);
    co_await EndOfFrame();
    PopupManager::GetInstance()->DeactivatePopup(*this);
}

/// Calls a copy of the callback, since it may close the popup, which deletes the original.
void PopUpBase::Report(PopupButtonClick click)
{
    if (!StillHolds()) return ClosePopup(true);
    PopupManagerButtonDelegate reported = callback;
    if (reported) reported(callbackTag, click, this);
}

void PopUpBase::OnButton_Left() { Report(PopupButtonClick::LeftButtonClick); }
void PopUpBase::OnButton_Center() { Report(PopupButtonClick::CenterButtonClick); }
void PopUpBase::OnButton_Right() { Report(PopupButtonClick::RightButtonClick); }

void PopUpBase::OnButton_Close()
{
    Debug::Log("DateTimeChangePopup_OnButton_Close pupupTag " + callbackTag);
    Report(PopupButtonClick::CloseButtonClick);
    ClosePopup(true);
}

void PopUpBase::EscapeKeyHandler()
{
    Debug::Log("DateTimeChangePopup_EscapeKeyHandler pupupTag " + callbackTag);
    // Virtual, so what a subclass adds to the cross applies to the back key too.
    OnButton_Close();
}
