// A boost that multiplies the points of a whole alliance for some time. The member who has won it may start it later:
// until then it is among the alliance's rewards, and while it runs it is in the members' shared data ("BoostItems").
#pragma once

#include "items/eItemCategory.h"

#include <cstdint>
#include <string>
#include <vector>

class PackedText;
class QV_Clan;

struct AllianceBoostItem
{
    enum class State : int
    {
        NONE = -1,
        INACTIVE, // not started
        ACTIVE    // running
    };
    static constexpr const char* sharedKey = "BoostItems";
    /// The type under which the alliance's rewards contain these boosts.
    static std::string RewardType() { return std::string(EnumText(eItemCategory::ALLIANCE_POINT_MULTIPLIER)); }

    State m_eState = State::INACTIVE;
    std::string m_ID; // id of the boost, and of the alliance's reward that contains it
    eItemCategory m_eItemCategory = eItemCategory::ALLIANCE_POINT_MULTIPLIER;
    int m_Subtype1 = 0, m_Subtype2 = -1; // the multiplier's subtypes in the tables
    // Times in seconds since 1970: when the boost was started; when it ends, or can no longer be started; when it is
    // removed.
    int64_t m_StartTimeStamp = 0, m_EndTimeStamp = 0, m_DeadTimeStamp = 0;
    std::string m_UserName, m_DisplayName; // user name and displayed name of the member who has won the boost
    bool bExpired = false;

    bool IsExpired() const;
    bool IsDead() const;
    /// Seconds until the boost ends, or, if it isn't started, until it can no longer be started; 0 or less after that.
    int64_t TimeRemaining() const;
    /// Whether a boost that another game has started lasts no longer than this game's tables allow.
    bool IsPossible() const;
    /// Starts the boost for the time in the tables. Returns false if it is running already, or has expired.
    bool Activate();

    std::string Pack() const;
    static AllianceBoostItem Load(const std::string& text);
    void Pack(PackedText& f);

    // --- Lists of an alliance's running boosts

    static std::vector<AllianceBoostItem> LoadList(const std::string& text);
    /// Writes the boosts as one text, without those that needn't be kept any longer.
    static std::string PackList(const std::vector<AllianceBoostItem>& items);
    /// Reads the boosts from the members' shared data.
    static std::vector<AllianceBoostItem> Of(const QV_Clan& clan);
};
