// With keys, a gamepad or touch alone, a player can press all that a mouse can press, on each screen, tab and popup, in
// few steps; and all of it is visible in a window of any shape, also for a member of an alliance, who sees more. Each
// run tries some places with each device; to try all, or those with a certain name, and to print what each press takes:
//     PLACES=all build/game_tests --gtest_filter=WithinReach.*
//     PLACES=Store TELL=1 build/game_tests --gtest_filter=WithinReach.ByKeys
// To save a picture of each page of the alliance's events and wars:
//     PICTURES=/tmp build/game_tests --gtest_filter=WithinReachOfMember.*
#include "backend/clans/QV_Clan.h"
#include "engine/data/DateTime.h"
#include "engine/data/Text.h"
#include "engine/input/Input.h"
#include "engine/input/Keyboard.h"
#include "engine/render/Screen.h"
#include "engine/scene/Time.h"
#include "engine/ui/UiRoot.h"
#include "engine/ui/pointer/TouchArea.h"
#include "engine/ui/pointer/UiPointer.h"
#include "engine/ui/widgets/Grid.h"
#include "game/AllPressed.h"
#include "game/matches/StoryRoad.h"
#include "game/online/AccountRun.h"
#include "modes/events/EventData.h"
#include "modes/events/EventManager.h"
#include "player/PlayerData.h"
#include "screens/alliance/PanelMenuAllianceHome.h"
#include "screens/allianceevents/PanelMenuAllianceEventsObject.h"
#include "screens/allianceevents/PanelMenuBattleGroupSelect.h"
#include "screens/events/PanelMenuEventTypeSelection.h"
#include "server/starters/Starters.h"
#include "social/alliance/AllianceManager.h"
#include "social/alliance/AllianceWallet.h"
#include "social/war/AllianceWarManager.h"
#include "support/Dice.h"
#include "support/KeyPlayer.h"
#include "support/Obscured.h"
#include "ui/framework/MenuScreens.h"
#include "ui/framework/PanelMenuSubNavigation.h"
#include "ui/framework/input/Reach.h"
#include "ui/framework/popups/PanelPopupYesNoMaybe.h"
#include "ui/framework/popups/Popups.h"

#include <atomic>
#include <gmock/gmock.h>
#include <set>

// Walks through the story, the screens with their tabs, and the popups, and calls `m_look` at the
// places it stops at. Try sets it to press the controls with one device, LookAtAll to check the
// layout in windows of several widths. The walk itself is the same for both.
class WithinReach : public AccountRun
{
protected:
    // Does nothing, since Try, TryShapes and TryComingHome start the game themselves.
    void Begin() override {}

    void Try(AllPressed somebody)
    {
        StartGame();
        PlayerData::Current().m_XpLevels.m_CurrentXpLevel = 20;
        m_somebody = std::move(somebody);
        // TryPopup uses `m_somebody` directly, so it must be filled before the walk begins.
        m_look = [this](const std::string& place) { m_somebody->On(place); };
        if (IsAsked("StoryRoad")) TryStory();
        for (const MenuScreens::Row& row : MenuScreens::All())
            if (row.state >= UIManager::MenuState::HOME && IsAsked(row.layout)) TryScreen(row);
        for (const Popups::Example& popup : Popups::All())
            if (IsAsked(popup.name)) TryPopup(popup);
        std::cout << "presses:controls";
        // A pair such as 3:40 means that 40 controls took 3 presses.
        for (const auto& [presses, controls] : m_somebody->Counts()) std::cout << " " << presses << ":" << controls;
        std::cout << std::endl;
    }
    void TryShapes()
    {
        StartGame();
        PlayerData::Current().m_XpLevels.m_CurrentXpLevel = 20;
        // At a height of 720 these widths are windows of 4:3, 3:2, 16:10, 16:9 and 19.5:9.
        LookAtAll({960, 1080, 1152, 1280, 1560});
    }
    void LookAtAll(const std::vector<int>& widths)
    {
        // The widths are copied because `m_look` outlives this call: Follow still uses it
        // afterwards.
        m_look = [widths](const std::string& place) { LookInWindows(widths, place); };
        TryStory();
        for (const MenuScreens::Row& row : MenuScreens::All())
            if (row.state >= UIManager::MenuState::HOME) TryScreen(row);
        for (const Popups::Example& popup : Popups::All()) {
            // TryPopup can't be used here, as it needs the device of `m_somebody`, which only Try
            // provides.
            popup.show();
            UiPlayer::RunSeconds(1.5f);
            m_look(popup.name);
            CloseAll(0.0f);
        }
    }
    void TryComingHome()
    {
        StartGame();
        // The squad gets two seconds to come in fully, but home only a tenth of one, so that the
        // window changes while home is still coming.
        for (const auto& [state, seconds] :
             {std::pair(UIManager::MenuState::SQUAD, 2.0f), {UIManager::MenuState::HOME, 0.1f}}) {
            UIManager::OnMenuUITransitionEvent(state);
            CloseAll(seconds);
        }
        Screen::SetSize(960, 720);
        // Gives home two seconds to settle in the new shape, and closes what opens meanwhile.
        for (int i = 0; i < 4; ++i) CloseAll(0.5f);
        ExpectWhole("home");
        // Puts back the size that the other checks start from.
        Screen::SetSize(1280, 720);
    }
    void TearDown() override
    {
        // The devices are removed before the game is torn down, so that none is left for the next
        // test.
        Input::RemoveAll();
        GameTest::TearDown();
    }
    static void CloseAll(float seconds)
    {
        UiPlayer::RunSeconds(seconds);
        // The limit of 12 ends the loop even if a popup opens again each time it is closed.
        for (int i = 0; i < 12 && PopupManager::GetInstance()->GetPopupActive(); ++i) {
            PopupManager::GetInstance()->DeactivatePopup();
            UiPlayer::RunFrames(3);
        }
    }

