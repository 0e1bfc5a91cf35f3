// The list of the menu's screens: the state that shows each of them, and its layout. Each family of screens lists its
// own:
//
//     MenuScreens::List<PanelMenuStore>({.state = UIManager::MenuState::STORE, .isPlace = false});
//
// To open a screen with certain contents, call a static function of that screen, which uses the functions below.
#pragma once

#include "engine/base/TypeName.h"
#include "engine/scene/ComponentTypes.h"
#include "ui/framework/PanelBase.h"
#include "ui/framework/UIManager.h"

#include <optional>
#include <vector>

namespace MenuScreens {

struct Row
{
    // the menu's state that shows the screen; NULL_: the screen opens over others
    UIManager::MenuState state = UIManager::MenuState::NULL_;
    // whether the bar at the menu's lower edge has a button for the screen; otherwise the previous screen's button
    // stays highlighted
    bool isPlace = true;
    // whether the screen is created together with the menu, rather than when it is first needed
    bool isMadeWithMenu = false;
    std::string layout; // the layout's name, below "03_UI_Assets/Prefabs/Menu/"; empty: the name of the class
    // units from the top bar down to the place at the left edge where a notification covers nothing; absent if there is
    // no such place
    std::optional<float> freeBelowBar = {};
    // the menu states in which a notification covers nothing below the top bar; empty: all
    std::vector<UIManager::MenuState> freeIn = {};
};
void List(Row row);
template <class T> void List(Row row)
{
    ComponentTypes::RegisterListed<T>();
    if (row.layout.empty()) row.layout = TypeName(*ComponentTypes::KindOf<T>().type);
    List(std::move(row));
}

const std::vector<Row>& All();
/// Returns the screen that belongs to the state; null if there is none.
const Row* Of(UIManager::MenuState state);
/// The screen that the player sees: the last one that was opened over others, or the one of the present state. Null if
/// there is none.
const Row* Uppermost();

/// Calls `use` with the screen as soon as it exists: at once, or a moment later if it has to be created.
///
///     MenuScreens::Use<PanelMenuSquadInfo>([who](PanelMenuSquadInfo& squad) {
///         squad.Choose(who);
///         UIManager::OnMenuUITransitionEvent(UIManager::MenuState::SQUAD);
///     });
template <class T> void Use(std::function<void(T&)> use)
{
    if (UIManager* manager = UIManager::GetInstance())
        manager->UseMenuScreen(TypeName(typeid(T)), [use = std::move(use)](PanelBase& panel) {
            if (T* screen = panel.Object().template Get<T>()) use(*screen);
        });
}

/// Returns the screen; null if it doesn't exist yet.
template <class T> T* Get()
{
    const UIManager* manager = UIManager::GetInstance();
    PanelBase* panel = manager ? manager->GetMenuScreen(TypeName(typeid(T))) : nullptr;
    return panel ? panel->Object().template Get<T>() : nullptr;
}

/// Opens a screen over another one, such as the choice of a team over a map. It is hidden together with `below`, and
/// shown again with it. If another screen opens the same screen later, it belongs to that one from then on.
template <class T> void OpenOver(PanelBase& below, std::function<void(T&)> open)
{
    if (UIManager* manager = UIManager::GetInstance())
        manager->OpenOver(below, TypeName(typeid(T)), [open = std::move(open)](PanelBase& panel) {
            if (T* screen = panel.Object().template Get<T>()) open(*screen);
        });
}
/// Returns the screen of this class that was opened over `below`; null if there is none.
template <class T> T* GetOver(const PanelBase& below)
{
    const UIManager* manager = UIManager::GetInstance();
    PanelBase* panel = manager ? manager->GetOver(below, TypeName(typeid(T))) : nullptr;
    return panel ? panel->Object().template Get<T>() : nullptr;
}
/// Returns the screen that was opened over `below`, if it still waits for the player's choice; otherwise null.
template <class T> T* GetWaiting(const PanelBase& below)
{
    T* panel = GetOver<T>(below);
    return panel && panel->IsWaiting() ? panel : nullptr;
}

}
