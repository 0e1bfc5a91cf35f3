// Where news, messages and addresses lead.
#include "engine/base/EnumTable.h"
#include "engine/render/Screen.h"
#include "engine/ui/UiRoot.h"
#include "engine/ui/widgets/Grid.h"
#include "fight/flow/ModeProgression.h"
#include "game/RemoteSwitches.h"
#include "game/StartedGame.h"
#include "modes/events/EventManager.h"
#include "player/PlayerData.h"
#include "player/inbox/InboxMessage.h"
#include "screens/DeepLinks.h"
#include "screens/events/PanelMenuEventTypeSelection.h"
#include "screens/events/PanelMenuEvents.h"
#include "screens/events/PanelMenuEventsObject.h"
#include "screens/frame/NavigationBadges.h"
#include "screens/frame/PanelMenuNavigation.h"
#include "screens/frame/PanelMenuPlayer.h"
#include "screens/home/PanelMenuHome.h"
#include "screens/home/PanelMenuHomeNewsFeed.h"
#include "screens/home/PanelMenuHomeNewsObject.h"
#include "screens/home/UIFeed.h"
#include "screens/promotions/PromotionEvent.h"
#include "support/KeyPlayer.h"
#include "support/PadPlayer.h"
#include "ui/framework/MenuScreens.h"
#include "ui/framework/PanelMenuSubNavigation.h"
#include "ui/framework/PanelNotificationText.h"
#include "ui/framework/popups/PanelPopupYesNo.h"
#include "ui/framework/popups/PopupManager.h"
#include "ui/framework/popups/Popups.h"

#include <ctime>
#include <gmock/gmock.h>

using Places = GameTest;

TEST_F(Places, AllOpenAndLeadBackHome)
{
    using enum UIManager::MenuState;
    StartGame();
    const auto last = static_cast<int>(UIFeedNavigation::COLLECTIONS);
    for (int i = 1; i <= last; ++i) {
        const auto place = static_cast<UIFeedNavigation>(i);
        SCOPED_TRACE(EnumText(place));
        const UIManager::MenuState screen = DeepLinks::ScreenOf(place);
        DeepLinks::Open(place, {.product = place == UIFeedNavigation::STORE_TAB ? "0,1" : ""});
        UiPlayer::RunSeconds(0.6f);
        if (screen == NULL_) {
            EXPECT_EQ(UIManager::GetStateMenu(), HOME);
            EXPECT_TRUE(Scenes::FindComponent<PanelNotificationText>()->GetActive())
                << "the player should be told why the place doesn't open";
            continue;
        }
        EXPECT_EQ(UIManager::GetStateMenu(), screen);
        // whether the game has asked if the player wants to quit, as it does when the player leaves a mode's first
        // screen
        bool isAskedToQuit = false;
        for (int presses = 0; presses < 2 && UIManager::GetStateMenu() != HOME && !isAskedToQuit; ++presses) {
            // the first press may only close an explanation, which a screen shows at the first visit
            UIManager::GetInstance()->OnInput_Back();
            UiPlayer::RunSeconds(0.6f);
            auto question = PopupManager::GetInstance()->GetPopup<PanelPopupYesNo>();
            if ((isAskedToQuit = static_cast<bool>(question))) question->ClosePopup(true);
        }
        EXPECT_TRUE(isAskedToQuit || UIManager::GetStateMenu() == HOME) << "back";
        UIManager::OnMenuUITransitionEvent(HOME);
        UiPlayer::RunSeconds(0.6f);
    }
}

TEST_F(Places, OfTheUpperBarReplaceEachOther)
{
    using enum UIManager::MenuState;
    StartGame();
    UIManager::OnMenuUITransitionEvent(SQUAD);
    for (const char* button : {"buttonQuests", "buttonInbox", "buttonQuests", "buttonInbox"}) {
        UiPlayer::RunSeconds(0.6f);
        UiPlayer::Click(*Scenes::FindComponent<PanelMenuPlayer>(), button);
    }
    UiPlayer::RunSeconds(0.6f);
    ASSERT_EQ(UIManager::GetStateMenu(), SOCIAL);
    UIManager::GetInstance()->OnInput_Back();
    EXPECT_EQ(UIManager::GetStateMenu(), SQUAD);
}