    // Must be set by Try or LookAtAll before a walk begins; calling it empty throws an exception.
    std::function<void(const std::string& place)> m_look;

private:
    bool IsAsked(const std::string& name)
    {
        constexpr int oneOf = 10;
        const char* asked = std::getenv("PLACES");
        // Without PLACES, a place is tried with a chance of one in ten. A number is drawn for each
        // question, so the order of the questions decides which places a seed picks.
        if (!asked) return std::uniform_int_distribution(1, oneOf)(m_dice) == 1;
        // A part of the name is enough: "Store" selects each place whose name contains it.
        return asked == std::string("all") || Text::Contains(name, asked);
    }

    void TryScreen(const MenuScreens::Row& row)
    {
        UIManager::OnMenuUITransitionEvent(row.state);
        for (int i = 0; i < 4; ++i) CloseAll(0.5f); // some screens open an explanation as soon as they have faded in
        m_look(row.layout);
        const Ref<PanelMenuSubNavigation> strip = Scenes::FindComponent<PanelMenuSubNavigation>();
        const int tabs = strip && strip->Object().IsActive() ? strip->gridNav->Object().ChildCount() : 0;
        // Starts at 1, as the first look has already taken the screen as it opens. `strip` is
        // asked for again on each round, because changing tabs may take it away.
        for (int i = 1; i < tabs && strip; ++i) {
            // Hidden tabs keep their place among the children, so `i` remains the right index for
            // the others.
            if (!strip->gridNav->Object().Child(i).IsActive()) continue;
            PanelMenuSubNavigation::OnAttemptSubNavigationEvent(i);
            CloseAll(0.5f);
            m_look(row.layout + ", tab " + std::to_string(i));
        }
    }
    void TryPopup(const Popups::Example& popup)
    {
        CloseAll(0.0f);
        popup.show();
        UiPlayer::RunSeconds(1.5f);
        m_somebody->On(popup.name);
        const Ref<PopUpBase> open = Scenes::FindComponent<PopUpBase>();
        // Tries to go back up to three times, a second apart, until the popup has gone or the
        // device finds no way back. Popups that restrict the back button are left out.
        for (int i = 0; i < 3 && open && !open->restrictBackbutton && m_somebody->Device().GoBack(); ++i)
            UiPlayer::RunSeconds(1.0f); // some popups show the rest of their content a moment later
        // A popup that is still open gets one more try, and fails if the device goes back yet
        // again without having closed it before.
        EXPECT_FALSE(open && !open->restrictBackbutton && m_somebody->Device().GoBack())
            << popup.name << " can't be left";
        CloseAll(0.0f);
    }
    void TryStory()
    {
        // The steps build on each other: the team must be chosen before the map can be seen, and a
        // node entered before the squad for it.
        UiPlayer::Click(StoryRoad::ToTeamBuilder(), "0_Team");
        UiPlayer::RunSeconds(1.0f);
        m_look("PanelMenuSquadSelectTeam, its list");
        // Closes the list, so that the page behind it can be looked at by itself. This uses keys
        // whatever device is being tested.
        KeyPlayer().Press(Key::Escape);
        UiPlayer::RunSeconds(1.0f);
        m_look("PanelMenuSquadSelectTeam");
        StoryRoad::CommitTeam();
        m_look("PanelMenuNodeSelect");
        StoryRoad::Enter(0);
        m_look("PanelMenuSquadSelect");
    }

