/*
 * Shows a manager class as icon and name, both taken from PanelMenuMgrObject, so that they match
 * the other manager cards.
 */
#include "ui/shared/cards/ManagerClassObject.h"

#include "engine/base/Fields.h"
#include "engine/scene/ListedComponent.h"
#include "engine/ui/widgets/Label.h"
#include "engine/ui/widgets/Sprite.h"
#include "ui/shared/cards/PanelMenuMgrObject.h"

LISTED_COMPONENT(ManagerClassObject);

void ManagerClassObject::Describe(Fields& f) { MEMBERS(f, classImg, classNameText); }

void ManagerClassObject::SetClassIcon(eTeamManagerClass type)
{
    classImg->SetSpriteName(PanelMenuMgrObject::GetTypeSprite(type));
    classNameText->SetText(PanelMenuMgrObject::GetManagerClassNameStr(type));
}
