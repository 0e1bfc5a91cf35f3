// The functions of GameVariableAPI for the news that comes with the remote variables.
#include "engine/data/Files.h"
#include "engine/data/Json.h"
#include "services/logging/Debug.h"
#include "services/platform/QVEngineManager.h"
#include "services/remotedata/GameVariableAPI.h"
#include "services/remotedata/NewsFeed.h"
#include "services/remotedata/QVPluginsManager.h"
#include "services/utilities/Util.h"

#include <algorithm>

using NewsFeedList = JsonSchema::NewsFeedList;

static NewsFeedList CurrentList()
{
    const JsonSchema* schema = GameVariableAPI::Schema();
    return schema ? schema->newsFeedList.value_or(NewsFeedList()) : NewsFeedList();
}

static std::string ListPath() { return QVEngineManager::GetQVPluginsDataFolderPath() + "/updated_news_feed_data.txt"; }

static void DeleteNews(const NewsFeed& old)
{
    std::string folder = NewsFeed::FolderOf(old.id);
    Debug::LogFormat("GameBalancing->DeleteNewsFeedData->>Deleting data for News Feed: {0}", old.id);
    if (Util::IsDirectoryExist(folder)) Util::DeleteDirectory(folder, true);
}

void GameVariableAPI::UpdateLocalNewsFeedData(const NewsFeedList& newsFeeds)
{
    Result<Json> known = Json::Parse(Files::Read(ListPath()).ValueOr("[]"));
    for (const Json& item : known ? known->AllItems() : Json::Items()) {
        NewsFeed old(item);
        auto now = std::find_if(newsFeeds.begin(), newsFeeds.end(), [&](const auto& one) { return one->id == old.id; });
        bool isGone = now == newsFeeds.end();
        if (!isGone && (*now)->version == old.version && (*now)->language == old.language) continue;
        DeleteNews(old);
        if (isGone) continue;
        (*now)->DeleteStoredIsNewFlagValue();
        (*now)->Reset_CanShowFlag();
    }
    Json list = Json::List();
    for (const auto& newsFeed : newsFeeds) list.Add(newsFeed->serverNewsFeedData);
    Util::WriteFile(ListPath(), list.Write());
}

/// Prepares the news with their pictures, one picture at a time.
static Routine PrepareNewsFeedList(GameBalancingPlugin::OnNewsFeedDownload callback, bool shouldLoadImagesInMemory)
{
    NewsFeedList list = CurrentList();
    for (const auto& newsFeed : list)
        for (auto which : {&NewsFeed::banner, &NewsFeed::thumbnail, &NewsFeed::preview})
            co_await newsFeed->DownloadImage(which, shouldLoadImagesInMemory);
    Debug::LogFormat("GameBalancing->PrepareNewsFeedList->>Returning News Feed Count: {0}", list.size());
    if (callback) callback(list, !list.empty());
}

void GameVariableAPI::GetNewsFeedList(GameBalancingPlugin::OnNewsFeedDownload callback, bool shouldLoadImagesInMemory)
{
    QVPluginsManager::GetQVPluginManager()->StartRoutine(
        PrepareNewsFeedList(std::move(callback), shouldLoadImagesInMemory));
}

void GameVariableAPI::DownloadNewsFeedImages(bool shouldLoadInMemory)
{
    for (const auto& newsFeed : CurrentList()) newsFeed->DownloadImages(shouldLoadInMemory);
}

void GameVariableAPI::DestroyNewsFeedListImages()
{
    for (const auto& newsFeed : CurrentList()) newsFeed->DestroyImages();
}
