#include "game/MenuWalk.h"

#include "backend/async/QV_ServerLayer.h"
#include "engine/base/Contains.h"
#include "engine/base/program/Log.h"
#include "engine/data/DateTime.h"
#include "engine/data/Text.h"
#include "engine/input/Mouse.h"
#include "engine/net/ThreadPool.h"
#include "engine/render/Screen.h"
#include "engine/scene/Loop.h"
#include "engine/scene/Time.h"
#include "engine/ui/UiRoot.h"
#include "engine/ui/Widgets.h"
#include "engine/ui/pointer/TouchArea.h"
#include "engine/ui/pointer/UiPointer.h"
#include "engine/ui/widgets/Label.h"
#include "fight/engine/KRN.h"
#include "fight/hud/PanelGamePauseNew.h"
#include "game/SeenByPlayer.h"
#include "localmp/notices/PanelPopupMultiplayerStatus.h"
#include "player/ModeSpecificEnergy.h"
#include "player/PlayerData.h"
#include "player/save/PlayerSaveData.h"
#include "support/Asked.h"
#include "support/Dice.h"
#include "support/Obscured.h"
#include "ui/framework/MenuScreens.h"
#include "ui/framework/input/Cost.h"
#include "ui/framework/popups/PopupManager.h"

using MenuState = UIManager::MenuState;

