#include "screens/settings/PanelMenuSettingMultipleToggleObject.h"

#include "engine/scene/ListedComponent.h"
#include "engine/scene/SceneObject.h"

LISTED_COMPONENT(PanelMenuSettingMultipleToggleObject);

void PanelMenuSettingMultipleToggleObject::SetActiveIndex(int idx)
{
    int index = 0;
    for (int i = 0; i < Object().ChildCount(); ++i)
        if (SceneObject* mark = Object().Child(i).FindDeep("mark")) mark->SetActive(index++ == idx);
}
