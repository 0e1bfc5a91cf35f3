// What an alliance keeps from one war to the next: how strong it was after the last one, and before.
#pragma once

#include <cstdint>
#include <string>

class PackedText;
class QV_Clan;

struct WarPersistentData
{
    static constexpr const char* PersistantDataKey = "|<WAR>|-Data";

    int64_t Timestamp = 0; // of the last change, in seconds since 1970
    double LastCompletedRating = 0.0;
    double RatingBefore = 0.0;

    /// As its members share it.
    static WarPersistentData Of(const QV_Clan& clan);
    /// False, and nothing changes, for what makes no sense and for what isn't newer.
    bool Load(const std::string& text);
    std::string Pack() const;
    void Pack(PackedText& f);
};
