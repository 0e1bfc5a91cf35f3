/*
 * Sets up what the user interface needs before screens can appear. Start first registers the types
 * of components, data assets and popups, and then creates the two manager objects, which outlast
 * changes of scene. The panels themselves aren't created here.
 */
#include "ui/UiFramework.h"

#include "core/components/CoreComponents.h"
#include "core/helpers/StringIdentifier.h"
#include "engine/scene/ComponentTypes.h"
#include "engine/scene/Scenes.h"
#include "ui/framework/PanelBlocker.h"
#include "ui/framework/PanelConnecting.h"
#include "ui/framework/PanelLoading.h"
#include "ui/framework/PanelMenuSubNavigation.h"
#include "ui/framework/PanelMenuSubNavigationObject.h"
#include "ui/framework/PanelNotificationText.h"
#include "ui/framework/PanelPopupOk.h"
#include "ui/framework/PopupManager.h"
#include "ui/framework/UIGridWrap.h"
#include "ui/framework/UIListWrap.h"
#include "ui/framework/UIManager.h"
#include "ui/framework/UIScrollBarWrap.h"
#include "ui/framework/UITheme.h"
#include "ui/popups/PopupTypes.h"

// RegisterListed below only needs these two names, so declarations are enough.
class PanelMenuHome;
class PanelMenuIntro;

/// Active at once, while a scene is still being built.
static SceneObject& MakeLasting(const char* name)
{
    SceneObject& object = SceneObject::Create(name);
    // Without this, the managers would disappear with the scene in which they were created.
    Scenes::KeepAcrossLoads(object);
    return object;
}

void UiFramework::Start()
{
    RegisterCoreComponents();
    ComponentTypes::Register<PopupManager, UIManager>();
    ComponentTypes::Register<PanelBase, PanelBlocker, PanelConnecting, PanelLoading, PanelMenuSubNavigation,
                             PanelMenuSubNavigationObject>();
    ComponentTypes::Register<PanelNotificationText, PanelPopupOk>();
    ComponentTypes::Register<UIGridWrap, UIListWrap, UIScrollBarWrap, UIThemeColor>();
    DataAsset::Register<LoadingTipScript, UIConfig>();
    RegisterPopupTypes();
    ComponentTypes::RegisterListed<PanelMenuHome, PanelMenuIntro>();
    // A PopupManager that exists already means that both objects were made before. A second call
    // therefore repeats the registrations but doesn't double the managers.
    if (PopupManager::GetInstance()) return;
    MakeLasting("PopupManager").Add<PopupManager>();
    MakeLasting(StringIdentifier::UIManagerObject).Add<UIManager>();
}
