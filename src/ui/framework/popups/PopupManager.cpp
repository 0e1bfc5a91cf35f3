#include "ui/framework/popups/PopupManager.h"

#include "core/audio/AudioManager.h"
#include "engine/base/Fields.h"
#include "engine/input/Pointers.h"
#include "engine/scene/Scenes.h"
#include "engine/scene/Time.h"
#include "engine/ui/UiRoot.h"
#include "engine/ui/drawing/DrawGroup.h"
#include "engine/ui/layout/Template.h"
#include "engine/ui/pointer/TouchArea.h"
#include "engine/ui/pointer/UiPointer.h"
#include "engine/ui/tweens/Tweens.h"
#include "engine/ui/widgets/Widget.h"
#include "ui/framework/UIManager.h"

#include <algorithm>

void PopupManager::OnPopupButtonClick(const std::string& tag, PopupButtonClick clicktype, PopUpBase* popupobj)
{
    OnButtonPressed(tag, clicktype, popupobj);
}

void PopupManager::Describe(Fields& f)
{
    MEMBERS(f, popupQueue, forceOrderbyPriority, currentActivePopup, currentActivePopupDontQueue, container, count);
    SKIPPED(f, m_shade, m_uninvited);
}

void PopupManager::OnCreated()
{
    if (_instance && !(_instance == this)) {
        if (&_instance->Object() == &Object())
            Destroy();
        else
            Object().Destroy();
        return;
    }
    _instance = this;
    Scenes::KeepAcrossLoads(Object());
}

void PopupManager::OnStarted() { container = UiRoot::Get().Object(); }

/// Closes popups whose questions don't make sense any more.
void PopupManager::OnLateFrame()
{
    if (popupQueue.empty()) return;
    for (const Ref<PopUpBase>& popup : std::vector<Ref<PopUpBase>>(popupQueue))
        if (popup && !popup->StillHolds()) popup->ClosePopup(true);
    PassOnPress();
}

void PopupManager::OnDestroyed()
{
    if (_instance == this) OnButtonPressed.Clear();
}

// --- Opening

/// Whether the player has pressed a button in the menu of a pause that has just ended, so that the press comes too
/// late.
static bool IsTooLate(const SceneObject& touched)
{
    using enum UIManager::GameState;
    const UIManager::GameState state = UIManager::GetStateGame();
    const auto* opener = touched.GetInParents<PopUpBase>();
    return (state == FIGHT || state == EVENT) && opener && !opener->StillHolds();
}

/// If a popup is opened during a pause, makes it close when the pause ends. In a match between two devices, the other
/// player can end the pause, too.
static void EndWithPause(PopUpBase& popup)
{
    const auto isPaused = [] { return UIManager::GetStateGame() == UIManager::GameState::PAUSE; };
    const SceneObject* touched = UiPointer::Handling();
    if (!touched || (!isPaused() && !IsTooLate(*touched))) return;
    popup.callback.stillHolds = [isPaused, own = popup.callback.stillHolds] { return isPaused() && (!own || own()); };
}

/// Makes a new question ignore touches that began before it appeared. Such a touch may be the second of two quick
/// presses, or a blow in the fight, and isn't meant as an answer.
static void IgnoreEarlierTouches(const PopUpBase& question)
{
    if (question.callback && (UiPointer::Handling() || UiPointer::IsBusy())) TouchArea::RenewAllIn(question.Object());
}

PopUpBase* PopupManager::CreatePopUp(std::string_view templateName, const Kind& kind, std::string tag,
                                     PopupManagerButtonDelegate callback, std::optional<float> priorityOrder)
{
    if (!container) container = UiRoot::Get().Object();
    std::string path = "03_UI_Assets/Prefabs/Popup/" + std::string(templateName);
    Ref<SceneObject> object = Templates::Make(path, *container);
    if (!object) return nullptr;
    PopUpBase* popup = kind.findOn(*object);
    if (!popup) {
        Templates::ReportMissing(path, kind.type);
        object->Destroy();
        return nullptr;
    }
    popup->Initialize(true);
    popup->callbackTag = std::move(tag);
    popup->callback = std::move(callback);
    EndWithPause(*popup);
    popup->creationOrder = ++count;
    if (priorityOrder) {
        popup->forceOrderbyPriority = true;
        popup->priorityOrder = *priorityOrder;
    }
    forceOrderbyPriority = popup->forceOrderbyPriority;
    if (!popup->isQuiet) AudioManager::Instance().PlayAudio(eAudioSource::UI_STATE, "Popup");
    HandlePopUps(*popup);
    return popup;
}

