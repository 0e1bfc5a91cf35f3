#include "roster/talents/TalentCollection.h"

#include "engine/base/Fields.h"
#include "roster/DataTables.h"
#include "roster/talents/PlayerTalentData.h"

#include <algorithm>

template <class Item> struct ListedTalents
{
    std::vector<Item> m_ListTalents;

    void Describe(Fields& f) { MEMBERS(f, m_ListTalents); }
};

static float AtLevel(const std::vector<float>& levels, int level, float otherwise)
{
    return level >= 1 && level <= static_cast<int>(levels.size()) ? levels[static_cast<size_t>(level - 1)] : otherwise;
}

float TalentBase::GetParamPercentageToBeApplied(int index, int level) const
{
    if (index < 0 || index >= static_cast<int>(talentParameters.size())) return 0.0f;
    const TalentParamStruct& parameter = talentParameters[static_cast<size_t>(index)];
    return AtLevel(parameter.perLevelProgressionPerc, level, parameter.baseParamPerc) / 100.0f;
}

float TalentBase::GetDurationToBeApplied(int level) const { return AtLevel(perLevelDuration, level, baseDuration); }

void TalentCollection::Load()
{
    m_TalentsCollection.clear();
    for (TalentBase& talent :
         DataTables::Read<ListedTalents<TalentBase>>("TalentFiles/TalentsConfig.txt").m_ListTalents) {
        const eTalentType type = talent.TalentType;
        talent.MaxLevel = std::clamp(talent.MaxLevel, 1, TierToTalentNodeInfoMap::MaxLevel);
        if (!m_TalentsCollection.try_emplace(type, std::move(talent)).second)
            GameLog::Warn("A talent is there twice: " + EnumText(type));
    }
}

const TalentBase* TalentCollection::GetTalent(eTalentType type) const
{
    const auto found = m_TalentsCollection.find(type);
    return type == eTalentType::NONE || found == m_TalentsCollection.end() ? nullptr : &found->second;
}

int TalentCollection::MaxLevelOf(eTalentType type) const
{
    const TalentBase* talent = GetTalent(type);
    return talent ? talent->MaxLevel : TierToTalentNodeInfoMap::MaxLevel;
}

void TalentTreeCollection::Load()
{
    m_TalentCategoriesList =
        DataTables::Read<ListedTalents<TalentCategory>>("TalentFiles/TalentTreeConfig.txt").m_ListTalents;
}

static const TalentNodeData* FindNode(const TalentCategory& category, eTalentType type, int tier)
{
    if (tier < 0 || tier >= static_cast<int>(category.TalentTiers.size())) return nullptr;
    const std::vector<TalentNodeData>& nodes = category.TalentTiers[static_cast<size_t>(tier)].TalentNodes;
    const auto found = std::ranges::find(nodes, type, &TalentNodeData::TalentType);
    return found == nodes.end() ? nullptr : &*found;
}

const TalentCategory* TalentTreeCollection::FindCategory(eTalentType type, int tier) const
{
    for (const TalentCategory& category : m_TalentCategoriesList)
        if (FindNode(category, type, tier)) return &category;
    return nullptr;
}

int TalentTreeCollection::GetTalentNodeCost(eTalentType type, eTalentCategoryType category, int tier) const
{
    const auto found = std::ranges::find(m_TalentCategoriesList, category, &TalentCategory::TalentCategoryType);
    const TalentNodeData* node = found == m_TalentCategoriesList.end() ? nullptr : FindNode(*found, type, tier);
    return node ? node->TalentPointCost : 1;
}

int TalentTreeCollection::counterTalentType(eTalentType type) const
{
    int places = 0;
    for (const TalentCategory& category : m_TalentCategoriesList)
        for (const TalentTier& tier : category.TalentTiers)
            places += static_cast<int>(std::ranges::count(tier.TalentNodes, type, &TalentNodeData::TalentType));
    return places;
}

void TalentParamStruct::Describe(Fields& f) { MEMBERS(f, perLevelProgressionPerc, baseParamPerc, titleKey); }
void TalentBase::Describe(Fields& f)
{
    MEMBERS(f, TalentType, MaxLevel, talentParameters, perLevelDuration, baseDuration);
}
void TalentNodeData::Describe(Fields& f) { MEMBERS(f, TalentType, TalentPointCost); }
void TalentTier::Describe(Fields& f) { MEMBERS(f, TierIndex, TalentNodes); }
void TalentCategory::Describe(Fields& f) { MEMBERS(f, TalentCategoryType, TalentTiers); }
