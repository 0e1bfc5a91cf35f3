#include "engine/data/Wildcards.h"

#include <gtest/gtest.h>

TEST(Wildcards, StandForAnything)
{
    EXPECT_TRUE(Wildcards::Match("oak!name@host", "o?k!*@*"));
    EXPECT_TRUE(Wildcards::Match("a.b.txt", "*.txt"));
    EXPECT_TRUE(Wildcards::Match("", "**"));
    EXPECT_FALSE(Wildcards::Match("a.txt.b", "*.txt"));
    EXPECT_FALSE(Wildcards::Match("ab", "a"));
    EXPECT_FALSE(Wildcards::Match("", "?"));
}
