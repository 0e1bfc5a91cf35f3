#include "screens/boosts/PanelPopupFeaturedObject.h"

#include "engine/base/Fields.h"
#include "engine/scene/ListedComponent.h"
#include "engine/ui/Widgets.h"
#include "ui/shared/PanelMenuItemObject.h"

LISTED_COMPONENT(PanelPopupFeaturedObject);

void PanelPopupFeaturedObject::Describe(Fields& f) { MEMBERS(f, labelDesc, gridCharacters); }

void PanelPopupFeaturedObject::LoadGroup(const std::string& text, const std::vector<ItemInfo>& items)
{
    labelDesc->SetText(text);
    PanelMenuItemObject::ShowAll(*gridCharacters, items);
}
