// Owns the game's screens across scene changes: which one shows, what the back key does, and what is loaded and left
// with a scene. Whoever wants another screen raises an event, whether there is a manager or not:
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
    /// The fight, as its screens see it. It installs itself.
    struct Fight
    {
        virtual ~Fight() = default;
        virtual Routine AttemptStartGame() = 0;
        /// Whether it can be watched.
        virtual bool IsInitialized() const = 0;
        /// Between its first bell and its last.
        virtual bool IsRunning() const = 0;
        virtual bool CanPlayReplay() const = 0;
        virtual bool IsLocalMpMatch() const = 0;
    };

    static UIManager* GetInstance() { return _instance.Get(); } // null while there is none
    static inline Fight* fight = nullptr;
    /// Which of the themes the player sees. Without anybody who says so, the ordinary one.
    static inline const UITheme& (*ChooseTheme)(const UIConfig&) = nullptr;
    /// A fight that stands may have to wait for somebody else: then he lifts the loading screen.
    static inline auto& KeepsLoading = *new std::function<bool()>;

    [[clang::no_destroy]] static inline constinit Event<MenuState> OnMenuUITransitionEvent;
    [[clang::no_destroy]] static inline constinit Event<MenuState> OnMenuUITransitionEventForgetPrevState;
    [[clang::no_destroy]] static inline constinit Event<GameState> OnGameUITransitionEvent;
    [[clang::no_destroy]] static inline constinit Event<> OnHomeScreenEnteredEvent;
    [[clang::no_destroy]] static inline constinit Event<bool> OnGameMaximizeEvent;
    [[clang::no_destroy]] static inline constinit Event<int> OnExperienceChangeEvent; // with the player's level
    /// How deep in a screen the player is: 0 at its top, where there is no way back; -1 where he can't leave.
    [[clang::no_destroy]] static inline constinit Event<int> OnMenuSubstateChangeEvent;
    /// The player wants to leave the game: he is asked.
    [[clang::no_destroy]] static inline constinit Event<> OnMenuQuitPopupEvent;
    /// The player pressed back where that does nothing.
    [[clang::no_destroy]] static inline constinit Event<> OnMenuShowToastEvent;
    /// The player pressed back on that screen. Where nobody listens, he comes to the screen before.
    static Event<>& BackEvent(MenuState state);

    static UIState GetState() { return _state; }
    static MenuState GetStateMenu() { return _stateMenu; }
    /// The last one before it that is a place of its own, for the bar below. NULL_ where there is none.
    static MenuState GetStateMenuPrev();
    static GameState GetStateGame() { return _stateGame; }
    static GameState GetStateGamePrev() { return _stateGamePrev; }
    /// The panels of the current scene stand.
    static bool GetLoaded() { return _loaded; }
    /// The player has passed the touch-to-start screen.
    static void SetIntroComplete(bool isComplete) { _introComplete = isComplete; }
    /// Set by the login.
    static bool GetInitializationComplete() { return _initializationComplete; }
    static void SetInitializationComplete(bool isComplete) { _initializationComplete = isComplete; }
    /// Before the game starts again.
    static void Reset();

    // The screen's measures, in units: left, top, right, bottom around its middle; width and height.
    static Vec4 GetRelativeBounds();
    static Vec4 GetRelativeSize();
    static bool GetLowWidth();
    /// Of something so wide, so that the window shows all of it; 1 at most.
    static float ScaleToFit(float width);
    static bool GetResolutionX();

    /// Leaves the current scene, with its panels, for another one.
    void LoadLevel(const std::string& level);
    void ReloadMenu() { LoadLevel("_Menu"); }
    /// Brings up the panels that a state of the game needs.
    void OnLevelLoadUI(eGameState index);
    /// Initialised, and null where there is no such template.
    PanelBase* LoadPanel(const std::string& path, SceneObject& parent);
    /// A screen of the menu, by its layout's name: now, or a moment later where it has to be made first.
    void UseMenuScreen(const std::string& layout, std::function<void(PanelBase&)> use);
    /// Null where it doesn't stand.
    PanelBase* GetMenuScreen(const std::string& layout) const;
    /// The screen of the menu's state.
    PanelBase* GetMenuScreen() const;
    /// Opens one over the screen that wants it, unless that has left before it stands; open fills and shows it. What
    /// lies over a screen leaves with it, and is still there for it when it comes back.
    void OpenOver(PanelBase& below, const std::string& layout, std::function<void(PanelBase&)> open);
    /// The same for a panel that stands already. Whoever puts it there shows it.
    void PutOver(PanelBase& below, PanelBase& screen);
    /// Null where that screen hasn't opened it, or somebody else has since.
    PanelBase* GetOver(const PanelBase& below, const std::string& layout) const;
    void HideOver(const PanelBase& below, bool instant);
    /// For good, also what has yet to be made.
    void CloseOver(const PanelBase& below);
    /// All at once, those too that outlive scenes.
    void ForceUnloadPanels();
    void ShowLoading();
    void HideLoading();
    /// A popup or the loading screen lies over the menu: what is to be seen there waits.
    static bool IsCovered();
    static Until Uncovered();

    void OnMenuUITransition(MenuState state);
    void OnMenuUITransitionForgetPrevState(MenuState state);
    void OnGameUITransition(GameState state);
    void ToggleBackground(bool background, bool nav);
    void ToggleNavigation(bool toggle, bool instant);
    bool NavigationActive() const;
    PanelBase* GetNavigation() const; // null in fights
    PanelBase* GetPlayer() const;     // the top bar
    void OnInput_Back();
    /// Leads to the screen from which the player has come, and from there further back.
    static void GoBack();
    /// While the screen is enabled to which he goes back: he finds it as he has left it.
    static bool IsGoingBack() { return _isGoingBack; }
    /// Home where there is none.
    static MenuState GetWayBack() { return _wayBack.empty() ? MenuState::HOME : _wayBack.back(); }
    /// There is nothing any more.
    static void ForgetWayBackTo(MenuState state) { std::erase(_wayBack, state); }
    void OnMenuShowToast();

    /// Chooses the theme anew; refreshed, all panels take its colours.
    void ResetTheme(bool refresh);
    void RefreshTheme();
    /// Gives the theme's colours to everything on and below the object that follows it.
    void RefreshTheme(SceneObject& obj);

    void Describe(Fields& f) override;
    void OnCreated() override;
    void OnStarted() override;
    void OnFrame() override;

    // The panels of a fight.
    Ref<PanelBase> _pnlGameInput, _pnlGamePlayer, _pnlGameSpecial, _pnlGameNotification, _pnlGamePause, _pnlGameQTE,
        _pnlGameResults, _pnlGameResultsOld, _pnlGameMultiplayerResults, _pnlGameCheats;
    // Those around the menu's screens, which MenuScreens.h has.
    Ref<PanelBase> _pnlMenuBackground, _pnlMenuPlayer, _pnlMenuNavigation, _pnlMenuSubNavigation, _pnlMenuEula;
    // Those of both.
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
    /// Makes the panels that don't stand yet.
    void Load(std::initializer_list<Panel> panels);
    void Enter(UIState state);
    Routine DelayedLoadIntro();
    Routine DelayedLoadInitialization();
    Routine DelayedLoadMenu();
    Routine DelayedUpdateMusic();
    static void FollowWithMusic();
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
    static inline auto& _wayBack = *new std::vector<MenuState>; // the nearest one last, each of them once
    static inline bool _isGoingBack = false;
    static inline GameState _stateGame = GameState::NULL_, _stateGamePrev = GameState::NULL_;
    static inline bool _loaded = false;
    static inline bool _introComplete = false;
    static inline bool _initializationComplete = false;
    static inline bool _firstLoad = false; // the first panels were asked for
    static inline auto& _theme = *new std::shared_ptr<const UITheme>;

    std::map<std::string, Ref<PanelBase>> m_menuScreens; // by their layouts
    Ref<PanelBase> m_menuScreen;                         // the shown one
    std::vector<Over> m_over;                            // what lies over it, and over those before it
    std::map<const PanelBase*, int> m_timesClosed;       // how often a screen was freed of what lay over it
    Connections m_listening;
};
