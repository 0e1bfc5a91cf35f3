// Promotions: each one is shown as often as configured and no more, and leads to the screen that it names; a player who
// opens them from the menu can page through all of them.
#include "engine/data/DateTime.h"
#include "engine/data/Resources.h"
#include "engine/data/Text.h"
#include "engine/input/Browser.h"
#include "engine/ui/widgets/Picture.h"
#include "fight/flow/LevelManager.h"
#include "game/LocalRewardPush.h"
#include "game/StartedGame.h"
#include "modes/events/EventManager.h"
#include "modes/quests/QuestSystemManager.h"
#include "player/PlayerData.h"
#include "player/inbox/PlayerInbox.h"
#include "screens/events/PanelPopupNewsEvent.h"
#include "screens/home/PanelMenuHomeWidgetOffer.h"
#include "screens/promotions/MoreGamesPromotion.h"
#include "screens/promotions/PanelPopupMoreGamesPromo.h"
#include "screens/promotions/PanelPromotionPopUpHandler.h"
#include "screens/promotions/PromotionEvent.h"
#include "screens/store/PanelPopupStoreBundleSimple.h"
#include "services/analytics/Consent.h"
#include "services/scoring/OssineScoringRunner.h"
#include "services/utilities/ServiceSettings.h"
#include "shop/offers/OfferManager.h"
#include "shop/offers/QVOssineManager.h"
#include "support/servers/BackendServer.h"
#include "support/servers/RemoteDataServer.h"
#include "ui/framework/popups/PopupManager.h"

using Promotions = GameTest;

// Each subject is followed by a space, the last one too, so games 8 and 7 give "8 7 ". An empty
// list gives an empty text.
static std::string Subjects(const std::vector<Promotion>& promotions)
{
    std::string names;
    for (const Promotion& each : promotions) names += each.Subject + " ";
    return names;
}

/// Starts the game with these remote variables in place of the packaged ones.
static void StartWith(RemoteDataServer& server, const Json& variables)
{
    // The answer must be set before StartGame, which is handed this server's address to get its
    // variables from.
    server.Answer(R"({"gameVariables":)" + variables.Write() + "}");
    StartGame(server.Url("/variables"));
}

static void Close() { PopupManager::GetInstance()->AttemptClosePopup(); }

// The same call runs three times: at the starting level it shows nothing, at level 10 it shows an
// event, and after that one is closed it must choose a different event. The second popup is then
// followed to its screen.
TEST_F(Promotions, LeadToTheEventAndRest)
{
    StartGame();
    EXPECT_FALSE(PromotionEvent::Current().ShowAvailablePriorityPromotion())
        << "the player may not enter events yet, so none should be promoted";
    PlayerData::Current().m_XpLevels.m_CurrentXpLevel = 10;
    ASSERT_TRUE(PromotionEvent::Current().ShowAvailablePriorityPromotion());
    // The popup is looked up only after half a second of frames, which gives it time to open.
    UiPlayer::RunSeconds(0.5f);
    auto popup = PopupManager::GetInstance()->GetPopup<PanelPopupNewsEvent>();
    ASSERT_TRUE(popup);
    // Kept as a copy, because this popup is closed and another one is fetched before the two
    // titles are compared.
    const std::string first = UiPlayer::TextOf(*popup, "labelEvent");
    UiPlayer::Picture("promotion_campaign");
    popup->OnButton_Close();
    ASSERT_TRUE(PromotionEvent::Current().ShowAvailablePriorityPromotion());
    UiPlayer::RunSeconds(0.5f);
    popup = PopupManager::GetInstance()->GetPopup<PanelPopupNewsEvent>();
    EXPECT_NE(UiPlayer::TextOf(*popup, "labelEvent"), first) << "that one rests";
    EXPECT_FALSE(Text::Contains(UiPlayer::TextOf(*popup, "labelInfo"), "for a while")) << "it is always open";
    UiPlayer::Picture("promotion_event");
    UiPlayer::Click(*popup, "enterButton");
    UiPlayer::RunSeconds(2.0f);
    EXPECT_EQ(UIManager::GetStateMenu(), UIManager::MenuState::EVENTS);
    UiPlayer::Picture("promotion_entered");
}