/// Returns the popup whose button has just been pressed, so that popups which this button opens can be put before it in
/// the queue. If that popup is already closed, returns the first one below it.
std::vector<Ref<PopUpBase>>::iterator PopupManager::FindOpener()
{
    const SceneObject* touched = UiPointer::Handling();
    const auto* opener = touched ? touched->GetInParents<PopUpBase>() : nullptr;
    return std::find_if(popupQueue.begin(), popupQueue.end(), [&](const Ref<PopUpBase>& popup) {
        return opener && popup && (popup == opener || popup->creationOrder < opener->creationOrder);
    });
}

void PopupManager::HandlePopUps(PopUpBase& popup)
{
    if (popup.dontQueue) {
        currentActivePopupDontQueue = popup;
        IgnoreEarlierTouches(popup);
        return;
    }
    popup.Disable(false);
    popupQueue.emplace(FindOpener(), popup);
    ActivateNextPopup();
}

void PopupManager::ActivateNextPopup()
{
    if (popupQueue.empty()) return;
    std::erase_if(popupQueue, [](const Ref<PopUpBase>& popup) { return !popup; });
    if (std::exchange(forceOrderbyPriority, false)) {
        OrderByPriority();
    } else if (currentActivePopup) {
        // the new popup isn't the first in the queue, so it has to wait
        if (currentActivePopup == popupQueue.front()) return;
        Hide(*currentActivePopup);
    }
    currentActivePopup = popupQueue.empty() ? nullptr : popupQueue.front();
    if (!currentActivePopup) return;
    currentActivePopup->Enable(false);
    IgnoreEarlierTouches(*currentActivePopup);
}

/// Sorts the queue by priority. The visible popup comes after others with the same priority.
void PopupManager::OrderByPriority()
{
    if (currentActivePopup) Hide(*currentActivePopup);
    auto rank = [&](const Ref<PopUpBase>& popup) {
        return popup->priorityOrder - (popup == currentActivePopup ? 1.0f : 0.0f);
    };
    std::stable_sort(popupQueue.begin(), popupQueue.end(),
                     [&](const Ref<PopUpBase>& a, const Ref<PopUpBase>& b) { return rank(a) > rank(b); });
}

void PopupManager::LetRestoreWhenPressing(const Ref<PopUpBase>& popup, std::function<void()> hasGivenWay)
{
    if (popup && popup == currentActivePopup) m_uninvited = {popup, Time::UnscaledNow(), std::move(hasGivenWay)};
}

void PopupManager::PassOnPress()
{
    // seconds that a player needs to notice a popup; an earlier press can't be an answer to it
    constexpr double toRead = 0.5;
    if (!m_uninvited.popup) return;
    const bool isShown =
        m_uninvited.popup == currentActivePopup && !UiPointer::HasBeenSeen(m_uninvited.openedAt, toRead);
    const bool isPressed = std::ranges::any_of(Pointers::All(), &Pointer::isDown);
    if (isShown && !isPressed) return;
    const Uninvited gone = std::exchange(m_uninvited, {});
    if (!isShown) return;
    const SceneObject* pressed = UiPointer::Selected();
    const bool hasTakenIt = pressed && pressed->GetInParents<PopUpBase>() == gone.popup.Get();
    DeactivatePopup(*gone.popup);
    if (gone.hasGivenWay) gone.hasGivenWay();
    // If the popup has appeared under a finger that was already down, it has taken a press that was meant for what lies
    // below. With the popup gone, the press is repeated there.
    if (!hasTakenIt) return;
    if (SceneObject* meant = UiPointer::ObjectAt(UiPointer::Position())) UiPointer::Tap(*meant);
}

