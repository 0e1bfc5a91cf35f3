// Presses at random whatever takes or gives something, and keeps accounts beside the game's: they must agree to the
// last coin, and the player must own whatever was paid for. Days, offers and events end while a screen or question is
// open, and the device's clock is wrong for a while. For a longer hunt:
//     SEED=7 STEPS=2000 build/game_tests --gtest_filter=WildCustomer.*
#include "engine/base/program/Log.h"
#include "engine/data/DateTime.h"
#include "engine/input/Input.h"
#include "engine/input/Mouse.h"
#include "engine/render/Screen.h"
#include "engine/scene/Time.h"
#include "engine/ui/UiRoot.h"
#include "engine/ui/Widgets.h"
#include "engine/ui/pointer/TouchArea.h"
#include "engine/ui/pointer/UiPointer.h"
#include "fight/engine/KRN.h"
#include "game/Ledger.h"
#include "game/StartedGame.h"
#include "items/ItemEvents.h"
#include "items/kinds/eTierType.h"
#include "items/tables/ItemTables.h"
#include "player/PlayerData.h"
#include "player/rewards/RewardAnalyser.h"
#include "screens/frame/PanelMenuPlayer.h"
#include "support/Asked.h"
#include "support/Dice.h"
#include "ui/framework/popups/PopupManager.h"
#include "ui/shared/PriceTag.h"

#include <fmt/format.h>
#include <mutex>

namespace {

using Menu = UIManager::MenuState;

// The area's centre is in the coordinates of its own object, so it goes through the world to the
// screen, where it can be compared with the window's size and given to the mouse.
Vec2 MiddleOf(const TouchArea& area) { return UiRoot::WorldToScreen(area.Object().ToWorld(Vec3(area.center, 0.0f))); }

// The state must also come after INTRO in the enum. While the intro shows, Play therefore calls
// Fight, which waits until a menu or a match is there.
bool IsMenu() { return GameManager::m_state == eGameState::MENU && UIManager::GetStateMenu() > Menu::INTRO; }

PlayerWallet& Wallet() { return PlayerData::Current().m_wallet; }

// Play takes random steps, and CheckBooks compares the wallet with `m_owned` after each step made
// in a menu. `m_owned` starts as a copy of the balances and then changes only through
// OnMoneyMoved, so a balance that changes without that event shows up as a difference. The same
// event saves the player's books before a payment, to see afterwards that something besides the
// money has changed.
class WildCustomer : public GameTest
{
protected:
    WildCustomer()
    {
        DateTime::SetClock([this] {
            constexpr double start = 1'798'300'000.0;
            // UnscaledNow keeps the clock running between the jumps of TurnTheClock. With `m_time`
            // 7200, `m_wrongBy` -3600 and 10 seconds of running, the clock shows `start` + 3610.
            return DateTime::FromUnixSeconds(start + static_cast<double>(m_time + m_wrongBy) + Time::UnscaledNow());
        });
    }
    ~WildCustomer() override
    {
        // The listener and the clock both hold `this`, so both must go before the members they use
        // are destroyed.
        Log::RemoveListener(m_listener);
        DateTime::SetClock({});
    }

    void Begin()
    {
        constexpr int everythingIsOpen = 20;
        StartGame();
        m_mouse = &Input::Add<Mouse>();
        XpLevels& levels = PlayerData::Current().m_XpLevels;
        // Raises a low level to 20, but leaves a higher one as it is.
        levels.m_CurrentXpLevel = std::max(levels.m_CurrentXpLevel, everythingIsOpen);
        // The gifts must come before the balances are copied and the event is connected. Otherwise
        // `m_owned` would miss them or count them twice.
        GiveSomething();
        for (size_t currency = 0; currency < std::size(m_owned); ++currency)
            m_owned[currency] = Wallet().Balance(static_cast<eCurrency>(currency));
        m_money = ItemEvents::OnMoneyMoved.Connect([this](eCurrency currency, int64_t by, const std::string& what) {
            m_owned[static_cast<size_t>(currency)] += by;
            // `m_beforePaying` has what the player owned before the next payment. It is out of date when the player
            // gets money (`by` is above 0), and is then written anew.
            if (by > 0) m_beforePaying.clear();
            // The first payment after a clear takes the snapshot, and later ones leave it alone.
            // After -50 and -20 the books are compared with those at -50; if +100 comes between
            // them, with those at -20.
            if (by < 0 && m_beforePaying.empty()) m_beforePaying = Ledger::WriteBooks();
            Tell(fmt::format("  {} {} for {}", by, EnumText(currency), what));
        });
    }