/// A promoted event of any mode must lead to its own screen.
TEST_F(Promotions, LeadToTheScreenOfTheirEvent)
{
    using enum UIManager::MenuState;
    StartGame();
    PlayerData::Current().m_XpLevels.m_CurrentXpLevel = 20;
    // Only the first entry spells out std::pair. The type of the whole list is deduced from it,
    // and the plain braces after it are converted to that type, so the first entry can't be
    // shortened like the others.
    for (const auto& [mode, screen] : {std::pair(eGameMode::PVE_EVENT, EVENTS),
                                       {eGameMode::VEXHOLD, VEXHOLD},
                                       {eGameMode::QUEST, OBJECTIVES},
                                       {eGameMode::PVP_SEASONS, VERSUS}}) {
        const auto events = EventManager::Current().GetEvents(mode, QV_LeagueStatus::Started);
        // Has to stop the test here, because front() on an empty list is undefined.
        ASSERT_FALSE(events.empty()) << EnumText(mode);
        // Opens the popup directly instead of through ShowAvailablePriorityPromotion, which picks
        // the event itself and so couldn't be made to go through the four modes in turn.
        PanelPopupNewsEvent::Promote(events.front(), "");
        UiPlayer::RunSeconds(1.0f);
        UiPlayer::Click(*PopupManager::GetInstance()->GetPopup<PanelPopupNewsEvent>(), "enterButton");
        UiPlayer::RunSeconds(2.0f);
        EXPECT_EQ(UIManager::GetStateMenu(), screen) << EnumText(mode);
        // closes the explanation of the mode
        for (; PopupManager::GetInstance()->GetPopupActive(); UiPlayer::RunSeconds(0.6f))
            PopupManager::GetInstance()->DeactivatePopup();
    }
}

// An offer that the player has just seen at a level-up must not come again as a promotion. The
// same call is refused before OfferManager::Reset and succeeds after it, so it's the manager's own
// state that holds the offer back.
TEST_F(Promotions, DontRepeatTheLastOffer)
{
    RemoteDataServer server;
    StartWith(server, Json::Members{{"ENABLE_INGAME_OFFERS", "1"},
                                    {"OFFER_PROMO_PAYLOAD", "1;com.quovanegames.kravix.party.5;9;0;-1;-1;;0"}});
    // Only this moment says level 11. The player's own level isn't raised, and at the starting
    // level no events are promoted that could take the offer's place.
    const OfferMoment levelUp{.placement = eIngameOfferPlacement::LEVEL_UP, .level = 11};
    ASSERT_TRUE(OfferManager::Instance().AttemptOffer(levelUp));
    Close();
    EXPECT_FALSE(PromotionEvent::Current().ShowAvailablePriorityPromotion());
    OfferManager::Reset(); // the player comes back another day
    EXPECT_TRUE(PromotionEvent::Current().ShowAvailablePriorityPromotion());
}

/// Each promotion must be shown once, even the last one of a long list.
TEST_F(Promotions, ComeAsOftenAsTheyShall)
{
    constexpr int count = 17;
    std::string listed;
    // The first entry becomes "Summer_0;OpenRing;1;0;-1;-1;k_POP_NEWS_EV_INFO_1;0~" and the last
    // one starts with Summer_16 and ends in 16~. The list therefore ends with a separator, and the
    // empty rest behind it must not count as an 18th promotion.
    for (int i = 0; i < count; ++i)
        listed += Text::Format("Summer_{0};OpenRing;1;0;-1;-1;k_POP_NEWS_EV_INFO_1;{0}~", i);
    RemoteDataServer server;
    StartWith(server, Json::Members{{"EVENT_PROMO_PAYLOAD", listed}});
    PlayerData::Current().m_XpLevels.m_CurrentXpLevel = 10;
    int shown = 0;
    // If all goes well, 17 calls succeed, the 18th returns false and `shown` stays 17. The bound
    // is for a promotion that keeps coming back: the loop then ends with `shown` at 18, and the
    // comparison below fails instead of the test running for ever.
    for (; shown <= count && PromotionEvent::Current().ShowAvailablePriorityPromotion(); ++shown) {
        Close();
        UiPlayer::RunSeconds(0.5f);
    }
    EXPECT_EQ(shown, count);
}

