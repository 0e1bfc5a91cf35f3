// Owns the game's screens, also when the scene changes: decides which one is shown, handles the back key, and loads and
// unloads the panels of each scene. To open another screen, raise an event, which is safe without a manager, too:
//
//     UIManager::OnMenuUITransitionEvent(UIManager::MenuState::STORE);
#pragma once

#include "engine/base/Connections.h"
#include "engine/base/NamedEnum.h"
#include "engine/scene/Routine.h"
#include "engine/scene/Scenes.h"
#include "game/kinds/eGameState.h"

#include <functional>
#include <map>

class PanelBase;
class PopUpBase;
enum class PopupButtonClick : int;
class UIConfig;
struct UITheme;

class UIManager : public Component
{
public:
    enum class UIState : int
    {
        NULL_,
        LOAD,
        INTRO,
        INITIALIZATION,
        MENU,
        GAME
    };
    NAMED_MEMBER_ENUM(MenuState, NULL_, INTRO_TOUCH, INTRO, HOME, SQUAD, STORY, ALLIANCE, VERSUS, EVENTS, VEXHOLD, LOOT,
                      ITEMS, STORE, ENERGY, SETTINGS, SOCIAL, OBJECTIVES = 17, COLLECTION, LOCAL_MULTIPLAYER,
                      LOCAL_MULTIPLAYER_HOST_JOIN, LOCAL_MULTIPLAYER_PREFIGHT, LOCAL_MULTIPLAYER_CHARACTER_SELECT,
                      RIVALS)
    NAMED_MEMBER_ENUM(GameState, NULL_, FIGHT, EVENT, PAUSE, ENDGAME, RESULTS, REWARDS, CHEAT)
    /// What the screens need to know about the fight. The fight's own code sets `fight`.
    struct Fight
    {
        virtual ~Fight() = default;
        virtual Routine AttemptStartGame() = 0;
        /// Whether the fight is ready to be shown.
        virtual bool IsInitialized() const = 0;
        /// Whether the fight is between its first and its last bell.
        virtual bool IsRunning() const = 0;
        virtual bool CanPlayReplay() const = 0;
        virtual bool IsLocalMpMatch() const = 0;
    };

    static UIManager* GetInstance() { return _instance.Get(); } // null if the game has no screens
    static inline Fight* fight = nullptr;
    /// Chooses the theme. If nothing is set, the default theme is used.
    static inline const UITheme& (*ChooseTheme)(const UIConfig&) = nullptr;
    /// Called when a fight is loaded. Returns true if the fight has to wait for another player. The loading screen then
    /// stays, and the code that has set this function has to hide it later.
    static inline auto& KeepsLoading = *new std::function<bool()>;

    [[clang::no_destroy]] static inline constinit Event<MenuState> OnMenuUITransitionEvent;
    [[clang::no_destroy]] static inline constinit Event<MenuState> OnMenuUITransitionEventForgetPrevState;
    [[clang::no_destroy]] static inline constinit Event<GameState> OnGameUITransitionEvent;
    [[clang::no_destroy]] static inline constinit Event<> OnHomeScreenEnteredEvent;
    // Raised when the player returns to the game. At rest: a screen that changes while the game is paused
    [[clang::no_destroy]] static inline constinit Event<bool> OnGameMaximizeEvent;
    // Raised when the player's experience has changed; the argument is the player's level.
    [[clang::no_destroy]] static inline constinit Event<int> OnExperienceChangeEvent;
    /// Tells how deep the player is in a screen. 0: at the screen's top level, without a back button; -1: the player
    /// can't leave the screen.
    [[clang::no_destroy]] static inline constinit Event<int> OnMenuSubstateChangeEvent;
    /// Raised when the player wants to leave the game, and has to confirm that.
    [[clang::no_destroy]] static inline constinit Event<> OnMenuQuitPopupEvent;
    /// Raised when the player has pressed the back key, but it does nothing here or at this moment. A short message
    /// then says so.
    [[clang::no_destroy]] static inline constinit Event<> OnMenuShowToastEvent;
    /// Raised when the player has pressed the back key on that screen. Without listeners, it leads to the previous
    /// screen.
    static Event<>& BackEvent(MenuState state);

