// Something that raises the points of a whole alliance for a time. Whoever has won it may wait with it: until then it
// lies among his alliance's rewards, and from the moment when it runs in what its members share ("BoostItems").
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
        INACTIVE, // it waits
        ACTIVE    // it runs
    };
    static constexpr const char* sharedKey = "BoostItems";
    /// Of the alliance's rewards that are such items.
    static std::string RewardType() { return std::string(EnumText(eItemCategory::ALLIANCE_POINT_MULTIPLIER)); }

    State m_eState = State::INACTIVE;
    std::string m_ID; // of the reward, too
    eItemCategory m_eItemCategory = eItemCategory::ALLIANCE_POINT_MULTIPLIER;
    int m_Subtype1 = 0, m_Subtype2 = -1; // which multiplier of the table
    // In seconds since 1970: when it began, until when it can be used or runs, and until when it is kept.
    int64_t m_StartTimeStamp = 0, m_EndTimeStamp = 0, m_DeadTimeStamp = 0;
    std::string m_UserName, m_DisplayName; // whose it is
    bool bExpired = false;

    bool IsExpired() const;
    bool IsDead() const;
    /// In seconds; negative once it is over.
    int64_t TimeRemaining() const;
    /// From now on, for as long as the table says. False where it runs already, or is over.
    bool Activate();

    std::string Pack() const;
    static AllianceBoostItem Load(const std::string& text);
    void Pack(PackedText& f);

    // --- All that an alliance lets run

    static std::vector<AllianceBoostItem> LoadList(const std::string& text);
    /// Without those that nobody needs to know of any more.
    static std::string PackList(const std::vector<AllianceBoostItem>& items);
    /// As its members share them.
    static std::vector<AllianceBoostItem> Of(const QV_Clan& clan);
};