    // The bounds of a touch area in the coordinates of the UI root, so that areas of differently
    // placed and scaled objects can be compared.
    struct Box
    {
        Vec2 low, high;
        explicit Box(const TouchArea& area)
        {
            // A `side` of -0.5 and one of 0.5 give two opposite corners.
            const auto at = [&](float side) {
                const Vec3 corner(area.center + side * area.size, 0.0f);
                return Vec2(UiRoot::Get().Object().ToLocal(area.Object().ToWorld(corner)));
            };
            // A mirrored or turned object can swap the corners, so low and high are sorted for x
            // and y separately.
            low = glm::min(at(-0.5f), at(0.5f));
            high = glm::max(at(-0.5f), at(0.5f));
        }
        float Size() const { return (high.x - low.x) * (high.y - low.y); }
        /// The area that two boxes have in common, as a share of the smaller one.
        float Shares(const Box& other) const
        {
            // Without the limit at 0, boxes that are apart in both directions would multiply two
            // negative lengths into a positive area: -5 by -5 would be 25.
            const Vec2 both = glm::max(glm::min(high, other.high) - glm::max(low, other.low), Vec2(0.0f));
            // A box of 100x40 and one of 20x20 that have 10x20 in common give 200 / 400 = 0.5.
            // Dividing by the smaller one makes a small button hidden under a large one count
            // fully.
            return both.x * both.y / std::min(Size(), other.Size());
        }
    };
    /// Checks that no control is cut off or covered by another one, except in lists that scroll, and that nothing
    /// covers texts and pictures.
    static void ExpectWhole(const std::string& place)
    {
        // Controls may stand out by 12 units at the sides, and share up to 15 percent of the
        // smaller one.
        constexpr float atEdges = 12.0f, overlap = 0.15f;
        std::vector<TouchArea*> areas = Reach::AllReachable();
        // Leaves out areas wider than nine tenths of the root, which lie under other controls by
        // design, and those in scrolling lists, which may be cut off.
        std::erase_if(areas, [](const TouchArea* area) {
            const Box box(*area);
            return box.high.x - box.low.x > 0.9f * UiRoot::Width() ||
                   !UiPointer::ScrollViewsAround(&area->Object()).empty();
        });
        for (const TouchArea* area : areas) {
            const std::string what =
                area->Object().Name() + " of " + place + " in a window of " + std::to_string(Screen::Width());
            const Box box(*area);
            // The root's origin is in its middle, so the farther side is compared with half the
            // width. With a root 1920 wide, a control may reach 972 to either side.
            EXPECT_LT(std::max(box.high.x, -box.low.x), 0.5f * UiRoot::Width() + atEdges) << what;
            for (const TouchArea* other : areas)
                if (!area->Object().IsBelow(other->Object()) && !other->Object().IsBelow(area->Object()))
                    EXPECT_LT(box.Shares(Box(*other)), overlap) << what << " and " << other->Object().Name();
        }
        EXPECT_THAT(Tiny(), testing::IsEmpty()) << "on " << place;
        EXPECT_THAT(Obscured::Find(), testing::IsEmpty()) << "on " << place << " in a window of " << Screen::Width();
    }
    /// The texts that are too small to read in a window of 1280x720.
    static std::vector<std::string> Tiny()
    {
        constexpr float least = 18.0f, hidden = 1.0f; // units: 18 are 12 pixels there
        std::vector<std::string> tiny;
        for (const Label* label : UiRoot::Get().Object().GetAllInChildren<Label>()) {
            // Texts that are switched off, empty or almost transparent can't be seen, so their
            // size doesn't matter.
            if (!label->IsEnabled() || label->Text().empty() || label->FinalAlpha() < 0.1f) continue;
            const Vec3 low = UiRoot::Get().Object().ToLocal(label->Object().ToWorld(Vec3(0.0f)));
            const Vec3 high = UiRoot::Get().Object().ToLocal(label->Object().ToWorld({0.0f, 1.0f, 0.0f}));
            // The length of one unit of the label, measured in the root, is the scale of all its
            // parents together. A font of 24 at a scale of 0.5 is printed at 12 and is reported.
            const float size = label->PrintedFontSize() * glm::length(high - low);
            if (size < least && size > hidden)
                tiny.push_back(Text::Format("{0:0.#}: {1}: {2}", size, label->Object().Path(), label->Text()));
        }
        return tiny;
    }
    static void LookInWindows(const std::vector<int>& widths, const std::string& place)
    {
        if (std::getenv("TELL")) std::cout << place << std::endl;
        for (const int width : widths) {
            Screen::SetSize(width, 720);
            // Lets the layout settle in the new width before it is checked.
            UiPlayer::RunSeconds(0.7f);
            ExpectWhole(place);
        }
        Screen::SetSize(1280, 720);
        UiPlayer::RunSeconds(0.3f);
    }

