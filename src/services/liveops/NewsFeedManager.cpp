/*
 * Keeps the list of news up to date and hands the visible ones to the game. GetUpdatedNewsFeedList
 * tells the server which feeds and versions the device has; Receive decodes the reply, merges it
 * with the known news, saves the result and starts the downloads of pictures. The merged list in
 * FinalList is shared by all steps, while the file only supplies the known news until the first
 * answer of a run.
 */
#include "services/liveops/NewsFeedManager.h"

#include "engine/data/KeptFiles.h"
#include "engine/data/bytes/Encoding.h"
#include "services/images/QVImageUtil.h"
#include "services/logging/Debug.h"
#include "services/platform/DeviceInfoManager.h"
#include "services/platform/QVEngineManager.h"
#include "services/utilities/CryptoUtil.h"
#include "services/utilities/NetworkUtil.h"
#include "services/utilities/ProjectManager.h"
#include "services/utilities/ServiceSettings.h"
#include "services/utilities/Util.h"

#include <algorithm>
#include <set>

namespace NewsFeedManager {
namespace {

struct ServerResponse
{
    List newsFeeds;
    std::vector<int> deletedNewsFeed;

    void Describe(Fields& f)
    {
        f("newsFeeds", newsFeeds).EachForItself();
        f("deletedNewsFeed", deletedNewsFeed);
    }
};

/// Returns the news that the game shows; absent until a server has answered.
std::optional<List>& FinalList()
{
    static auto& list = *new std::optional<List>;
    return list;
}

std::string ListPath() { return QVEngineManager::GetQVPluginsDataFolderPath() + "/NewsFeedData/LocalNewsFeedData.txt"; }

// FinalList must hold a list here, since reading an absent one is undefined.
void Save() { KeptFiles::Write(ListPath(), ToJson(*FinalList()).Write()); }

std::string RequestFor(const List& known)
{
    Json versions = Json::Object();
    // Feed 12 with version 3 becomes the member "12": 3, which tells the server what the device
    // has.
    for (const NewsFeed& each : known) versions.Set(std::to_string(each.feedId), each.feedVersion);
    return Json(Json::Members{{"gameId", ProjectManager::GetInstance().GameId()},
                              {"deviceId", DeviceInfoManager::GetDeviceUniqueIdentifier()},
                              {"language", DeviceInfoManager::GetLanguage()},
                              {"newsFeedsOnDevice", std::move(versions)},
                              {"newsfeedIds", nullptr}})
        .Write();
}

Result<ServerResponse> Decode(const std::string& reply)
{
    // A step without a result passes an empty string on, so that one check after the last step is
    // enough.
    const std::optional<std::string> packed = CryptoUtil::DecryptBytes(Encoding::FromBase64(reply).value_or(""));
    const std::optional<std::string> json = Util::DecompressBytes(packed.value_or(""));
    if (!json || json->empty()) return Failure{"it can't be decrypted"};
    Debug::SaveServerResponse("NewsFeedServerResponse", *json);
    return ParseRecord<ServerResponse>(*json);
}

/// Merges the server's news with the stored ones: the server's come first, and replace those with the same ids.
List Merge(const ServerResponse& response, List known)
{
    // Deletions apply to the known news only: a feed that the same answer also sends stays in the
    // list.
    for (const int id : response.deletedNewsFeed)
        if (const auto old = std::ranges::find(known, id, &NewsFeed::feedId); old != known.end()) known.erase(old);
    List merged = response.newsFeeds;
    for (NewsFeed& each : merged)
        for (std::string* url : {&each.urlThumbnail, &each.urlBanner, &each.urlPreview})
            *url = ServiceSettings::PictureUrl(*url);
    std::ranges::move(known, std::back_inserter(merged));
    std::set<int> ids;
    // The first entry of an id wins: of 7 from the server, then 5 and 7 from the device, the last
    // is erased. The sort has to come later, as it could move the stored 7 to the front.
    std::erase_if(merged, [&](const NewsFeed& each) { return !ids.insert(each.feedId).second; });
    std::ranges::stable_sort(merged, {}, &NewsFeed::position);
    return merged;
}

/// Returns the known news, with what the player has done with them lately.
List Known() { return FinalList() ? *FinalList() : KeptFiles::ReadRecord<List>(ListPath()).value_or(List()); }

void Receive(const std::string& reply)
{
    const Result<ServerResponse> response = Decode(reply);
    if (!response) return Debug::LogException("The server's news can't be read: " + response.Error());
    // Known is called again instead of reusing the list from the request, so that flags set while
    // waiting aren't lost for feeds that the server didn't send again.
    FinalList() = Merge(*response, Known());
    Save();
    for (const NewsFeed& each : *FinalList())
        if (!each.isConditional) each.DownloadImages();
}

List Shown()
{
    List shown = FinalList().value_or(List());
    // Hidden news are removed from this copy only, so RequestFor still names them to the server.
    std::erase_if(shown, [](const NewsFeed& each) { return !each.canShow; });
    return shown;
}

}
}

void NewsFeedManager::NewsFeed::Describe(Fields& f)
{
    MEMBERS(f, feedId, position, feedVersion, feedName, urlThumbnail, urlBanner, urlPreview, callOfAction, language,
            isExternalURL, isNew, isConditional, isDeleted, isChangedOnServer, canShow);
}

void NewsFeedManager::NewsFeed::DownloadImages() const
{
    std::vector<std::string> urls{urlBanner, urlPreview, urlThumbnail};
    // A feed may lack some of its pictures. Nothing here waits for the downloads or learns of
    // their failure.
    std::erase(urls, "");
    QVImageUtil::DownloadImagesFromUrl(std::move(urls));
}

void NewsFeedManager::GetUpdatedNewsFeedList(std::function<void(const List&)> callback)
{
    constexpr int timeoutInSec = 20;
    const std::string& url = ProjectManager::GetInstance().newsFeedPluginUrl;
    // Without an address, the callback runs before this function returns. It must not be empty,
    // since it is called unchecked.
    if (url.empty()) return callback(Shown());
    NetworkUtil::WebRequest_Post(
        url, RequestFor(Known()), timeoutInSec,
        [callback = std::move(callback)](const NetworkUtil::Answer& reply, const ResponseHeader&) {
            if (reply && !reply->empty()) Receive(*reply);
            // Also reached when the request fails. The list is then the one from an earlier answer
            // in this run, or empty if there was none.
            callback(Shown());
        },
        "NewsFeedManager::GetUpdatedNewsFeedList->>");
}

void NewsFeedManager::SetCanShowFlag(int feedId, bool canShow)
{
    std::optional<List>& list = FinalList();
    // Before the first answer of a run, the flag isn't stored, even for news in the file.
    if (!list) return;
    const auto known = std::ranges::find(*list, feedId, &NewsFeed::feedId);
    if (known == list->end()) return;
    known->canShow = canShow;
    Save();
}
