// Whatever a member does, the game shows the result and lets the player go on, even if the servers refuse everything,
// lose their answers, or don't answer at all.
#include "backend/QV_Player.h"
#include "backend/QV_User.h"
#include "backend/clans/QV_Clan.h"
#include "backend/client/VXManager.h"
#include "engine/data/Text.h"
#include "engine/net/WebRequest.h"
#include "game/matches/StoryRoad.h"
#include "game/online/AccountRun.h"
#include "screens/alliance/popups/PanelPopupAllianceClanInfo.h"
#include "social/alliance/AllianceManager.h"
#include "support/Hears.h"
#include "support/servers/ServerCalls.h"
#include "ui/framework/PanelConnecting.h"

using Backend = QV_AsyncMultiplayer;

// Each game test here is a disabled test of this fixture, which a plain test starts by name in a
// process of its own with a fresh folder and a server's address. The plain test prepares what the
// server knows, then checks that the process ends with 0. Inside the process, the tests act
// through the alliance manager and wait frame by frame for its events and popups. Some changes are
// posted straight to the server, so the game learns of them only when it asks.
class Leader : public AccountRun
{
protected:
    static AllianceManager& Alliance() { return *AllianceManager::Instance(); }
    // Sends an empty form to the server that the process got as its argument, bypassing the
    // alliance manager, and drops the answer. It returns only after the exchange, so the next
    // request already meets the changed server.
    static void Post(const std::string& path)
    {
        (void)WebRequest::PostForm(GameProcess::Argument() + path, {}).SendAndWait();
    }
    // Null while the player is in no alliance. Beth() goes through this pointer, so it may be
    // called only between founding and leaving.
    static std::shared_ptr<QV_Clan> Clan() { return Backend::Instance()->PlayersClan(); }
    static std::shared_ptr<QV_User> Beth() { return Clan()->GetMember("Beth"); }
};

