// The categories of the wrestlers' tags.
#pragma once

#include "engine/base/NamedEnum.h"

#include "engine/data/DataAsset.h"
#include "roster/kinds/eCharacterTag.h"

#include <vector>

NAMED_ENUM(eTagCategory, NONE, ERA, FACTION, SPECIALIST, CHAMPIONSHIP, MAIN_EVENT, YEAR_OF_RELEASE, WRESTLING_STYLE,
           PROGRAMMING_STATUS, MAX)

struct TagCategoryMap
{
    eCharacterTag tag = eCharacterTag::NONE;
    eTagCategory category = eTagCategory::NONE;

    void Describe(Fields& f);
};

class SuperStarTags : public DataAsset
{
public:
    std::vector<TagCategoryMap> tagDict;

    /// For authors: creates an entry for every tag. Existing categories are kept.
    void AssignTags();                                    // At rest: a tool for authors
    eTagCategory GetTagCategory(eCharacterTag tag) const; // At rest: nothing calls this yet
    void Describe(Fields& f) override;
};
