// News that a server has for its players: a few words, a picture and where they lead. The home screen shows them. The
// device keeps the list, and asks only for what has changed since. Main thread only.
//
//     NewsFeedManager::GetUpdatedNewsFeedList(Bind(this, &UIFeedController::OnNews));
#pragma once

#include <cstdint>
#include <functional>
#include <string>
#include <vector>

class Fields;

namespace NewsFeedManager {

struct NewsFeed
{
    int feedId = 0;
    int position = 0; // the lowest comes first
    std::string feedVersion;
    std::string feedName;
    std::string urlThumbnail, urlBanner, urlPreview;
    std::string callOfAction; // what the game makes of it: a UIFeed
    std::string language;
    bool isExternalURL = false;
    bool isNew = false;
    bool isConditional = false; // the game decides whether it shows, and fetches its pictures then
    bool isDeleted = false;
    bool isChangedOnServer = false;
    bool canShow = true;

    /// Loads the pictures that aren't on the device yet.
    void DownloadImages() const;
    void Describe(Fields& f);
};
using List = std::vector<NewsFeed>;

/// Calls back in any case, with those that may be shown. Without an answer since the game has started there are none.
void GetUpdatedNewsFeedList(std::function<void(const List&)> callback);
/// Also after a restart, until the server has a newer version of it.
void SetCanShowFlag(int feedId, bool canShow);

}
