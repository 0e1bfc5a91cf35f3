// Somebody who goes wherever the menus lead, while hours and days go by: events, offers and seasons end whatever he is
// doing. After each step he sees what he has asked for, can go on and comes home, and has paid for nothing unasked. For
// a longer walk:
//     SEED=7 STEPS=20000 build/game_tests --gtest_filter=MenuWalk.*
#include "engine/base/Contains.h"
#include "engine/base/program/Log.h"
#include "engine/data/DateTime.h"
#include "engine/data/Text.h"
#include "engine/input/Mouse.h"
#include "engine/render/Screen.h"
#include "engine/ui/UiRoot.h"
#include "engine/ui/Widgets.h"
#include "engine/ui/pointer/TouchArea.h"
#include "engine/ui/pointer/UiPointer.h"
#include "fight/engine/KRN.h"
#include "game/StartedGame.h"
#include "player/PlayerData.h"
#include "screens/frame/PanelMenuPlayer.h"
#include "support/Dice.h"
#include "support/KeyPlayer.h"
#include "ui/framework/MenuScreens.h"
#include "ui/framework/input/Cost.h"
#include "ui/framework/popups/PanelPopupYesNo.h"
#include "ui/framework/popups/PopupManager.h"

#include <deque>
#include <mutex>

namespace {

using MenuState = UIManager::MenuState;

/// What he could press now: nothing lies over it.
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

std::string OpenPopup()
{
    const Ref<PopupManager> popups = PopupManager::GetInstance();
    return popups->GetPopupActive() ? "popup " + popups->GetActivePopupTag() : "no popup";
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

class MenuWalk : public GameTest
{
protected:
    void SetUp() override
    {
        GameTest::SetUp();
        DateTime::SetClock([this] { return DateTime::FromUnixSeconds(m_now); });
        StartGame();
        UiPlayer::RunSeconds(1.0f);
    }
    ~MenuWalk() override { Log::RemoveListener(m_listener); }
    void TearDown() override
    {
        Input::RemoveAll();
        GameTest::TearDown();
        DateTime::SetClock({});
    }

    void Walk()
    {
        const char* asked = std::getenv("STEPS");
        for (int left = asked ? std::atoi(asked) : 300; left > 0 && !HasFailure(); --left) {
            IsInMenu() ? TakeStep() : LeaveRing();
            Settle();
            if (IsInMenu()) LetTimePass();
            if (IsInMenu()) Look();
            if (IsInMenu() && Draw(15) == 0) SetOutAgain();
        }
    }

private:
    int Draw(size_t count) { return std::uniform_int_distribution(0, static_cast<int>(count) - 1)(m_dice); }

    void Tell(std::string deed)
    {
        constexpr size_t remembered = 12;
        m_way.push_back(std::move(deed) + " -> " + EnumText(UIManager::GetStateMenu()) + ", " + OpenPopup());
        if (m_way.size() > remembered) m_way.pop_front();
    }
    void Complain(const std::string& fault) const
    {
        std::string way;
        for (const std::string& deed : m_way) way += "\n  " + deed;
        ADD_FAILURE() << fault << ", after" << way;
    }

    // --- What he does

    void TakeStep()
    {
        const std::vector<const TouchArea*> areas = InReach();
        const int64_t before = Wealth();
        bool mayCost = false;
        std::string deed = "back";
        if (const int what = Draw(8); what == 0 || areas.empty()) {
            m_keys.Press(Key::Escape);
        } else if (what == 1) {
            constexpr Key keys[] = {Key::Tab, Key::LeftArrow, Key::RightArrow, Key::UpArrow, Key::DownArrow};
            m_keys.Press(keys[Draw(std::size(keys))]);
            const SceneObject* framed = MenuKeyboard::GetInstance()->Framed();
            deed = "keys to " + (framed ? framed->Path() : "nothing");
            const SceneObject* selected = UiPointer::Selected();
            const bool isTyping = selected && selected->Get<TextInput>();
            if (!framed && !isTyping && IsInMenu() && !InReach().empty()) Complain("keys frame nothing");
        } else {
            const SceneObject& pressed = Choose(areas).Object();
            mayCost = CanCost(pressed);
            deed = "press " + pressed.Path();
            if (LeadsOut(pressed)) return;
            UiPlayer::Click(pressed);
        }
        Settle();
        Tell(deed);
        if (!mayCost && Wealth() < before) Complain("he has paid for what showed no price");
    }

    /// What the screen hopes for, more often than the rest; and one of each kind, so that long lists don't take all
    /// steps.
    const TouchArea& Choose(const std::vector<const TouchArea*>& areas)
    {
        std::map<std::string, std::vector<const TouchArea*>> kinds;
        for (const TouchArea* area : areas) {
            std::string kind = area->Object().Path();
            std::erase_if(kind, [](char c) { return std::isdigit(static_cast<unsigned char>(c)) != 0; });
            const Button* button = area->Object().Get<Button>();
            if (button && button->isMain && Draw(4) == 0) return *area;
            kinds[kind].push_back(area);
        }
        const auto& kind = std::next(kinds.begin(), Draw(kinds.size()))->second;
        return *kind[static_cast<size_t>(Draw(kind.size()))];
    }

    /// Out of the game, or into other words.
    static bool LeadsOut(const SceneObject& button)
    {
        const std::string path = button.Path();
        return PopupManager::GetInstance()->GetActivePopupTag() == "QuitPopup" || Text::Contains(path, "anguage") ||
               Text::Contains(path, "PanelMenuSettings/");
    }

    /// Its price stands on it, on the node, or in the question that it answers.
    static bool CanCost(const SceneObject& button)
    {
        const std::string path = button.Path();
        const auto costs = button.GetAllInChildren<Cost>();
        return std::ranges::any_of(costs, &Cost::IsDue) || Text::Contains(path, "_Node/") ||
               Text::Contains(path, "PanelPopup") || Text::Contains(path, "buttonSelectTeam");
    }

    static int64_t Wealth()
    {
        const PlayerWallet& wallet = PlayerData::Current().m_wallet;
        return wallet.Gold() * 1'000'000 + wallet.Cash();
    }

    /// Now and then, until something ends.
    void LetTimePass()
    {
        constexpr int hours[] = {1, 3, 6, 24, 72};
        if (Draw(6) > 0) return;
        const int passed = hours[Draw(std::size(hours))];
        m_now += passed * 3600.0;
        UiPlayer::RunSeconds(1.1f); // once a second the game looks what has ended
        Settle();
        Tell(std::to_string(passed) + " hours go by");
    }

    static bool IsMoving()
    {
        const UIManager& ui = *UIManager::GetInstance();
        const auto isShown = [](const Ref<PanelBase>& panel) { return panel && panel->GetActive(); };
        const auto screens = OpenScreens();
        return std::ranges::any_of(screens, &PanelBase::GetInTransition) || isShown(ui._pnlConnect) ||
               isShown(ui._pnlLoading) || isShown(ui._pnlBlocker);
    }

    /// Until he may go on; answers come in their own time.
    void Settle()
    {
        UiPlayer::RunFrames(20);
        for (int i = 0; i < 3000 && IsInMenu() && IsMoving(); ++i) {
            UiPlayer::RunFrames();
            if (i > 300) std::this_thread::sleep_for(std::chrono::milliseconds(1));
        }
        if (IsInMenu() && IsMoving()) Complain("it never comes to rest");
    }

    /// Whoever comes into the ring wins or loses at once.
    void LeaveRing()
    {
        const auto hasBegun = [] { return UIManager::fight && UIManager::fight->IsRunning(); };
        for (int i = 0; i < 20'000 && !hasBegun() && !IsInMenu(); ++i) {
            UiPlayer::RunFrames();
            if (i % 10 == 0) std::this_thread::sleep_for(std::chrono::milliseconds(1));
        }
        if (IsInMenu()) return;
        const KRN::Player player = KRN::GetPlayer1(), opponent = KRN::GetPlayer2();
        const bool isWon = Draw(3) > 0;
        isWon ? KRN::FireGameEnds(player, opponent) : KRN::FireGameEnds(opponent, player);
        UiPlayer::RunSeconds(1.0f);
        GameManager::m_instance->AttemptChangeState(eGameState::MENU, true);
        for (int i = 0; i < 20'000 && !IsInMenu(); ++i) {
            UiPlayer::RunFrames();
            std::this_thread::sleep_for(std::chrono::milliseconds(1));
        }
        Tell(isWon ? "wins a fight" : "loses a fight");
        if (!IsInMenu()) Complain("no way leads back from the ring");
    }

    /// Home, and from there into one of the modes, which have the longest ways.
    void SetOutAgain()
    {
        using enum UIManager::MenuState;
        constexpr MenuState modes[] = {STORY, STORY, EVENTS, EVENTS, VERSUS, RIVALS, VEXHOLD, LOOT};
        GoHome();
        Settle();
        if (!IsInMenu()) return;
        UIManager::OnMenuUITransitionEvent(modes[Draw(std::size(modes))]);
        Settle();
        Tell("sets out again");
    }

    void GoHome()
    {
        constexpr int enough = 25;
        for (int presses = 0; presses < enough && IsInMenu(); ++presses) {
            const Ref<PopupManager> popups = PopupManager::GetInstance();
            const bool isAskedToQuit = popups->GetActivePopupTag() == "QuitPopup"; // on the first screens of the modes
            if (!isAskedToQuit && UIManager::GetStateMenu() == MenuState::HOME && !popups->GetPopupActive()) return;
            bool isRefused = false; // where something moves until he presses it
            const Connection hears = UIManager::OnMenuShowToastEvent.Connect([&] { isRefused = true; });
            const auto question = popups->GetPopup<PanelPopupYesNo>();
            const bool isAskedToLeave = question && question->callbackTag == "back"; // an opponent for whom he has paid
            isAskedToLeave ? UiPlayer::Click(*question, "buttonRight") : m_keys.Press(Key::Escape);
            Settle();
            if (isAskedToQuit) return UIManager::OnMenuUITransitionEvent(MenuState::HOME);
            Tell("back home");
            if (isRefused && !InReach().empty()) TakeStep();
        }
        if (IsInMenu()) Complain("back never leads home");
    }

    // --- What he sees

    void Look()
    {
        const MenuScreens::Row* row = MenuScreens::Of(UIManager::GetStateMenu());
        PanelBase* shown = row ? UIManager::GetInstance()->GetMenuScreen(row->layout) : nullptr;
        if (!shown || !shown->IsOpen()) return Complain("the screen that he has asked for isn't shown");
        for (PanelBase* screen : OpenScreens())
            if (!IsOver(*screen, *shown)) Complain(screen->Name() + " belongs elsewhere");
        const Ref<PopupManager> popups = PopupManager::GetInstance();
        if (popups->GetPopupActive() && !popups->GetPopupReallyActive()) Complain("a popup waits unseen");
        const auto isStuck = [] { return InReach().empty(); };
        for (int seconds = 0; seconds < 20 && IsInMenu() && isStuck(); ++seconds) UiPlayer::RunSeconds(1.0f);
        if (IsInMenu() && isStuck()) Complain("there is nothing to press");
        const std::lock_guard guard(m_guard);
        for (const std::string& error : std::exchange(m_errors, {})) Complain(error);
    }

    /// That one itself, or one that it has opened.
    static bool IsOver(const PanelBase& screen, const PanelBase& shown)
    {
        if (&screen == &shown) return true;
        const std::string layout = screen.Name().substr(0, screen.Name().find('('));
        const auto all = Scenes::FindComponents<PanelBase>();
        return std::ranges::any_of(all, [&](const PanelBase* below) {
            return below->IsOpen() && UIManager::GetInstance()->GetOver(*below, layout) == &screen;
        });
    }

    std::mt19937 m_dice = NewDice();
    double m_now = 1'797'000'000.0; // a Thursday in December 2026
    std::deque<std::string> m_way;
    std::mutex m_guard;
    std::vector<std::string> m_errors;
    int m_listener = Log::AddListener([this](LogKind kind, std::string_view message, std::string_view) {
        const std::lock_guard guard(m_guard);
        if (kind == LogKind::Error) m_errors.emplace_back(message);
    });
    KeyPlayer m_keys;
};

}

TEST_F(MenuWalk, OfANewcomerLeadsNowhereWrong) { Walk(); }

TEST_F(MenuWalk, OfARichPlayerLeadsNowhereWrong)
{
    PlayerData& player = PlayerData::Current();
    player.m_XpLevels.m_CurrentXpLevel = 20;
    for (const eCurrency currency : {eCurrency::Gold, eCurrency::Cash})
        player.m_wallet.AttemptCredit(currency, 50'000, "test");
    Walk();
}
