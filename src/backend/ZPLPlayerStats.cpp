/*
 * Reads a player's statistics from a JSON text. Each key's value goes to the ReadStat overload for
 * its field's type, which also accepts numbers and switches written as texts. A missing or null
 * value leaves the field's default, but a single invalid value makes the whole result absent.
 */
#include "backend/ZPLPlayerStats.h"

#include "engine/data/Json.h"
#include "engine/data/Text.h"

/// Reads a value that may be written as a text. Returns false if it is invalid.
static bool ReadStat(const Json& value, std::string& field)
{
    // A number is written out as text, so that 7 becomes "7"; this overload never reports a
    // failure.
    field = value.IsText() ? value.Text() : value.Write();
    return true;
}
static bool ReadStat(const Json& value, int& field)
{
    std::optional<int> number = value.IsText() ? Text::ToInt(value.Text()) : std::optional(value.Int());
    field = number.value_or(field);
    // An unreadable text or a value of another type, such as a list, is invalid.
    return number && (value.IsText() || value.IsInt());
}
static bool ReadStat(const Json& value, bool& field)
{
    std::optional<bool> isOn = value.IsText() ? Text::ToBool(value.Text()) : std::optional(value.Bool());
    field = isOn.value_or(field);
    return isOn && (value.IsText() || value.IsBool());
}

std::optional<ZPLPlayerStats> ZPLPlayerStats::UserExtractedData(const std::string& text)
{
    Result<Json> data = Json::ParseObject(text);
    if (!data) return std::nullopt;
    ZPLPlayerStats stats;
    bool isSound = true;
    auto read = [&](const char* key, auto& field) {
        // The result is gathered with &=, so a later good value can't hide an earlier bad one.
        if (const Json* value = data->Find(key); value && !value->IsNull()) isSound &= ReadStat(*value, field);
    };
    read("clanIcon", stats.clanIcon);
    read("Donations", stats.donationCount);
    read("ZaruvErozeFound", stats.ZaruvErozeFound);
    read("FavoriteZaruvEroze", stats.FavoriteSuperStar);
    read("HighestTrophies", stats.HighestTrophies);
    read("clanName", stats.clanName);
    read("RarityType_STAR_1", stats.countStar_1);
    read("RarityType_STAR_2", stats.countStar_2);
    read("RarityType_STAR_3", stats.countStar_3);
    read("RarityType_STAR_4", stats.countStar_4);
    read("RarityType_HERO", stats.countHero);
    read("currency_1", stats.countCash);
    read("currency_2", stats.countGold);
    read("CurrentTrophies", stats.CurrentTrophies);
    read("level", stats.level);
    read("xp", stats.xp);
    read("skipGameUpdate", stats.skipGameUpdate);
    read("isPaidUser", stats.isPaidUser);
    // The player's name isn't among the keys read here and stays empty.
    return isSound ? std::optional(stats) : std::nullopt;
}