    // Ends at the first failure, so that the trail still shows the deeds that led to it. A step
    // spent in a match skips the checks; what it earned is compared after the next step in a menu.
    void Play(int steps)
    {
        for (int step = 0; step < steps && !HasFailure(); ++step) {
            if (!IsMenu()) {
                Fight();
                continue;
            }
            constexpr int aWhile = 12;
            if (step % aWhile == 0) LookAtTheBar();
            // Forgets the payments of earlier steps, so that a purchase made then can't pass for
            // what this step paid for.
            m_beforePaying.clear();
            if (Draw(25) == 0) TurnTheClock();
            const bool isAsked = PopupManager::GetInstance()->GetPopupActive();
            // The settings can restart the game, so the player leaves them at once.
            const bool isInSettings = UIManager::GetStateMenu() == Menu::SETTINGS;
            // An open popup is always answered by a press. Without one, the player leaves in one
            // step of ten, and at once from the settings.
            !isAsked && (Draw(10) == 0 || isInSettings) ? GoSomewhere() : PressSomething();
            // Draw starts at 0, hence the 1 added: mostly 1 to 25 frames, and in one case of five
            // 1 to 120. Short waits press into running transitions, long ones let them end.
            UiPlayer::RunFrames(1 + Draw(Draw(5) == 0 ? 120 : 25));
            CheckBooks();
        }
    }

private:
    // Gives 0 to `count` - 1. `count` must be at least 1, as the distribution needs a range that
    // isn't empty.
    int Draw(size_t count) { return std::uniform_int_distribution(0, static_cast<int>(count) - 1)(m_dice); }

    void Tell(const std::string& deed)
    {
        constexpr size_t most = 16;
        m_trail.push_back(deed);
        // Drops the oldest deed, so a failure prints the last 16, with the movements of money
        // among them.
        if (m_trail.size() > most) m_trail.erase(m_trail.begin());
    }
    std::string Trail() const
    {
        std::string all;
        for (const std::string& deed : m_trail) all += deed + "\n";
        return all + "in " + EnumText(UIManager::GetStateMenu());
    }

