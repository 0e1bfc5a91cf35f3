// Long lists scroll smoothly: the members of an alliance of thirty, all results of a search, and all crests.
#include "backend/clans/QV_Clan.h"
#include "engine/ui/Widgets.h"
#include "game/SavedPlayer.h"
#include "game/online/AccountRun.h"
#include "screens/alliance/PanelMenuAllianceClanObject.h"
#include "screens/alliance/PanelMenuAllianceClanSearch.h"
#include "screens/alliance/PanelMenuAllianceMembers.h"
#include "screens/alliance/players/PanelMenuAllianceMemberObject.h"
#include "screens/alliance/popups/PanelPopupAllianceIconSelect.h"
#include "support/Hears.h"
#include "ui/framework/PanelMenuSubNavigation.h"

using Backend = QV_AsyncMultiplayer;

// Measures how long the slowest frame takes while long lists scroll. ScrollSmoothly fills a server
// with players and alliances, then starts a game as a separate process that runs DISABLED_Scrolls
// against it. That test signs up, waits with Fills until a list has its rows, and only then lets
// ExpectToScroll move it. The process's exit code carries the result back.
class AllianceListsRun : public AccountRun
{
protected:
    template <class Row> static bool Fills(const Component& panel, size_t rows)
    {
        // More rows than asked for are fine: the server holds 61 alliances, and 20 of them in the
        // list are enough to go on.
        return RunFramesUntil([&] { return panel.Object().GetAllInChildren<Row>().size() >= rows; }, 20.0);
    }
    /// Scrolls down to the end and up again, and measures the frames.
    static void ExpectToScroll(const char* what, const Component& panel)
    {
        constexpr double patience = 2.0; // factor on all time limits, since the machine may be slow or busy
        constexpr int frames = 120;
        UiPlayer::RunSeconds(1.0f);
        ScrollView& list = *panel.Object().GetAllInChildren<ScrollView>().front();
        EXPECT_TRUE(list.CanScroll()) << what;
        double longest = 0.0;
        for (int i = 0; i <= 2 * frames; ++i) {
            const double before = SavedPlayer::WorkSeconds();
            // Goes from 0 to 1 and back: i = 60 gives 0.5, i = 120 gives 1, i = 240 gives 0 again.
            // Without the cast, i / frames would be a whole-number division and the list would
            // jump.
            list.SetProgress({0.0f, 1.0f - std::abs(1.0f - static_cast<float>(i) / frames)});
            UiPlayer::RunFrames();
            longest = std::max(longest, SavedPlayer::WorkSeconds() - before);
        }
        std::printf("%s scroll in frames of at most %.1f ms\n", what, longest * 1000.0);
        // Judges the slowest frame, not the average, so a single hitch fails the test: the limit
        // is 0.016 * 2 = 0.032 seconds.
        EXPECT_LT(longest, 0.016 * patience) << what;
        UiPlayer::Picture(std::string("scrolled_") + what);
    }
};

TEST_F(AllianceListsRun, DISABLED_Scrolls)
{
    ASSERT_TRUE(SignUp("Ann"));
    ASSERT_NO_FATAL_FAILURE(PassTitle());
    PlayerData::Current().m_XpLevels.m_CurrentXpLevel = 8;
    UIManager::OnMenuUITransitionEvent(UIManager::MenuState::ALLIANCE);
    const auto& search = *Scenes::FindComponent<PanelMenuAllianceClanSearch>();
    ASSERT_TRUE(Fills<PanelMenuAllianceClanObject>(search, 20));
    ExpectToScroll("alliances", search);
    Popups::Open<PanelPopupAllianceIconSelect>(0, [](int, const std::string&) {});
    ASSERT_TRUE(Comes<PanelPopupAllianceIconSelect>());
    ExpectToScroll("crests", *Shown<PanelPopupAllianceIconSelect>());
    Shown<PanelPopupAllianceIconSelect>()->ClosePopup(true);

    EXPECT_TRUE(Hears(Backend::OnClanAutoJoinedSuccessEvent, [] { AskToJoin("Oak Hill"); }));
    UiPlayer::RunSeconds(1.0f);
    PanelMenuSubNavigation::OnAttemptSubNavigationEvent(1);
    const auto& members = *Scenes::FindComponent<PanelMenuAllianceMembers>();
    // The 29 friends and Ann herself make thirty, so this can only come true after she has joined.
    ASSERT_TRUE(Fills<PanelMenuAllianceMemberObject>(members, 30));
    ExpectToScroll("members", members);
}

TEST(AllianceLists, ScrollSmoothly)
{
    BackendServer server;
    std::vector<std::string> friends;
    // Hands the name back, so that a player can be registered right inside the list of members
    // that needs the name.
    const auto add = [&](const std::string& name) {
        server.AddPlayer({.attributes = Json::Members{{"username", name}, {"first_name", name}}, .isMadeUp = true});
        return name;
    };
    for (int i = 0; i < 29; ++i) friends.push_back(add("Friend" + std::to_string(i)));
    server.AddClan({.name = "Oak Hill", .membership = "open", .members = friends});
    for (int i = 0; i < 60; ++i) {
        const std::string number = std::to_string(i);
        server.AddClan({.name = "Club " + number, .membership = "open", .members = {add("Owner" + number)}});
    }
    const TemporaryFolder ann;
    EXPECT_EQ(GameProcess("AllianceListsRun.DISABLED_Scrolls", ann.Path(), server.Url("")).Wait(), 0);
}
