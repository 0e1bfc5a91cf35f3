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
    std::string kind; // used in the picture's file name
    std::string url = {};
    std::shared_ptr<Texture> texture = {}; // null until it is loaded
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
    bool isExternalUrl = false;
    bool isNewsFeedNew = false;
    bool canShow = true;
    NewsFeedImage banner{"banner"}, thumbnail{"thumbnail"}, preview{"preview"};
    Json serverNewsFeedData; // the JSON as it was received

    /// All three side by side. What is on the device already isn't fetched again.
    void DownloadImages(bool shouldLoadInMemory);
    Routine DownloadImage(NewsFeedImage NewsFeed::* which, bool shouldLoadInMemory);
    bool IsImageDownloaded(const NewsFeedImage& image) const;
    void DestroyImages();
    /// The folder with the pictures of an item in every language.
    static std::string FolderOf(int id);

    // The player's marks on the item, kept on the device.
    void ManageIsNewFlag();
    void SetIsNewFlag(bool isNew);
    void DeleteStoredIsNewFlagValue() const;
    void SetCanShowFlag(bool canBeShown);
    void Reset_CanShowFlag();

private:
    std::string PathOf(const NewsFeedImage& image) const;
};
