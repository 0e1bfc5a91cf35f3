// The championship belts that the player has won. For a limited time, each belt multiplies the rewards of its mode.
// PlayerData owns them.
#pragma once

#include "items/QVAsyncTimer.h"

#include <optional>
#include <string>
#include <vector>

class PackedText;
enum class eGameMode : int;

/// The modes that have a belt. Saves may contain two more numbers, which no mode uses.
enum class eBeltTypes : int
{
    NONE,
    STORY,
    EVENT = 4,
    MAX
};

struct BeltBonus
{
    eBeltTypes m_beltType = eBeltTypes::NONE;
    float m_multiplier = 0.0f;
    QVAsyncTimer m_beltTimer; // the time at which the player loses the belt

    static const char* GetBeltSprite(bool isMale) { return isMale ? "BeltKravix" : "BeltKravixF"; }
    /// Returns the key of a text about the belt: `text` with an ending for the belt's mode.
    std::string KeyOf(const char* text) const
    {
        return std::string(text) + (m_beltType == eBeltTypes::STORY ? "_STORY" : "_EVENT");
    }
    bool IsActive() const { return m_beltTimer.m_TimeInSeconds > 0 && !m_beltTimer.IsExpired(); }
    void Pack(PackedText& f);
};

class BeltBonusList
{
public:
    /// Gives the mode's belt, or extends its time if the player has it already.
    void AddBeltBonus(eGameMode mode);
    /// Corrects the times at which the belts' bonuses end, if the clock was wrong.
    void UpdateByClock();
    /// Returns the mode's belt, even if its time is over; null if the player has none.
    const BeltBonus* GetActiveBelt(eGameMode mode) const;
    /// Returns the factor for the reward of a win, from a running belt or from the belt that this win brings; absent if
    /// there is neither.
    std::optional<float> GetMultiplier(eGameMode mode, bool isTitleFight) const;

    std::string Pack() const;
    /// Reads the saved belts. Returns false if a belt's text was damaged; that belt is left out.
    bool Load(const std::string& text);

private:
    std::vector<BeltBonus> m_beltBonusList;
};
