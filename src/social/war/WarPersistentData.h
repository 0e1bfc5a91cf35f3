// What an alliance keeps from one war to the next: its rating before and after the last one.
#pragma once

#include <cstdint>
#include <string>

class PackedText;
class QV_Clan;

struct WarPersistentData
{
    static constexpr const char* PersistantDataKey = "|<WAR>|-Data";

    int64_t Timestamp = 0; // time of the last change, in seconds since 1970
    double LastCompletedRating = 0.0;
    double RatingBefore = 0.0;

    /// Reads the ratings from the members' shared data.
    static WarPersistentData ReadRatings(const QV_Clan& clan);
    /// Reads the ratings from a text. Returns false and changes nothing if the text is invalid or not newer.
    bool Load(const std::string& text);
    std::string Pack() const;
    void Pack(PackedText& f);
};
