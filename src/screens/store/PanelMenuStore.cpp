#include "screens/store/PanelMenuStore.h"

#include "engine/base/Fields.h"
#include "engine/data/Texts.h"
#include "engine/scene/ListedComponent.h"
#include "engine/ui/Widgets.h"
#include "player/save/PlayerSaveData.h"
#include "screens/frame/PanelMenuNavigation.h"
#include "screens/store/PanelMenuStoreItem.h"
#include "screens/store/PanelPopupStoreItemInfo.h"
#include "shop/StoreDataManager.h"
#include "ui/framework/MenuScreens.h"
#include "ui/framework/PanelMenuSubNavigation.h"
#include "ui/framework/Popups.h"
#include "ui/shared/Rows.h"

#include <algorithm>

LISTED_COMPONENT(PanelMenuStore);

static constexpr eStoreDisplay display = eStoreDisplay::ITEMS;

void PanelMenuStore::Describe(Fields& f)
{
    PanelBase::Describe(f);
    MEMBERS(f, scrollItems, gridItems);
    SKIPPED(f, m_sections, m_section);
}

void PanelMenuStore::InitializePanel()
{
    untilDestroyed.Add(UIManager::BackEvent(UIManager::MenuState::STORE), this,
                       [] { PanelMenuNavigation::OnAttemptNavigationEvent(NavigationState::HOME); });
}

/// Some ids are the texts' own keys.
static std::string NameOf(const StoreSection& section)
{
    const std::string& id = section.m_StoreSectionID;
    return Texts::Get(id.starts_with("k_") ? id : "k_STORE_" + Text::ToUpper(id));
}

void PanelMenuStore::PrepareEnablePanel(bool)
{
    const StoreDataManager& store = StoreDataManager::Current();
    m_sections.clear();
    std::vector<std::string> names;
    for (size_t i = 0; i < store.Sections().size(); ++i) {
        if (!store.GetStoreSectionValid(i, display)) continue;
        m_sections.push_back(i);
        names.push_back(NameOf(store.Sections()[i]));
    }
    auto onTab = [this](int index) {
        ChangeSection(m_sections[static_cast<size_t>(index)]);
        return true;
    };
    PanelMenuSubNavigation::OnSubNavigationNavEvent(m_sections.empty() ? -1 : 0, names, onTab);
    UIManager::OnMenuSubstateChangeEvent(1);
    if (UIManager* manager = UIManager::GetInstance()) manager->ToggleBackground(true, true);
    if (!m_sections.empty()) ChangeSection(m_sections.front());
    sinceFilled.Add(PlayerSaveData::OnChanged, this, [this](eSave) { LoadItems(); });
}

void PanelMenuStore::ShowStoreTab(size_t section)
{
    MenuScreens::Use<PanelMenuStore>([section](PanelMenuStore& store) {
        UIManager::OnMenuUITransitionEvent(UIManager::MenuState::STORE);
        auto tab = std::ranges::find(store.m_sections, section) - store.m_sections.begin();
        if (std::cmp_less(tab, store.m_sections.size()))
            PanelMenuSubNavigation::OnAttemptSubNavigationEvent(static_cast<int>(tab));
    });
}

void PanelMenuStore::ShowStoreCategory(eItemCategory category, int subType)
{
    const StoreDataManager& store = StoreDataManager::Current();
    ShowStoreTab(store.GetStoreSection(category, subType).value_or(store.GetStoreSectionDefault(display)));
}

void PanelMenuStore::ShowStoreProduct(const std::string& productID)
{
    const StoreDataManager& store = StoreDataManager::Current();
    ShowStoreTab(store.GetStoreSection(productID).value_or(store.GetStoreSectionOffer()));
    if (const StoreDataItem* product = store.GetStoreDataItem(productID))
        Popups::Open<PanelPopupStoreItemInfo>(*product);
}

void PanelMenuStore::ChangeSection(size_t section)
{
    m_section = section;
    LoadItems();
    scrollItems->ResetPosition();
}

void PanelMenuStore::LoadItems()
{
    std::vector<const StoreDataItem*> products = StoreDataManager::Current().GetValidItems(m_section, display);
    auto rows =
        Rows::For<PanelMenuStoreItem>(*gridItems, "03_UI_Assets/Prefabs/Menu/PanelMenuStoreItem", products.size());
    for (size_t i = 0; i < rows.size(); ++i) rows[i]->EnableItem(*products[i]);
    gridItems->Reposition();
}
