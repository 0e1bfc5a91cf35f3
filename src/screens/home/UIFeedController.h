// Chooses what the home screen tells: what the servers have for players like him, what is packaged, the events that he
// could enter now, and an invitation to the social network. Servers may also feature a wrestler, who then has the
// stage.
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
    /// Somebody else is featured, or nobody any more.
    [[clang::no_destroy]] static inline constinit Event<> OnCharacterFeatureEvent;

    Ref<PanelMenuHomeNewsFeed> featureNews;

    void Describe(Fields& f) override;
    void OnActivated() override;
    void OnDeactivated() override { m_listening.Clear(); }
    /// Of what is over, nothing stays.
    void OnFrame() override;

    /// Null where the stage is free.
    const UIFeed* Featured() const;
    /// The player wants to know more.
    void OnFeedClick(const UIFeed& feed);

private:
    void AskForNews();
    void OnNews(const NewsFeedManager::List& news);
    void AddNews(std::vector<UIFeed>& feeds);
    std::shared_ptr<Texture> PictureOf(const std::string& url);
    void AddOffers(std::vector<UIFeed>& feeds);
    std::vector<UIFeed> Feeds(int64_t now);
    void Refresh();
    void Feature(std::vector<UIFeed> feeds);

    std::shared_ptr<const HomeFeed> m_packaged;
    std::vector<UIFeed> m_news;                                 // of the servers
    std::map<int, std::string> m_pictureUrls;                   // of theirs, by their ids
    std::map<std::string, std::shared_ptr<Texture>> m_pictures; // null while one isn't there
    std::vector<UIFeed> offerfeeds, featurefeeds;               // those that show
    size_t featureIndex = 0;
    float featureElapseSec = 0.0f;
    Connections m_listening;
};