    void GiveSomething()
    {
        // Each item is given with a chance of one half, in an amount from 1 to `most`, so that
        // runs begin with different belongings.
        const auto give = [this](eItemCategory category, int type, int subtype, int most) {
            if (Draw(2) == 0)
                RewardAnalyser::ProcessRewardItem(RewardItem(category, type, subtype, 1 + Draw(most)), 1.0f, "");
        };
        const ItemTables& tables = ItemTables::Current();
        for (const Gacha& gacha : tables.m_GachaCollection)
            if (!gacha.m_UsesOnlySharedKeys)
                give(eItemCategory::GACHA, static_cast<int>(gacha.m_eGachaCollectionType), -1, 4);
        for (const BoostBase& boost : tables.m_BoostCollection)
            give(eItemCategory::BOOSTS, static_cast<int>(boost.m_eBoostID), -1, 3);
        for (const EnergyRefills& refill : tables.m_EnergyRefillsCollection)
            give(eItemCategory::ENERGY_REFILLS, static_cast<int>(refill.m_eEnergyRefillsTypes),
                 static_cast<int>(refill.m_eEnergyMode), 5);
        for (const eTierType tier : {eTierType::TIER_1, eTierType::TIER_2, eTierType::TIER_3})
            give(eItemCategory::CHAR_LEVELUP_MATERIAL, static_cast<int>(tier), 0, 12);
        for (const eCurrency currency : {eCurrency::Cash, eCurrency::Gold, eCurrency::Respect})
            give(eItemCategory::CURRENCY, static_cast<int>(currency), -1, currency == eCurrency::Gold ? 300 : 20'000);
    }

    // --- Actions

    /// Lets time pass; now and then the device's clock is wrong for a while.
    void TurnTheClock()
    {
        constexpr int64_t hour = 3600;
        // The real time only goes forward: by 0 to 29 hours in half of the cases, otherwise by 0
        // to 99 seconds.
        m_time += Draw(2) == 0 ? hour * Draw(30) : Draw(100);
        // A wrong clock is put right at the next turn. A right one goes wrong in one case of
        // three, by -200 to 999 hours, so it can also jump back.
        m_wrongBy = m_wrongBy != 0 || Draw(3) > 0 ? 0 : hour * (Draw(1200) - 200);
        Tell(fmt::format("the clock is at {} h, and wrong by {}", m_time / hour, m_wrongBy / hour));
    }

    void GoSomewhere()
    {
        using enum UIManager::MenuState;
        // Places listed twice are drawn twice as often: the store has 2 chances of 13.
        constexpr Menu places[] = {STORE, STORE,      LOOT,       LOOT,  SQUAD,  SQUAD, SOCIAL,
                                   HOME,  OBJECTIVES, COLLECTION, STORY, EVENTS, VERSUS};
        const Menu place = places[Draw(std::size(places))];
        Tell("goes to " + EnumText(place));
        UIManager::OnMenuUITransitionEvent(place);
        UiPlayer::RunSeconds(1.0f);
    }

    static bool CanBePressed(const TouchArea& area)
    {
        const SceneObject& object = area.Object();
        const Button* button = object.Get<Button>();
        const Vec2 at = MiddleOf(area);
        const bool isSeen = at.x >= 0 && at.y >= 0 && at.x < Screen::Width() && at.y < Screen::Height();
        // The object must also be the one that the pointer finds at its middle; a control under a
        // popup or another control doesn't count. `isSeen` is tested first, so the pointer is
        // asked only about points inside the window.
        return ((button && button->IsEnabled()) || object.Get<Toggle>()) && isSeen &&
               UiPointer::ObjectAt(at) == &object;
    }
    /// Whether the control would change the language or the settings, restart or update the game, or start a linked
    /// match.
    static bool IsOutOfBounds(const std::string& path)
    {
        // The missing first letters let a word match with a capital or a small one. The whole path
        // is searched, so a word in it rules the control out even if its own name is harmless.
        return std::ranges::any_of(std::array{"anguage", "Restart", "etting", "PanelPopupUpdate", "Multiplayer"},
                                   [&](const char* word) { return Text::Contains(path, word); });
    }

    void PressSomething()
    {
        std::vector<const TouchArea*> all, costly;
        for (const TouchArea* area : TouchArea::All())
            if (CanBePressed(*area) && !IsOutOfBounds(area->Object().Path())) all.push_back(area);
        // Gathers the controls that show a price, claim or use something.
        std::ranges::copy_if(all, std::back_inserter(costly), [](const TouchArea* area) {
            const std::string& name = area->Object().Name();
            return area->Object().GetInChildren<PriceTag>() || Text::Contains(name, "laim") ||
                   Text::Contains(name, "Use");
        });
        // Half of the presses go to these controls if there are some. With 2 among 40, they get
        // more than half of all presses instead of a twentieth.
        const auto& choice = !costly.empty() && Draw(2) == 0 ? costly : all;
        if (choice.empty()) return UiPlayer::RunFrames(30);
        const TouchArea& area = *choice[static_cast<size_t>(Draw(choice.size()))];
        const int times = Draw(4) == 0 ? 2 : 1;
        Tell(fmt::format("presses {} {}", area.Object().Path(), times == 2 ? "twice" : ""));
        // `area` isn't used once frames run, since a press can destroy it. A second press goes to
        // the same point, whatever is there by then.
        m_mouse->MoveTo(MiddleOf(area));
        UiPlayer::RunFrames();
        for (int i = 0; i < times; ++i) {
            // Press and release get a frame of their own, so that the game sees both.
            m_mouse->Press();
            UiPlayer::RunFrames();
            m_mouse->Release();
            UiPlayer::RunFrames();
        }
    }

    /// This test plays no matches: they are won or lost at once.
    void Fight()
    {
        const auto runUntil = [](auto holds) {
            // The sleep makes the limit at least 20 seconds of real time, however fast the frames
            // run.
            for (int i = 0; i < 20'000 && !holds(); ++i) {
                UiPlayer::RunFrames();
                std::this_thread::sleep_for(std::chrono::milliseconds(1));
            }
            return holds();
        };
        const auto isInTheRing = [] {
            return UIManager::GetState() == UIManager::UIState::GAME && UIManager::fight &&
                   UIManager::fight->IsRunning();
        };
        // The intro or a loading match may still lead to a menu, in which case there is nothing to
        // fight. A failed assertion leaves only this method; Play then stops because of
        // HasFailure.
        ASSERT_TRUE(runUntil([&] { return isInTheRing() || IsMenu(); })) << Trail();
        if (IsMenu()) return;
        const bool wins = Draw(3) > 0;
        Tell(wins ? "wins" : "loses");
        const auto own = KRN::GetPlayer1(), other = KRN::GetPlayer2();
        // The first argument is the winner.
        wins ? KRN::FireGameEnds(own, other) : KRN::FireGameEnds(other, own);
        UiPlayer::RunSeconds(1.0f);
        GameManager::m_instance->AttemptChangeState(eGameState::MENU, true);
        ASSERT_TRUE(runUntil(IsMenu)) << Trail();
    }

    // --- Checks

    void CheckBooks()
    {
        for (size_t currency = 0; currency < std::size(m_owned); ++currency) {
            const auto which = static_cast<eCurrency>(currency);
            EXPECT_EQ(Wallet().Balance(which), m_owned[currency]) << EnumText(which) << "\n" << Trail();
            EXPECT_GE(Wallet().Balance(which), 0) << EnumText(which) << "\n" << Trail();
        }
        const Menu menu = UIManager::GetStateMenu();
        // A search for an opponent costs something, but what it finds isn't in the player's save, so apart from the
        // money, the save may stay as it was.
        const bool isSearch = menu == Menu::VERSUS || menu == Menu::RIVALS;
        if (!m_beforePaying.empty() && !isSearch && IsMenu()) {
            Ledger::Books now = Ledger::WriteBooks();
            // Paying changes the wallet itself, so with it the books would always differ and the
            // check would prove nothing. A change in any other book is enough.
            for (Ledger::Books* books : {&now, &m_beforePaying}) books->erase("Wallet");
            EXPECT_TRUE(now != m_beforePaying) << "paid for nothing\n" << Trail();
        }
        // The listener locks the same mutex, so nothing in this loop may log. The exchange empties
        // the list, so that an error is reported once.
        const std::lock_guard guard(m_guard);
        for (const std::string& error : std::exchange(m_errors, {})) ADD_FAILURE() << error << "\n" << Trail();
    }

    /// Checks that the bar above the screen shows the player's balances, once nothing moves any more.
    void LookAtTheBar()
    {
        const auto isAtRest = [] {
            return IsMenu() && UIManager::GetStateMenu() != Menu::LOOT &&
                   !PopupManager::GetInstance()->GetPopupActive();
        };
        if (isAtRest()) UiPlayer::RunSeconds(4.0f);
        const auto* bar = dynamic_cast<const PanelMenuPlayer*>(UIManager::GetInstance()->GetPlayer());
        // Asked again, since a popup or another screen may have come during the four seconds.
        if (!isAtRest() || !bar || !bar->GetActive() || bar->GetInTransition()) return;
        EXPECT_EQ(bar->labelCurrencyHard->Text(), Texts::Fill("{0:n0}", Wallet().Gold())) << Trail();
    }

    std::mt19937 m_dice = NewDice();
    std::mutex m_guard;
    std::vector<std::string> m_errors;
    // Must stay below `m_guard` and `m_errors`: members are made in this order, and the listener
    // can be called as soon as it is added.
    int m_listener = Log::AddListener([this](LogKind kind, std::string_view message, std::string_view stack) {
        const std::lock_guard guard(m_guard);
        if (kind == LogKind::Error || kind == LogKind::Exception)
            m_errors.push_back(fmt::format("{}\n{}", message, stack));
    });
    Mouse* m_mouse = nullptr;
    // `m_time`: the real time; `m_wrongBy`: how far the device's clock is ahead; both in seconds
    std::atomic<int64_t> m_time = 0, m_wrongBy = 0;
    // Indexed by the value of eCurrency. The size must cover each currency that the event can
    // name, as the index isn't checked.
    std::array<int64_t, 14> m_owned{};
    // Empty as long as nothing has been paid since the last clear.
    Ledger::Books m_beforePaying;
    Connection m_money;
    std::vector<std::string> m_trail;
};

}

TEST_F(WildCustomer, GetsWhatWasPaidForAndNothingForNothing)
{
    Begin();
    Play(Asked("STEPS", 250));
}
