#include "screens/store/PanelMenuStoreItemContainerObject.h"

#include "engine/base/Fields.h"
#include "engine/data/Texts.h"
#include "engine/scene/ListedComponent.h"
#include "engine/ui/Widgets.h"
#include "screens/store/PanelMenuStoreItemContainerInfoObject.h"
#include "ui/shared/Rows.h"

LISTED_COMPONENT(PanelMenuStoreItemContainerObject);

void PanelMenuStoreItemContainerObject::Describe(Fields& f)
{
    PanelMenuStoreItemOfferObject::Describe(f);
    MEMBERS(f, labelChoose, scrollContainer, gridContainer);
}

void PanelMenuStoreItemContainerObject::LoadIcon()
{
    const std::vector<std::string>& names = m_product.containerBundleNameDescList;
    const size_t count = m_product.containerBundleList.size();
    if (m_product.selectedContainerBundle < 0 || std::cmp_greater_equal(m_product.selectedContainerBundle, count))
        m_product.selectedContainerBundle = 0;
    labelChoose->SetText(Texts::Format("k_CONTAINER_CHOOSE_OFFER", count));
    auto rows = Rows::For<PanelMenuStoreItemContainerInfoObject>(
        *gridContainer, "03_UI_Assets/Prefabs/Menu/PanelMenuStoreItemContainerInfoObject", count);
    for (size_t i = 0; i < rows.size(); ++i) {
        rows[i]->EnableItem(static_cast<int>(i), i < names.size() ? Texts::Get(names[i]) : "");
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