/// The player goes from the home screen's tile through all promotions, past the last one to the first, and back.
TEST_F(Promotions, AreLookedAtOneAfterAnother)
{
    StartGame();
    PlayerData::Current().m_XpLevels.m_CurrentXpLevel = 10;
    PromotionEvent& promotions = PromotionEvent::Current();
    const auto* tile = OpenExtrasAtHome().Object().GetInChildren<PanelMenuHomeWidgetOffer>();
    UiPlayer::Click(tile->Object());
    UiPlayer::RunSeconds(0.5f);
    const size_t count = promotions.GetPromoItemCount();
    // The pages hold more than the promoted events, so the count must be larger than the number of
    // events alone.
    ASSERT_GT(count, PromotionEvent::GetAvailablePromos().size()) << "today's offer comes first";
    auto* arrows = Scenes::FindComponent<PanelPromotionPopUpHandler>();
    // The pointer is tested first, since IsShown needs an object to look at.
    ASSERT_TRUE(arrows && UiPlayer::IsShown(*arrows, "buttonHandler"));

    PopupManager& popups = *PopupManager::GetInstance();
    size_t events = 0;
    for (size_t i = 0; i < count; ++i) {
        UiPlayer::Picture("promotions_" + std::to_string(i));
        // Counted before the click, so that the page on which the walk starts is included and the
        // one it returns to isn't counted twice. With four promotions, pages 0 to 3 are looked at,
        // and the fourth click leads from page 3 back to page 0.
        if (popups.GetPopup<PanelPopupNewsEvent>()) ++events;
        UiPlayer::Click(*arrows, "buttonRight");
        UiPlayer::RunSeconds(0.5f);
        ASSERT_TRUE(popups.GetPopupReallyActive());
    }
    // Holds only if the walk met each promoted event exactly once: a skipped page makes the number
    // too small, a repeated one too large.
    EXPECT_EQ(events, PromotionEvent::GetAvailablePromos().size());
    EXPECT_FALSE(popups.GetPopup<PanelPopupNewsEvent>()) << "after the last comes the first again";
    UiPlayer::Click(*arrows, "buttonLeft");
    UiPlayer::RunSeconds(0.5f);
    EXPECT_TRUE(popups.GetPopupReallyActive());
    Close();
    UiPlayer::RunSeconds(0.5f);
    // Closing the popup must hide the arrows as well. They are switched off rather than destroyed,
    // which is why the pointer from above can still be used.
    EXPECT_FALSE(arrows->Object().IsActive());
    EXPECT_FALSE(popups.GetPopupActive());
}

