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
