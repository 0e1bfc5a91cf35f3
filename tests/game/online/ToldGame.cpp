// A game that does what its test tells it, and reports what its player sees. It asks for each deed at "/deeds"; see
// ManyAlliancesTest.cpp.
#include "backend/QV_GameScores.h"
#include "backend/QV_Player.h"
#include "backend/QV_User.h"
#include "backend/async/QV_ServerLayer.h"
#include "backend/chat/QV_ChatHandler.h"
#include "backend/clans/QV_Clan.h"
#include "engine/data/Text.h"
#include "engine/scene/Time.h"
#include "fight/episodes/BattleGroupEpisodeData.h"
#include "fight/episodes/EpisodeNode.h"
#include "game/online/AccountRun.h"
#include "items/ItemEvents.h"
#include "modes/events/EventManager.h"
#include "online/KeptRequests.h"
#include "player/COwnedCharacter.h"
#include "player/inbox/PlayerInbox.h"
#include "roster/teams/TeamSystem.h"
#include "social/alliance/AllianceManager.h"
#include "social/alliance/AllianceWallet.h"
#include "social/alliance/InviteMessages.h"
#include "social/events/AllianceEventProgressionData.h"
#include "social/events/CoopEventProgressionData.h"
#include "social/events/NodeHealth.h"
#include "social/season/AllianceSeason.h"
#include "social/season/SeasonStanding.h"
#include "social/war/AllianceWarManager.h"
#include "support/ClockAhead.h"
#include "ui/framework/PanelConnecting.h"
#include "ui/framework/popups/PanelPopupYesNo.h"

#include <fmt/format.h>

// Puts a whole game under the control of a test in another process. Each round lets the game
// settle, posts what the player sees, waits for the next deed, settles again and carries the deed
// out. The reply also says how far the test's time is ahead; NextDeed turns this into time that
// Settle plays before anything else. Deeds leave their results in `fight`, `claimed` and
// `seasonPoints`, which See reports after the next Settle. Requests are therefore mostly sent
// without waiting, except where a later step needs the answer, which Answered then fetches.
class ToldGame : public AccountRun
{
protected:
    using Backend = QV_AsyncMultiplayer;
    using Clan = AllianceManager::Clan;

    // The clocks and the first reply must come before AccountRun::Begin, so that the game starts
    // at the test's time. The first deed is thrown away: only its "ahead" counts.
    void Begin() override
    {
        SetClockAhead([this] { return ahead; });
        // Leaves out the seconds still to be played. If `ahead` goes from 0 to 30, `toLiveThrough`
        // becomes 30 too and this clock doesn't jump; it then gains 0.25 seconds with each long
        // frame of Settle.
        Time::SetClock([this] { return Time::RealSinceBoot() + ahead - toLiveThrough; });
        // Seconds after which the game asks for the servers' time: never. While the game catches up with a pause, its
        // clock is behind the servers', and must not jump ahead.
        QV_ServerLayer::AutoSyncDuration = std::numeric_limits<int>::max();
        (void)NextDeed({});
        // Adds up only gold paid as an alliance's reward. FightGiants sets the sum to 0 before a
        // fight and so learns whether that fight paid.
        m_money = ItemEvents::OnMoneyMoved.Connect([this](eCurrency currency, int64_t by, const std::string& what) {
            if (currency == eCurrency::Gold && what == "REWARD_ALLIANCE") prize += by;
        });
        AccountRun::Begin();
    }
    void TearDown() override
    {
        // Comes first, so that the parent still takes everything down at the test's time.
        AccountRun::TearDown();
        DateTime::SetClock({});
    }

    Json NextDeed(const Json& seen)
    {
        // longest pause in seconds; after a minute, the game would take the device for one that has slept
        constexpr double longest = 55.0;
        WebRequest question = WebRequest::Post(GameProcess::Argument() + "/deeds", seen.Write(), "application/json");
        // The data folder differs between devices, so the test can tell by it which game is
        // asking.
        question.headers.Add("Device", GameProcess::DataFolder());
        // The test may hold its reply back for long, for example while other games act, so the
        // request waits up to ten minutes.
        question.timeoutSeconds = question.stallSeconds = 600.0f;
        const Json deed = Json::Parse(question.SendAndWait().body).ValueOr({});
        // std::exchange stores the new value and returns the old one, so this is the time that has
        // passed since the last deed.
        const double passed = deed["ahead"].Double() - std::exchange(ahead, deed["ahead"].Double());
        // A pause of 30 seconds is played in full. One of 3,600 seconds lets the clock jump by
        // 3,599 at once and leaves a single second to play.
        toLiveThrough = passed < longest ? passed : 1.0;
        return deed;
    }