/// The news name three other games, one of them without a picture. The other two must be promoted, but only one of
/// these opens by itself when the game starts.
TEST_F(Promotions, TellOfOtherGames)
{
    RemoteDataServer server;
    BackendServer backend; // has the pictures, since the game may not show any from elsewhere
    // Set before the game starts, so that it turns to this server from the beginning.
    ServiceSettings::backendInstead = backend.Url("");
    backend.On("/game.png", StandInReply{.body = *Resources::ReadFile("03_UI_Assets/Textures/NewsFeed/Squad.png")});
    const std::string picture = backend.Url("/game.png");
    // The test has made up three other games. When the backend's own list arrives, which is empty, it replaces them.
    // This handler then adds them again.
    const Connection knowsMore = MoreGamesPromotion::OnChanged.Connect([&] {
        // Fills only an empty list. If SetFeeds reports a change in its turn, the handler finds
        // the games there and does nothing, so it can't call itself without end.
        if (PromotionEvent::Current().m_moreGamesFeeds.empty())
            MoreGamesPromotion::SetFeeds(
                {{7, "", picture, picture}, {8, "https://example.org/8", picture, picture}, {9, "", "", ""}});
    });
    // Four entries are configured, but only a and b can be shown: game 9 of entry c has no
    // pictures, and the x of entry d matches none of the three games.
    StartWith(server, Json::Members{{"ENABLE_HOMESCREEN_MORE_GAMES", "1"},
                                    {"MORE_GAMES_PROMO_PAYLOAD",
                                     "a;7;0;24;;;;2~b;8;2;24;-1;-1;k_BUTTON_OK;1~c;9;2;24;-1;-1;;0~d;x;1;1;-1;-1;;0"}});
    ASSERT_TRUE(RunFramesUntil([] { return MoreGamesPromotion::GetHomeIconGames().size() == 2; }));
    // Game 8 comes first although it's listed second: its entry ends in 1, that of game 7 in 2.
    EXPECT_EQ(Subjects(MoreGamesPromotion::GetMoreGamesPromos()), "8 7 ");
    UiPlayer::RunSeconds(1.0f);
    UiPlayer::Picture("more_games_home");

    ASSERT_TRUE(MoreGamesPromotion::ShowLaunchPromotion());
    EXPECT_FALSE(MoreGamesPromotion::ShowLaunchPromotion()) << "it rests for a day, and the other never comes up";
    Close();
    ASSERT_TRUE(MoreGamesPromotion::ShowMoreGames(7));
    EXPECT_EQ(PromotionEvent::Current().GetPromoItemCount(), 2u);
    UiPlayer::RunSeconds(0.5f);
    // The order is 8, 7 and the popup was opened at 7, so one step back leads to game 8, the one
    // with an address.
    PromotionEvent::Current().ShowPrevPromoOffer();
    UiPlayer::RunSeconds(0.5f);
    const auto popup = PopupManager::GetInstance()->GetPopup<PanelPopupMoreGamesPromo>();
    ASSERT_TRUE(popup);
    // The banner's picture comes from the server, so it may arrive some frames after the popup has
    // opened.
    EXPECT_TRUE(RunFramesUntil([&] { return popup->textureBanner->GetTexture() != nullptr; }));
    UiPlayer::Picture("more_games");
    EXPECT_EQ(UiPlayer::TextOf(*popup, "labelAction"), "OK");
    popup->OnButton_Right();
    EXPECT_EQ(Browser::LastAddress(), "https://example.org/8");
    // Entries are loaded in the order of the payload, where b with game 8 has index 1. In the
    // sorted list above, the same game comes first.
    EXPECT_TRUE(Promotion::Load(ePromotionType::MORE_GAMES)[1].IsActionTapped);
}

TEST_F(Promotions, BringAGiftOnce)
{
    RemoteDataServer server;
    const auto gift = [](const std::string& rest) { return Json::Members{{"LOCAL_REWARD_PUSH", rest}}; };
    // Everything of a gift but its number, which is put in front: "4" makes it gift 4. The last
    // two fields are the keys of its title and its text.
    const std::string always =
        ",0,4102444800,-1,-1,-1,-1,ALL,-1,-1,,CURRENCY;Gold;;30,k_GIFT_WELCOME_TITLE,k_GIFT_WELCOME";
    StartWith(server, gift("4" + always));
    ASSERT_EQ(PlayerInbox::Current().GetClaimableCount(), 1);
    EXPECT_EQ(PlayerInbox::Current().GetMessages().front()->DisplayTitle(), "Welcome to the ring");
    ASSERT_TRUE(Texts::SetLanguage("German"));
    // The message was already in the inbox when the language changed, so its title must be looked
    // up each time it's asked for, not stored as finished text.
    EXPECT_EQ(PlayerInbox::Current().GetMessages().front()->DisplayTitle(), "Willkommen im Ring");
    Texts::SetLanguage("English");
    EXPECT_EQ(PlayerInbox::Current().Claim(PlayerInbox::Current().GetMessages()).front().m_quantity, 30);
    // With the message gone, only the memory of having received gift 4 can keep it from coming
    // again, which the first and the last case below rely on.
    PlayerInbox::Current().RemoveInboxMessage("LPR_4");
    // Gift 5 is refused while its sixth field is 50 and arrives in the next case under the same
    // number, so a refusal must not count as receipt. Gift 6 never arrives, and each of its cases
    // has another reason: TIER9, a third field of 1, or a missing last text.
    struct Case
    {
        const char* gift;
        int count;
    };
    // Gifts from a server, and how many of each arrive: the first one was received before.
    for (const auto& [text, count] : {Case{"4,0,4102444800,-1,-1,-1,-1,ALL,-1,-1,,CURRENCY;Gold;;30,a,b", 0},
                                      {"5,0,4102444800,-1,-1,50,-1,ALL,-1,-1,,CURRENCY;Gold;;30,a,b", 0},
                                      {"5,0,4102444800,-1,-1,-1,-1,PU,0,-1,,CURRENCY;Gold;;30,a,b", 1},
                                      {"6,0,4102444800,-1,-1,-1,-1,ALL,-1,-1,TIER9,CURRENCY;Gold;;30,a,b", 0},
                                      {"6,0,1,-1,-1,-1,-1,ALL,-1,-1,,CURRENCY;Gold;;30,a,b", 0},
                                      {"6,0,4102444800,-1,-1,-1,-1,ALL,-1,-1,,CURRENCY;Gold;;30,a", 0},
                                      {"4,0,4102444800,-1,-1,-1,-1,ALL,-1,-1,,CURRENCY;Gold;;30,a,b", 0}}) {
        // Compared as a difference, because gift 5 is never claimed and stays in the inbox during
        // the later cases.
        const int before = PlayerInbox::Current().GetClaimableCount();
        server.Answer(R"({"gameVariables":)" + Json(gift(text)).Write() + "}");
        ASSERT_TRUE(InitializeGameBalancing());
        LocalRewardPush().CheckForRewardAvailability();
        EXPECT_EQ(PlayerInbox::Current().GetClaimableCount() - before, count) << text;
    }
}

