#include "screens/store/PanelMenuStoreItemContainerObject.h"

#include "engine/base/Fields.h"
#include "engine/data/Texts.h"
#include "engine/scene/ListedComponent.h"
#include "engine/ui/Widgets.h"
#include "screens/store/PanelMenuStoreItemContainerInfoObject.h"
#include "screens/store/StoreWords.h"
#include "shop/StoreDataManager.h"
#include "ui/shared/Rows.h"

LISTED_COMPONENT(PanelMenuStoreItemContainerObject);

void PanelMenuStoreItemContainerObject::Describe(Fields& f)
{
    PanelMenuStoreItemOfferObject::Describe(f);
    MEMBERS(f, labelChoose, gridContainer);
}

/// Returns one of the products from which the player can choose. Null if a bundle stands at this place.
static const StoreDataItem* ProductAt(const StoreDataItem& container, size_t place)
{
    const std::vector<std::string>& ids = container.containerBundleImageList;
    const bool hasProducts = container.m_ItemCategory == eItemCategory::CONTAINER_OFFER && place < ids.size();
    return hasProducts ? StoreDataManager::Current().GetStoreDataItem(ids[place]) : nullptr;
}

static std::string NameAt(const StoreDataItem& container, size_t place)
{
    if (const StoreDataItem* product = ProductAt(container, place)) return StoreWords::TitleOf(*product);
    const std::vector<std::string>& names = container.containerBundleNameDescList;
    return place < names.size() ? Texts::Get(names[place]) : "";
}

const StoreDataItem& PanelMenuStoreItemContainerObject::ProductForSale() const
{
    const StoreDataItem* product = ProductAt(m_product, static_cast<size_t>(m_product.selectedContainerBundle));
    return product ? *product : m_product;
}

void PanelMenuStoreItemContainerObject::LoadIcon()
{
    const size_t count = m_product.m_ItemCategory == eItemCategory::CONTAINER_OFFER
                             ? m_product.containerBundleImageList.size()
                             : m_product.containerBundleList.size();
    if (m_product.selectedContainerBundle < 0 || std::cmp_greater_equal(m_product.selectedContainerBundle, count))
        m_product.selectedContainerBundle = 0;
    labelChoose->SetText(Texts::Format("k_CONTAINER_CHOOSE_OFFER", count));
    auto rows = Rows::MakeRows<PanelMenuStoreItemContainerInfoObject>(
        *gridContainer, "03_UI_Assets/Prefabs/Menu/PanelMenuStoreItemContainerInfoObject", count);
    const std::vector<std::string>& banners = m_product.containerBundleBannerImageList;
    for (size_t i = 0; i < rows.size(); ++i) {
        rows[i]->EnableItem(static_cast<int>(i), NameAt(m_product, i), i < banners.size() ? banners[i] : "");
        rows[i]->ToggleSelection(std::cmp_equal(i, m_product.selectedContainerBundle));
    }
    gridContainer->Reposition();
    LoadBundleContents();
}

void PanelMenuStoreItemContainerObject::OnBundleSelect(int index)
{
    if (index == std::exchange(m_product.selectedContainerBundle, index)) return;
    LoadIcon();
    LoadItem();
}
