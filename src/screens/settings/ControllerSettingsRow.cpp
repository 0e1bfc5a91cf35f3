#include "screens/settings/ControllerSettingsRow.h"

#include "engine/base/Fields.h"
#include "engine/scene/ListedComponent.h"
#include "engine/ui/Widgets.h"
#include "fight/hud/KeyCap.h"

LISTED_COMPONENT(ControllerSettingsRow);

void ControllerSettingsRow::Describe(Fields& f) { MEMBERS(f, labelUse, first, second); }

void ControllerSettingsRow::Show(const std::string& use, const ButtonFace& one, const ButtonFace& other)
{
    labelUse->SetText(use);
    first->Show(one);
    second->Object().SetActive(!other.IsEmpty());
    if (!other.IsEmpty()) second->Show(other);
}
