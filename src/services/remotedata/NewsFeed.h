// A piece of news that came with the remote variables: its texts, and its pictures as files and in memory. Shared
// between the service and the code that shows it.
#pragma once

#include "engine/data/Json.h"
#include "engine/scene/Routine.h"

#include <memory>
#include <string>

class Texture;

struct NewsFeedImage
{
    std::string kind; // kind of the picture, which is a part of its file name
    std::string url = {};
    std::shared_ptr<Texture> texture = {}; // the picture; null until it is loaded
};

class NewsFeed : public std::enable_shared_from_this<NewsFeed>
{
public:
    explicit NewsFeed(const Json& item);

    int id = -1;
    int position = -1;
    float version = -1.0f;
    std::string name;
    std::string callOfAction;
    std::string language;
    bool isExternalUrl = false; // At rest: code that reads it
    bool isNewsFeedNew = false;
    bool canShow = true;
    NewsFeedImage banner{"banner"}, thumbnail{"thumbnail"}, preview{"preview"};
    Json serverNewsFeedData; // the news as JSON, as the server has sent it

    /// Downloads all three pictures at the same time, except those that are on the device already.
    void DownloadImages(bool shouldLoadInMemory);
    Routine DownloadImage(NewsFeedImage NewsFeed::* which, bool shouldLoadInMemory);
    bool IsImageDownloaded(const NewsFeedImage& image) const;
    void DestroyImages();
    /// Returns the folder that contains the pictures of the news in all languages.
    static std::string FolderOf(int id);

    // These functions store on the device whether the news is new to the player, and whether it may be shown.
    void ManageIsNewFlag(); // reads whether the news is new. At rest: nothing calls this yet
    void SetIsNewFlag(bool isNew);
    void DeleteStoredIsNewFlagValue() const;
    void SetCanShowFlag(bool canBeShown);
    void Reset_CanShowFlag();

private:
    std::string PathOf(const NewsFeedImage& image) const;
};
