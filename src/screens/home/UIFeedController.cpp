#include "screens/home/UIFeedController.h"

#include "core/balancing/GameVariables.h"
#include "engine/base/Bind.h"
#include "engine/base/Fields.h"
#include "engine/data/Resources.h"
#include "engine/data/Texts.h"
#include "engine/input/Browser.h"
#include "engine/net/WebAddress.h"
#include "engine/render/Texture.h"
#include "engine/scene/ListedComponent.h"
#include "engine/scene/Time.h"
#include "game/GameManager.h"
#include "modes/events/EventManager.h"
#include "player/PlayerData.h"
#include "player/inbox/InboxMessage.h"
#include "player/save/PlayerSaveData.h"
#include "player/save/TutorialProgressionData.h"
#include "roster/Warehouse.h"
#include "screens/DeepLinks.h"
#include "screens/events/EventBanner.h"
#include "screens/home/PanelMenuHomeNewsFeed.h"
#include "screens/home/PanelPopupMatch.h"
#include "screens/home/SocialBanner.h"
#include "screens/promotions/MoreGamesPromotion.h"
#include "screens/store/PanelMenuStore.h"
#include "services/analytics/Reports.h"
#include "services/images/QVImageUtil.h"
#include "services/platform/DeviceInfoManager.h"
#include "shop/OfferDay.h"
#include "shop/StoreDataManager.h"
#include "shop/offers/OfferManager.h"

#include <algorithm>
#include <tuple>

LISTED_COMPONENT(UIFeedController);

void UIFeedController::Describe(Fields& f)
{
    MEMBERS(f, featureNews);
    SKIPPED(f, m_packaged, m_news, m_pictureUrls, m_pictures, offerfeeds, featurefeeds, featureIndex, featureElapseSec,
            m_listening);
}

void UIFeedController::OnActivated()
{
    if (!m_packaged) m_packaged = Resources::Load<HomeFeed>(HomeFeed::assetPath);
    m_listening.Add(Texts::Changed(), this, [this] {
        Refresh();
        AskForNews();
    });
    m_listening.Add(PlayerSaveData::OnChanged, this, [this](eSave) { Refresh(); });
    m_listening.Add(EventManager::OnEventsAdded, this, &UIFeedController::Refresh);
    m_listening.Add(EventManager::OnEventStatusChanged, this, [this](const auto&, QV_LeagueStatus) { Refresh(); });
    // pictures that failed to load are tried again, as there may be a network now
    std::erase_if(m_pictures, [](const auto& each) { return !each.second; });
    Refresh();
    AskForNews();
}

void UIFeedController::OnFrame()
{
    const int64_t now = GameManager::TimeInSeconds();
    const auto isOver = [now](const UIFeed& feed) { return feed.isExpired(now); };
    if (std::ranges::any_of(offerfeeds, isOver) || std::ranges::any_of(featurefeeds, isOver)) Refresh();
    featureElapseSec += Time::Delta();
    if (featurefeeds.size() < 2 || featureElapseSec <= featurefeeds[featureIndex].stayDuration) return;
    featureElapseSec = 0.0f;
    featureIndex = (featureIndex + 1) % featurefeeds.size();
    OnCharacterFeatureEvent();
}

// --- News from the servers

void UIFeedController::AskForNews()
{
    DeviceInfoManager::language = Texts::Language();
    NewsFeedManager::GetUpdatedNewsFeedList(Bind(this, &UIFeedController::OnNews));
}

void UIFeedController::OnNews(const NewsFeedManager::List& news)
{
    std::vector<Promotion::OtherGame> games;
    m_news.clear();
    for (const NewsFeedManager::NewsFeed& each : news) {
        std::optional<UIFeed> feed = UIFeed::Read(each);
        if (!feed || !Text::EqualsIgnoringCase(each.language, Texts::Language())) continue;
        if (feed->category == UIFeedCategory::MORE_GAMES) {
            games.push_back({each.feedId, feed->url, each.urlBanner, each.urlThumbnail});
            continue;
        }
        m_pictureUrls[each.feedId] = each.urlBanner;
        m_news.push_back(std::move(*feed));
    }
    MoreGamesPromotion::SetFeeds(std::move(games));
    Refresh();
}

