#include "screens/home/UIFeedController.h"

#include "core/balancing/GameVariables.h"
#include "engine/base/Fields.h"
#include "engine/data/Resources.h"
#include "engine/data/Texts.h"
#include "engine/scene/ListedComponent.h"
#include "game/GameManager.h"
#include "modes/events/EventManager.h"
#include "player/PlayerData.h"
#include "player/inbox/InboxMessage.h"
#include "player/save/PlayerSaveData.h"
#include "screens/events/EventBanner.h"
#include "screens/home/PanelMenuHomeNewsFeed.h"
#include "screens/home/SocialBanner.h"

#include <algorithm>

LISTED_COMPONENT(UIFeedController);

void UIFeedController::Describe(Fields& f)
{
    MEMBERS(f, featureNews);
    SKIPPED(f, m_packaged, offerfeeds, m_listening);
}

void UIFeedController::OnActivated()
{
    if (!m_packaged) m_packaged = Resources::Load<HomeFeed>(HomeFeed::assetPath);
    m_listening.Add(Texts::Changed(), this, &UIFeedController::Refresh);
    m_listening.Add(PlayerSaveData::OnChanged, this, [this](eSave) { Refresh(); });
    m_listening.Add(EventManager::OnEventsAdded, this, &UIFeedController::Refresh);
    m_listening.Add(EventManager::OnEventStatusChanged, this, [this](const auto&, QV_LeagueStatus) { Refresh(); });
    Refresh();
}

void UIFeedController::OnFrame()
{
    const int64_t now = GameManager::TimeInSeconds();
    if (std::ranges::any_of(offerfeeds, [now](const UIFeed& feed) { return feed.isExpired(now); })) Refresh();
}

/// The first of a kind that he hasn't entered.
static void AddEvent(std::vector<UIFeed>& feeds, eGameMode mode, UIFeedNavigation place, int position)
{
    const EventManager::Events events = EventManager::Current().GetEvents(mode, QV_LeagueStatus::Started);
    const auto event = std::ranges::find_if(events, [](const std::shared_ptr<EventData>& each) {
        return !each->bIsSelected && each->IsPlayerLevelEligible();
    });
    if (event == events.end()) return;
    const QV_League& league = *(*event)->league;
    feeds.push_back({.tag = "event",
                     .text = league.name,
                     .subtext = league.description,
                     .banner = EventBanner::Of(**event),
                     .navigate = place,
                     .leagueID = league.id,
                     .position = position,
                     .startTime = league.startTimeStamp,
                     .endTime = GameManager::TimeInSeconds() + league.TimeRemaining(GameManager::TimeInSeconds()),
                     .showtimer = !league.IsEndless});
}

std::vector<UIFeed> UIFeedController::Feeds(int64_t now) const
{
    constexpr int eventPosition = 10;
    const GameVariables& variables = GameVariables::Instance();
    const int level = PlayerData::Level();
    std::vector<UIFeed> feeds = m_packaged ? m_packaged->feeds : std::vector<UIFeed>();
    for (UIFeed& feed : feeds) {
        feed.text = Texts::Get(feed.text);
        feed.subtext = Texts::Get(feed.subtext);
    }
    if (std::optional<UIFeed> social = SocialBanner::Feed()) feeds.push_back(std::move(*social));
    if (level >= variables.PvEEventUnlockLevel) {
        AddEvent(feeds, eGameMode::PVE_EVENT, UIFeedNavigation::EVENTS, eventPosition);
        AddEvent(feeds, eGameMode::CAMPAIGN_EVENT, UIFeedNavigation::EVENTS, eventPosition - 2);
    }
    if (level >= variables.VersusUnlockLevel)
        AddEvent(feeds, eGameMode::PVP_EVENT, UIFeedNavigation::PVP_MODE, eventPosition - 1);
    std::erase_if(feeds, [&](const UIFeed& feed) { return !feed.IsForLevel(level) || feed.isExpired(now); });
    std::ranges::stable_sort(feeds, std::greater(), &UIFeed::position);
    return feeds;
}

/// What is still the same goes on as it was.
void UIFeedController::Refresh()
{
    std::vector<UIFeed> feeds = Feeds(GameManager::TimeInSeconds());
    const auto isSame = [](const UIFeed& a, const UIFeed& b) {
        return a.text == b.text && a.leagueID == b.leagueID && a.endTime == b.endTime;
    };
    if (std::ranges::equal(feeds, offerfeeds, isSame)) return;
    offerfeeds = std::move(feeds);
    featureNews->LoadFeed(offerfeeds);
}
