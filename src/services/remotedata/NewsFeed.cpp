#include "services/remotedata/NewsFeed.h"

#include "engine/data/Files.h"
#include "engine/data/Text.h"
#include "engine/net/WebRequest.h"
#include "engine/render/Texture.h"
#include "services/logging/Debug.h"
#include "services/platform/QVEngineManager.h"
#include "services/remotedata/QVPluginsManager.h"
#include "services/utilities/QVPlayerPref.h"
#include "services/utilities/Util.h"

static std::string TextOf(const Json& item, std::string_view key, std::string_view otherwise = {})
{
    return Util::GetStringFromJson(item, key, otherwise);
}
static bool IsYes(const Json& item, std::string_view key)
{
    return Text::ToLower(Text::Trim(TextOf(item, key))) == "yes";
}
/// -1 where nothing is said, 0 for what is no number.
static int IntOf(const Json& item, std::string_view key)
{
    return Util::ConvertStringToInt(TextOf(item, key, "-1"), 0);
}

static std::string NewKey(const NewsFeed& item) { return item.name + "_isNew"; }
static std::string ShowKey(const NewsFeed& item) { return item.name + "_canShow"; }
static const char* YesOrNo(bool isYes) { return isYes ? "yes" : "no"; }

NewsFeed::NewsFeed(const Json& item)
    : id(IntOf(item, "feedId")), position(IntOf(item, "position")),
      version(Text::ToFloat(TextOf(item, "feedVersion", "-1")).value_or(0.0f)), name(TextOf(item, "feedName")),
      callOfAction(TextOf(item, "callOfAction")), language(TextOf(item, "language", "en")),
      isExternalUrl(IsYes(item, "isExternalURL")), isNewsFeedNew(IsYes(item, "isNew")), serverNewsFeedData(item)
{
    banner.url = TextOf(item, "urlBanner");
    thumbnail.url = TextOf(item, "urlThumbnail");
    preview.url = TextOf(item, "urlPreview");
    canShow = QVPlayerPref::GetString(ShowKey(*this), "yes") == "yes";
}

std::string NewsFeed::FolderOf(int id)
{
    return QVEngineManager::GetQVPluginsDataFolderPath() + "/News_Feeds_Images/" + std::to_string(id);
}

/// Empty when the item's language is no name of a folder.
std::string NewsFeed::PathOf(const NewsFeedImage& image) const
{
    if (language.find('/') != std::string::npos || !Files::IsInside(language)) return {};
    std::string ending = image.url.substr(image.url.rfind('.') + 1);
    bool isKnown = ending == "jpg" || ending == "jpeg" || ending == "png";
    return FolderOf(id) + "/" + language + "/" + image.kind + "." + (isKnown ? ending : "jpg");
}

bool NewsFeed::IsImageDownloaded(const NewsFeedImage& image) const { return Util::IsFileExist(PathOf(image)); }

void NewsFeed::DownloadImages(bool shouldLoadInMemory)
{
    Debug::LogFormat("Downloading Images for News Feed ID: {0}", id);
    Ref<QVPluginsManager> host = QVPluginsManager::GetQVPluginManager();
    for (auto which : {&NewsFeed::banner, &NewsFeed::thumbnail, &NewsFeed::preview})
        host->StartRoutine(DownloadImage(which, shouldLoadInMemory));
}

Routine NewsFeed::DownloadImage(NewsFeedImage NewsFeed::* which, bool shouldLoadInMemory)
{
    std::shared_ptr<NewsFeed> self = shared_from_this(); // a later answer of the server may replace the item
    NewsFeedImage& image = self.get()->*which;
    std::string path = PathOf(image);
    if (path.empty() || image.url.empty()) co_return;
    if (IsImageDownloaded(image)) {
        if (shouldLoadInMemory) image.texture = Util::LoadTextureFromFile(path, true, true);
        co_return;
    }
    auto download = WebRequest::Get(image.url).Send();
    co_await download->Finished();
    if (download->Response().IsSuccess())
        Keep(image, download->Response().body, shouldLoadInMemory);
    else
        Debug::LogFormat("Error in Reading Images for News Feed: {0}, Filename:{1}", name, image.kind);
}

void NewsFeed::Keep(NewsFeedImage& image, const std::string& bytes, bool shouldLoadInMemory) const
{
    std::shared_ptr<Texture> texture = Util::GetTexture(bytes, true, false);
    if (!texture) return Debug::LogFormat("Error in Reading Images for News Feed: {0}, Filename:{1}", name, image.kind);
    Util::WriteFile(PathOf(image), bytes);
    if (shouldLoadInMemory) image.texture = texture;
}

void NewsFeed::DestroyImages()
{
    for (NewsFeedImage* image : {&banner, &thumbnail, &preview}) Util::DestroyTexture(image->texture);
}

void NewsFeed::ManageIsNewFlag()
{
    if (isNewsFeedNew && !QVPlayerPref::HasKey(NewKey(*this))) SetIsNewFlag(true);
    isNewsFeedNew = QVPlayerPref::GetString(NewKey(*this), "no") == "yes";
}

void NewsFeed::SetIsNewFlag(bool isNew)
{
    isNewsFeedNew = isNew;
    QVPlayerPref::SetString(NewKey(*this), YesOrNo(isNew));
}

void NewsFeed::DeleteStoredIsNewFlagValue() const { QVPlayerPref::DeleteKey(NewKey(*this)); }

void NewsFeed::SetCanShowFlag(bool canBeShown)
{
    canShow = canBeShown;
    QVPlayerPref::SetString(ShowKey(*this), YesOrNo(canBeShown));
    if (!canBeShown) DestroyImages();
}

void NewsFeed::Reset_CanShowFlag()
{
    canShow = true;
    if (QVPlayerPref::HasKey(ShowKey(*this))) QVPlayerPref::DeleteKey(ShowKey(*this));
}
