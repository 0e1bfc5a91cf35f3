#include "screens/store/PanelMenuStoreItemContainerInfoObject.h"

#include "engine/base/Fields.h"
#include "engine/scene/ListedComponent.h"
#include "engine/ui/widgets/Label.h"
#include "screens/store/PanelMenuStoreItemContainerObject.h"

LISTED_COMPONENT(PanelMenuStoreItemContainerInfoObject);

void PanelMenuStoreItemContainerInfoObject::Describe(Fields& f)
{
    MEMBERS(f, objToggle, labelName, &PanelMenuStoreItemContainerInfoObject::OnButton_Select);
    SKIPPED(f, _index);
}

void PanelMenuStoreItemContainerInfoObject::EnableItem(int index, const std::string& name)
{
    _index = index;
    labelName->SetText(name);
}

void PanelMenuStoreItemContainerInfoObject::ToggleSelection(bool on) { objToggle->SetActive(on); }

void PanelMenuStoreItemContainerInfoObject::OnButton_Select()
{
    if (auto* container = Object().GetInParents<PanelMenuStoreItemContainerObject>()) container->OnBundleSelect(_index);
}
