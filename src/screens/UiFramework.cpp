/*
 * Brings up the menus in two stages. First it registers the framework's component types, assets
 * and popups and lets the screens register theirs; then it connects events and creates the lasting
 * objects for popups, input and screens. The first stage runs on each call of Start, the second
 * only while there is no popup manager. Colours are chosen by a function handed to UIManager, and
 * the team events ask that manager to reset its theme.
 */
#include "screens/UiFramework.h"

#include "core/audio/AudioManager.h"
#include "core/components/CoreComponents.h"
#include "core/graphics/QualityCheck.h"
#include "core/helpers/StringIdentifier.h"
#include "engine/scene/Scenes.h"
#include "engine/ui/drawing/SpriteAtlas.h"
#include "engine/ui/pointer/UiPointer.h"
#include "game/GameManager.h"
#include "game/RemoteSwitches.h"
#include "modes/events/PlayerTeamSystem.h"
#include "screens/DeepLinks.h"
#include "screens/news/MenuNotices.h"
#include "screens/tutorial/TutorialChain.h"
#include "ui/framework/PanelBlocker.h"
#include "ui/framework/PanelConnecting.h"
#include "ui/framework/PanelLoading.h"
#include "ui/framework/PanelMenuSubNavigation.h"
#include "ui/framework/PanelMenuSubNavigationObject.h"
#include "ui/framework/PanelNotificationText.h"
#include "ui/framework/TweenRotationUnclamped.h"
#include "ui/framework/UIManager.h"
#include "ui/framework/UITheme.h"
#include "ui/framework/input/MenuKeyboard.h"
#include "ui/framework/input/MouseArrow.h"
#include "ui/framework/input/Reach.h"
#include "ui/framework/input/ScreenKeyboard.h"
#include "ui/framework/input/VirtualCursorController.h"
#include "ui/framework/lists/UIGridWrap.h"
#include "ui/framework/lists/UIListWrap.h"
#include "ui/framework/lists/UIScrollBarWrap.h"
#include "ui/framework/popups/PanelPopupConsent.h"
#include "ui/framework/popups/PanelPopupOk.h"
#include "ui/framework/popups/PanelPopupYesNo.h"
#include "ui/framework/popups/PanelPopupYesNoMaybe.h"
#include "ui/framework/popups/Popups.h"

// These classes are only named as template arguments in ListFramework, so a declaration is enough
// and their headers aren't needed here.
class Badge;
class Bystander;
class EnlargedFrame;
class FittedFrame;
class FreeRoom;
class PanelNotification;
class PanelTooltip;
class SnugFrame;
class TabStrip;

void ListScreens(); // Registers all screens. The build generates this function from the screens' files.

/// Makes an object that outlives changes of the scene. It is active at once, even while a scene is being built.
static SceneObject& MakeLasting(const char* name)
{
    SceneObject& object = SceneObject::Create(name);
    Scenes::KeepAcrossLoads(object);
    return object;
}

static void ListFramework()
{
    ComponentTypes::Register<PopupManager, UIManager>();
    ComponentTypes::Register<PanelBase, PanelBlocker, PanelConnecting, PanelLoading, PanelMenuSubNavigation,
                             PanelMenuSubNavigationObject, PanelNotificationText>();
    ComponentTypes::Register<UIGridWrap, UIListWrap, UIScrollBarWrap, UIThemeColor, ShadowSettings>();
    ComponentTypes::RegisterListed<Badge, Bystander, EnlargedFrame, FittedFrame, FreeRoom, PanelNotification, PanelTooltip,
                                   ScreenKeyboard, SnugFrame, TabStrip, TweenRotationUnclamped>();
    DataAsset::Register<LoadingTipScript, UIConfig>();
    // Each popup is listed with a function that opens it with sample content, so it can be shown
    // without the situation that normally calls for it.
    Popups::List<PanelPopupOk>([] { Popups::Open<PanelPopupOk>("Title", "A few words.", false); });
    Popups::List<PanelPopupConsent>([] { Popups::Open<PanelPopupConsent>(); });
    Popups::List<PanelPopupYesNo>(
        [] { Popups::Open<PanelPopupYesNo>(PanelPopupYesNo::Question{.title = "Title", .info = "Really?"}); });
    Popups::List<PanelPopupYesNoMaybe>([] {
        Popups::Open<PanelPopupYesNoMaybe>(PanelPopupYesNoMaybe::Question{
            .title = "Title", .info = "Really?", .left = "No", .center = "Maybe", .right = "Yes"});
    });
}

/// Returns the menus' colours for the wrestling show that the player has joined.
static const UITheme& ThemeOfPlayer(const UIConfig& config)
{
    // The switch is asked first: while it is on, the special theme replaces those of all shows.
    if (RemoteSwitches::Get().IsSpecialThemeEnabled) return config.ThemeSpecial;
    switch (PlayerTeamSystem::Current().GetMySelectedShowType()) {
    case eShowType::TORVEL:
    case eShowType::SPECIAL_1:
        return config.ThemeBrand1;
    case eShowType::SKELDA:
        return config.ThemeBrand2;
    // A show without a case of its own still gets a valid theme, so a new show type doesn't break
    // the menus.
    default:
        return config.ThemeDefault;
    }
}

/// Updates the menus' colours, which are those of the wrestling show that the player has joined.
static void UpdateTheme()
{
    // The team events are connected before UIManager is created, so one of them may find no
    // manager. There is nothing to recolour then.
    if (UIManager* manager = UIManager::GetInstance()) manager->ResetTheme(true);
}

void UiFramework::Start()
{
    // Set before UIManager is added below, so that the function is in place when the manager first
    // asks for colours.
    UIManager::ChooseTheme = ThemeOfPlayer;
    RegisterCoreComponents();
    ListFramework();
    ListScreens();
    // A further call stops here, since it would otherwise make a second set of lasting objects.
    // The registrations above do run again.
    if (PopupManager::GetInstance()) return;
    SpriteAtlas::Find({}); // reads the pictures of all sprites in the background, while the rest of the game starts
    AudioManager::Instance().LoadAudioGroups("Audio_UI");
    // The connection is allocated and never deleted, so no destructor runs for it when the program
    // ends. A plain static object would be destroyed then, in an order that is hard to control.
    static Connection& links = *new Connection;
    links = GameManager::OnDeepLink.Connect(DeepLinks::OpenLink);
    static Connection &joined = *new Connection, &left = *new Connection;
    // Joining a team and losing one can both change the selected show, and with it the result of
    // ThemeOfPlayer.
    joined = PlayerTeamSystem::OnTeamSelectedEvent.Connect(UpdateTheme);
    left = PlayerTeamSystem::OnTeamDisolveEvent.Connect(UpdateTheme);
    MakeLasting("PopupManager").Add<PopupManager>();
    MakeLasting("VirtualCursor").Add<VirtualCursorController>();
    MakeLasting("MenuKeyboard").Add<MenuKeyboard>();
    MouseArrow::Start();
    ScreenKeyboard::Start();
    UiPointer::SetFingerHelp(Reach::NearlyPressedBy);
    // TutorialChain and MenuNotices sit on the same object as UIManager and are added after it, so
    // the three outlive scene changes together.
    SceneObject& screens = MakeLasting(StringIdentifier::UIManagerObject);
    screens.Add<UIManager>();
    screens.Add<TutorialChain>();
    screens.Add<MenuNotices>();
}
