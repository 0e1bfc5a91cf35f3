// Something that the home screen has to tell: a picture with a title, and a place to which it leads.
#pragma once

#include "engine/base/NamedEnum.h"
#include "engine/data/DataAsset.h"
#include "items/kinds/eCharacterNames.h"

#include <cstdint>
#include <optional>
#include <string>
#include <vector>

class Texture;
namespace NewsFeedManager {
struct NewsFeed;
}
enum class UIFeedNavigation : int;

/// Where a piece of the servers' news shows.
NAMED_ENUM(UIFeedCategory, NONE, FEATURE, OFFER, MORE_GAMES, EVENTS)

struct UIFeed
{
    std::string tag;
    std::string text, subtext; // keys, in those that are packaged
    std::shared_ptr<Texture> banner;
    UIFeedNavigation navigate{};         // none: to the next match
    std::vector<eCharacterNames> rivals; // the two who meet in it; none: as he chooses
    std::string packname;                // a product, where it leads to the store
    std::string leagueID;                // of the event that it is about

    // --- Of the servers' news alone

    UIFeedCategory category = UIFeedCategory::NONE;
    int newFeed = 0;            // its id; 0 where it's none of them
    bool isConditional = false; // it is about a product, and shows while that is sold
    std::string url;            // of a page that it leads to, in place of the game's own
    bool onetime = false;       // who has followed it doesn't see it again
    std::string eventname;      // whom it features, and how strong he is: "Titan|STAR_3"
    float stayDuration = 0.0f;  // seconds, until the next one is featured; 0: as long as is usual
    bool showUpcoming = false;  // also before its event begins ...
    bool changeState = false;   // ... and with these words from then on
    std::string csText, csSubText;

    // --- When, and for whom

    int position = 0;                   // the highest comes first
    bool alwayspresents = false;        // a packaged one that stays beside the servers' news
    int64_t startTime = 0, endTime = 0; // by the game's clock, if both are set
    bool showtimer = false;             // how long it is still true, where it ends
    int xp_min = -1, xp_max = -1;       // the levels of players for whom it is, if either is set

    bool isExpired(int64_t now) const { return startTime > 0 && endTime > 0 && (now <= startTime || now >= endTime); }
    bool IsForLevel(int level) const { return (xp_min == -1 && xp_max == -1) || (xp_min <= level && level <= xp_max); }
    void Describe(Fields& f);
    /// Without its picture. Absent where it makes no sense.
    static std::optional<UIFeed> Read(const NewsFeedManager::NewsFeed& news);
};

/// What is packaged.
class HomeFeed : public DataAsset
{
public:
    static constexpr const char* assetPath = "03_UI_Assets/Configs/HomeFeed";
    std::vector<UIFeed> feeds;

    void Describe(Fields& f) override;
};
