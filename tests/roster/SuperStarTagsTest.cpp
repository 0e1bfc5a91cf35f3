/*
 * Starts from a dictionary with one entry and lets AssignTags fill it up to 230. NONE then reports
 * no category, though it was entered with FACTION.
 */
#include "roster/master/SuperStarTags.h"

#include <gtest/gtest.h>

TEST(SuperStarTags, GetMissingEntriesAndKeepTheirCategories)
{
    SuperStarTags tags;
    tags.tagDict = {{eCharacterTag::NONE, eTagCategory::FACTION}};
    tags.AssignTags();
    EXPECT_EQ(tags.tagDict.size(), 230u);
    EXPECT_EQ(tags.GetTagCategory(static_cast<eCharacterTag>(1)), eTagCategory::FACTION);
    EXPECT_EQ(tags.GetTagCategory(static_cast<eCharacterTag>(230)), eTagCategory::NONE);
    EXPECT_EQ(tags.GetTagCategory(eCharacterTag::NONE), eTagCategory::NONE);
}
