/*
 * Numbers a list of tags, each with a category, and looks categories up by tag.
 */
#include "roster/master/SuperStarTags.h"

#include "engine/base/Fields.h"

#include <algorithm>

void SuperStarTags::AssignTags()
{
    // The value 0 and MAX get no entry: entry 0 gets tag 1, and so on. Categories stay with their
    // position in the list.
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
