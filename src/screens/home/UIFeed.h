// A card of the home screen's news: a picture with a title, and the place to which it leads.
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
    std::string text, subtext; // the card's texts; packaged cards have the keys of texts here
    std::shared_ptr<Texture> banner;
    UIFeedNavigation navigate{}; // where the card leads; none: to the next match
    // the two wrestlers of the match to which the card leads; none: the player chooses
    std::vector<eCharacterNames> rivals;
    std::string packname; // the product, if the card leads to the store
    std::string leagueID; // the league of the event that the card is about

    // --- Only for the servers' news

    UIFeedCategory category = UIFeedCategory::NONE;
    int newFeed = 0; // the id of the server's news that the card shows; 0: the card doesn't come from a server
    bool isConditional = false; // whether the card is about a product, and shows only while that is sold
    std::string url;            // the address of a web page to which the card leads, in place of one of the game's own
    bool onetime = false;       // whether the card disappears once the player has followed it
    std::string eventname;      // the featured wrestler and his stars: "Titan|STAR_3"
    float stayDuration = 0.0f;  // seconds until the next card; 0: the usual time
    bool showUpcoming = false;  // whether the card also shows before its event begins
    bool changeState = false;   // whether csText and csSubText replace the texts once the event has begun
    std::string csText, csSubText;

    // --- When the card is shown, and to which players

    int position = 0;                   // the card with the highest number comes first
    bool alwayspresents = false;        // whether this packaged card stays when servers send news of their own
    int64_t startTime = 0, endTime = 0; // the card shows between these times of the game's clock, if both are set
    bool showtimer = false;             // whether to show the time until the card's end, if it has one
    int xp_min = -1, xp_max = -1;       // the levels of the players who see the card; -1: no limit

    bool isExpired(int64_t now) const { return startTime > 0 && endTime > 0 && (now <= startTime || now >= endTime); }
    bool IsForLevel(int level) const { return (xp_min == -1 && xp_max == -1) || (xp_min <= level && level <= xp_max); }
    void Describe(Fields& f);
    /// Makes a card of a server's news, without its picture. Absent if the news are invalid.
    static std::optional<UIFeed> Read(const NewsFeedManager::NewsFeed& news);
};

/// The cards that are packaged with the game.
class HomeFeed : public DataAsset
{
public:
    static constexpr const char* assetPath = "03_UI_Assets/Configs/HomeFeed";
    std::vector<UIFeed> feeds;

    void Describe(Fields& f) override;
};
