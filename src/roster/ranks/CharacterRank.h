// One of the ranks that a wrestler can reach: its levels, and what the wrestler needs for the next rank. The wrestler's
// progress isn't stored here.
#pragma once

#include "roster/ranks/Levels.h"

#include <functional>
#include <memory>
#include <vector>

class CharacterDetails;
class Fields;
enum class eTierType : int;
enum class eTrainingTypes : int;

/// A material that is needed to raise the rank.
struct CharacterRankUp
{
    eTierType m_tier{};
    eTrainingTypes m_TrnType{};
    int m_quantity = 0;

    void Describe(Fields& f);
};

class CharacterRank
{
public:
    using LevelList = Levels::List;
    using Requirements = std::vector<CharacterRankUp>;

    CharacterRank() = default;
    /// Creates a rank. Its two lists are shared by all wrestlers with the same ranks.
    CharacterRank(std::shared_ptr<const LevelList> levels, std::shared_ptr<const Requirements> requirements, int cost)
        : m_characterLeveList(std::move(levels)), m_rankUpReq(std::move(requirements)), m_rankUpCost(cost)
    {}

    /// Returns the rank for a copy of the wrestler's data. If no materials are required to raise the rank, this costs
    /// nothing in the copy.
    CharacterRank ForCopy() const
    {
        return {m_characterLeveList, m_rankUpReq, m_rankUpReq->empty() ? 0 : m_rankUpCost};
    }

    const LevelList& GetLevelList() const { return *m_characterLeveList; }
    const Requirements& GetRankUpReq() const { return *m_rankUpReq; }
    int GetRankUpCost() const { return m_rankUpCost; }
    int MaxLevel() const { return static_cast<int>(m_characterLeveList->size()) - 1; }

    /// Called for every new level that the wrestler reaches in UpgradeLevel.
    std::function<void()> m_CharacterLevelUpDelegate;

    /// Adds experience to the wrestler. Returns whether the level has risen. At the last level, surplus experience is
    /// lost.
    bool UpgradeLevel(CharacterDetails& character, int totalXP) const;
    /// Computes the level that the wrestler would reach with this experience, for a preview. The real level isn't
    /// changed.
    void ProjectedUpgradeLevel(CharacterDetails& character, int totalXP) const;

    // Whether experience can still raise the wrestler's level.
    bool IsLevelUpAvailable(const CharacterDetails& character) const;
    bool IsProjectedLevelUpAvailable(const CharacterDetails& character) const;

private:
    std::shared_ptr<const LevelList> m_characterLeveList = std::make_shared<const LevelList>();
    std::shared_ptr<const Requirements> m_rankUpReq = std::make_shared<const Requirements>();
    int m_rankUpCost = 0;
};
