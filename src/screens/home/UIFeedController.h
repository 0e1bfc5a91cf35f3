// Chooses the cards of the home screen's news: the servers' news for players like this one, packaged cards, events that
// are open to the player, and an invitation to the social network. Servers may also feature a wrestler, who then stands
// on the stage.
#pragma once

#include "engine/base/Connections.h"
#include "engine/base/Event.h"
#include "engine/scene/SceneObject.h"
#include "screens/home/UIFeed.h"
#include "services/liveops/NewsFeedManager.h"

#include <map>

class PanelMenuHomeNewsFeed;

class UIFeedController : public Component
{
public:
    /// Raised when another wrestler is featured, or none any more.
    [[clang::no_destroy]] static inline constinit Event<> OnCharacterFeatureEvent;

    Ref<PanelMenuHomeNewsFeed> featureNews;

    void Describe(Fields& f) override;
    void OnActivated() override;
    void OnDeactivated() override { m_listening.Clear(); }
    /// Removes cards whose time is over. If several wrestlers are featured, shows them one after another.
    void OnFrame() override;

    /// The card that features a wrestler on the stage. Null if there is none.
    const UIFeed* Featured() const;
    /// Opens the page, the screen or the match to which a card leads.
    void OnFeedClick(const UIFeed& feed);

private:
    void AskForNews();
    void OnNews(const NewsFeedManager::List& news);
    void AddNews(std::vector<UIFeed>& feeds);
    std::shared_ptr<Texture> PictureOf(const std::string& url);
    void AddOffers(std::vector<UIFeed>& feeds);
    std::vector<UIFeed> Feeds(int64_t now);
    void Refresh();
    void SetFeaturedCards(std::vector<UIFeed> feeds);

    std::shared_ptr<const HomeFeed> m_packaged;
    std::vector<UIFeed> m_news;               // the servers' news
    std::map<int, std::string> m_pictureUrls; // addresses of the news' pictures, by the news' ids
    // pictures by their address; null for a picture that couldn't be loaded
    std::map<std::string, std::shared_ptr<Texture>> m_pictures;
    // offerfeeds: the cards of the news; featurefeeds: those that feature a wrestler on the stage
    std::vector<UIFeed> offerfeeds, featurefeeds;
    size_t featureIndex = 0;
    float featureElapseSec = 0.0f;
    Connections m_listening;
};
