// Opens a popup with what it is to show:
//
//     Popups::Open<PanelPopupStoreItemInfo>(product);
//     Popups::Ask<PanelPopupYesNo>("RESET", OnAnswer, PanelPopupYesNo::Question{.title = Texts::Get("k_RESET_TITLE")});
//
// Each family of screens lists its popups, with a function that shows one with made-up data: `./play --scene Popups`
// and the tests go through them.
#pragma once

#include "engine/base/TypeName.h"
#include "engine/scene/ComponentTypes.h"
#include "ui/framework/popups/PopupManager.h"

#include <functional>

namespace Popups {

/// With somebody who hears of its buttons, together with a tag of his own. Absent where the game has no screens.
template <class T, class... Args> Ref<T> Ask(std::string tag, PopupManagerButtonDelegate callback, Args&&... args)
{
    Ref<PopupManager> manager = PopupManager::GetInstance();
    if (!manager) return {};
    Ref<T> popup = manager->ActivatePopUp<T>(TypeName(typeid(T)), std::move(tag), std::move(callback));
    if (popup) popup->ShowPopup(std::forward<Args>(args)...);
    return popup;
}
template <class T, class... Args> Ref<T> Open(Args&&... args) { return Ask<T>({}, {}, std::forward<Args>(args)...); }
/// What is opened there comes as if the shown popup had opened it: in its place, until it is closed.
void OverOthers(const std::function<void()>& open);

struct Example
{
    std::string name; // of its class and layout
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