/// Half an hour after the first start, a score is computed for the player, once. Players with a high score are offered
/// the large pack.
TEST_F(Promotions, OfferThePackThatThePlayersScoreHasChosen)
{
    BackendServer server;
    ServiceSettings::backendInstead = server.Url("");
    Consent::Set(Consent::Answer::Yes);
    StartGame();
    PlayerData::Current().m_XpLevels.m_CurrentXpLevel = 10;
    ASSERT_TRUE(QVOssineManager::DecidesStarterPack());
    EXPECT_FALSE(QVOssineManager::TriggerStarterPack()) << "nobody knows it yet";
    for (int i = 0; i < 60; ++i) LevelManager::OnMatchEnded(60.0, true);
    // One minute past the half hour. The time is worked out before the clock is replaced and then
    // stands still; a clock that called UtcNow itself would ask itself without end.
    const DateTime later = DateTime::UtcNow() + TimeSpan::FromMinutes(31);
    DateTime::SetClock([later] { return later; });
    ASSERT_TRUE(RunFramesUntil([] { return !OssineScoringRunner::IsPending(); }));
    std::string arm;
    // Declared after `arm`, which it writes to, and therefore destroyed before it.
    const Connection hears = QVOssineManager::OnPackShown.Connect([&](const auto& pack) { arm = pack.arm; });
    ASSERT_TRUE(QVOssineManager::TriggerStarterPack());
    EXPECT_FALSE(arm.empty());
    EXPECT_FALSE(QVOssineManager::TriggerStarterPack()) << "the player has seen the pack already";
    UiPlayer::RunSeconds(0.5f);
    const auto pack = PopupManager::GetInstance()->GetPopup<PanelPopupStoreBundleSimple>();
    ASSERT_TRUE(pack);
    EXPECT_EQ(UiPlayer::TextOf(*pack, "labelTitle"), "Newcomer's big bundle");
    UiPlayer::Picture("starter_pack");
    Close();
    UiPlayer::RunSeconds(0.5f);
    UiPlayer::Picture("starter_pack_news");
    // The clock is shared by the whole program, so the fixed time would otherwise carry over into
    // the tests that follow.
    DateTime::SetClock({});
}

TEST_F(Promotions, TellWhatAQuestGives)
{
    StartGame();
    PlayerData::Current().m_XpLevels.m_CurrentXpLevel = 10;
    QuestSystemManager::Current().Update();
    // Null if no season quest is valid, so it's checked before its event is used.
    const QuestSystemManager::EventQuest* season = QuestSystemManager::Current().GetValidSeasonQuest();
    ASSERT_TRUE(season);
    PanelPopupNewsEvent::Promote(season->event, "k_POP_NEWS_EV_INFO_1");
    UiPlayer::RunSeconds(0.5f);
    const auto popup = PopupManager::GetInstance()->GetPopup<PanelPopupNewsEvent>();
    ASSERT_TRUE(popup);
    UiPlayer::Picture("promotion_quest");
    EXPECT_TRUE(UiPlayer::TextOf(*popup, "labelInfo").starts_with("You earn points here"));
    EXPECT_TRUE(UiPlayer::IsShown(*popup, "DifficultyRewardTxt")) << "there is nothing to be won";
}