    // Filled only by Try. TryPopup must not be called without it.
    std::optional<AllPressed> m_somebody;
    std::mt19937 m_dice = NewDice();
};

/// A leader of an alliance, at servers of the test's own, whose clock the test moves on.
class WithinReachOfMember : public WithinReach
{
protected:
    WithinReachOfMember()
    {
        DateTime::SetClock([this] { return DateTime::FromUnixSeconds(m_now); });
        // The clock moves on with the frames, and Later adds its jumps to the same value, so the
        // game and the test's servers can be taken through days in a short time.
        m_frames = Loop::ReadInput().Connect([this] { m_now = m_now + Time::UnscaledDelta(); });
        ServiceSettings::backendInstead = m_server.Url(""); // must be known to the game's code that makes the starters
        Starters::AddTo(m_server);
    }
    void TearDown() override
    {
        // The game is torn down while the test's clock is still there. The clock must then go, as
        // it holds `this`.
        WithinReach::TearDown();
        DateTime::SetClock({});
    }
    void Begin() override
    {
        ServiceSettings::backendInstead = m_server.Url("");
        StartGame();
        ASSERT_TRUE(SignUp("Carl"));
        // A fatal failure inside PassTitle returns only from PassTitle; this passes it on and ends
        // Begin too.
        ASSERT_NO_FATAL_FAILURE(PassTitle());
        PlayerData& player = PlayerData::Current();
        player.m_XpLevels.m_CurrentXpLevel = 20;
        // Must come before the donation, which takes 9,000 of the cash.
        for (const eCurrency currency : {eCurrency::Gold, eCurrency::Cash})
            (void)player.m_wallet.AttemptCredit(currency, 50'000, "test");
        AllianceManager::Instance()->Create({{"name", "Harbour"}, {"tag", "Har"}, {"membership", "open"}});
        // The alliance is created at the server, so its answer must arrive before anything can be
        // donated to it.
        ASSERT_TRUE(RunFramesUntil([] { return AllianceManager::MyClan() != nullptr; }, 60.0));
        AllianceManager::Instance()->Donate(eCurrency::Cash, 9000, {{eCurrency::Cash, 9000}});
        ASSERT_TRUE(RunFramesUntil([] { return AllianceWallet::Balance(eCurrency::Cash) >= 9000; }, 60.0));
        Settle();
    }

    static void AwaitServers()
    {
        // Gives the last press time to send its request. Without the wait, the servers could seem
        // idle before they have been asked.
        UiPlayer::RunSeconds(1.0f);
        (void)RunFramesUntil([] { return !QV_AsyncMultiplayer::IsBusy(); }, 60.0);
        // Gives the screen time to show what has arrived.
        UiPlayer::RunSeconds(1.5f);
    }
    /// Closes what opens by itself.
    static void Settle()
    {
        AwaitServers();
        for (int i = 0; i < 3; ++i) CloseAll(0.5f);
    }
    /// Presses what leads on: the golden button, or the first of several equal ones. Returns false if there is none, or
    /// if a fight would begin.
    static bool GoOn()
    {
        const auto isOpen = [](const PanelBase* screen) { return screen && screen->IsOpen(); };
        // The choice of the squad is the last page before a fight, so the walk ends here.
        if (isOpen(PanelMenuSquadSelect::Get())) return false;
        const std::vector<TouchArea*> all = Reach::AllReachable();
        const auto isMain = [](const TouchArea* area) {
            const Button* button = area->Object().Get<Button>();
            return button && button->isMain;
        };
        const auto selects = [](const TouchArea* area) { return area->Object().Name() == "buttonSelect"; };
        // The result is used only if none of the three popups below is open, as these need a
        // certain button. Other popups without a way on are closed, and the choice of a battle
        // group is answered with 2.
        auto next = std::ranges::find_if(all, isMain);
        if (next == all.end()) next = std::ranges::find_if(all, selects);
        if (const PopUpBase* better = Shown<PanelPopupYesNoMaybe>())
            UiPlayer::Click(*better, "buttonLeft"); // goes on though others would win more points
        else if (const PopUpBase* weak = Shown<PanelPopupRatingMismatch>())
            UiPlayer::Click(*weak, "buttonRight");
        else if (const PopUpBase* price = Shown<PanelPopupYesNo>())
            UiPlayer::Click(*price, "buttonRight");
        else if (next != all.end())
            UiPlayer::Click((*next)->Object());
        else if (PopupManager::GetInstance()->GetPopupActive())
            CloseAll(0.0f);
        else if (isOpen(PanelMenuBattleGroupSelect::Get()))
            PanelMenuBattleGroupSelect::Get()->OnButton_Count(2);
        else
            return false;
        return true;
    }
    /// Looks at the page that is open now, and at all that follow until a fight would begin.
    void Follow(const std::string& place)
    {
        // Ends a walk whose pages lead back to each other. The limit is tested before GoOn, so
        // nothing is pressed after the last page.
        constexpr int mostPages = 16;
        int page = 0;
        do {
            AwaitServers();
            const std::string name = place + ", page " + std::to_string(++page);
            // The look comes before the picture and puts the window back to 1280x720, so the
            // pictures have the same size.
            m_look(name);
            UiPlayer::Picture(name);
        } while (page < mostPages && GoOn());
    }
    /// Enters the running events of this kind that haven't been entered yet.
    void EnterEvents(eGameMode kind)
    {
        for (const auto& event : EventManager::Current().GetEvents(kind, QV_LeagueStatus::Started)) {
            // An event that isn't open yet is skipped before its name is stored, so it can still
            // be entered on a later day. `second` is false for a name that was stored before.
            if (!event->IsOpenToPlayer() || !m_entered.insert(event->league->name).second) continue;
            // Filled up for each event, so that a lack of energy doesn't stop the walk.
            PlayerData::Current().m_PlayerModeEnergy.GetModeSpecificEnergy(kind).m_EnergyLevel = 10;
            PanelMenuEventTypeSelection::ShowEvent(event->league->id);
            Follow(event->league->name);
            GiveUp();
        }
    }
    /// Goes back to the map and gives the event up, since only one can be played at a time.
    static void GiveUp()
    {
        const auto* map = PanelMenuNodeSelect::Get();
        const auto isThere = [&] { return map && map->buttonQuit->IsActive() && !map->GetInTransition(); };
        // Goes back at most three times, until the map has come to rest and shows its button to
        // quit.
        for (int i = 0; i < 3 && !isThere(); ++i) {
            UIManager::GetInstance()->OnInput_Back();
            Settle();
        }
        // Without the map there is nothing that could be given up here.
        if (!isThere()) return;
        UiPlayer::Click(*map, "buttonQuit");
        UiPlayer::RunSeconds(1.0f);
        if (const PopUpBase* question = Shown<PanelPopupYesNo>()) UiPlayer::Click(*question, "buttonRight");
        Settle();
    }
    void EnterEventsOfAlliance()
    {
        // Goes through the cards again until a round finds no new event. Three open events take
        // four rounds, the last of which enters nothing.
        for (bool isNew = true; std::exchange(isNew, false);) {
            OpenAlliance(eAllianceHomeState::EVENTS);
            Settle();
            for (const auto* card : Scenes::FindComponents<PanelMenuAllianceEventsObject>()) {
                // Once a card has been entered, `isNew` skips the rest of the round before they
                // are touched: the walk has left their page, and they may no longer exist.
                if (isNew || !card->IsOpen() || !m_entered.insert(card->Shown()->league->name).second) continue;
                isNew = true;
                UiPlayer::Click(card->Object());
                Follow(card->Shown()->league->name);
            }
        }
    }
    static void OpenAlliance(eAllianceHomeState tab)
    {
        UIManager::OnMenuUITransitionEvent(UIManager::MenuState::ALLIANCE);
        UiPlayer::RunSeconds(1.5f);
        // Needs the strip of the alliance's screen, hence the wait before. The value of `tab` is
        // its index in the strip.
        PanelMenuSubNavigation::OnAttemptSubNavigationEvent(static_cast<int>(tab));
    }
    /// Follows a war from its first phase to its last.
    void EnterWar()
    {
        using enum eAllianceWarStates;
        const AllianceWarManager& war = *AllianceWarManager::Instance();
        // Moves the clock past the end of the present phase and waits until the war has changed. A
        // failed assertion leaves only this lambda, so the loops below ask HasFailure too.
        const auto pass = [&] {
            const eAllianceWarStates before = war.WarStatus();
            // Between wars there is no current event, so the time of the next war counts.
            const auto event = [&] { return before == NONE ? AllianceWarManager::NextWar() : war.CurrentEventData(); };
            ASSERT_TRUE(RunFramesUntil([&] { return event() != nullptr; }, 60.0));
            // Two seconds more than remain, so that the clock is surely past the end: with 3600
            // left, it moves by 3602.
            Later(static_cast<double>(war.TimeRemaining(*event()) + 2));
            EXPECT_TRUE(RunFramesUntil([&] { return war.WarStatus() != before; }, 60.0)) << EnumText(before);
        };
        while (war.WarStatus() != ENLISTING && !HasFailure()) pass();
        // The loop above has brought the war to ENLISTING. From there each phase is looked at
        // once, until the status falls below ENLISTING again.
        for (; war.WarStatus() >= ENLISTING && !HasFailure(); pass()) {
            // A rival exists only after the matchmaking and before the result; in the other phases
            // the wait is skipped. This relies on the order of the enum.
            const bool hasRival = war.WarStatus() > MATCHMAKING && war.WarStatus() < RESULT;
            EXPECT_TRUE(!hasRival || RunFramesUntil([&] { return war.Rival() != nullptr; }, 60.0));
            OpenAlliance(eAllianceHomeState::WAR);
            Follow("war, " + EnumText(war.WarStatus()));
        }
    }
    void Later(double seconds)
    {
        m_now = m_now + seconds;
        // Asks for the time anew, since the clock has jumped without frames having passed.
        QV_AsyncMultiplayer::Instance()->GetCurrentTime("");
    }

private:
    // Shared by the player's and the alliance's events, and kept over the days, so that an event
    // running for several days is walked through once.
    std::set<std::string> m_entered; // names of events

    struct Leagues : TemporaryFolder
    {
        Leagues() { Starters::WriteLeagues(Path()); }
    };
    std::atomic<double> m_now = 1'797'172'800.0; // a Sunday in December 2026, on which "Ten for Three" runs
    Connection m_frames;
    // Must stay above `m_server`, which is given this folder: the leagues are then written before
    // the server is made, and removed after it has gone.
    const Leagues m_leagues;
    BackendServer m_server{{.folder = m_leagues.Path()}};
};

TEST_F(WithinReach, ByKeys) { Try({OnlyKeys(), 45}); }
TEST_F(WithinReach, ByGamepad) { Try({OnlyAGamepad(), 15}); }
TEST_F(WithinReach, ByFingers) { Try({OnlyFingers(), 12}); }
TEST_F(WithinReach, InWindowsOfAllShapes) { TryShapes(); }
TEST_F(WithinReachOfMember, InWindowsOfAllShapes)
{
    constexpr double day = 24.0 * 3600.0;
    // Must come first, as it sets `m_look`, which Follow calls for the events and the war.
    LookAtAll({960, 1280});
    // Other events may open from day to day, so the clock moves on four times by a day. Those
    // already entered are skipped.
    for (int days = 0; days < 4; ++days) {
        EnterEvents(eGameMode::PVE_EVENT);
        EnterEvents(eGameMode::CAMPAIGN_EVENT);
        EnterEventsOfAlliance();
        Later(day);
    }
    // Comes last, because its phases move the clock on by as long as they take, past the days on
    // which the events are wanted.
    EnterWar();
}
TEST_F(WithinReach, InAWindowThatChangesAsHomeComes) { TryComingHome(); }
