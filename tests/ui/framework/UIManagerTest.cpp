/*
 * Walks through the menu and a fight, and checks which panels stand on the screen and where the
 * back key leads. The fixture writes a bare layout for the usual panels, registers empty scenes,
 * and makes its own WholeGame the current GameManager. Enter changes the game's state and waits
 * for UIManager to load; the tests then send transitions, go back or open one screen over another,
 * and look at Shown or GetStateMenu. Some screens are made only on their first use, so tests let
 * 0.3 s pass before they look for these.
 */
#include "ui/framework/UIManager.h"

#include "engine/scene/ComponentTypes.h"
#include "engine/ui/widgets/Widget.h"
#include "game/WholeGame.h"
#include "screens/UiFramework.h"
#include "services/platform/PlatformTypes.h"
#include "services/platform/QVNativeShortcutIconUtil.h"
#include "support/TestLayouts.h"
#include "support/UiPlayer.h"
#include "ui/framework/Guide.h"
#include "ui/framework/MenuScreens.h"
#include "ui/framework/UITheme.h"
#include "ui/framework/popups/PopupManager.h"

#include <gmock/gmock.h>

using testing::ElementsAre;
using testing::IsEmpty;
using MenuState = UIManager::MenuState;
using GameState = UIManager::GameState;

namespace {

// Adds nothing to PanelBase, so the tests see only what UIManager does with its panels.
class AnyPanel : public PanelBase
{};

class UIManagerTest : public testing::Test
{
protected:
    UIManagerTest()
    {
        ComponentTypes::Register<AnyPanel>("AnyPanel");
        // The scenes put up nothing themselves and are finished at once. What appears on the
        // screen comes from elsewhere, such as UIManager.
        for (const char* name : {"_Menu", "_Game"}) Scenes::Register(name, [](Scene&) -> Routine { co_return; });
        for (const char* panel :
             {"Menu/PanelMenuIntro", "Menu/PanelMenuLate", "Menu/PanelMenuBackground", "Menu/PanelMenuPlayer",
              "Menu/PanelMenuHome", "Menu/PanelMenuSquadInfo", "Menu/PanelMenuStore", "Menu/PanelMenuSettings",
              "Game/PanelGamePlayer", "Game/PanelGameSpecial", "Game/PanelGamePauseNew", "Game/PanelGameResultsOld"})
            m_layouts.Write(std::string("03_UI_Assets/Prefabs/") + panel, "<screen class=\"AnyPanel\"/>");
        RegisterPlatformTypes(); // registers the toast, a short message
        UiFramework::Start();
        GameManager::m_instance = &m_game;
    }
    // The game is a member and dies with the fixture, so the global pointer must be cleared. This
    // body runs before the members are destroyed.
    ~UIManagerTest() override { GameManager::m_instance = nullptr; }

    UIManager& Manager() { return *UIManager::GetInstance(); }
    // Half a second is enough for loading here. A failed ASSERT leaves only this function, so the
    // calling test would still go on.
    void Enter(eGameState state)
    {
        m_game.AttemptChangeState(state, false);
        UiPlayer::RunSeconds(0.5f);
        ASSERT_TRUE(UIManager::GetLoaded());
    }
    void EnterMenu()
    {
        // Must come before the state changes, since otherwise the menu begins with the title
        // screen and its touch instead of HOME.
        UIManager::SetIntroComplete(true);
        Enter(eGameState::MENU);
    }
    /// Returns the names of all panels on the screen.
    std::vector<std::string> Shown()
    {
        std::vector<std::string> names;
        for (PanelBase* panel : Scenes::FindComponents<PanelBase>()) {
            std::string name = panel->Name();
            // Makes "MenuHome" of "PanelMenuHome(Clone)": the first five letters go, and the
            // bracket at 13 leaves 13 - 5 = 8 letters. Without a bracket, find returns npos, and
            // the rest of the name is kept whole.
            names.push_back(name.substr(5, name.find('(') - 5));
        }
        return names;
    }

    // A menu state that has no screen, used to see how such a request is turned down.
    static constexpr auto withoutScreen = static_cast<MenuState>(16);

    TestLayouts m_layouts;
    WholeGame m_game;
};

}

