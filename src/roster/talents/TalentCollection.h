// All talents, and their places in the talent tree: categories consist of tiers, and the player chooses one talent in
// each tier.
#pragma once

#include "roster/kinds/eTalentCategoryType.h"
#include "roster/kinds/eTalentType.h"

#include <map>
#include <string>
#include <vector>

class Fields;

struct TalentParamStruct
{
    std::vector<float> perLevelProgressionPerc; // strength of the talent at each level, from level 1 on, in percent
    // strength of the talent at levels that `perLevelProgressionPerc` lacks, in percent
    float baseParamPerc = 0.0f;
    std::string titleKey;

    void Describe(Fields& f);
};

struct TalentBase
{
    eTalentType TalentType = eTalentType::NONE;
    int MaxLevel = 5; // highest level of the talent; the player's talent tree may allow fewer levels
    std::vector<TalentParamStruct> talentParameters;
    std::vector<float> perLevelDuration; // how long the talent works at each level, from level 1 on, in seconds
    float baseDuration = 0.0f;           // how long it works at levels that `perLevelDuration` lacks, in seconds

    /// Returns a parameter of the talent at this level, as a fraction; 0 if the talent has no such parameter.
    float GetParamPercentageToBeApplied(int index, int level) const;
    float GetDurationToBeApplied(int level) const;

    void Describe(Fields& f);
};

class TalentCollection
{
public:
    /// Reads all talents. If one is listed twice, its first entry counts.
    void Load();
    /// Returns the talent of that type; null if there is none.
    const TalentBase* GetTalent(eTalentType type) const;
    int MaxLevelOf(eTalentType type) const;
    size_t Count() const { return m_TalentsCollection.size(); }

private:
    std::map<eTalentType, TalentBase> m_TalentsCollection;
};

struct TalentNodeData
{
    eTalentType TalentType = eTalentType::NONE;
    int TalentPointCost = 1; // talent points that each level of the talent costs

    void Describe(Fields& f);
};

struct TalentTier
{
    int TierIndex = 0;
    std::vector<TalentNodeData> TalentNodes;

    void Describe(Fields& f);
};

struct TalentCategory
{
    eTalentCategoryType TalentCategoryType = eTalentCategoryType::OFFENSE;
    std::vector<TalentTier> TalentTiers;

    void Describe(Fields& f);
};

class TalentTreeCollection
{
public:
    void Load();
    const std::vector<TalentCategory>& Categories() const { return m_TalentCategoriesList; }
    /// The first category that has the talent in that tier; null if there is none.
    const TalentCategory* FindCategory(eTalentType type, int tier) const;
    /// Returns the points that one level of the talent costs; 1 if that tier doesn't have the talent.
    int GetTalentNodeCost(eTalentType type, eTalentCategoryType category, int tier) const;
    /// Returns how many places of the whole tree have this talent.
    int counterTalentType(eTalentType type) const;

private:
    std::vector<TalentCategory> m_TalentCategoriesList;
};
