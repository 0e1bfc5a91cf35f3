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
    // some screens have no state, since they open over others
    if (state == UIManager::MenuState::NULL_) return nullptr;
    const auto found = std::ranges::find(Rows(), state, &Row::state);
    return found == Rows().end() ? nullptr : &*found;
}

const MenuScreens::Row* MenuScreens::Uppermost()
{
    const UIManager* manager = UIManager::GetInstance();
    const PanelBase* screen = manager ? manager->GetMenuScreen() : nullptr;
    const auto liesOver = [&](const Row& row) {
        const PanelBase* over = screen ? manager->GetOver(*screen, row.layout) : nullptr;
        return over && over->IsOpen();
    };
    const Row* uppermost = Of(UIManager::GetStateMenu());
    for (auto over = std::ranges::find_if(Rows(), liesOver); over != Rows().end();
         over = std::ranges::find_if(Rows(), liesOver)) {
        uppermost = &*over;
        screen = manager->GetMenuScreen(over->layout);
    }
    return uppermost;
}
