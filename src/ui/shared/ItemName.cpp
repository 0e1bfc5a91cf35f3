#include "ui/shared/ItemName.h"

#include "engine/ui/layout/Template.h"
#include "engine/ui/widgets/Label.h"
#include "items/ItemInfo.h"
#include "ui/shared/PanelMenuItemObject.h"

void ItemName::Show(PanelMenuItemObject& tile, const ItemInfo& item)
{
    const SceneObject* own = tile.Object().Find("ItemName");
    const Ref<Label> name = own ? Ref<Label>(own->Get<Label>())
                                : Templates::Make<Label>("Component/ItemName", tile.Object(), CopyName::Kept);
    const std::string title = PanelMenuItemObject::GetTitle(item);
    name->SetText(tile.labelInfo->Text() == title ? "" : title); // some tiles say it themselves
}
