/*
 * Declares an enum by macro and checks the names and values derived from its list, in both
 * directions.
 */
#include "engine/base/NamedEnum.h"
#include "engine/base/EnumTable.h"

#include <gtest/gtest.h>

namespace {

NAMED_ENUM(Bout, NULL_ = -1, SINGLES, TAG, // a comment within the list
           CAGE = 7, LADDER)

}

TEST(NamedEnum, NamesWhatStandsThere)
{
    const std::vector<std::pair<std::string, int>> all{
        {"NULL", -1}, {"SINGLES", 0}, {"TAG", 1}, {"CAGE", 7}, {"LADDER", 8}};
    EXPECT_EQ(NamesOf(Bout{}).All(), all);
    EXPECT_EQ(EnumText(Bout::LADDER), "LADDER");
    // The trailing underscore isn't part of the name; NULL itself is a macro and can't be an
    // enumerator.
    EXPECT_EQ(EnumFrom<Bout>("NULL"), Bout::NULL_);
    EXPECT_EQ(EnumFrom<Bout>("TAG // of two"), std::nullopt);
}
