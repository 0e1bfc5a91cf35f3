// The player's experience and level. The level opens modes and raises what he can have of other things. PlayerData owns
// it.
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

/// What it takes to leave a level.
struct XpValues
{
    int m_xpLevel = 0;
    int64_t m_xpValue = 0;

    void Describe(Fields& f);
};

/// All levels: packaged, or from the server.
class PlayerXpLevel : public DataAsset
{
public:
    std::vector<XpValues> XpCurveBaseData;

    /// What the server has takes the place of the packaged ones. Levels that nobody could leave are left out.
    void Load();
    void Describe(Fields& f) override;
};

/// A drill that a level opens waits among the modes, too, as a TRAINING.
class XpLevels
{
public:
    /// The player goes from one level to another; raised before anybody is told of the new one.
    [[clang::no_destroy]] static inline constinit Event<int, int> OnLevelsGained;

    /// Reads the levels; needed before everything else.
    void Initialize();
    void AddXp(int xp);

    int GetCurrentXpLevel() const { return m_CurrentXpLevel; }
    /// What the current level takes; the current amount at the last one.
    int64_t GetNextXpLevel() const;
    float GetCurrentXpFactor() const;
    int64_t GetXpRequired(int levelFrom, int levelTo) const;
    int64_t GetXpLimit(int level) const; // 0 for a level that isn't there
    int GetXpLevelMax() const;
    /// No experience leads any further.
    bool IsAtTop() const { return m_CurrentXpLevel >= GetXpLevelMax(); }

    /// Before a fight: what is gained from then on is told after it.
    void CacheXpLevelUp();
    bool GetXpLevelUp() const { return previousXpLevel >= 0 && previousXpLevel < m_CurrentXpLevel; }

    std::string Pack() const;
    /// False where a number can't be read.
    bool LoadData(const std::string& data);
    void Pack(PackedText& f);

    int64_t m_CurrentXp = 0; // in this level
    int m_CurrentXpLevel = 1;
    int64_t m_CurrentTotalXp = 0;
    int previousXpLevel = -1; // when it was last cached
    int64_t previousXp = -1;
    std::deque<eGameMode> levelUpModes; // opened, and not yet told
    // What he has yet to celebrate: where he stood before, and what has come of it, which is his already.
    int levelUpFrom = 0; // 0: nothing
    int64_t levelUpFromXp = 0;
    std::vector<RewardItem> levelUpRewards;

private:
    void OnLevelUp(int fromLevel);
    void Unlock(eGameMode mode);
    void GiveRewards(int fromLevel);

    std::vector<XpValues> m_curve;
};
