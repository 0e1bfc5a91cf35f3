#include "roster/master/SuperStarTags.h"

#include "engine/base/EnumTable.h"
#include "engine/base/Fields.h"

#include <algorithm>

const EnumTable& NamesOf(eTagCategory)
{
    static const EnumTable names{{"NONE", 0},
                                 {"ERA", 1},
                                 {"FACTION", 2},
                                 {"SPECIALIST", 3},
                                 {"CHAMPIONSHIP", 4},
                                 {"MAIN_EVENT", 5},
                                 {"YEAR_OF_RELEASE", 6},
                                 {"WRESTLING_STYLE", 7},
                                 {"PROGRAMMING_STATUS", 8},
                                 {"MAX", 9}};
    return names;
}

void SuperStarTags::AssignTags()
{
    constexpr size_t count = static_cast<size_t>(eCharacterTag::MAX) - 1;
    if (tagDict.size() < count) tagDict.resize(count);
    for (size_t i = 0; i < count; ++i) tagDict[i].tag = static_cast<eCharacterTag>(i + 1);
}

eTagCategory SuperStarTags::GetTagCategory(eCharacterTag tag) const
{
    auto entry = std::ranges::find(tagDict, tag, &TagCategoryMap::tag);
    return entry == tagDict.end() ? eTagCategory::NONE : entry->category;
}

void TagCategoryMap::Describe(Fields& f) { MEMBERS(f, tag, category); }
void SuperStarTags::Describe(Fields& f) { MEMBERS(f, tagDict); }