TEST_F(Places, NewsLeadToTheEventThatTheyTellOf)
{
    StartGame();
    UIManager::OnMenuUITransitionEvent(UIManager::MenuState::SQUAD);
    PlayerData::Current().m_XpLevels.AddXp(2'000);
    UiPlayer::RunSeconds(0.6f);
    UIManager::OnMenuUITransitionEvent(UIManager::MenuState::HOME);
    UiPlayer::RunSeconds(1.0f);
    auto& news = *OpenExtrasAtHome().Object().GetInChildren<PanelMenuHomeNewsFeed>();
    const auto cards = news.gridNews->GetAllInChildren<PanelMenuHomeNewsObject>();
    const auto shown = [&] { return cards.at(static_cast<size_t>(news.Index())); };
    // on some days, the news begin with an offer
    for (size_t i = 0; i < cards.size() && shown()->Feed().tag != "event"; ++i) {
        news.NextNews(1);
        UiPlayer::RunSeconds(0.5f);
    }
    const std::string event = UiPlayer::TextOf(*shown(), "labelTitle");
    UiPlayer::Click(shown()->Object());
    UiPlayer::RunSeconds(1.5f);
    EXPECT_EQ(UIManager::GetStateMenu(), UIManager::MenuState::EVENTS);
    UiPlayer::Picture("event_of_news");
    std::vector<std::string> names;
    for (size_t i = 0; const auto* card = Scenes::FindComponent<PanelMenuEvents>()->GetEventObject(i); ++i)
        names.push_back(UiPlayer::TextOf(*card, "labelName"));
    EXPECT_THAT(names, testing::Contains(event));
}

TEST_F(Places, EachOfManyNewsHasItsDot)
{
    StartGame();
    auto& news = *OpenExtrasAtHome().Object().GetInChildren<PanelMenuHomeNewsFeed>();
    news.LoadFeed(std::vector<UIFeed>(12));
    news.NextNews(-1);
    UiPlayer::RunSeconds(0.5f);
    std::vector<bool> lit;
    for (const Button* dot : news.gridMarkers->Object().GetAllInChildren<Button>())
        lit.push_back(dot->Get<Widget>()->Alpha() > 0.9f);
    std::vector<bool> onlyLast(12);
    onlyLast.back() = true;
    EXPECT_EQ(lit, onlyLast);
}

TEST_F(Places, AnEventWithoutAnEndIsNewsToo)
{
    StartGame();
    PlayerData::Current().m_XpLevels.AddXp(2'000);
    const int before = NavigationBadges::CountFor(NavigationState::EVENTS);
    for (const auto& event : EventManager::Current().All()) {
        event->league->IsEndless = true;
        event->league->endTimeStamp = 0;
    }
    EXPECT_EQ(NavigationBadges::CountFor(NavigationState::EVENTS), before);
    UIManager::OnMenuUITransitionEvent(UIManager::MenuState::SQUAD);
    UiPlayer::RunSeconds(0.6f);
    UIManager::OnMenuUITransitionEvent(UIManager::MenuState::HOME);
    UiPlayer::RunSeconds(1.0f);
    const auto& news = *OpenExtrasAtHome().Object().GetInChildren<PanelMenuHomeNewsFeed>();
    const auto cards = news.gridNews->GetAllInChildren<PanelMenuHomeNewsObject>();
    EXPECT_TRUE(std::ranges::any_of(cards, [](const auto& card) { return card->Feed().tag == "event"; }));
    PanelMenuEventTypeSelection::ShowEvents(eGameMode::PVE_EVENT);
    UiPlayer::RunSeconds(1.5f);
    const auto* first = Scenes::FindComponent<PanelMenuEvents>()->GetEventObject(0);
    EXPECT_TRUE(first && first->Object().IsActive() && first->IsOpen());
}

/// A new event begins each day, and must be marked as new until the player has looked at it.
TEST_F(Places, AnEventThatBeginsAsAnotherEndsIsMarkedUntilSeen)
{
    constexpr auto place = NavigationState::EVENTS;
    constexpr int dot = -1;
    StartGame();
    ModeProgression::IsNewcomer = [] { return false; };
    PlayerData::Current().m_XpLevels.AddXp(20'000);
    const int count = NavigationBadges::CountFor(place);
    const auto events = EventManager::Current().GetEvents(eGameMode::PVE_EVENT, QV_LeagueStatus::Started);
    const auto open = std::ranges::find_if(
        events, [](const auto& event) { return event->IsOpenToPlayer() && event->modeData.CanEnter(); });
    ASSERT_NE(open, events.end());
    for (int day = 0; day < 2; ++day) {
        EXPECT_EQ(NavigationBadges::Shown(place, false), dot) << day;
        EXPECT_EQ(NavigationBadges::Shown(place, true), 0);
        EXPECT_EQ(NavigationBadges::Shown(place, false), 0)
            << "the player has looked at the event, so its mark should be gone";
        (*open)->league->id += "_next";
    }
    EXPECT_EQ(NavigationBadges::CountFor(place), count);
}

/// News of an event that comes again must not show a remaining time, and neither must the event's own page.
TEST_F(Places, NewsOfAnEventThatComesAgainCountNoTime)
{
    StartGame();
    PlayerData::Current().m_XpLevels.AddXp(2'000);
    for (const auto& event : EventManager::Current().All()) event->bIsSelected = !event->IsEndlessEvent;
    UIManager::OnMenuUITransitionEvent(UIManager::MenuState::SQUAD);
    UiPlayer::RunSeconds(0.6f);
    UIManager::OnMenuUITransitionEvent(UIManager::MenuState::HOME);
    UiPlayer::RunSeconds(1.0f);
    const auto cards = OpenExtrasAtHome().Object().GetAllInChildren<PanelMenuHomeNewsObject>();
    const auto isEvent = [](const auto* card) { return card->Feed().tag == "event"; };
    const auto card = std::ranges::find_if(cards, isEvent);
    ASSERT_NE(card, cards.end());
    EXPECT_FALSE((*card)->widgetTimer->IsSetActive());
}

static void ExpectNoEventAtHome()
{
    UIManager::OnMenuUITransitionEvent(UIManager::MenuState::SQUAD);
    UiPlayer::RunSeconds(0.6f);
    UIManager::OnMenuUITransitionEvent(UIManager::MenuState::HOME);
    UiPlayer::RunSeconds(1.0f);
    for (const auto* card : OpenExtrasAtHome().Object().GetAllInChildren<PanelMenuHomeNewsObject>())
        EXPECT_NE(card->Feed().tag, "event") << card->Feed().text;
}

/// If campaigns are switched off, as the game's makers may do when something is wrong, no news or messages may lead
/// there.
TEST_F(Places, NothingLeadsToCampaignsThatAreSwitchedOff)
{
    StartGame();
    PlayerData::Current().m_XpLevels.AddXp(2'000);
    RemoteSwitches::Get().EnableCampaignEvent = false;
    for (const auto& event : EventManager::Current().All())
        event->bIsSelected = event->mode != eGameMode::CAMPAIGN_EVENT;
    EXPECT_EQ(NavigationBadges::CountFor(NavigationState::EVENTS), 0);
    ExpectNoEventAtHome();
    for (const Promotion& promotion : PromotionEvent::GetAvailablePromos())
        EXPECT_FALSE(promotion.m_EventData && promotion.m_EventData->mode == eGameMode::CAMPAIGN_EVENT);
}

static void ExpectNoNewsOfEvents()
{
    EXPECT_EQ(NavigationBadges::CountFor(NavigationState::EVENTS), 0);
    ExpectNoEventAtHome();
    for (const Promotion& promotion : PromotionEvent::GetAvailablePromos()) EXPECT_FALSE(promotion.m_EventData);
}

/// If all events ask for a season pass that the player lacks, no news or messages may lead there.
TEST_F(Places, NothingLeadsToEventsThatThePlayerCantEnter)
{
    StartGame();
    PlayerData::Current().m_XpLevels.AddXp(2'000);
    for (const auto& event : EventManager::Current().All()) event->modeData.season_pass = true;
    ExpectNoNewsOfEvents();
}

TEST_F(Places, NothingLeadsToHiddenEvents)
{
    StartGame();
    PlayerData::Current().m_XpLevels.AddXp(2'000);
    for (const auto& event : EventManager::Current().All()) event->modeData.ShowForTitle = eTitle{99};
    ExpectNoNewsOfEvents();
}

namespace {

/// A device: how it presses a control, and how it goes back.
struct Hand
{
    const char* name;
    std::function<void(const SceneObject&)> press;
    std::function<void()> goBack;
};

}

TEST_F(Places, StayInReachWhenTheWindowIsMadeNarrower)
{
    StartGame();
    UiPlayer::RunSeconds(1.0f);
    Screen::SetSize(960, 720);
    UiPlayer::RunFrames(2);
    UiPlayer::Click(*Scenes::FindComponent<PanelMenuNavigation>()->GetNavigationObject(NavigationState::STORE));
    UiPlayer::RunSeconds(1.0f);
    UiPlayer::Picture("narrower");
    EXPECT_EQ(UIManager::GetStateMenu(), UIManager::MenuState::STORE);
    UIManager::OnMenuUITransitionEvent(UIManager::MenuState::HOME);
    UiPlayer::RunSeconds(1.0f);
    const auto& fight = UiPlayer::Find(*Scenes::FindComponent<PanelMenuHome>(), "buttonFight");
    EXPECT_LT(fight.Get<Widget>()->WorldCorners()[3].x, UIManager::GetRelativeSize().x / 2.0f) << "back home";
}

/// Opens all screens in windows of several shapes. Each screen must fit its new window without an error.
TEST_F(Places, FitAWindowThatHasChangedWhileTheyWereHidden)
{
    StartGame();
    for (const auto& [width, height] : {std::pair(1280, 720), std::pair(1920, 720), std::pair(844, 390)}) {
        Screen::SetSize(width, height);
        for (const MenuScreens::Row& row : MenuScreens::All()) {
            if (row.state < UIManager::MenuState::HOME) continue;
            UIManager::OnMenuUITransitionEvent(row.state);
            UiPlayer::RunSeconds(0.5f);
            PanelMenuSubNavigation::OnAttemptSubNavigationEvent(1);
            UiPlayer::RunSeconds(0.3f);
            PopupManager::GetInstance()->DeactivatePopup();
        }
    }
}

TEST_F(Places, AreReachedWithMouseKeysOrGamepadAlone)
{
    using enum UIManager::MenuState;
    StartGame();
    UiPlayer::RunSeconds(1.0f);
    Preferences::SetInt("COLLECTION_NEW_BADGE", 1); // the player has read how collections work
    KeyPlayer keys;
    PadPlayer pad;
    const auto& top = *Scenes::FindComponent<PanelMenuPlayer>();
    const auto& bar = *Scenes::FindComponent<PanelMenuNavigation>();
    const std::pair<UIManager::MenuState, SceneObject*> ways[] = {
        {SQUAD, bar.GetNavigationObject(NavigationState::SQUAD)},
        {STORY, bar.GetNavigationObject(NavigationState::STORY)},
        {VERSUS, bar.GetNavigationObject(NavigationState::VERSUS)},
        {EVENTS, bar.GetNavigationObject(NavigationState::EVENTS)},
        {ALLIANCE, bar.GetNavigationObject(NavigationState::ALLIANCE)},
        {VEXHOLD, bar.GetNavigationObject(NavigationState::VEXHOLD)},
        {LOOT, bar.GetNavigationObject(NavigationState::LOOT)},
        {STORE, bar.GetNavigationObject(NavigationState::STORE)},
        {SETTINGS, top.settingButton.Get()},
        {SOCIAL, &UiPlayer::Find(top, "buttonInbox")},
        {OBJECTIVES, &UiPlayer::Find(top, "buttonQuests")},
        {COLLECTION, &UiPlayer::Find(top, "buttonCollections")}};
    const Hand hands[] = {
        {"mouse", [](const SceneObject& target) { UiPlayer::Click(target); },
         [] { UIManager::GetInstance()->OnInput_Back(); }},
        {"keys", [&](const SceneObject& target) { keys.Click(target); }, [&] { keys.Press(Key::Escape); }},
        {"gamepad", [&](const SceneObject& target) { pad.Click(target); }, [&] { pad.Press("buttonEast"); }}};
    for (const Hand& hand : hands)
        for (const auto& [screen, way] : ways) {
            SCOPED_TRACE(std::string(hand.name) + " to " + EnumText(screen));
            hand.press(*way);
            UiPlayer::RunSeconds(0.8f);
            EXPECT_EQ(UIManager::GetStateMenu(), screen);
            hand.goBack();
            UiPlayer::RunSeconds(0.8f);
            if (PopupManager::GetInstance()->GetPopupActive()) hand.goBack(); // confirms the question whether to leave
            UiPlayer::RunSeconds(0.5f);
            if (UIManager::GetStateMenu() != HOME) hand.press(*bar.GetNavigationObject(NavigationState::HOME));
            UiPlayer::RunSeconds(0.8f);
            EXPECT_EQ(UIManager::GetStateMenu(), HOME);
        }
    Input::RemoveAll();
}

TEST_F(Places, StandOnTheOtherSideInLanguagesReadFromTheRight)
{
    using enum UIManager::MenuState;
    StartGame();
    UiPlayer::RunSeconds(1.0f);
    const auto& top = *Scenes::FindComponent<PanelMenuPlayer>();
    const auto& bar = *Scenes::FindComponent<PanelMenuNavigation>();
    const std::pair<UIManager::MenuState, const SceneObject*> ways[] = {
        {SQUAD, bar.GetNavigationObject(NavigationState::SQUAD)},
        {STORE, bar.GetNavigationObject(NavigationState::STORE)},
        {SETTINGS, top.settingButton.Get()},
        {SOCIAL, &UiPlayer::Find(top, "buttonInbox")}};
    const auto at = [](const SceneObject* button) { return UiRoot::WorldToScreen(button->Position()).x; };
    std::vector<float> places;
    for (const auto& [screen, way] : ways) places.push_back(at(way));
    const std::string before = Texts::Language();
    ASSERT_TRUE(Texts::SetLanguage("Arabic"));
    KeyPlayer keys;
    for (size_t i = 0; i < std::size(ways); ++i) {
        const auto& [screen, way] = ways[i];
        SCOPED_TRACE(EnumText(screen));
        EXPECT_NEAR(at(way), static_cast<float>(Screen::Width()) - places[i], 1.0f);
        for (const bool hasMouse : {true, false}) {
            hasMouse ? UiPlayer::Click(*way) : keys.Click(*way);
            UiPlayer::RunSeconds(0.8f);
            EXPECT_EQ(UIManager::GetStateMenu(), screen);
            UIManager::OnMenuUITransitionEvent(HOME);
            UiPlayer::RunSeconds(0.8f);
        }
    }
    Input::RemoveAll();
    Texts::SetLanguage(before);
}

static void PictureWithTabs(const std::string& name)
{
    while (PopupManager::GetInstance()->GetPopupActive()) PopupManager::GetInstance()->DeactivatePopup();
    UiPlayer::RunSeconds(0.3f);
    UiPlayer::Picture(name);
    const auto* strip = Scenes::FindComponent<PanelMenuSubNavigation>();
    if (!strip) return;
    for (int i = 1; i < strip->gridNav->Object().ChildCount(); ++i) {
        if (!strip->gridNav->Object().Child(i).IsActive()) continue;
        PanelMenuSubNavigation::OnAttemptSubNavigationEvent(i);
        UiPlayer::RunSeconds(0.6f);
        UiPlayer::Picture(name + "_" + std::to_string(i));
    }
}

/// All screens with their tabs, then all popups, for contact sheets, also with SIZE=960x720 or IN=German. ONLY=Store
/// leaves out those without this word in their names.
///     PICTURES=/tmp build/game_tests --gtest_also_run_disabled_tests --gtest_filter=Places.*Tour
TEST_F(Places, DISABLED_Tour)
{
    StartGame();
    PlayerData::Current().m_XpLevels.AddXp(20'000);
    UIManager::OnMenuUITransitionEvent(UIManager::MenuState::SQUAD);
    UiPlayer::RunSeconds(0.6f);
    UIManager::OnMenuUITransitionEvent(UIManager::MenuState::HOME);
    // Processor time of the main thread in milliseconds. For a screen's first opening, this includes its creation.
    const auto processorTime = [] {
        timespec time{};
        clock_gettime(CLOCK_THREAD_CPUTIME_ID, &time);
        return static_cast<double>(time.tv_sec) * 1e3 + static_cast<double>(time.tv_nsec) * 1e-6;
    };
    const char* only = std::getenv("ONLY");
    const auto isAsked = [only](const std::string& name) { return !only || Text::Contains(name, only); };
    for (const MenuScreens::Row& row : MenuScreens::All()) {
        if (row.state <= UIManager::MenuState::HOME || !isAsked(row.layout)) continue;
        std::printf("%s opens in", row.layout.c_str());
        for (int visit = 0; visit < 3; ++visit) {
            const double before = processorTime();
            UIManager::OnMenuUITransitionEvent(row.state);
            std::printf(" %.1f", processorTime() - before);
            UiPlayer::RunSeconds(0.6f);
            if (visit == 0) PictureWithTabs("place_" + EnumText(row.state));
            UIManager::OnMenuUITransitionEvent(UIManager::MenuState::HOME);
            UiPlayer::RunSeconds(0.6f);
        }
        std::printf(" ms\n");
    }
    UiPlayer::Picture("home");
    const PanelMenuHome& home = OpenExtrasAtHome();
    for (int i = 0; i < 5; ++i) {
        UiPlayer::RunSeconds(1.0f);
        UiPlayer::Picture("home_" + std::to_string(i));
        home.Object().GetInChildren<PanelMenuHomeNewsFeed>()->NextNews(1);
    }
    for (const Popups::Example& popup : Popups::All()) {
        if (!isAsked(popup.name)) continue;
        popup.show();
        UiPlayer::RunSeconds(4.0f);
        UiPlayer::Picture("popup_" + popup.name);
        while (PopupManager::GetInstance()->GetPopupActive()) PopupManager::GetInstance()->DeactivatePopup();
        UiPlayer::RunFrames(2);
    }
}
