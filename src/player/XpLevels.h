// The player's experience and level. The level opens modes and raises limits. PlayerData owns it.
#pragma once

#include "engine/base/Event.h"
#include "engine/data/DataAsset.h"
#include "game/kinds/eGameMode.h"
#include "items/RewardItem.h"

#include <cstdint>
#include <deque>
#include <string>
#include <vector>

class PackedText;

/// The experience that a level needs.
struct XpValues
{
    int m_xpLevel = 0;
    int64_t m_xpValue = 0;

    void Describe(Fields& f);
};

/// All levels with the experience that they need: those packaged with the game, or the server's.
class PlayerXpLevel : public DataAsset
{
public:
    std::vector<XpValues> XpCurveBaseData;

    /// Loads the packaged levels, or the server's if it has any. Levels that could never be finished are left out.
    void Load();
    void Describe(Fields& f) override;
};

class XpLevels
{
public:
    /// Raised when the player has gained levels, before the player is told; passes the old and the new level.
    [[clang::no_destroy]] static inline constinit Event<int, int> OnLevelsGained;

    /// Reads the table of levels. Must be called before all other functions.
    void Initialize();
    void AddXp(int xp);

    int GetCurrentXpLevel() const { return m_CurrentXpLevel; }
    /// Returns the experience that the current level needs; at the last level, the current experience.
    int64_t GetNextXpLevel() const;
    float GetCurrentXpFactor() const;
    int64_t GetXpRequired(int levelFrom, int levelTo) const;
    int64_t GetXpLimit(int level) const; // Returns the experience that the level needs; 0 if there is no such level.
    int GetXpLevelMax() const;
    /// Whether the player has reached the last level.
    bool IsAtTop() const { return m_CurrentXpLevel >= GetXpLevelMax(); }

    /// Notes the current level before a fight. Levels gained from then on are shown after it.
    void CacheXpLevelUp();
    bool GetXpLevelUp() const { return previousXpLevel >= 0 && previousXpLevel < m_CurrentXpLevel; }

    std::string Pack() const;
    /// Reads the saved data. Returns false if a number can't be read.
    bool LoadData(const std::string& data);
    void Pack(PackedText& f);

    int64_t m_CurrentXp = 0; // experience since the beginning of the current level
    int m_CurrentXpLevel = 1;
    int64_t m_CurrentTotalXp = 0;
    int previousXpLevel = -1; // the level at the last CacheXpLevelUp
    int64_t previousXp = -1;
    // modes that new levels have opened and about which the player hasn't been told; drills appear as TRAINING
    std::deque<eGameMode> levelUpModes;
    // The level and experience before the new levels that the player hasn't been shown yet, and the rewards of these
    // levels, which are paid already.
    int levelUpFrom = 0; // 0: the player has been shown all levels
    int64_t levelUpFromXp = 0;
    std::vector<RewardItem> levelUpRewards;
    // The player's level before the latest new levels, as long as something about them is left to show: the collections
    // that they have opened, or an offer if they have opened none. 0: nothing is left to show.
    int newsSince = 0;

private:
    void OnLevelUp(int fromLevel);
    void Unlock(eGameMode mode);
    void GiveRewards(int fromLevel);

    std::vector<XpValues> m_curve;
};
