// The client of the game-variables service. One request while the game starts brings the remote variables, the list of
// data files and the news; where it fails, the last answer or the packaged one counts. For this folder: the game goes
// through GameBalancingPlugin and PluginsManager.
#pragma once

#include "services/remotedata/GameBalancingPlugin.h"
#include "services/remotedata/JsonSchema.h"

class CDNFileInfo;

namespace GameVariableAPI {

/// The callback comes once, when what there is can be read.
void Initialize(bool shouldDownloadNewsFeedImages, std::function<void()> callback, bool isNewsFeedsEnabled);
/// Null until the first initialisation has ended.
const JsonSchema* Schema();
/// Whether every file that the game waits for is there.
bool IsAllRequiredFilesDownload();

void IsAnyRequiredFileChangeOnServer(GameBalancingPlugin::OnGameBalancingFilesQueryComplete callback);
/// Whether the package has the file in that version.
bool IsMD5SameAsDefaultBuildData(const CDNFileInfo& file);
void OnFileDownloaded(const CDNFileInfo& file);
/// The next answer comes whole. Until then the packaged one counts.
void ForgetLastAnswer();

void GetNewsFeedList(GameBalancingPlugin::OnNewsFeedDownload callback, bool shouldLoadImagesInMemory);
void DownloadNewsFeedImages(bool shouldLoadInMemory);
void DestroyNewsFeedListImages();
/// Keeps the list for the next run, and forgets the pictures of items that changed or went.
void UpdateLocalNewsFeedData(const JsonSchema::NewsFeedList& newsFeeds);

/// What is added to the service's address.
std::string GetDataToSendToServer(bool isNewsFeedsEnabled);

}
