// The menu's screens: which state of the menu shows which of them, and where they come from. Each family lists its own:
//
//     MenuScreens::List<PanelMenuStore>({.state = UIManager::MenuState::STORE, .isPlace = false});
//
// Whoever opens a screen with something in it calls a static function of that screen, which prepares it here.
#pragma once

#include "engine/base/TypeName.h"
#include "engine/scene/ComponentTypes.h"
#include "ui/framework/PanelBase.h"
#include "ui/framework/UIManager.h"

namespace MenuScreens {

struct Row
{
    UIManager::MenuState state = UIManager::MenuState::NULL_; // that shows it. None: it opens over others
    bool isPlace = true;                                      // else the bar below stays at the screen before it
    bool isMadeWithMenu = false;                              // others are made when they are first wanted
    std::string layout; // below "03_UI_Assets/Prefabs/Menu/"; otherwise it is called like its class
};
void List(Row row);
template <class T> void List(Row row)
{
    ComponentTypes::RegisterListed<T>();
    if (row.layout.empty()) row.layout = TypeName(*ComponentTypes::KindOf<T>().type);
    List(std::move(row));
}

const std::vector<Row>& All();
/// Null where no family has one for it.
const Row* Of(UIManager::MenuState state);

/// Hands over the screen as soon as it stands: now, or a moment later.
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

/// Null where it doesn't stand.
template <class T> T* Get()
{
    const UIManager* manager = UIManager::GetInstance();
    PanelBase* panel = manager ? manager->GetMenuScreen(TypeName(typeid(T))) : nullptr;
    return panel ? panel->Object().template Get<T>() : nullptr;
}

/// Opens a screen over the one that wants it: its team builder, its map. It leaves with it, and is still there for it
/// when it comes back. Whoever else opens it takes it over.
template <class T> void OpenOver(PanelBase& below, std::function<void(T&)> open)
{
    if (UIManager* manager = UIManager::GetInstance())
        manager->OpenOver(below, TypeName(typeid(T)), [open = std::move(open)](PanelBase& panel) {
            if (T* screen = panel.Object().template Get<T>()) open(*screen);
        });
}
/// Null where it hasn't opened that one.
template <class T> T* GetOver(const PanelBase& below)
{
    const UIManager* manager = UIManager::GetInstance();
    PanelBase* panel = manager ? manager->GetOver(below, TypeName(typeid(T))) : nullptr;
    return panel ? panel->Object().template Get<T>() : nullptr;
}

}
