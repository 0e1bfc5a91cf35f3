// News from a server: a few words, a picture and a link to a place in the game. The home screen shows them. The device
// stores the list, and only requests changes. Main thread only.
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
    int position = 0; // position among the news; the lowest number comes first
    std::string feedVersion;
    std::string feedName;
    std::string urlThumbnail, urlBanner, urlPreview;
    std::string callOfAction; // says what the game does when the player clicks on the news: JSON that UIFeed reads
    std::string language;
    bool isExternalURL = false;
    bool isNew = false;
    bool isConditional = false; // the game decides whether the news is shown, and only then downloads its pictures
    bool isDeleted = false;
    bool isChangedOnServer = false;
    bool canShow = true;

    /// Downloads the pictures that aren't on the device yet.
    void DownloadImages() const;
    void Describe(Fields& f);
};
using List = std::vector<NewsFeed>;

/// Requests the news that may be shown. The callback is always called; the list is empty if the server hasn't answered
/// since the game started.
void GetUpdatedNewsFeedList(std::function<void(const List&)> callback);
/// Sets whether a conditional piece of news is shown. This is stored on the device, and valid until the server has a
/// newer version of the news.
void SetCanShowFlag(int feedId, bool canShow);

}
