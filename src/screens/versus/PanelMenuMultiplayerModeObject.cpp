#include "screens/versus/PanelMenuMultiplayerModeObject.h"

#include "engine/base/Fields.h"
#include "engine/scene/ListedComponent.h"
#include "engine/scene/SceneObject.h"

LISTED_COMPONENT(PanelMenuMultiplayerModeObject);

void PanelMenuMultiplayerModeObject::Describe(Fields& f)
{
    MEMBERS(f, &PanelMenuMultiplayerModeObject::OnButton_Select);
}

void PanelMenuMultiplayerModeObject::EnableEvent(float offset)
{
    Object().SetLocalPosition({offset, 0.0f, 0.0f});
    Object().SetActive(true);
}

void PanelMenuMultiplayerModeObject::DisableEvent() { Object().SetActive(false); }
void PanelMenuMultiplayerModeObject::OnButton_Select() { OnMultiplayerModeSelectEvent(); }