    static UIState GetState() { return _state; }
    static MenuState GetStateMenu() { return _stateMenu; }
    /// Of the screens to which the back button leads, the latest one with a button of its own in the bar at the menu's
    /// lower edge. NULL_ if there is none.
    static MenuState GetStateMenuPrev();
    static GameState GetStateGame() { return _stateGame; }
    static GameState GetStateGamePrev() { return _stateGamePrev; }
    /// Whether the panels of the present scene are loaded; for tests.
    static bool GetLoaded() { return _loaded; }
    /// Notes whether the player has passed the title screen.
    static void SetIntroComplete(bool isComplete) { _introComplete = isComplete; }
    /// Whether the login has finished, so that the menu can be loaded.
    static bool GetInitializationComplete() { return _initializationComplete; }
    static void SetInitializationComplete(bool isComplete) { _initializationComplete = isComplete; }
    /// Unloads all panels, and begins again with the first screen. Must be called before the game restarts.
    static void Reset();

    // GetRelativeBounds returns the screen's left, top, right and bottom edge, measured from its middle;
    // GetRelativeSize its width and height. All in units.
    static Vec4 GetRelativeBounds();
    static Vec4 GetRelativeSize();
    static bool GetLowWidth();
    /// Returns the scale at which something of this width, in units, fits into the window; at most 1.
    static float ScaleToFit(float width);
    static bool GetResolutionX();

    /// Leaves the present scene with its panels, and loads another one.
    void LoadLevel(const std::string& level);
    void ReloadMenu() { LoadLevel("_Menu"); } // At rest: a setting that needs a newly loaded menu
    /// Loads the panels that a state of the game needs.
    void OnLevelLoadUI(eGameState index);
    /// Creates and initialises a panel. Null if there is no such template.
    PanelBase* LoadPanel(const std::string& path, SceneObject& parent);
    /// Calls `use` with the menu's screen that has this layout: at once, or a moment later if it has to be created.
    void UseMenuScreen(const std::string& layout, std::function<void(PanelBase&)> use);
    /// Returns the menu's screen that has this layout; null if it doesn't exist.
    PanelBase* GetMenuScreen(const std::string& layout) const;
    /// The screen of the menu's present state.
    PanelBase* GetMenuScreen() const;
    /// Opens a screen over another one. `open` fills and shows the new screen; it isn't called if `below` is closed
    /// before the new screen has been created. The new screen is hidden together with `below`, and shown again with it.
    void OpenOver(PanelBase& below, const std::string& layout, std::function<void(PanelBase&)> open);
    /// Does the same as OpenOver for a panel that already exists. The caller shows the panel.
    void PutOver(PanelBase& below, PanelBase& screen);
    /// Returns the screen that was opened over `below`. Null if there is none, or if it was opened over another screen
    /// since.
    PanelBase* GetOver(const PanelBase& below, const std::string& layout) const;
    void HideOver(const PanelBase& below, bool instant);
    /// Closes all screens that were opened over `below`, and cancels those that haven't been created yet.
    void CloseOver(const PanelBase& below);
    /// Unloads all panels at once, including those that stay when the scene changes.
    void ForceUnloadPanels();
    void ShowLoading();
    void HideLoading();
    /// Whether a popup or the loading screen covers the menu, so that animations there should wait.
    static bool IsCovered();
    static Until UntilUncovered();

    void OnMenuUITransition(MenuState state);
    void OnMenuUITransitionForgetPrevState(MenuState state);
    void OnGameUITransition(GameState state);
    void ToggleBackground(bool background, bool nav);
    void ToggleNavigation(bool toggle, bool instant);
    bool NavigationActive() const;    // whether the bar at the menu's lower edge is shown; for tests
    PanelBase* GetNavigation() const; // the bar at the lower edge of the menu; null during fights
    PanelBase* GetPlayer() const;     // the top bar
    void OnInput_Back();
    /// Leads to the screen from which the player has come. Called again, it leads to the screen before that one.
    static void GoBack();
    /// True while the previous screen is being shown again, which should then look as the player has left it.
    static bool IsGoingBack() { return _isGoingBack; }
    /// Returns the screen to which the back button leads; HOME if there is none.
    static MenuState GetWayBack() { return _wayBack.empty() ? MenuState::HOME : _wayBack.back(); }
    /// Removes a screen from those to which the back button leads. Called when the screen has nothing left to show.
    static void ForgetWayBackTo(MenuState state) { std::erase(_wayBack, state); }
    void OnMenuShowToast();

