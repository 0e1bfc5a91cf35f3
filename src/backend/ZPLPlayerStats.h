// A player's statistics as older versions of the game have sent them to the server, for other players' screens. At
// rest: a screen that shows them; all screens show the newer profile instead.
#pragma once

#include <optional>
#include <string>

struct ZPLPlayerStats
{
    /// Reads the statistics; absent if the text doesn't contain any.
    static std::optional<ZPLPlayerStats> UserExtractedData(const std::string& text);

    std::string UserName; // the player's name, which the server adds to the statistics
    std::string clanName = "Not joined any alliance";
    std::string clanIcon = "01";
    int donationCount = 0;
    std::string ZaruvErozeFound = "1";
    std::string FavoriteSuperStar;
    int HighestTrophies = 0;
    int CurrentTrophies = 0;
    int level = 0;
    int countStar_1 = 0, countStar_2 = 0, countStar_3 = 0, countStar_4 = 0, countHero = 0;
    int countCash = 0;
    int countGold = 0;
    int xp = 0;
    bool skipGameUpdate = false;
    bool isPaidUser = false;

    std::string ClanIcon() const { return "Alliance_" + clanIcon; }
};