    // --- Between actions

    static bool IsThere()
    {
        // The order matters: the manager is asked for only once the game exists and is
        // initialized.
        return GameManager::m_instance && GameManager::IsInitializationComplete() &&
               GameManager::Manager<PlayerSaveData>()->Loaded();
    }
    /// Whether requests are still unanswered. The game can't tell this by its own clock, which is behind the machine's.
    static bool IsAsking()
    {
        const auto chat = Backend::Instance() ? Backend::Instance()->chatHandler : nullptr;
        return Backend::IsBusy() || (chat && chat->IsConnecting());
    }
    static bool HasPaid()
    {
        using enum KeptRequest::Kind;
        // Requests of these kinds are kept and repeated until they get through. While one waits,
        // the player has paid but the servers may not know it yet.
        return std::ranges::any_of(std::array{CreateClan, Gift, Donation}, KeptRequests::IsWaiting);
    }
    static bool IsBusy()
    {
        // Needs the manager of saves, so call it only after IsThere() has returned true.
        return IsAsking() || PanelConnecting::IsNeeded() || HasPaid() ||
               GameManager::Manager<PlayerSaveData>()->IsBusySaving;
    }
    /// Reads every message, and agrees to every question.
    static void Read()
    {
        if (!PopupManager::GetInstance()) return;
        const auto isOpen = [](const auto* popup) {
            // A popup that is still moving is left alone. Settle calls Read again and again, so
            // its turn comes later.
            return popup && popup->Object().IsActive() && !popup->GetInTransition();
        };
        if (auto* notice = Shown<PanelPopupOk>(); isOpen(notice)) notice->OnButton_Center();
        if (auto* question = Shown<PanelPopupYesNo>(); isOpen(question)) question->OnButton_Right();
    }
    /// Runs until all requests are answered and nothing new happens.
    void Settle()
    {
        constexpr float longFrame = 0.25f;
        constexpr int enough = 15; // frames without anything new after which the game counts as quiet
        // 30 seconds become 120 frames. Requests are answered between the frames, so that the
        // game's time doesn't run away from slow replies.
        for (; toLiveThrough > 0.0; toLiveThrough -= longFrame) {
            Loop::Frame(longFrame);
            (void)RunFramesUntil([] { return !IsAsking(); });
        }
        // The last frame may overshoot: 0.1 seconds left would end at -0.15, which would put the
        // game's clock ahead of the test's.
        toLiveThrough = 0.0;
        int quiet = 0;
        // True if the game doesn't come to rest before RunFramesUntil gives up. The test learns it
        // from See.
        isStuck = !RunFramesUntil([&] {
            Read();
            // Nobody is there to touch the screen, so the intro is ended here.
            if (IsThere() && UIManager::GetStateMenu() == UIManager::MenuState::INTRO_TOUCH)
                UIManager::SetIntroComplete(true);
            // lets time pass, since the game repeats the request only after a while
            if (IsThere() && !IsAsking() && HasPaid()) Loop::Frame(longFrame);
            // Anything that keeps the game busy starts the count again, so the quiet frames must
            // follow one another: 16 of them, since `quiet` must exceed 15.
            quiet = IsThere() && !IsBusy() ? quiet + 1 : 0;
            return quiet > enough;
        });
    }

    // --- In alliances

