#include "screens/store/PanelMenuStoreItemContainerInfoObject.h"

#include "engine/base/Fields.h"
#include "engine/scene/ListedComponent.h"
#include "engine/ui/widgets/Label.h"
#include "engine/ui/widgets/Picture.h"
#include "screens/store/PanelMenuStoreItemContainerObject.h"
#include "ui/shared/RemotePicture.h"

LISTED_COMPONENT(PanelMenuStoreItemContainerInfoObject);

void PanelMenuStoreItemContainerInfoObject::Describe(Fields& f)
{
    MEMBERS(f, objToggle, labelName, textureBanner, &PanelMenuStoreItemContainerInfoObject::OnButton_Select);
    SKIPPED(f, _index);
}

void PanelMenuStoreItemContainerInfoObject::EnableItem(int index, const std::string& name, const std::string& banner)
{
    _index = index;
    labelName->SetText(name);
    textureBanner->SetEnabled(false);
    RemotePicture::Show(*textureBanner, banner);
}

void PanelMenuStoreItemContainerInfoObject::ToggleSelection(bool on) { objToggle->SetActive(on); }

void PanelMenuStoreItemContainerInfoObject::OnButton_Select()
{
    if (auto* container = Object().GetInParents<PanelMenuStoreItemContainerObject>()) container->OnBundleSelect(_index);
}
