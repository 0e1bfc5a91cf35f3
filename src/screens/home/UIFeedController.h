// Chooses what the home screen tells: what is packaged for players like him, the events that he could enter now, and
// an invitation to the social network.
#pragma once

#include "engine/base/Connections.h"
#include "engine/scene/SceneObject.h"
#include "screens/home/UIFeed.h"

class PanelMenuHomeNewsFeed;

// At rest: news from servers, and players of one wrestler's week.
class UIFeedController : public Component
{
public:
    Ref<PanelMenuHomeNewsFeed> featureNews;

    void Describe(Fields& f) override;
    void OnActivated() override;
    void OnDeactivated() override { m_listening.Clear(); }
    /// Of what is over, nothing stays.
    void OnFrame() override;

private:
    std::vector<UIFeed> Feeds(int64_t now) const;
    void Refresh();

    std::shared_ptr<const HomeFeed> m_packaged;
    std::vector<UIFeed> offerfeeds; // those that show
    Connections m_listening;
};
