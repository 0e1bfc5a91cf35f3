// The account to which a save belongs, and the save's progress when it was written. Every save contains it.
#pragma once

#include <string>

class Json;

struct SyncInfo
{
    static constexpr const char* saveKey = "syncInfo";
    // smallest difference in progress that counts: smaller ones are rounding errors of the text, and any reward is
    // larger
    static constexpr double leastProgress = 0.00001;

    std::string uniqueID; // id of the account to which the save belongs
    std::string userName;
    int uType = 0;
    double progression = 0.0;
    double timeStampSec = 0.0; // time at which the save was written, by the game's clock
    bool bIsFlagged = false;
    bool bIsCompressed = false;

    /// Reads this record from a save. Values that are missing there keep their defaults.
    static SyncInfo In(const Json& save);
    std::string Pack() const;
    /// Reads this record from its text. Older texts are shorter; members that they lack stay unchanged. Returns false
    /// if a number is invalid.
    bool Load(const std::string& data);
    /// Whether the save belongs to an account. In older saves, this record may have no account: such saves belong to
    /// the device.
    bool IsOfAccount() const { return !uniqueID.empty() || !userName.empty(); }
    /// Whether both saves belong to the same account. Compares the ids or, if one is missing, the names.
    bool IsMatched(const SyncInfo& other) const;
    /// Whether `copy`, another save, may have to replace this one: it belongs to another account, is newer, or has more
    /// progress.
    bool IsOutdatedBy(const SyncInfo& copy) const;
    bool IsSameAs(const SyncInfo& other) const { return !IsOutdatedBy(other) && !other.IsOutdatedBy(*this); }
};