    /// Chooses the theme again. `refresh`: all panels get its colours.
    void ResetTheme(bool refresh);
    void RefreshTheme();
    /// Applies the theme's colours to the object and its children.
    void RefreshTheme(SceneObject& obj);

    void Describe(Fields& f) override;
    void OnCreated() override;
    void OnStarted() override;
    void OnFrame() override;

    // The panels of a fight.
    Ref<PanelBase> _pnlGameInput, _pnlGamePlayer, _pnlGameSpecial, _pnlGameNotification, _pnlGamePause, _pnlGameQTE,
        _pnlGameResults, _pnlGameResultsOld, _pnlGameMultiplayerResults, _pnlGameCheats;
    // Panels around the menu's screens; the screens themselves are listed in MenuScreens.h.
    Ref<PanelBase> _pnlMenuBackground, _pnlMenuPlayer, _pnlMenuNavigation, _pnlMenuSubNavigation, _pnlMenuEula;
    // Panels that both menus and fights use.
    Ref<PanelBase> _pnlLoading, _pnlConnect, _pnlBlocker, _pnlPopupHandler, _pnlTutorial, _pnlTutorialProgress,
        _pnlTooltip, _pnlPlayerBubble, _pnlNotification, _pnlNotificationText;

private:
    using Panel = Ref<PanelBase> UIManager::*;
    struct Over
    {
        Ref<PanelBase> screen, below;
    };

    Routine DelayedStart();
    Routine ChangeScene(std::string level);
    void UnloadPanels(bool withPersistent);
    void OnLevelLoad(Scene& scene, LoadMode mode);

    static std::string TemplateOf(Panel panel);
    /// Creates these panels, except those that exist already.
    void Load(std::initializer_list<Panel> panels);
    void Enter(UIState state);
    Routine DelayedLoadIntro();
    Routine DelayedLoadInitialization();
    Routine DelayedLoadMenu();
    Routine DelayedUpdateMusic();
    static void AdaptMusic();
    Routine DelayedLoadHUD();
    Routine DelayedUseMenuScreen(std::string layout, std::function<void(PanelBase&)> use);
    static MenuState FirstScreen();

    void MakeMenuScreen(const std::string& layout);
    static bool CanShow(MenuState state);
    void Show(Panel panel);
    void Hide(Panel panel, bool instant = false);
    void ShowMenuScreen(MenuState state);
    void TransitionOffMenu(MenuState prevState, MenuState newState);
    void TransitionOnMenu(MenuState prevState, MenuState newState);
    void TransitionOffGame(GameState prevState, GameState newState);
    void TransitionOnGame(GameState prevState, GameState newState);
    void GoBackInMenu();
    void GoBackInFight();
    void LeaveResults();
    void OnMenuQuitPopup();
    void OnPopupButtonPressed(const std::string& tag, PopupButtonClick click, PopUpBase* popup);

    static inline auto& _instance = *new Ref<UIManager>;
    static inline UIState _state = UIState::NULL_;
    static inline MenuState _stateMenu = MenuState::NULL_;
    // the screens to which the back button leads, one after the other, beginning with the last; each only once
    static inline auto& _wayBack = *new std::vector<MenuState>;
    static inline bool _isGoingBack = false;
    static inline GameState _stateGame = GameState::NULL_, _stateGamePrev = GameState::NULL_;
    static inline bool _loaded = false;
    static inline bool _introComplete = false;
    static inline bool _initializationComplete = false;
    static inline bool _firstLoad = false; // whether the loading of the first panels has begun
    static inline auto& _theme = *new std::shared_ptr<const UITheme>;

    // the created screens of the menu, by the names of their layouts
    std::map<std::string, Ref<PanelBase>> m_menuScreens;
    Ref<PanelBase> m_menuScreen; // the visible screen
    std::vector<Over> m_over;    // the screens that lie over others
    // For each screen: how often the screens over it were closed. If that has happened since a request to open another
    // one over it, the request is dropped.
    std::map<const PanelBase*, int> m_timesClosed;
    Connections m_listening;
};
