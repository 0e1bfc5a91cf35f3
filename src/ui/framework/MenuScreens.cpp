#include "ui/framework/MenuScreens.h"

#include <algorithm>

static std::vector<MenuScreens::Row>& Rows()
{
    static auto& rows = *new std::vector<MenuScreens::Row>;
    return rows;
}

const std::vector<MenuScreens::Row>& MenuScreens::All() { return Rows(); }

void MenuScreens::List(Row row)
{
    auto isSame = [&](const Row& known) { return known.state == row.state && known.layout == row.layout; };
    if (std::ranges::none_of(Rows(), isSame)) Rows().push_back(std::move(row));
}

const MenuScreens::Row* MenuScreens::Of(UIManager::MenuState state)
{
    if (state == UIManager::MenuState::NULL_) return nullptr; // screens without a state open over others
    const auto found = std::ranges::find(Rows(), state, &Row::state);
    return found == Rows().end() ? nullptr : &*found;
}

const MenuScreens::Row* MenuScreens::Uppermost()
{
    const UIManager* manager = UIManager::GetInstance();
    const auto isOpenOverOthers = [&](const Row& row) {
        const PanelBase* screen =
            manager && row.state == UIManager::MenuState::NULL_ ? manager->GetMenuScreen(row.layout) : nullptr;
        return screen && screen->IsOpen();
    };
    const auto over = std::ranges::find_if(Rows(), isOpenOverOthers);
    return over == Rows().end() ? Of(UIManager::GetStateMenu()) : &*over;
}