/// Returns the picture at this address; null until it is loaded.
std::shared_ptr<Texture> UIFeedController::PictureOf(const std::string& url)
{
    const auto [picture, isNew] = m_pictures.try_emplace(url);
    if (isNew && !url.empty())
        QVImageUtil::LoadFromUrl(url, Bind(this, [this, url](std::shared_ptr<Texture> texture) {
                                     m_pictures[url] = std::move(texture);
                                     Refresh();
                                 }));
    return picture->second;
}

/// Sets when a card about an event shows: while the event runs, or also before it, if the card says so.
static bool SetTimesByEvent(UIFeed& feed, int64_t now)
{
    const EventManager::EventPtr event = EventManager::Current().GetEventWRTLeagueID(feed.leagueID);
    if (!event || !event->league) return false;
    const QV_League& league = *event->league;
    const bool isComing = league.Status() == QV_LeagueStatus::UpComing;
    if (isComing ? !feed.showUpcoming : league.Status() != QV_LeagueStatus::Started) return false;
    feed.startTime = isComing ? now - 1 : league.startTimeStamp;
    feed.endTime = isComing ? league.StartTime() : event->EndTime();
    if (isComing || !feed.changeState) return true;
    if (!feed.csText.empty()) feed.text = feed.csText;
    if (!feed.csSubText.empty()) feed.subtext = feed.csSubText;
    return true;
}

void UIFeedController::AddNews(std::vector<UIFeed>& feeds)
{
    const int64_t now = GameManager::TimeInSeconds();
    for (UIFeed feed : m_news) {
        const bool isFeature = feed.category == UIFeedCategory::FEATURE;
        if ((feed.category == UIFeedCategory::EVENTS &&
             PlayerData::Level() < GameVariables::Instance().PvEEventUnlockLevel) ||
            (feed.isConditional && !StoreDataManager::Current().IsValidStoreNewsFeed(feed.newFeed)) ||
            (!feed.leagueID.empty() && !SetTimesByEvent(feed, now)))
            continue;
        if (!isFeature) feed.banner = PictureOf(m_pictureUrls[feed.newFeed]);
        if (isFeature || feed.banner) feeds.push_back(std::move(feed));
    }
}

// --- Choosing the cards

/// Adds a card for the first event of that mode that is open to the player.
static void AddEvent(std::vector<UIFeed>& feeds, eGameMode mode, UIFeedNavigation place, int position)
{
    const EventManager::Events events = EventManager::Current().GetEvents(mode, QV_LeagueStatus::Started);
    const auto event = std::ranges::find_if(events, [](const auto& each) { return each->AwaitsPlayer(); });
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
                     .endTime = (*event)->EndTime(),
                     .showtimer = true});
}

static UIFeed AboutOffer(const StoreDataItem& product, const char* tag, const std::string& key)
{
    constexpr int position = 15;
    return {.tag = tag,
            .text = Texts::Get("k_NEWSFFED_" + key),
            .subtext = Texts::Get("k_NEWSFFED_" + key + "_Description"),
            .navigate = UIFeedNavigation::STORE_OFFERS,
            .packname = product.m_ItemID,
            .position = position,
            .startTime = 1,
            .endTime = product.m_EndTime,
            .showtimer = product.m_EndTime > 0};
}

/// Adds today's offer, if the table of daily offers wants it in the news, and the offer for beginners.
void UIFeedController::AddOffers(std::vector<UIFeed>& feeds)
{
    const std::string folder = "03_UI_Assets/Textures/NewsFeed/";
    OfferManager& offers = OfferManager::Instance();
    if (const auto todays = offers.GetTodaysOffer(); todays && offers.IsTodaysOfferNews()) {
        const std::string day = EnumText(static_cast<WeekDays>(OfferDay::DayOfWeek()));
        feeds.push_back(AboutOffer(*todays, "daily", day));
        feeds.back().banner = Resources::Load<Texture>(folder + "DailyOffers/" + day);
    }
    const std::optional<OfferManager::StarterOffer> starter = offers.GetStarterOffer();
    if (!starter) return;
    const char* after = starter->placement == eIngameOfferPlacement::PURCHASED ? "_Purchased"
                        : starter->placement == eIngameOfferPlacement::EXPIRED ? "_Expired"
                                                                               : "";
    feeds.push_back(AboutOffer(starter->product, "ingameOffer", std::string("StarterPack") + after));
    const std::string url = WebAddress::OnlySafe(starter->picture);
    const std::string name = starter->picture.empty() || !url.empty() ? "StarterPack" : starter->picture;
    if (!url.empty()) feeds.back().banner = PictureOf(url);
    if (!feeds.back().banner) feeds.back().banner = Resources::Load<Texture>(folder + "IngameOffers/" + name);
}