// --- Closing

/// Called when a popup has closed. If a question now lies under the finger, it ignores the present touch, so that the
/// second of two quick presses doesn't answer it. Messages can be closed as quickly as the player likes.
static void IgnorePresentTouch()
{
    if (!UiPointer::IsPointing()) return;
    const SceneObject *pressed = UiPointer::Handling(), *now = UiPointer::ObjectAt(UiPointer::Position());
    if (!pressed || !now || now == pressed) return;
    const auto* popup = now->GetInParents<PopUpBase>();
    if (!popup || popup->callback) now->Get<TouchArea>()->Renew();
}

/// Brightens the screen slowly after a popup has closed, so that it doesn't flash if another one follows.
void PopupManager::Brighten(const PopUpBase& popup)
{
    constexpr float seconds = 0.25f;
    const Widget* shade = popup.Shade();
    if (!shade || !container) return;
    if (!m_shade) m_shade = Templates::Make("Component/PopupShade", *container);
    if (!m_shade) return;
    m_shade->SetActive(true);
    m_shade->Get<DrawGroup>()->SetAlpha(shade->FinalAlpha());
    TweenAlpha::Begin(*m_shade, seconds, 0.0f, {.then = [rest = m_shade] { rest->SetActive(false); }});
}

void PopupManager::Hide(PopUpBase& popup)
{
    Brighten(popup);
    popup.Disable(false);
}

/// Hides the popup at once, since another finger could still press its buttons until it is destroyed at the end of the
/// frame.
void PopupManager::TearDown(PopUpBase& popup)
{
    Brighten(popup);
    popup.DestroyPanelBase(true);
    popup.Object().SetActive(false);
    popup.Object().Destroy();
}

void PopupManager::DeactivatePopup(PopUpBase& popup)
{
    if (currentActivePopup == &popup) return DeactivatePopup();
    auto waiting = std::find(popupQueue.begin(), popupQueue.end(), &popup);
    if (waiting != popupQueue.end())
        popupQueue.erase(waiting);
    else if (popup.dontQueue)
        currentActivePopupDontQueue = nullptr;
    else
        return;
    TearDown(popup);
}

void PopupManager::DeactivatePopup()
{
    if (!popupQueue.empty()) popupQueue.erase(popupQueue.begin());
    if (currentActivePopup) TearDown(*currentActivePopup);
    currentActivePopup = nullptr;
    ActivateNextPopup();
    IgnorePresentTouch();
}

void PopupManager::DeactivatePopup(const std::string& tag)
{
    std::vector<Ref<PopUpBase>> closing;
    std::erase_if(popupQueue, [&](const Ref<PopUpBase>& popup) {
        if (!popup || popup->callbackTag != tag) return false;
        closing.push_back(popup);
        return true;
    });
    for (const Ref<PopUpBase>& popup : closing)
        if (popup) TearDown(*popup);
    if (!currentActivePopup || currentActivePopup->callbackTag != tag) return;
    currentActivePopup = nullptr;
    ActivateNextPopup();
}

bool PopupManager::IsExactly(const Ref<PopUpBase>& popup, const std::type_info& type)
{
    const PopUpBase* live = popup.Get();
    return live && typeid(*live) == type;
}

void PopupManager::ClosePopups(const std::type_info& type)
{
    for (const Ref<PopUpBase>& popup : std::vector<Ref<PopUpBase>>(popupQueue))
        if (IsExactly(popup, type)) popup->ClosePopup(true);
}

PopUpBase* PopupManager::FindPopup(const std::type_info& type) const
{
    for (const Ref<PopUpBase>& popup : popupQueue)
        if (IsExactly(popup, type)) return popup.Get();
    return nullptr;
}

bool PopupManager::AttemptClosePopup()
{
    bool isQueued = GetPopupActive();
    Ref<PopUpBase> popup = isQueued ? currentActivePopup : currentActivePopupDontQueue;
    if (!popup) return false;
    if (popup->restrictBackbutton)
        UIManager::OnMenuShowToastEvent();
    else
        popup->EscapeKeyHandler();
    return true;
}