TEST_F(UIManagerTest, TheMenuBeginsWithATouchAndShowsOneScreenAtATime)
{
    Enter(eGameState::MENU);
    EXPECT_EQ(UIManager::GetStateMenu(), MenuState::INTRO_TOUCH);
    EXPECT_THAT(Shown(), ElementsAre("MenuIntro"));
    UIManager::SetIntroComplete(true);
    UiPlayer::RunSeconds(1.0f);
    EXPECT_THAT(Shown(), ElementsAre("MenuBackground", "MenuPlayer", "MenuHome"));

    // This screen stands ready, so the change shows without a single frame in between. The
    // settings below need some time first.
    UIManager::OnMenuUITransitionEvent(MenuState::SQUAD);
    EXPECT_THAT(Shown(), ElementsAre("MenuBackground", "MenuPlayer", "MenuSquadInfo"));
    UIManager::OnMenuUITransitionEvent(MenuState::SETTINGS);
    UiPlayer::RunSeconds(0.3f);
    EXPECT_THAT(Shown(), ElementsAre("MenuBackground", "MenuPlayer", "MenuSettings")) << "made on its first use";
    UIManager::OnMenuUITransitionEvent(withoutScreen);
    UiPlayer::RunSeconds(0.3f);
    EXPECT_THAT(Shown(), ElementsAre("MenuBackground", "MenuPlayer", "NotificationText", "MenuSettings"))
        << "the player should be told that there is no such screen yet";
    EXPECT_EQ(UIManager::GetStateMenu(), MenuState::SETTINGS);
}

/// The player can start the game by a mode's icon on the device. The mode must then open at once, without the touch
/// that the title screen otherwise asks for, unless a lesson has to be shown first.
TEST_F(UIManagerTest, AModesIconLeadsThereWithoutATouch)
{
    // A guide that has something to show but neither leads into the ring nor holds the menu.
    // LeadsOn alone must be enough to keep the touch.
    struct Leader : Guide
    {
        bool LeadsIntoRing() override { return false; }
        bool LeadsOn() const override { return true; }
        bool HoldsMenu() const override { return false; }
    } leader;
    struct Case
    {
        const char* icon;
        Guide* guide;
        MenuState first;
    };
    // The same icon leads to STORY or to the title screen, depending on the guide. An icon that
    // matches no mode is ignored, and the menu begins as usual.
    const Case cases[] = {{"app.STORY", nullptr, MenuState::STORY},
                          {"app.STORY", &leader, MenuState::INTRO_TOUCH},
                          {"app.UNKNOWN", nullptr, MenuState::INTRO_TOUCH}};
    m_layouts.Write("03_UI_Assets/Prefabs/Menu/PanelMenuStory", "<screen class=\"AnyPanel\"/>");
    for (const Case& each : cases) {
        // Each round has to begin like a fresh start, without the state that the round before has
        // left.
        UIManager::Reset();
        // The icon and the guide must be set before the menu is entered, since it is then that the
        // first screen is chosen.
        QVNativeShortcutIconUtil::SetShortcutIconLaunchValue(each.icon);
        Guide::current = each.guide;
        m_game.AttemptChangeState(eGameState::MENU, true);
        UiPlayer::RunSeconds(0.5f);
        EXPECT_EQ(UIManager::GetStateMenu(), each.first) << each.icon;
        // The guide is a local object of this test, so the global pointer must not be left
        // pointing to it.
        Guide::current = nullptr;
    }
}

TEST_F(UIManagerTest, ARestartBeginsWithATouchAgain)
{
    EnterMenu();
    // EnterMenu has marked the intro as complete. Reset must take this back, or the menu would
    // skip the title screen.
    UIManager::Reset();
    m_game.AttemptChangeState(eGameState::MENU, true);
    UiPlayer::RunSeconds(0.5f);
    EXPECT_THAT(Shown(), ElementsAre("MenuIntro")) << "no loading screen lies over it";
}