std::vector<UIFeed> UIFeedController::Feeds(int64_t now)
{
    constexpr int eventPosition = 10;
    const GameVariables& variables = GameVariables::Instance();
    const int level = PlayerData::Level();
    std::vector<UIFeed> feeds = m_packaged ? m_packaged->feeds : std::vector<UIFeed>();
    for (UIFeed& feed : feeds) {
        feed.text = Texts::Get(feed.text);
        feed.subtext = Texts::Get(feed.subtext);
    }
    std::vector<UIFeed> news;
    AddNews(news);
    if (std::ranges::any_of(news, [](const UIFeed& feed) { return feed.category != UIFeedCategory::FEATURE; }))
        std::erase_if(feeds, [](const UIFeed& packaged) { return !packaged.alwayspresents; });
    std::ranges::move(news, std::back_inserter(feeds));
    AddOffers(feeds);
    if (std::optional<UIFeed> social = SocialBanner::FindInvitation()) feeds.push_back(std::move(*social));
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

/// Returns the parts of a card that the player notices: what it shows and where it leads.
static auto ContentOf(const UIFeed& feed)
{
    return std::tie(feed.text, feed.subtext, feed.banner, feed.leagueID, feed.endTime, feed.newFeed, feed.navigate,
                    feed.packname, feed.url, feed.eventname);
}

/// Updates the cards. Those that haven't changed aren't made anew.
void UIFeedController::Refresh()
{
    std::vector<UIFeed> feeds = Feeds(GameManager::TimeInSeconds()), featured;
    std::erase_if(feeds, [&](UIFeed& feed) {
        if (feed.category != UIFeedCategory::FEATURE) return false;
        featured.push_back(std::move(feed));
        return true;
    });
    SetFeaturedCards(std::move(featured));
    if (std::ranges::equal(feeds, offerfeeds, {}, ContentOf, ContentOf)) return;
    offerfeeds = std::move(feeds);
    featureNews->LoadFeed(offerfeeds);
}

// --- Whom they feature

/// Sets the cards that feature a wrestler on the home screen. Leaves out wrestlers whom this version doesn't have;
/// during the first lessons, nobody is featured.
void UIFeedController::SetFeaturedCards(std::vector<UIFeed> feeds)
{
    const CharMasterCollection& roster = Warehouse::Current().m_CharMasterCollection;
    const bool isLearning = !TutorialProgressionData::IsComplete(eTutorial::UPGRADE_1);
    std::erase_if(feeds, [&](const UIFeed& feed) { return isLearning || !roster.GetCharacter(feed.eventname); });
    const bool isSame = std::ranges::equal(feeds, featurefeeds, {}, ContentOf, ContentOf);
    featurefeeds = std::move(feeds);
    if (isSame) return;
    featureIndex = 0;
    featureElapseSec = 0.0f;
    OnCharacterFeatureEvent();
}

const UIFeed* UIFeedController::Featured() const
{
    return featureIndex < featurefeeds.size() ? &featurefeeds[featureIndex] : nullptr;
}

// --- Where the cards lead

void UIFeedController::OnFeedClick(const UIFeed& feed)
{
    const std::string tag = feed.newFeed == 0 ? feed.tag : "";
    Reports::Record("OnNewsFeed", {{"banner", feed.newFeed}, {"hasTag", !tag.empty()}, {"tag", tag}});
    if (!feed.url.empty())
        Browser::Open(feed.url);
    else if (SocialBanner::IsInvitation(feed))
        SocialBanner::Open(feed);
    else if (feed.navigate != UIFeedNavigation::NONE)
        DeepLinks::Open(feed.navigate, {.product = feed.packname, .event = feed.leagueID});
    else if (feed.newFeed == 0)
        PanelPopupMatch::Open(feed.rivals);
    else if (!feed.packname.empty())
        PanelMenuStore::ShowStoreProduct(feed.packname);
    if (!feed.onetime) return;
    const int id = feed.newFeed;
    NewsFeedManager::SetCanShowFlag(id, false);
    std::erase_if(m_news, [id](const UIFeed& each) { return each.newFeed == id; });
    Refresh();
}
