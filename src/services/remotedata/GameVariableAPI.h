// The client of the game-variables service. One request while the game starts fetches the remote variables, the list of
// data files and the news; if it fails, the last answer or the packaged one is used. Only for this folder: the game
// uses GameBalancingPlugin and PluginsManager.
#pragma once

#include "services/remotedata/GameBalancingPlugin.h"
#include "services/remotedata/JsonSchema.h"

class CDNFileInfo;

namespace GameVariableAPI {

/// Requests the variables, the files and the news. The callback is called once, when the variables can be read.
void Initialize(bool shouldDownloadNewsFeedImages, std::function<void()> callback, bool isNewsFeedsEnabled);
/// Returns the current answer; null until the first initialisation has ended.
const JsonSchema* Schema();
/// Returns whether all files for which the game's start waits have arrived.
bool IsAllRequiredFilesDownload();

void IsAnyRequiredFileChangeOnServer(GameBalancingPlugin::OnGameBalancingFilesQueryComplete callback);
/// Whether the package contains the same version of the file.
bool IsMD5SameAsDefaultBuildData(const CDNFileInfo& file);
void OnFileDownloaded(const CDNFileInfo& file);
/// Forgets the stored answer, so that the next request gets a complete one. Until then, the packaged one is used.
void ForgetLastAnswer();

void GetNewsFeedList(GameBalancingPlugin::OnNewsFeedDownload callback, bool shouldLoadImagesInMemory);
void DownloadNewsFeedImages(bool shouldLoadInMemory);
void DestroyNewsFeedListImages();
/// Stores the list of news for the next start of the game, and deletes the pictures of news that were changed or
/// removed.
void UpdateLocalNewsFeedData(const JsonSchema::NewsFeedList& newsFeeds);

/// Returns the parameters that are added to the service's address.
std::string GetDataToSendToServer(bool isNewsFeedsEnabled);

}