TEST_F(UIManagerTest, PopupsTakeTheThemesColours)
{
    m_layouts.Write(
        "03_UI_Assets/Prefabs/Popup/Themed",
        R"(<dialog class="PopUpBase"><sprite name="glow" sprite="Glow"><UIThemeColor Type="POPUP_GLOW"/></sprite></dialog>)");
    ComponentTypes::Register<PopUpBase>("PopUpBase");
    Manager().ResetTheme(true);
    auto popup = PopupManager::GetInstance()->ActivatePopUp<PopUpBase>("Themed");
    Color glow = UiPlayer::Find(*popup, "glow").Get<Widget>()->GetColor();
    EXPECT_EQ(glow, Resources::Load<UIConfig>(UIConfig::ASSET_PATH)->ThemeDefault.ColorPopupGlow);
    // Two colours left at zero would be equal as well, so the blue part is also checked by itself.
    EXPECT_GT(glow.b, 0.9f);
}

TEST_F(UIManagerTest, AScreenThatIsLeftBeforeItStandsStaysAway)
{
    EnterMenu();
    UIManager::OnMenuUITransitionEvent(MenuState::SETTINGS);
    // The settings are still being made when the player turns back in the same frame. When they
    // are ready, they must not appear over HOME.
    UIManager::OnMenuUITransitionEvent(MenuState::HOME);
    UiPlayer::RunSeconds(0.3f);
    EXPECT_THAT(Shown(), ElementsAre("MenuBackground", "MenuPlayer", "MenuHome"));
}

TEST_F(UIManagerTest, BackLeadsWhereTheScreenSays)
{
    EnterMenu();
    int homes = 0, toasts = 0;
    Connection atHome = UIManager::BackEvent(MenuState::HOME).Connect([&] { ++homes; });
    Connection toast = UIManager::OnMenuShowToastEvent.Connect([&] { ++toasts; });
    // There is nothing to go back to from HOME, so the key goes to those who listen to this
    // screen's BackEvent.
    Manager().OnInput_Back();
    EXPECT_EQ(homes, 1);

    UIManager::OnMenuUITransitionEvent(MenuState::SETTINGS);
    Manager().OnInput_Back();
    EXPECT_EQ(UIManager::GetStateMenu(), MenuState::HOME);

    // Goes from SETTINGS through HOME, where the back key has led, to STORE and to SETTINGS again.
    // The previous screen is then HOME, as STORE is passed over.
    UIManager::OnMenuUITransitionEvent(MenuState::STORE);
    UIManager::OnMenuUITransitionEvent(MenuState::SETTINGS);
    EXPECT_EQ(UIManager::GetStateMenuPrev(), MenuState::HOME) << "the store is no place of its own";

    Manager().ShowLoading();
    // Under the loading screen the back key must do nothing, neither change the screen nor show a
    // toast.
    Manager().OnInput_Back();
    Manager().HideLoading();
    EXPECT_EQ(UIManager::GetStateMenu(), MenuState::SETTINGS);
    EXPECT_EQ(toasts, 0);
}

TEST_F(UIManagerTest, BackNeverLeadsInCircles)
{
    using enum UIManager::MenuState;
    EnterMenu();
    // With HOME the way is HOME, SETTINGS, STORE, SETTINGS, SQUAD. Going back visits SETTINGS,
    // then STORE, and from there HOME, although SETTINGS also came before STORE. Otherwise the
    // player would go round between these two.
    for (const MenuState next : {SETTINGS, STORE, SETTINGS, SQUAD}) UIManager::OnMenuUITransitionEvent(next);
    std::vector<MenuState> way;
    // The limit of five presses ends the loop even if the way back never reached HOME.
    for (int presses = 0; presses < 5 && UIManager::GetStateMenu() != HOME; ++presses) {
        Manager().OnInput_Back();
        way.push_back(UIManager::GetStateMenu());
    }
    EXPECT_THAT(way, ElementsAre(SETTINGS, STORE, HOME));
}

