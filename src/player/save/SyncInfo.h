// Which account a save belongs to, and how far it had come when it was written. A packed copy lies in every save.
#pragma once

#include <string>

class Json;

struct SyncInfo
{
    static constexpr const char* saveKey = "syncInfo";
    static constexpr double leastProgress = 0.00001; // less than any prize, and more than the text leaves out

    std::string uniqueID; // of the account
    std::string userName;
    int uType = 0;
    double progression = 0.0;
    double timeStampSec = 0.0; // by the game's clock
    bool bIsFlagged = false;
    bool bIsCompressed = false;

    /// As far as it can be read there.
    static SyncInfo In(const Json& save);
    std::string Pack() const;
    /// Older texts are shorter: what they lack stays. False where a number can't be read.
    bool Load(const std::string& data);
    /// Older saves have a record, but no account: they belong to the device.
    bool IsOfAccount() const { return !uniqueID.empty() || !userName.empty(); }
    /// By the id, else by the name.
    bool IsMatched(const SyncInfo& other) const;
    /// The copy is of another account, later, or further on.
    bool IsOutdatedBy(const SyncInfo& copy) const;
    bool IsSameAs(const SyncInfo& other) const { return !IsOutdatedBy(other) && !other.IsOutdatedBy(*this); }
};