TEST_F(Leader, DISABLED_GoesOnThroughAllAnswers)
{
    ASSERT_TRUE(SignUp("Ann"));
    (void)PlayerData::Current().m_wallet.AttemptCredit(eCurrency::Cash, 100'000, "test");
    // The wait for the event matters, since the paths below are built from the new alliance's id.
    EXPECT_TRUE(Hears(AllianceManager::OnCreatedClan,
                      [] { Alliance().Create({{"name", "Oak Hill"}, {"membership", "open"}, {"tag", "OAK"}}); }));
    for (const char* name : {"Beth", "Carl"})
        Post("/v1/app/kravix/groups/clan/" + Clan()->id + "/user/username/" + name + "/join");
    // The two joined behind the game's back, so the member list has to be fetched before Beth()
    // can find her.
    EXPECT_TRUE(
        Hears(Backend::OnClanListMembersSuccessEvent, [] { Backend::Instance()->clans.GetClanMembers(true, {}); }));

    RewardItem kit;
    kit.m_ItemCategory = eItemCategory::HEAL_REVIVE_KIT;
    PopupManager::GetInstance()->ClosePopup<PanelPopupOk>();
    // Eve has an account on the server but never joined, so the gift must come back through
    // OnFailed. The popup was closed just before, so the one awaited next belongs to this gift.
    EXPECT_TRUE(Hears(AllianceManager::OnFailed,
                      [&] { Alliance().SendGift(QV_User::Create("Eve"), kit, {eCurrency::Cash, 40}); }));
    EXPECT_TRUE(Comes<PanelPopupOk>()) << "a player who has just left should get no gift, and the giver should be told";

    const auto dora = QV_User::Create("Dora");
    // The deeds run in this order in every mood. Handing over and leaving come last because the
    // others need a player who still leads the alliance.
    const std::pair<const char*, std::function<void()>> deeds[] = {
        {"edit", [] { Alliance().EditDescription({{"description", "Cake"}}); }},
        {"invite", [&] { Alliance().Invite(dora); }},
        {"promote", [] { Alliance().Promote(Beth()); }},
        {"demote", [] { Alliance().Demote(Beth()); }},
        {"give", [] { Alliance().Donate(eCurrency::Cash, 100, {{eCurrency::Cash, 100}}); }},
        {"send", [&] { Alliance().SendGift(Beth(), kit, {eCurrency::Cash, 40}); }},
        {"hand over", [] { Alliance().TransferOwnership(Beth()); }},
        {"leave", [] { Alliance().Leave(); }},
    };
    // Counts successes and failures together, so that a deed reported twice, or as both, shows up
    // as 2.
    int told = 0;
    const Connection succeeds = AllianceManager::OnSucceeded.Connect([&](const auto&) { ++told; });
    std::string failure;
    const Connection fails = AllianceManager::OnFailed.Connect([&](const AllianceManager::Failure& what) {
        ++told;
        failure = what.message + " " + std::to_string(what.code);
    });
    // Keeps repeated attempts short, so that a deed reports its failure within the wait below.
    VXManager::instance()->connectionSettings = {.retryCount = 1, .connectTimeout = 1};
    // Only the first letter is sent: r, s, l or w. The working server comes last, because there
    // the player really hands over and leaves, after which no deed could be tried again.
    for (const std::string mood : {"refuses", "says nothing", "loses answers", "works"}) {
        Post("/mood/" + mood.substr(0, 1));
        // The break inside also skips leaving, which stands after handing over in the list.
        for (const auto& [name, act] : deeds) {
            // The server has changed the leader although its answer is lost, so that can't be done again.
            if (mood == "loses answers" && name == std::string("hand over")) break;
            told = 0;
            failure.clear();
            // A popup left by the deed before would otherwise pass for this deed's own message.
            PopupManager::GetInstance()->ClosePopup<PanelPopupOk>();
            act();
            EXPECT_TRUE(RunFramesUntil([&] { return told > 0; }, 10.0)) << name << " while the server " << mood;
            EXPECT_TRUE(RunFramesUntil([] { return !PanelConnecting::IsNeeded(); })) << name << " waits for ever";
            // Ten more frames give a second report time to arrive. Without them, the count would
            // be checked too early to notice it.
            for (int frame = 0; frame < 10; ++frame) Loop::Frame(0.01f);
            EXPECT_EQ(told, 1) << name << " while the server " << mood;
            if (mood == "works") EXPECT_EQ(failure, "") << name;
            if (mood == "loses answers" && name == std::string("edit")) EXPECT_EQ(failure, "NO_ANSWER 0");
            // The game repeats these requests later by itself, so it reports no failure.
            const bool isAskedAgain = name == std::string("give") || name == std::string("send");
            if (mood == "refuses" && !isAskedAgain) EXPECT_TRUE(Shown<PanelPopupOk>()) << name << " fails in silence";
        }
    }
    EXPECT_FALSE(Clan()) << "the player should have left the alliance at last";
}

/// An event has put the player into a group of strangers, from which the player may join any alliance. The player
/// chooses alliances in a list that shows their earlier entry rules, which have changed since.
TEST_F(Leader, DISABLED_JoinsWhatHasChangedSince)
{
    ASSERT_TRUE(SignUp("Ann"));
    // Finds the alliance by name, then overwrites its entry rule with the earlier one, so that
    // Join starts from an outdated list entry. A failed ASSERT in here leaves only the lambda, not
    // the test.
    const auto join = [](const char* name, ClanPrivacy before) {
        std::shared_ptr<QV_Clan> clan;
        // The search must find at least one alliance, since the first is taken unchecked. The
        // connection ends with each call, so a later search can't write to this call's variable.
        const Connection finds = Backend::OnSearchClansSuccessEvent.Connect(
            [&](const auto& found, const std::string&) { clan = found.front(); });
        Backend::Instance()->clans.SearchClans({{"name", name}}, 1, 0, {});
        ASSERT_TRUE(RunFramesUntil([&] { return clan != nullptr; }, 10.0));
        clan->privacy = before;
        Alliance().Join(clan);
    };
    join("COOP_7", ClanPrivacy::open);
    ASSERT_TRUE(RunFramesUntil([] { return Clan() != nullptr; }, 10.0));
    // Listed as open, but the server now has it as "invite", so joining must end in a message.
    join("Ash Hill", ClanPrivacy::open);
    EXPECT_TRUE(Comes<PanelPopupOk>()) << "now it is only for whom it invites";
    bool waits = false;
    const Connection succeeds = AllianceManager::OnSucceeded.Connect([&](const auto&) { waits = true; });
    // Listed as open, but closed on the server: joining turns into a request, which OnSucceeded
    // reports.
    join("Oak Hill", ClanPrivacy::open);
    EXPECT_TRUE(RunFramesUntil([&] { return waits; }, 10.0))
        << "the player should be told that the request to join was sent";
    waits = false;
    // The reverse case: listed as closed, but open by now. The flag was reset before, since the
    // request to Oak Hill had set it.
    join("Elm Hill", ClanPrivacy::closed);
    EXPECT_TRUE(RunFramesUntil([] { return Clan() && Clan()->name == "Elm Hill"; }, 10.0));
    EXPECT_FALSE(waits) << "nobody has to let the player in, so there should be no request that waits";
}

/// The player is removed from the alliance during a fight. When the player comes back, the alliance's screen must have
/// changed.
TEST_F(Leader, DISABLED_IsRemovedDuringAFight)
{
    ASSERT_TRUE(SignUp("Ann"));
    ASSERT_NO_FATAL_FAILURE(PassTitle());
    ASSERT_NO_FATAL_FAILURE(StoryRoad::GoIntoRing(StoryRoad::ToPrefight(1)));
    // Raises the event by hand with the player's own name as the one removed. No server takes part
    // in the removal.
    Backend::OnClanMemberKickedEvent("Oak Hill", "its id", Backend::userName, "Beth");
    StoryRoad::EndFight(true);
    // Brings the loading screen back after every frame drawn, so the menu stays covered and the
    // message has to wait.
    Connection covers = Loop::AfterDraw().Connect([] { UIManager::GetInstance()->ShowLoading(); });
    StoryRoad::LeaveRing(UIManager::MenuState::STORY);
    StoryRoad::Rest(1.0f);
    EXPECT_FALSE(Shown<PanelPopupOk>()) << "two friends come by here on the way to their next match, and see nothing";
    // The connection must end before the loading screen is hidden, or the next frame would cover
    // the menu again.
    covers = {};
    UIManager::GetInstance()->HideLoading();
    ASSERT_TRUE(Comes<PanelPopupOk>());
    EXPECT_EQ(UiPlayer::TextOf(*Shown<PanelPopupOk>(), "labelInfo"), "You aren't in Oak Hill any more.");
    EXPECT_EQ(UiPlayer::TextOf(*Shown<PanelPopupOk>(), "labelTitle"), Texts::Get("k_NAV_ALLIANCE"));
    // A question from elsewhere is open when the alliance is left. Clearing up after the alliance
    // must not close it.
    Popups::Ask<PanelPopupYesNo>("", IfYes([] {}), PanelPopupYesNo::Question{.title = "Leaving the arena?"});
    AllianceManager::OnAllianceLeave();
    EXPECT_TRUE(Shown<PanelPopupYesNo>()) << "that is no question of the alliance's";
}
TEST(AllianceAnswers, TellAMemberRemovedDuringAFight)
{
    const BackendServer server;
    EXPECT_EQ(GameProcess("Leader.DISABLED_IsRemovedDuringAFight", TemporaryFolder().Path(), server.Url("")).Wait(), 0);
}

/// The player looks at an alliance that doesn't exist any more, from an invitation or a list.
TEST_F(Leader, DISABLED_LooksAtWhatIsGone)
{
    ASSERT_TRUE(SignUp("Ann"));
    ASSERT_NO_FATAL_FAILURE(PassTitle());
    // No alliance was added to this server, so the id leads nowhere.
    PanelPopupAllianceClanInfo::OpenForAlliance("its id");
    ASSERT_TRUE(Comes<PanelPopupOk>());
    EXPECT_EQ(UiPlayer::TextOf(*Shown<PanelPopupOk>(), "labelInfo"), "This alliance has been dissolved.");
}
TEST(AllianceAnswers, TellThatAnAllianceIsGone)
{
    const BackendServer server;
    EXPECT_EQ(GameProcess("Leader.DISABLED_LooksAtWhatIsGone", TemporaryFolder().Path(), server.Url("")).Wait(), 0);
}

TEST(AllianceAnswers, TellWhetherThePlayerHasToWait)
{
    BackendServer server;
    // These are the rules as they stand now. Three of them differ from what the list in the game
    // shows; COOP_7 is open in both.
    for (const auto& [name, membership] :
         {std::pair("Oak Hill", "closed"), {"Elm Hill", "open"}, {"Ash Hill", "invite"}, {"COOP_7", "open"}})
        server.AddClan({.name = name, .membership = membership});
    const TemporaryFolder ann;
    EXPECT_EQ(GameProcess("Leader.DISABLED_JoinsWhatHasChangedSince", ann.Path(), server.Url("")).Wait(), 0);
}

TEST(AllianceAnswers, ComeWhateverHappens)
{
    BackendServer server;
    server.AddItem(Json::Members{{"name", "HEAL_REVIVE_KIT`0`0"}, {"status", "ACTIVE"}});
    for (const char* name : {"Beth", "Carl", "Dora"})
        server.AddPlayer({.attributes = Json::Members{{"username", name}}});
    Tell(server, "profile/username/Eve/new", {}, "Eve's phone");
    // Starts with 'w', so that signing up and founding work as usual. It is atomic because
    // requests may be answered on different threads.
    std::atomic<char> mood = 'w';
    const StandInBetween between(server, [&](const StandInRequest& request, const auto& answer) {
        // Answered here in every mood, or a refusing server could never be changed back. The six
        // characters of "/mood/" put the letter at index 6.
        if (request.path.starts_with("/mood/")) {
            mood = request.path[6];
            return StandInReply();
        }
        // answered as usual, since the game asks for this file to see whether it has a network
        if (request.path == "/date.txt") return answer(request);
        // Returns before the server sees the request, so nothing changes there. In the moods 's'
        // and 'l' the server has already handled it when the answer is delayed or broken off.
        if (mood == 'r') return StandInReply{.status = 500};
        StandInReply reply = answer(request);
        if (mood == 's') reply.delaySeconds = 3.0;
        if (mood == 'l') reply.breaksOffAfter = 1;
        return reply;
    });
    const TemporaryFolder ann;
    EXPECT_EQ(GameProcess("Leader.DISABLED_GoesOnThroughAllAnswers", ann.Path(), server.Url("")).Wait(), 0);
}