TEST_F(UIManagerTest, WhatLiesOverAScreenLeavesWithIt)
{
    MenuScreens::List({.layout = "PanelMenuBuilder"});
    m_layouts.Write("03_UI_Assets/Prefabs/Menu/PanelMenuBuilder", "<screen class=\"AnyPanel\"/>");
    EnterMenu();
    const auto open = [&] {
        // The function passed to OpenOver is called once the screen stands, which can take some
        // frames. It is this function that enables the screen.
        Manager().OpenOver(*Manager().GetMenuScreen(), "PanelMenuBuilder", [](PanelBase& it) { it.Enable(true); });
        UiPlayer::RunSeconds(0.3f);
    };
    UIManager::OnMenuUITransitionEvent(MenuState::SQUAD);
    open();
    PanelBase &squad = *Manager().GetMenuScreen(), &builder = *Manager().GetMenuScreen("PanelMenuBuilder");
    EXPECT_TRUE(builder.IsOpen());
    UIManager::OnMenuUITransitionEvent(MenuState::HOME);
    EXPECT_FALSE(builder.IsOpen());
    EXPECT_EQ(Manager().GetOver(squad, "PanelMenuBuilder"), &builder) << "the builder should wait there for the player";
    open();
    EXPECT_FALSE(Manager().GetOver(squad, "PanelMenuBuilder")) << "another screen has taken it over";

    // The player leaves in the same frame, before this screen can stand. The 0.3 s at the end give
    // a wrong call the time to happen.
    Manager().OpenOver(*Manager().GetMenuScreen(), "PanelMenuLate",
                       [](PanelBase&) { FAIL() << "the player has left, so the screen shouldn't open any more"; });
    UIManager::OnMenuUITransitionEvent(MenuState::SQUAD);
    UiPlayer::RunSeconds(0.3f);
}

TEST_F(UIManagerTest, WhatIsClosedBeforeItStandsNeverOpens)
{
    m_layouts.Write("03_UI_Assets/Prefabs/Menu/PanelMenuBuilder", "<screen class=\"AnyPanel\"/>");
    EnterMenu();
    PanelBase& mode = *Manager().GetMenuScreen();
    std::string opened;
    Manager().OpenOver(mode, "PanelMenuBuilder", [&](PanelBase&) { opened += "the event's "; });
    // The first request is still waiting here, so closing must cancel it without harming the next
    // one for the same layout. If both functions ran, the string would begin with "the event's".
    Manager().CloseOver(mode); // closes what was opened over this mode, as when its event has ended
    Manager().OpenOver(mode, "PanelMenuBuilder", [&](PanelBase&) { opened += "the next one's"; });
    UiPlayer::RunSeconds(0.3f);
    EXPECT_EQ(opened, "the next one's");
}

TEST_F(UIManagerTest, BackLeadsHomeFromTheFirstScreenAfterAFight)
{
    MenuScreens::List({.layout = "PanelMenuOverOthers"});
    m_layouts.Write("03_UI_Assets/Prefabs/Menu/PanelMenuObjectives", "<screen class=\"AnyPanel\"/>");
    EnterMenu();
    Enter(eGameState::GAME);
    // The mode of the fight decides where the menu opens afterwards: after TRAINING it is
    // OBJECTIVES. The player has come there from no other screen, so the back key has to fall back
    // on HOME.
    GameManager::SetMode(eGameMode::TRAINING);
    Enter(eGameState::MENU);
    ASSERT_EQ(UIManager::GetStateMenu(), MenuState::OBJECTIVES);
    Manager().OnInput_Back();
    EXPECT_EQ(UIManager::GetStateMenu(), MenuState::HOME);
}

TEST_F(UIManagerTest, AFightShowsWhatBelongsToItsMoment)
{
    EnterMenu();
    Enter(eGameState::GAME);
    EXPECT_THAT(Shown(), IsEmpty()) << "the menu is gone with its scene";
    struct Step
    {
        GameState state;
        std::vector<std::string> shown;
    };
    // PAUSE adds its panel to those of the fight, EVENT takes away only the special one, ENDGAME
    // clears the screen, and RESULTS has a panel of its own. FIGHT comes again after PAUSE and
    // after EVENT, to show that both lead back to the same two panels.
    const Step steps[] = {{GameState::FIGHT, {"GamePlayer", "GameSpecial"}},
                          {GameState::PAUSE, {"GamePlayer", "GameSpecial", "GamePauseNew"}},
                          {GameState::FIGHT, {"GamePlayer", "GameSpecial"}},
                          {GameState::EVENT, {"GamePlayer"}},
                          {GameState::FIGHT, {"GamePlayer", "GameSpecial"}},
                          {GameState::ENDGAME, {}},
                          {GameState::RESULTS, {"GameResultsOld"}}};
    for (const Step& step : steps) {
        // No frame runs before the check, so the panels must have changed by the time the event
        // returns.
        UIManager::OnGameUITransitionEvent(step.state);
        EXPECT_EQ(Shown(), step.shown) << EnumText(step.state);
    }
}
