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
/// Returns a member as a number: -1 if it is missing, 0 if it isn't a number.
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

/// Returns the path of the picture's file; empty if the language of the news can't be used as the name of a folder.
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
    // keeps this object alive during the download, since a later answer of the server may replace it
    std::shared_ptr<NewsFeed> self = shared_from_this();
    NewsFeedImage& image = self.get()->*which;
    std::string path = PathOf(image);
    if (path.empty() || image.url.empty()) co_return;
    bool isKept = IsImageDownloaded(image);
    if (isKept && !shouldLoadInMemory) co_return;
    auto download = isKept ? nullptr : WebRequest::Get(image.url).Send();
    if (download) co_await download->Finished();
    std::string bytes;
    if (isKept) bytes = Util::ReadAllBytes(path).value_or("");
    if (download && download->Response().IsSuccess()) bytes = download->Response().body;

    auto texture = std::make_shared<std::optional<std::shared_ptr<Texture>>>();
    Util::GetTexture_Asynchronous(bytes, [texture](std::shared_ptr<Texture> read) { *texture = std::move(read); });
    co_await Until([texture] { return texture->has_value(); });
    if (!**texture) {
        Debug::LogFormat("Error in Reading Images for News Feed: {0}, Filename:{1}", name, image.kind);
        co_return;
    }
    if (!isKept) Util::WriteFile(path, bytes);
    if (shouldLoadInMemory) image.texture = **texture;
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
