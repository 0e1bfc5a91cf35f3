#include "screens/store/PanelPopupStoreItemInfo.h"
#include "shop/StoreDataManager.h"
#include "ui/framework/MenuScreens.h"
#include "ui/framework/Popups.h"

class PanelMenuStore;
class PanelMenuStoreItem;

static void ShowProduct()
{
    Popups::Open<PanelPopupStoreItemInfo>(
        StoreDataManager::Current().Sections().back().m_StoreSectionGroup.front().m_StoreDataItemList.front());
}

void StoreScreens()
{
    ComponentTypes::RegisterListed<PanelMenuStoreItem>();
    MenuScreens::List<PanelMenuStore>(
        {.state = UIManager::MenuState::STORE, .isReturnedTo = false, .isMadeWithMenu = true});
    Popups::List<PanelPopupStoreItemInfo>(ShowProduct);
}
