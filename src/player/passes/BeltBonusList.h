// The championship belts that the player has won: for a time each of them multiplies what its mode gives. PlayerData
// owns them.
#pragma once

#include "items/QVAsyncTimer.h"

#include <optional>
#include <string>
#include <vector>

class PackedText;
enum class eGameMode : int;

/// Two more are kept, but no mode gives them.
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
    QVAsyncTimer m_beltTimer; // its end

    static const char* GetBeltSprite(bool isMale) { return isMale ? "BeltKravix" : "BeltKravixF"; }
    /// Of the text that speaks of its mode's matches.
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
    /// Gives a belt of that mode. Whoever has one already keeps it for longer.
    void AddBeltBonus(eGameMode mode);
    /// Belts end when they should, by whatever clock they began.
    void NoticeTime();
    /// The belt of that mode, whether or not it still runs; null without one.
    const BeltBonus* GetActiveBelt(eGameMode mode) const;
    /// By how much it makes a win better: one that runs, or the one that this very win brings. Absent without one.
    std::optional<float> GetMultiplier(eGameMode mode, bool isTitleFight) const;

    std::string Pack() const;
    /// False where one was damaged, which is left out.
    bool Load(const std::string& text);

private:
    std::vector<BeltBonus> m_beltBonusList;
};
