#include "ui/UiFramework.h"

#include "core/components/CoreComponents.h"
#include "engine/scene/ComponentTypes.h"
#include "engine/scene/Scenes.h"
#include "ui/framework/PopupManager.h"
#include "ui/popups/PopupTypes.h"
#include "ui/title/PanelMenuTitle.h"

void UiFramework::Start()
{
    RegisterCoreComponents();
    ComponentTypes::Register<PopupManager>();
    RegisterPopupTypes();
    ComponentTypes::Register<PanelMenuTitle>();
    if (PopupManager::GetInstance()) return;
    SceneObject& popups = SceneObject::Create("PopupManager");
    Scenes::KeepAcrossLoads(popups); // active at once, while a scene is still being built
    popups.Add<PopupManager>();
}
