// Opens popups with their contents:
//
//     Popups::Open<PanelPopupStoreItemInfo>(product);
//     Popups::Ask<PanelPopupYesNo>("RESET", OnAnswer, PanelPopupYesNo::Question{.title = Texts::Get("k_RESET_TITLE")});
//
// Each family of screens lists its popups, with a function that shows each one with invented data. `./play --scene
// Popups` and the tests use that list.
#pragma once

#include "engine/base/TypeName.h"
#include "engine/scene/ComponentTypes.h"
#include "ui/framework/popups/PopupManager.h"

#include <functional>

namespace Popups {

/// Opens a popup with a callback for its buttons, which also receives `tag`. Absent if the game has no screens.
template <class T, class... Args> Ref<T> Ask(std::string tag, PopupManagerButtonDelegate callback, Args&&... args)
{
    Ref<PopupManager> manager = PopupManager::GetInstance();
    if (!manager) return {};
    Ref<T> popup = manager->ActivatePopUp<T>(TypeName(typeid(T)), std::move(tag), std::move(callback));
    if (popup) popup->ShowPopup(std::forward<Args>(args)...);
    return popup;
}
template <class T, class... Args> Ref<T> Open(Args&&... args) { return Ask<T>({}, {}, std::forward<Args>(args)...); }
/// Calls `open`. The popups that it opens are shown before the visible popup, as if a button of that popup had opened
/// them.
void OverOthers(const std::function<void()>& open);

struct Example
{
    std::string name; // name of the popup's class, which is also that of its layout
    void (*show)();
};
void List(Example example);
template <class T> void List(void (*show)())
{
    ComponentTypes::RegisterListed<T>();
    List({TypeName(*ComponentTypes::KindOf<T>().type), show});
}
const std::vector<Example>& All();

}