namespace {

/// The controls that can be pressed now: nothing lies over them.
std::vector<const TouchArea*> InReach()
{
    const auto isInReach = [](const TouchArea* area) {
        const Button* button = area->Object().Get<Button>();
        const Vec2 middle = UiRoot::WorldToScreen(area->Object().ToWorld(Vec3(area->center, 0.0f)));
        const bool isOnScreen = middle.x >= 0.0f && middle.y >= 0.0f &&
                                middle.x < static_cast<float>(Screen::Width()) &&
                                middle.y < static_cast<float>(Screen::Height());
        return ((button && button->IsEnabled()) || area->Object().Get<Toggle>()) && isOnScreen &&
               UiPointer::ObjectAt(middle) == &area->Object();
    };
    std::vector<const TouchArea*> found;
    std::ranges::copy_if(TouchArea::All(), std::back_inserter(found), isInReach);
    return found;
}

bool IsInMenu()
{
    return UIManager::GetState() == UIManager::UIState::MENU && UIManager::GetStateMenu() >= MenuState::HOME;
}

/// Simulates a slow machine that draws twenty frames a second.
void RunSlowly(float seconds)
{
    constexpr float frame = 0.05f;
    for (; seconds > 0.0f; seconds -= frame) Loop::Frame(frame);
}

/// The popup that is open; null if there is none.
PopUpBase* OpenPopup()
{
    if (!PopupManager::GetInstance()->GetPopupActive()) return nullptr;
    for (PopUpBase* popup : Scenes::FindComponents<PopUpBase>())
        if (popup->IsOpen() && !popup->dontQueue) return popup;
    return nullptr;
}

std::vector<PanelBase*> OpenScreens()
{
    std::vector<PanelBase*> screens;
    for (const MenuScreens::Row& row : MenuScreens::All())
        if (PanelBase* screen = UIManager::GetInstance()->GetMenuScreen(row.layout);
            screen && screen->IsOpen() && !Contains(screens, screen))
            screens.push_back(screen);
    return screens;
}

/// The screen that is shown; null if there is none.
PanelBase* ShownScreen()
{
    const MenuScreens::Row* row = MenuScreens::Of(UIManager::GetStateMenu());
    PanelBase* screen = row ? UIManager::GetInstance()->GetMenuScreen(row->layout) : nullptr;
    return screen && screen->IsOpen() ? screen : nullptr;
}

/// Whether `shown` is `screen` itself or was opened by it.
bool IsOver(const PanelBase& screen, const PanelBase& shown)
{
    if (&screen == &shown) return true;
    const std::string layout = screen.Name().substr(0, screen.Name().find('('));
    const auto all = Scenes::FindComponents<PanelBase>();
    return std::ranges::any_of(all, [&](const PanelBase* below) {
        return below->IsOpen() && UIManager::GetInstance()->GetOver(*below, layout) == &screen;
    });
}

/// Whether the button leaves the game or the alliance, changes the language, or opens something for developers only.
bool LeadsOut(const SceneObject& button)
{
    const std::string path = button.Path();
    return PopupManager::GetInstance()->GetActivePopupTag() == "QuitPopup" || Text::Contains(path, "anguage") ||
           Text::Contains(path, "panelDebug") || Text::Contains(path, "buttonDissolve");
}

/// Whether a press may cost something. The price stands on the control, on a node, or in the question that the control
/// answers. Only "buttonReroll", which draws again from a loot case, shows none: the player gives up the prizes that
/// were drawn before.
bool CanCost(const SceneObject& button)
{
    const std::string path = button.Path();
    const auto costs = button.GetAllInChildren<Cost>();
    return std::ranges::any_of(costs, &Cost::IsDue) || Text::Contains(path, "_Node/") ||
           Text::Contains(path, "PanelMenuNodeSelect(Clone)/buttonFight") || // the next node shows the price
           Text::Contains(path, "PanelPopup") || Text::Contains(path, "buttonSelectTeam") ||
           Text::Contains(path, "buttonReroll");
}

/// The screen that moves, or that asks the player to wait; null if there is none.
const PanelBase* Moving()
{
    const UIManager& ui = *UIManager::GetInstance();
    for (const Ref<PanelBase>& panel : {ui._pnlConnect, ui._pnlLoading, ui._pnlBlocker})
        if (panel && panel->GetActive()) return panel.Get();
    const std::vector<PanelBase*> screens = OpenScreens();
    const auto moving = std::ranges::find_if(screens, &PanelBase::GetInTransition);
    return moving == screens.end() ? nullptr : *moving;
}

/// The test's own random numbers. With those of the game, all walks would end at the same places.
std::mt19937 DiceOfTest()
{
    std::mt19937 dice = NewDice();
    const std::string name = testing::UnitTest::GetInstance()->current_test_info()->name();
    dice.discard(std::hash<std::string>()(name) % 10'000);
    return dice;
}

}

MenuWalk::MenuWalk() : m_dice(DiceOfTest()), m_neighbour(Seed())
{
    using enum UIManager::MenuState;
    modes = {STORY, STORY, EVENTS, EVENTS, VERSUS, RIVALS, VEXHOLD, LOOT, LOCAL_MULTIPLAYER};
    m_listener = Log::AddListener([this](LogKind kind, std::string_view message, std::string_view) {
        const std::lock_guard guard(m_guard);
        // this error is expected, since some tests disturb their servers
        const bool isKnown = Text::Contains(message, "wasn't answered");
        if (kind == LogKind::Error && !isKnown) m_errors.emplace_back(message);
    });
    DateTime::SetClock([this] { return DateTime::FromUnixSeconds(now); });
    m_pays = PlayerWallet::OnCurrencyChangeEvent.Connect([this](eCurrency currency, int64_t, int64_t by) {
        const SceneObject* pressed = UiPointer::Handling();
        if (by < 0)
            m_payments.push_back(std::to_string(-by) + " " + EnumText(currency) + " at " +
                                 (pressed ? pressed->Path() : "no press"));
    });
    m_frames = Loop::ReadInput().Connect([this] { now = now + Time::UnscaledDelta(); });
}

MenuWalk::~MenuWalk() { Log::RemoveListener(m_listener); }

void MenuWalk::SetUp()
{
    AccountRun::SetUp();
    UiPlayer::RunSeconds(1.0f);
}

void MenuWalk::TearDown()
{
    Input::RemoveAll();
    AccountRun::TearDown();
    DateTime::SetClock({});
    Time::SetClock(Time::UnscaledNow);
}

void MenuWalk::Walk()
{
    // the game's clock goes on with the frames of this test, and by the time for which the machine has slept
    Time::SetClock([this] { return Time::UnscaledNow() + m_slept; });
    const int steps = Asked("STEPS", 300);
    for (m_steps = 0; m_steps < steps && !HasFailure(); ++m_steps) {
        IsInMenu() ? TakeStep() : LeaveRing();
        Settle();
        if (IsInMenu()) Look();
        if (IsInMenu() && Draw(15) == 0) SetOutAgain();
        if (IsInMenu() && Draw(300) == 0) BeginAnew();
    }
}

MenuWalk::Purse MenuWalk::Owned()
{
    PlayerData& player = PlayerData::Current();
    const ModeSpecificEnergy& energy = player.m_PlayerModeEnergy.GetModeSpecificEnergy(eGameMode::STORY_MODE);
    return {player.m_wallet.Gold(), player.m_wallet.Cash(), energy.m_EnergyLevel};
}

void MenuWalk::Tell(std::string deed)
{
    constexpr size_t remembered = 12;
    m_way.push_back(std::move(deed) + " -> " + EnumText(UIManager::GetStateMenu()));
    if (const PopUpBase* popup = OpenPopup()) m_way.back() += ", " + popup->Name() + " " + popup->callbackTag;
    if (std::getenv("TELL")) std::cout << m_steps << ": " << m_way.back() << std::endl;
    if (m_way.size() > remembered) m_way.pop_front();
}

void MenuWalk::Complain(const std::string& fault) const
{
    std::string way;
    for (const std::string& deed : m_way) way += "\n  " + deed;
    UiPlayer::Picture("complaint");
    ADD_FAILURE() << fault << ", in step " << m_steps << " after" << way;
}

bool MenuWalk::Comes(const std::function<bool()>& holds, int frames) const
{
    for (; frames > 0 && !holds(); --frames) {
        RunSlowly(0.05f);
        ThreadPool::WaitUntilIdle();
        const bool isStarting = GameManager::m_state == eGameState::INITIALIZATION;
        if (isStarting || IsWaiting()) std::this_thread::sleep_for(std::chrono::milliseconds(1));
    }
    return holds();
}

// --- Actions

void MenuWalk::TakeStep()
{
    const SeenByPlayer seen;
    if (!IsInMenu()) return; // a match may have begun meanwhile
    const std::vector<const TouchArea*> areas = InReach();
    const Purse before = Owned();
    m_payments.clear();
    const MenuState from = UIManager::GetStateMenu();
    const Ref<PopUpBase> popup = OpenPopup();
    bool mayCost = false;
    std::string deed = "back";
    if (const int what = Draw(8); what == 0 || areas.empty()) {
        m_keys.Press(Key::Escape);
    } else if (what == 1) {
        deed = PressKeys();
    } else {
        const SceneObject& pressed = Choose(areas).Object();
        mayCost = CanCost(pressed);
        deed = "press " + pressed.Path();
        if (LeadsOut(pressed)) return;
        if (isHasty)
            deed += " " + m_hands.PressTwice(pressed);
        else if (hasManyHands && Draw(2) == 0)
            deed += " " + m_hands.Press(pressed, CanCost);
        else
            PressOnce(pressed, seen);
    }
    if (hasManyHands) deed += m_hands.Write();
    if (hasManyHands && Draw(4) == 0) deed += PressAnother(mayCost);
    if (hasManyHands && Draw(6) == 0) deed += ", " + m_hands.Interrupt();
    deed += OthersDo();
    if (Draw(12) == 0) LetTimePass();
    const bool goesOn = Settle();
    Tell(deed);
    if (!m_hands.Unseen().empty()) Complain("the second of two quick presses has hit " + m_hands.Unseen());
    if (!goesOn) return;
    if (hasManyHands && ManyHands::IsHeardBelow()) Complain("a text hears what is typed over it");
    if (!IsInMenu()) return;
    const Purse after = Owned();
    if (!mayCost && (after.gold < before.gold || after.cash < before.cash || after.energy < before.energy))
        Complain("the player has paid for what showed no price: " +
                 (m_payments.empty() ? "energy" : m_payments.back()));
    if (m_payments.size() > 1 && m_payments[0] == m_payments[1])
        Complain("the player has paid twice: " + m_payments[0]);
    if (popup && popup->IsOpen() && UIManager::GetStateMenu() != from) Complain("a popup stays over another screen");
}

/// Whether the control is one of several choices, or scrolls or skips something. A press on the present choice, or at
/// the end of a list, changes nothing.
static bool MayBeDone(const std::string& path)
{
    constexpr const char* choices[] = {
        "/tabs/",         "/Tab_",         "/tabDaily",      "/tabBeginner",    "/Nav_",      "/objWallet/",
        "/toggle",        "_Squad/",       "_Sort",          "/Icon_",          "/Inbox_",    "/gridCollection",
        "/gridScenarios", "/buttonPlayer", "/widgetContent", "panelGachaOpen",  "/labelEula", "/objAmount/",
        "/gridLevelUp/",  "/gridLevels/",  "/tableMoves/",   "panelGame/widget"};
    return std::ranges::any_of(choices, [&](const char* each) { return Text::Contains(path, each); });
}

/// Presses the control, and checks that the player sees an effect.
void MenuWalk::PressOnce(const SceneObject& pressed, const SeenByPlayer& before)
{
    const Ref<const SceneObject> control(&pressed);
    const std::string path = pressed.Path();
    const bool isNew = !before.Knows(pressed); // new controls ignore presses for a moment
    UiPlayer::Click(pressed);
    const auto hasEffect = [&] { return !control || !control->IsActive() || before.IsChanged(*control); };
    constexpr int frames = 30;
    const bool mayAsk = QV_ServerLayer::IsEnabled(); // an answer from a server takes its own time
    if (!isNew && !mayAsk && !MayBeDone(path) && !Comes(hasEffect, frames))
        Complain("a press changes nothing: " + path);
}

/// Presses a second control without waiting for the result of the first press.
std::string MenuWalk::PressAnother(bool& mayCost)
{
    UiPlayer::RunFrames(1 + Draw(30));
    const std::vector<const TouchArea*> areas = InReach();
    if (areas.empty() || !IsInMenu()) return {};
    const SceneObject& next = Choose(areas).Object();
    if (LeadsOut(next)) return {};
    const bool canCost = CanCost(next);
    // this press may cause a payment, too: it must not be taken for a second payment of the press before
    if (canCost) m_payments.clear();
    mayCost |= canCost;
    const std::string path = next.Path();
    UiPlayer::Click(next);
    return ", at once " + path;
}

std::string MenuWalk::PressKeys()
{
    constexpr Key keys[] = {Key::Tab, Key::LeftArrow, Key::RightArrow, Key::UpArrow, Key::DownArrow};
    m_keys.Press(keys[Draw(std::size(keys))]);
    const auto isLost = [] {
        const SceneObject* selected = UiPointer::Selected();
        const bool isTyping = selected && selected->Get<TextInput>();
        return !MenuKeyboard::GetInstance()->Framed() && !isTyping && IsInMenu() && !InReach().empty();
    };
    // another screen may have opened just then, so Tab is pressed again
    for (int tries = 0; tries < 3 && isLost(); ++tries) {
        Settle();
        m_keys.Press(Key::Tab);
    }
    if (isLost()) Complain("keys frame nothing");
    const SceneObject* framed = MenuKeyboard::GetInstance()->Framed();
    return "keys to " + (framed ? framed->Path() : "nothing");
}

/// Chooses a control to press. Prefers those that the screen highlights, and those that were pressed less often. A long
/// list counts as one control, and the bars around the screen are chosen rarely.
const TouchArea& MenuWalk::Choose(const std::vector<const TouchArea*>& areas)
{
    std::map<std::string, std::vector<const TouchArea*>> kinds, bars;
    for (const TouchArea* area : areas) {
        std::string kind = area->Object().Path();
        std::erase_if(kind, [](char c) { return std::isdigit(static_cast<unsigned char>(c)) != 0; });
        const Button* button = area->Object().Get<Button>();
        if (button && button->isMain && Draw(4) == 0) return *area;
        const bool isBar = Text::Contains(kind, "PanelMenuNavigation") || Text::Contains(kind, "PanelMenuPlayer");
        (isBar ? bars : kinds)[kind].push_back(area);
    }
    if (kinds.empty() || (!bars.empty() && Draw(6) == 0)) kinds = std::move(bars);
    const auto draw = [&] { return std::next(kinds.begin(), Draw(kinds.size())); };
    const auto one = draw(), other = draw();
    const auto& [kind, chosen] = m_pressed[other->first] < m_pressed[one->first] ? *other : *one;
    ++m_pressed[kind];
    return *chosen[static_cast<size_t>(Draw(chosen.size()))];
}

/// Lets up to some days go by, so that events and offers end at any point of the walk. The machine may sleep in the
/// meantime. Sometimes puts the clock back by an hour instead, as in autumn.
void MenuWalk::LetTimePass()
{
    constexpr double hours[] = {0.1, 0.3, 0.5, 1, 2, 4, 10, 30, 200, -1};
    const double passed = hours[Draw(std::size(hours))];
    const bool isAsleep = Draw(3) == 0;
    if (isAsleep) Loop::SetPaused(true);
    now = now + passed * 3600.0;
    if (isAsleep) m_slept += std::max(passed, 0.0) * 3600.0;
    if (isAsleep) Loop::SetPaused(false);
    OnTimePassed();
    RunSlowly(1.1f); // long enough for the game's check for ended events, which runs once a second
    Tell(Text::Exact(passed) + (isAsleep ? " hours are slept through" : " hours go by"));
}

/// Waits until the player can go on. Returns false if the game has restarted, because the player had played on another
/// device.
bool MenuWalk::Settle()
{
    RunSlowly(0.3f);
    if (!Comes([this] { return !IsInMenu() || (!Moving() && !IsWaiting()); }))
        Complain("it never comes to rest: " + (Moving() ? Moving()->Name() : "an answer doesn't come"));
    const bool goesOn = GameManager::m_instance && GameManager::IsInitializationComplete() &&
                        GameManager::Manager<PlayerSaveData>()->Loaded();
    if (!goesOn) ComeBack();
    return goesOn;
}

/// Says yes if the game asks whether to leave a match, a rival, or an opponent who was paid for or is waiting. Returns
/// false if there is no such question.
static bool AgreeToLeave()
{
    PopUpBase* popup = OpenPopup();
    const bool isLobby = dynamic_cast<PanelPopupMultiplayerStatus*>(popup) && UiPlayer::IsShown(*popup, "objButtonYes");
    const std::string tag = popup ? popup->callbackTag : "";
    if (!isLobby && tag != "back" && tag != "Quit" && tag != "GameQuitPopup") return false;
    UiPlayer::Click(*popup, isLobby ? "objButtonYes" : "buttonRight");
    return true;
}

/// Wins, loses or gives up the match in the ring, and then presses whatever is there until the menu is back.
void MenuWalk::LeaveRing()
{
    const auto isFighting = [] { return UIManager::fight && UIManager::fight->IsRunning(); };
    constexpr int enough = 300;
    for (int presses = 0; presses < enough; ++presses) {
        Comes([&] { return IsInMenu() || isFighting() || !InReach().empty(); });
        if (IsInMenu()) return Tell("leaves the ring");
        const auto* pause = Scenes::FindComponent<PanelGamePauseNew>();
        const bool isPaused = pause && pause->GetActive() && !pause->GetInTransition();
        const bool isDrill = GameManager::Mode() == eGameMode::TRAINING; // a drill goes on until the player leaves it
        if (Draw(15) == 0) LetTimePass();
        if (hasManyHands && Draw(10) == 0) Tell(m_hands.Interrupt());
        if (AgreeToLeave()) {
            Tell("gives up");
        } else if (isPaused && !OpenPopup() && UiPlayer::IsShown(*pause, "buttonQuit") && Draw(3) == 0) {
            UiPlayer::Click(*pause, "buttonQuit");
            Tell("wants to give up");
        } else if (isFighting() && !isPaused && !isDrill && Draw(3) > 0) {
            const KRN::Player player = KRN::GetPlayer1(), opponent = KRN::GetPlayer2();
            const bool isWon = Draw(3) > 0;
            isWon ? KRN::FireRoundEnds(player, opponent) : KRN::FireRoundEnds(opponent, player);
            Tell(isWon ? "wins a fight" : "loses a fight");
        } else if (const auto areas = InReach(); areas.empty() || Draw(4) == 0) {
            m_keys.Press(Key::Escape);
            Tell("back in the ring");
        } else {
            const SceneObject& pressed = Choose(areas).Object();
            Tell("presses in the ring " + pressed.Path());
            if (!LeadsOut(pressed)) UiPlayer::Click(pressed);
        }
        RunSlowly(0.5f);
    }
    Complain("no way leads back from the ring");
}

/// Restarts the game, sometimes on a later day, when earlier events are long over.
void MenuWalk::BeginAnew()
{
    GameManager::m_instance->RelaunchGame();
    Tell("begins the game anew");
    if (Draw(3) == 0) LetTimePass();
    ComeBack();
}

/// Waits until the restarted game is in its menu again. A link that has arrived in between leads past the title screen,
/// and on from home.
void MenuWalk::ComeBack()
{
    // also answers the questions that keep the game from beginning: which of two saves to take, and whether to go on
    // without a server
    const auto hasBegun = [this] {
        PopUpBase* asks = PopupManager::GetInstance() ? OpenPopup() : nullptr;
        const std::string tag = asks && !asks->GetInTransition() ? asks->callbackTag : "";
        if (tag == "TWO_SAVES") UiPlayer::Click(*asks, Draw(2) == 0 ? "buttonLeft" : "buttonRightPositive");
        if (tag == "serverNotice") UiPlayer::Click(*asks, "buttonCenter");
        return GameManager::m_state == eGameState::MENU && UIManager::GetStateMenu() >= MenuState::INTRO_TOUCH;
    };
    // the menu has disappeared, or the game has already begun anew
    const auto isGone = [] { return !GameManager::IsInitializationComplete() || !IsInMenu(); };
    if (!Comes(isGone) || !Comes(hasBegun)) return Complain("the game doesn't begin anew");
    UIManager::SetIntroComplete(true);
    if (!Comes(IsInMenu)) Complain("the title leads nowhere");
}

/// Goes home, and from there into one of the modes, which have the longest paths through the menus.
void MenuWalk::SetOutAgain()
{
    GoHome();
    Settle();
    if (!IsInMenu()) return;
    UIManager::OnMenuUITransitionEvent(modes[static_cast<size_t>(Draw(modes.size()))]);
    Settle();
    Tell("sets out again");
}

void MenuWalk::GoHome()
{
    constexpr int enough = 40;
    const auto isHome = [] {
        return UIManager::GetStateMenu() == MenuState::HOME && !PopupManager::GetInstance()->GetPopupActive();
    };
    bool wasRefused = false;
    for (int presses = 0; presses < enough && IsInMenu() && !isHome(); ++presses) {
        const bool isAskedToQuit = // the first screens of the modes ask whether to quit
            PopupManager::GetInstance()->GetActivePopupTag() == "QuitPopup";
        // whether the game has refused to go back: something on the screen is still moving, and stops when the player
        // presses it
        bool isRefused = false;
        const Connection hears = UIManager::OnMenuShowToastEvent.Connect([&] { isRefused = true; });
        if (!AgreeToLeave()) m_keys.Press(Key::Escape);
        Settle();
        if (isAskedToQuit) return UIManager::OnMenuUITransitionEvent(MenuState::HOME);
        Tell("back home");
        if (isRefused && wasRefused && !InReach().empty()) TakeStep();
        // a notice about the missing network stays until the game is connected
        if (isRefused && wasRefused) (void)Comes(GameManager::IsNetworkConnected);
        wasRefused = isRefused;
    }
    if (IsInMenu() && !isHome()) Complain("back never leads home");
}

// --- Checks of the screen

void MenuWalk::Look()
{
    if (!ShownScreen()) Settle(); // a link opens its screen only once nothing else moves
    const PanelBase* shown = ShownScreen();
    if (!shown) return Complain("the screen that the player has asked for isn't shown");
    for (PanelBase* screen : OpenScreens())
        if (!IsOver(*screen, *shown)) Complain(screen->Name() + " belongs elsewhere");
    const Ref<PopupManager> popups = PopupManager::GetInstance();
    if (popups->GetPopupActive() && !popups->GetPopupReallyActive()) Complain("a popup waits unseen");
    constexpr float readable = 13.0f;
    for (const Label* label : Scenes::FindComponents<Label>())
        if (!label->Text().empty() && label->PrintedFontSize() < readable)
            Complain(label->Object().Path() + " is too small to be read: " + label->Text());
    if (!Obscured::Find().empty()) RunSlowly(3.0f); // something may only pass by
    for (const std::string& fault : Obscured::Find()) Complain(fault);
    const auto isStuck = [] { return IsInMenu() && InReach().empty(); };
    for (int seconds = 0; seconds < 20 && isStuck(); ++seconds) RunSlowly(1.0f);
    if (isStuck()) Complain("there is nothing to press");
    const std::lock_guard guard(m_guard);
    for (const std::string& error : std::exchange(m_errors, {})) Complain(error);
}
