// Opens popups, and shows the queued ones one at a time: in the order of their creation or, on request, by priority. If
// a button of a popup opens another one, the first popup is hidden until the new one is closed. The manager lives as
// long as the game. Popups.h has shorter functions for the usual cases.
#pragma once

#include "engine/base/Event.h"
#include "ui/framework/popups/PopUpBase.h"

#include <optional>
#include <typeinfo>

class PopupManager : public Component
{
public:
    using PopupManagerButtonDelegate = ::PopupManagerButtonDelegate;

    static Ref<PopupManager> GetInstance() { return _instance; }
    static void SetInstance(Ref<PopupManager> instance) { _instance = instance; } // At rest: nothing calls this yet

    // Raised when a button of any popup is pressed. At rest: nothing listens to this yet.
    [[clang::no_destroy]] static inline constinit Event<const std::string&, PopupButtonClick, PopUpBase*>
        OnButtonPressed;
    // Raised when a popup closes. The arguments are the popup's tag and the name of its object.
    [[clang::no_destroy]] static inline constinit Event<const std::string&, const std::string&> OnPopupCloseEvent;
    [[clang::no_destroy]] static inline constinit Event<const std::string&, const std::string&> OnPopupDisableEvent;
    [[clang::no_destroy]] static inline constinit Event<const std::string&, const std::string&> OnPopupEnableEvent;
    static void OnPopupButtonClick(const std::string& tag, PopupButtonClick clicktype, PopUpBase* popupobj);

    void Describe(Fields& f) override;
    void OnCreated() override;
    void OnStarted() override;
    void OnLateFrame() override;
    void OnDestroyed() override;

    /// Creates a popup of this class from a template in "03_UI_Assets/Prefabs/Popup/". If the queue is empty, the popup
    /// is shown at once. The caller fills the popup by calling its ShowPopup function.
    template <class T>
    Ref<T> ActivatePopUp(std::string_view templateName, std::string tag = {}, PopupManagerButtonDelegate callback = {})
    {
        return static_cast<T*>(CreatePopUp(templateName, KindOf<T>(), std::move(tag), std::move(callback), {}));
    }
    /// Shows a popup before all those with a lower priority, including the visible one. At rest: only tests call this
    /// yet.
    template <class T> Ref<T> ActivatePopUpWithPriority(std::string_view templateName, float priorityOrder,
                                                        std::string tag = {}, PopupManagerButtonDelegate callback = {})
    {
        return static_cast<T*>(
            CreatePopUp(templateName, KindOf<T>(), std::move(tag), std::move(callback), priorityOrder));
    }

    /// Closes all queued popups of exactly this class.
    template <class T> void ClosePopup() { ClosePopups(typeid(T)); }
    /// The first queued popup of exactly this class; absent if there is none.
    template <class T> Ref<T> GetPopup() const { return static_cast<T*>(FindPopup(typeid(T))); } // for tests
    template <class T> bool GetPopupActive() const { return IsExactly(currentActivePopup, typeid(T)); }

    /// For popups that open by themselves. If the player was just pressing something that the popup has covered, the
    /// popup closes, and the press is carried out. `hasGivenWay` is then called, for example to show the popup again
    /// later.
    void LetRestoreWhenPressing(const Ref<PopUpBase>& popup, std::function<void()> hasGivenWay = {});

    void DeactivatePopup(PopUpBase& popup);
    /// Closes the visible popup.
    void DeactivatePopup();
    /// Closes all queued popups with this tag.
    void DeactivatePopup(const std::string& tag);
    /// Handles the back key. False if there is no popup that uses it.
    bool AttemptClosePopup();

    Ref<PopUpBase> Shown() const { return currentActivePopup; }
    bool GetPopupActive() const { return static_cast<bool>(currentActivePopup); }
    bool GetPopupReallyActive() const { return currentActivePopup && currentActivePopup->GetActive(); }
    // Whether a popup is open that was opened outside of the queue. Only tests ask this.
    bool GetPopupActiveDonQueue() const { return static_cast<bool>(currentActivePopupDontQueue); }
    std::string GetActivePopupTag() const { return currentActivePopup ? currentActivePopup->callbackTag : ""; }

private:
    struct Kind
    {
        const std::type_info& type;
        PopUpBase* (*findOn)(const SceneObject&);
    };
    template <class T> static Kind KindOf()
    {
        return {typeid(T), [](const SceneObject& object) -> PopUpBase* { return object.Get<T>(); }};
    }
    PopUpBase* CreatePopUp(std::string_view templateName, const Kind& kind, std::string tag,
                           PopupManagerButtonDelegate callback, std::optional<float> priorityOrder);
    std::vector<Ref<PopUpBase>>::iterator FindOpener();
    void HandlePopUps(PopUpBase& popup);
    void ActivateNextPopup();
    void OrderByPriority();
    void Hide(PopUpBase& popup);
    void TearDown(PopUpBase& popup);
    void Brighten(const PopUpBase& popup);
    void PassOnPress();
    static bool IsExactly(const Ref<PopUpBase>& popup, const std::type_info& type);
    void ClosePopups(const std::type_info& type);
    PopUpBase* FindPopup(const std::type_info& type) const;

    static inline auto& _instance = *new Ref<PopupManager>;

    std::vector<Ref<PopUpBase>> popupQueue; // the visible popup, if any, comes first
    bool forceOrderbyPriority = false;      // whether to sort the queue before the next popup is shown
    Ref<PopUpBase> currentActivePopup;
    Ref<PopUpBase> currentActivePopupDontQueue; // the latest popup that was opened outside of the queue
    struct Uninvited
    {
        Ref<PopUpBase> popup;
        double openedAt = 0.0; // when the visible popup was opened, in unscaled seconds
        std::function<void()> hasGivenWay;
    };
    Uninvited m_uninvited;
    Ref<SceneObject> container;
    Ref<SceneObject> m_shade;
    int count = 0; // number of popups that were created so far
};