    static void SignsUp(const std::string& name)
    {
        EXPECT_TRUE(SignUp(name));
        PlayerData::Current().m_XpLevels.m_CurrentXpLevel = 20;
        for (const eCurrency currency : {eCurrency::Gold, eCurrency::Cash})
            (void)PlayerData::Current().m_wallet.AttemptCredit(currency, 50'000, "test");
        // Marks everything as changed, so that the level and money set above reach the servers.
        GameManager::Manager<PlayerSaveData>()->SetDirty(eSave::ALL, true, true);
    }
    /// Signs in, so that the player's other device finds the account and goes on with it.
    static void SignsIn(const std::string& name)
    {
        // Must be read before SignIn, which may end the player's time as a guest.
        const bool isNewHere = AsyncGameManager::IsGuest();
        SignIn(name);
        if (!isNewHere) {
            EXPECT_TRUE(RunFramesUntil([] { return !AsyncGameManager::CanSignIn(); }));
            return;
        }
        // A guest's device is asked which profile to go on with. The left button takes the
        // account's.
        EXPECT_TRUE(Comes<PanelPopupProfileSelect>());
        Shown<PanelPopupProfileSelect>()->OnButton_Left();
        EXPECT_TRUE(IsAtHomeAgain());
    }
    static void Joins(const std::string& name, const std::string& invitation = {})
    {
        // Tells three cases apart: empty while no answer has come, a null clan if the search found
        // nothing, and otherwise the clan.
        std::optional<Clan> found;
        const Connection hears = Backend::OnSearchClansSuccessEvent.Connect([&](const auto& clans, const std::string&) {
            if (!found) found = clans.empty() ? nullptr : clans.front();
        });
        Backend::Instance()->clans.SearchClans({{"name", name}}, 1, 0, {});
        // Does nothing if no answer comes in time or no alliance has this name.
        if (RunFramesUntil([&] { return found.has_value(); }) && *found)
            AllianceManager::Instance()->Join(*found, invitation);
    }
    static std::map<std::string, std::string> Invitations() // the players who have invited this one
    {
        // Maps the alliance's name to the invitation's id, which Joins needs. If one alliance has
        // several open invitations, the last one listed counts.
        std::map<std::string, std::string> open;
        for (const auto& letter : PlayerInbox::Current().GetMessages())
            if (const QV_ClanInvite* invite = Backend::Instance()->player->clanInvites.GetInvite(letter->m_InviteID);
                invite && InviteMessages::IsOpen(letter->m_InviteID))
                open[invite->clan->name] = letter->m_InviteID;
        return open;
    }
    static std::vector<QV_ClanJoinRequest> WhoAsks(const Clan& clan)
    {
        // A copy, so that dropping answered and expired requests leaves the clan's own list as it
        // is.
        std::vector<QV_ClanJoinRequest> all = clan->requests.requestList;
        std::erase_if(all, [](const QV_ClanJoinRequest& request) { return request.bReplied || request.bExpired; });
        return all;
    }
    static void AnswerTo(const std::string& who, bool letsIn)
    {
        // Answers the first open request of this player and stops; without one, nothing happens.
        for (const QV_ClanJoinRequest& request : WhoAsks(AllianceManager::MyClan()))
            if (request.user->IsMatched(who)) return AllianceManager::Instance()->AnswerJoinRequest(request, letsIn);
    }
    static void SendsGift(const std::string& to)
    {
        constexpr int price = 10;
        AllianceManager& alliances = *AllianceManager::Instance();
        const Clan clan = AllianceManager::MyClan();
        const auto member = clan ? clan->GetMember(to) : nullptr;
        const auto items = alliances.DonationData().GetDonationRequestItems();
        // Takes the first item that members can ask for. Without an alliance, or if the receiver
        // isn't a member, nothing is sent.
        if (member) alliances.SendGift(member, items.at(0).ItemRequests.at(0).Item, {eCurrency::Cash, price});
    }
    // Looks up the member for all deeds that differ only in the manager's method, such as Kick or
    // Promote. A player who isn't in the alliance is passed over.
    static void ChangeMember(const std::string& who, void (AllianceManager::*change)(const AllianceManager::User&))
    {
        const Clan clan = AllianceManager::MyClan();
        if (const auto member = clan ? clan->GetMember(who) : nullptr) (AllianceManager::Instance()->*change)(member);
    }

    // --- In events

    template <class Told, class Ask> static Told Answered(Ask ask)
    {
        // Shared with the callback, because an answer may come after the wait has ended and this
        // function has returned. A plain local variable would be gone by then.
        const auto answer = std::make_shared<std::optional<Told>>();
        ask([answer](Told told) { *answer = told; });
        EXPECT_TRUE(RunFramesUntil([&] { return answer->has_value(); }, 60.0));
        // Without an answer within the 60 seconds the test fails and the caller gets a default
        // value, which for bool is false.
        return answer->value_or(Told{});
    }
    static std::shared_ptr<EventData> Running(const std::string& kind)
    {
        const auto& all = EventManager::Current().All();
        const auto found = std::ranges::find_if(all, [&](const auto& event) {
            // A league's id begins with its kind and an "x". So "Night" finds an id like
            // "Nightx7", but not one like "Nightfallx7".
            return event->league->id.starts_with(kind + "x") && event->Status() == QV_LeagueStatus::Started;
        });
        return found == all.end() ? nullptr : *found;
    }
    /// Fights once against the next opponent on the way to the giants, an event's strongest opponents: beats this
    /// opponent, or takes half of the opponent's health.
    void FightGiants(const std::string& kind, bool wins)
    {
        const auto event = Running(kind);
        // Returning early leaves `fight` without entries, which tells the test that no fight took
        // place.
        if (!event || (event->mode == eGameMode::ALLIANCE_EVENT && !AllianceManager::MyClan())) return;
        if (!event->bIsSelected && !EventManager::Current().SelectEvent(event)) return;
        const auto way = CoopEventProgressionData::Of(event);
        if (way->m_currentDifficultyIndex != 0)
            (void)Answered<bool>([&](const auto& answer) { way->EnterDifficulty(0, answer); });
        // Kept in a variable, since winning or passing the node may move the player on, and the
        // report must name the node that was played.
        const int node = way->m_currentNodeIndex;
        if (way->IsCompleted() || !way->EnterNode(node)) return;
        prize = 0;
        // Such a node has no opponent, so it is passed without a fight, and the report then lacks
        // "helps".
        if (way->Episode()->GetDifficulty(0)->GetNode(node)->m_nodeType == eNodeType::REWARD_ONLY) {
            (void)way->PassNode();
        } else if (way->PrepareNode(node)) {
            way->HandleStart();
            SpendTimeOnFight();
            fight.Set("helps", way->coopTargets.GetTargetByFightIndex(node) != nullptr);
            // Halves what is left, not the full health: two losses take an opponent from 80 to 40
            // and then to 20.
            if (!wins) way->SetOpponentHealthAfterFight(0, NodeHealth::RemainingHealth(*way, node) / 2);
            ModeProgression::outcome = wins ? way->HandleWin() : way->HandleLoss();
            EXPECT_TRUE(SeesResults(way));
        }
        fight.Set("league", event->league->id);
        fight.Set("giant", fmt::format("{}:{}", event->league->id, node));
        fight.Set("isPaid", prize > 0);
    }
    /// Plays the event that consists of sets: a leader begins a set when none runs, then each member joins its group
    /// and fights there.
    void FightAtNight(bool wins)
    {
        const auto event = Running("Night");
        const auto night = event && AllianceManager::MyClan() ? AllianceEventProgressionData::Of(event) : nullptr;
        // Gets the servers' state first, since other members may have begun a set or fought in the
        // meantime.
        if (!night || !Answered<bool>([&](const auto& answer) { night->Refresh(answer); })) return;
        EventSetData& set = night->ActiveEventSet();
        if (!set.IsRunning()) {
            // A member who can't begin a set has nothing to do yet, and a set that has begun but
            // no longer runs is over.
            if (!night->CanActivate() || set.HasBegun()) return;
            // The group must be in the set before it is activated, since members join group 0
            // later.
            set.AddBattleGroup(0, *night->GroupEpisode());
            (void)Answered<bool>([&](const auto& answer) { night->ActivateNewEventSet(answer); });
            return;
        }
        const auto join = [&](const auto& answer) { night->JoinBattleGroup(0, answer); };
        // Asks to join only if the player isn't in a group yet. Any answer but Joined ends the
        // deed.
        if (!night->CurrentBattleGroup() && Answered<eJoinBattleGroup>(join) != eJoinBattleGroup::Joined) return;
        const int count = static_cast<int>(night->CurrentMap()->m_nodes.size());
        int node = 0;
        // Refers to `node` itself, so each step of the loop below tests the next node. It ends at
        // the first one that is playable and not completed, or at `count`.
        const auto isOpen = [&] {
            return night->GetNodePlayable(node) && night->GetNodeStatus({.node = node}) != eStatus::COMPLETED;
        };
        while (node < count && !isOpen()) ++node;
        // The order matters: the first check keeps a missing node from being used, and the lock
        // must be held before the node is entered.
        if (node == count || !Answered<bool>([&](const auto& answer) { night->AcquireLockForFight(node, answer); }) ||
            !night->EnterNode(node) || !night->PrepareNode(node) || !night->BeginFight(node))
            return;
        night->HandleStart();
        SpendTimeOnFight();
        if (!wins) night->SetOpponentHealthAfterFight(0, 100.0f);
        wins ? night->HandleWin() : night->HandleLoss();
        // Notes the set only if the player has earned points in time, since otherwise the set might pay nothing.
        if (wins && night->earned.value_or(0.0) >= 1.0 && !night->cameTooLate)
            fight.Set("set", fmt::format("{}:{}:{}", event->league->id, AllianceManager::MyClan()->id,
                                         night->ActiveEventSet().m_StartTimeStamp));
    }

    // --- At war

    static AllianceWarManager& War() { return *AllianceWarManager::Instance(); }
    // Call this before reading the war's state. It returns false without an alliance, or if the
    // data couldn't be loaded.
    static bool KnowsWar()
    {
        return AllianceManager::MyClan() && Answered<bool>([](const auto& answer) { War().LoadMissingData(answer); });
    }
    /// Does what the war's phase asks for.
    void GoToWar(bool wins)
    {
        using enum eAllianceWarStates;
        if (!KnowsWar()) return;
        // These checks aren't exclusive: each reads the phase anew, so a phase that changes during
        // the deed is still acted on.
        if (War().WarStatus() == ENLISTING)
            (void)Answered<bool>([](const auto& answer) { War().AttemptEnlist(true, answer); });
        if (War().WarStatus() == DEFENSE && War().Rival()) Defend();
        if (War().WarStatus() == BATTLE && War().MapData()) Attack(wins);
    }
    /// Places the player's two best fighters as defenders, where there is room.
    void Defend()
    {
        Team& team = PlayerData::Current().m_teamSystem->m_allianceWarDefenseTeam;
        const auto best = PlayerData::Current().GetTopCharacters(2);
        // The player may have fewer than two fighters, so this loop and the one below go by the
        // size of `best`.
        for (size_t i = 0; i < best.size(); ++i) team.SetCharacterForSlot(best[i]->m_character, static_cast<int>(i));
        if (!Answered<bool>([](const auto& answer) { War().UpdateMyActiveMemberData(answer); })) return;
        fight.Set("defends", War().CurrentEventData()->league->id);
        // Other members may place defenders too, so the map is changed only while this player
        // holds the lock.
        if (!Answered<bool>([](const auto& answer) { War().TryGetEditAccessLock(answer); })) return;
        // `node` keeps its value between defenders. With nodes 0 and 1 taken and the next two
        // free, the fighters go to 2 and 3. This relies on PlaceDefender showing in
        // GetMemberDefenderAtNode at once, since `node` isn't raised after placing.
        for (int i = 0, node = 0; i < static_cast<int>(best.size()); ++i) {
            while (War().GetMemberDefenderAtNode(node)) ++node;
            War().PlaceDefender(i, node);
        }
        (void)Answered<bool>([](const auto& answer) { War().UpdateMemsInfo(answer); });
    }
    /// Attacks the first node that the player may attack.
    void Attack(bool wins)
    {
        // Holds on to the map, since frames run while the locks are awaited and the manager might
        // replace its map then.
        const std::shared_ptr<WarMapData> map = War().MapData();
        int node = 0;
        const auto isOpen = [&] { return map->GetNodePlayable(node) && !map->IsCaptured(node); };
        while (node < map->TotalNodes() && !isOpen()) ++node;
        if (node == map->TotalNodes() ||
            !Answered<bool>([node](const auto& answer) { War().TryGetFightAccessLock(node, answer); }) ||
            !map->EnterNode(node))
            return;
        const int health = map->MaxOppnHealth(node);
        if (health == 0) { // nobody defends this node: a defender would have health
            (void)map->PassNode();
        } else {
            if (!Answered<bool>([](const auto& answer) { War().EnterFight(answer); })) return;
            map->HandleStart();
            // Half of the full health, whatever earlier attacks have done. The cast comes before
            // the division, so 301 gives 150.5 and not 150.
            if (!wins) map->SetOpponentHealthAfterFight(0, static_cast<float>(health) / 2);
            wins ? map->HandleWin() : map->HandleLoss();
        }
        // An attack that came too late isn't reported, so the test doesn't expect points for it.
        if (!map->cameTooLate) fight.Set("attacks", War().CurrentEventData()->league->id);
    }
    // Gives one character per node in their order: "##.." means that the first two of four nodes
    // are captured.
    static std::string TakenOn(const WarMapData& map)
    {
        std::string places;
        for (int node = 0; node < map.TotalNodes(); ++node) places += map.IsCaptured(node) ? '#' : '.';
        return places;
    }

    void Claim()
    {
        for (const auto& letter : PlayerInbox::Claimable(PlayerInbox::Current().GetMessages())) {
            const std::string& id = letter->m_RefRewardMsg.uniqueIdForDev;
            const int count = letter->m_RewardItem.empty() ? 0 : letter->m_RewardItem[0].m_quantity;
            // Noted before claiming, while the letter is sure to be unchanged. A reward without an
            // id goes by its title, and a letter without items counts 0.
            claimed.Add(Json::Members{{"what", id.empty() ? letter->DisplayTitle() : id}, {"count", count}});
            (void)PlayerInbox::Current().Claim({letter});
        }
    }

    // What `about` and `count` mean depends on the deed: for fights, a `count` above 0 means a
    // win, and for "give" it is the amount. An unknown deed does nothing.
    void Do(const std::string& what, const std::string& about, int count)
    {
        AllianceManager& alliances = *AllianceManager::Instance();
        const Clan clan = AllianceManager::MyClan();
        if (what == "sign up") SignsUp(about);
        if (what == "sign in") SignsIn(about);
        if (what == "put down") GameManager::Manager<PlayerSaveData>()->SetDirty(eSave::ALL, true, true);
        if (what == "found") alliances.Create({{"name", about}, {"tag", "Oak"}, {"membership", "open"}});
        if (what == "join") Joins(about);
        // Without an open invitation from this alliance, the id is empty and this does the same as
        // "join".
        if (what == "accept") Joins(about, Invitations()[about]);
        if (what == "invite") alliances.Invite(QV_User::Create(about));
        if ((what == "let in" || what == "turn away") && clan) AnswerTo(about, what == "let in");
        if (what == "change")
            alliances.EditDescription({{"membership", about}, {"max_member_count", std::to_string(count)}});
        if (what == "leave") alliances.Leave();
        if (what == "remove") ChangeMember(about, &AllianceManager::Kick);
        if (what == "promote") ChangeMember(about, &AllianceManager::Promote);
        if (what == "demote") ChangeMember(about, &AllianceManager::Demote);
        if (what == "let lead") ChangeMember(about, &AllianceManager::TransferOwnership);
        if (what == "give") alliances.Donate(eCurrency::Cash, count, {{eCurrency::Cash, count}});
        if (what == "send") SendsGift(about);
        if (what == "say" && clan) (void)clan->SendChatMessage(about);
        if (what == "fight giants") FightGiants(about, count > 0);
        if (what == "fight at night") FightAtNight(count > 0);
        if (what == "go to war") GoToWar(count > 0);
        if (what == "claim") Claim();
        if (what == "begin anew") GameManager::m_instance->RelaunchGame();
        if (what == "look" && clan) { // sends the same requests as the alliance's page
            Backend::Instance()->clans.GetClanMembers(true, {});
            Backend::Instance()->clanData.FetchClanWallet(clan, {});
            (void)KnowsWar();
            // Cleared first, so that old points aren't reported if no answer comes. The answer
            // arrives during the next Settle, before See reads it.
            seasonPoints = 0.0;
            SeasonStanding::RequestStanding(AllianceSeason::activeSeason(), [this](const QV_GameScore& own) {
                seasonPoints = std::max(own.score, 0.0);
            });
        }
    }

    // --- What the player sees

    static Json Sorted(const std::map<std::string, Json>& all) { return Json::Members(all.begin(), all.end()); }
    // Fit only for the player's own alliance, because the treasury comes from AllianceWallet and
    // not from `clan`.
    static Json SeenOf(const QV_Clan& clan)
    {
        // sorted by their texts, since the servers may list messages of the same second in any order
        std::map<std::string, Json> members, said;
        for (const auto& member : clan.members) members[member->userName] = EnumText(member->clanRole);
        // The text is the key, so a message that was said twice appears once, with the author
        // listed last.
        for (const auto& line : clan.activities.GetActivities(ActivityType::CLAN_USER_MSG))
            said[line->As<QV_ClanActivityMessage>()->message] = line->user->userName;
        return Json::Members{{"id", clan.id},
                             {"name", clan.name},
                             {"owner", clan.owner ? clan.owner->userName : ""},
                             {"members", Sorted(members)},
                             {"said", Sorted(said)},
                             {"membership", EnumText(clan.privacy)},
                             {"room", clan.memberMax},
                             {"treasury", AllianceWallet::Balance(eCurrency::Cash)}};
    }
    static Json Giants()
    {
        std::map<std::string, Json> all;
        for (const auto& event : EventManager::Current().All()) {
            // Only events that the player has selected have progress to show, and FightGiants
            // selects them.
            const auto way = event->bIsSelected ? CoopEventProgressionData::Of(event) : nullptr;
            if (!way || event->Status() != QV_LeagueStatus::Started) continue;
            for (const CooperativeTarget& target : way->coopTargets.targets) {
                std::map<std::string, Json> by;
                for (const PlayerContribution& each : target.playerList) by[each.userName] = each.score;
                // The same form as "giant" in FightGiants, league and node, so that the test can
                // match a fight with its target.
                all[fmt::format("{}:{}", event->league->id, target.FightIndex)] =
                    Json::Members{{"isBeaten", target.IsCompleted()}, {"by", Sorted(by)}};
            }
        }
        return Sorted(all);
    }
    Json SeenOfSeason() const
    {
        const auto season = AllianceSeason::activeSeason();
        if (!season) return {};
        // The points are those of the last "look", while "helps" is read from the season's present
        // score.
        return Json::Members{
            {"league", season->league->id}, {"points", seasonPoints}, {"helps", AllianceSeason::Current().Score() > 0}};
    }
    static Json SeenOfWar()
    {
        const auto& event = War().CurrentEventData();
        // Before enlisting there is no more to tell than the phase. The test must expect the other
        // entries to be missing.
        if (!event || !War().IsEnlisted()) return Json::Members{{"phase", EnumText(War().WarStatus())}};
        Json seen = Json::Members{{"league", event->league->id}, {"phase", EnumText(War().WarStatus())}};
        // The rival and both maps are reported together, and only once the war has a rival and a
        // map.
        if (const RivalInfo* rival = War().Rival(); rival && War().MapData()) {
            seen.Set("rival", rival->ClanID);
            seen.Set("taken", TakenOn(*War().MapData()));
            seen.Set("lost", TakenOn(*War().DefenceMap()));
        }
        if (const QV_StandingInfo* standing = War().StandingOn(*event)) {
            seen.Set("points", standing->score);
            seen.Set("rivalsPoints", standing->oppnScore);
        }
        return seen;
    }
    Json See()
    {
        const Clan clan = AllianceManager::MyClan();
        Json asking = Json::List(), invited = Json::List();
        if (clan)
            for (const auto& request : WhoAsks(clan)) asking.Add(request.user->userName);
        // Invitations reads the backend's player, which needs an initialized backend.
        if (Backend::IsInitialized())
            for (const auto& [name, invitation] : Invitations()) invited.Add(name);
        // Reports `fight` and `claimed` once and empties them, so call this once per deed: a
        // second call would lose their entries to the test.
        return Json::Members{{"isStuck", isStuck},
                             {"asking", asking},
                             {"invited", invited},
                             {"clan", clan ? SeenOf(*clan) : Json()},
                             {"giants", Giants()},
                             {"war", clan ? SeenOfWar() : Json()},
                             {"season", clan ? SeenOfSeason() : Json()},
                             {"gold", Gold()},
                             {"cash", PlayerData::Current().m_wallet.Cash()},
                             {"fight", std::exchange(fight, Json::Object())},
                             {"claimed", std::exchange(claimed, Json::List())}};
    }

    // `ahead`: seconds by which the test's time is ahead of the machine's; `toLiveThrough`: how many of these seconds
    // the game must still play, frame by frame, until its own clock is as far
    double ahead = 0.0, toLiveThrough = 0.0;
    bool isStuck = false;
    int64_t prize = 0; // gold that the alliance's events have paid to the player
    double seasonPoints = 0.0;
    Json fight = Json::Object(), claimed = Json::List();

private:
    // Kept as a member so that the connection made in Begin lasts as long as the game does.
    Connection m_money;
};

TEST_F(ToldGame, DISABLED_DoesWhatItIsTold)
{
    for (;;) {
        // Lets the previous deed's requests finish, so that See reports their results.
        Settle();
        const Json deed = NextDeed(See());
        if (deed["do"].Text() == "end") break;
        Settle(); // waits until the game has finished everything that the last action has caused
        Do(deed["do"].Text(), deed["about"].Text(), deed["count"].Int());
    }
}
