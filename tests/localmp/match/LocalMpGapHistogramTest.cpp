/*
 * Checks that each silence is counted once, by its longest value, when it ends.
 */
#include "localmp/diagnosis/LocalMpGapHistogram.h"

#include <gtest/gtest.h>

TEST(LocalMpGapHistogram, CountsSilencesThatAreOver)
{
    LocalMpGapHistogram gaps;
    // 0.1 and 0.3 are one silence, as are 6 and 12. The last, 4.0, hasn't ended and isn't counted.
    for (const float silence : {0.0f, 0.05f, 0.0f, 0.1f, 0.3f, 0.0f, 6.0f, 12.0f, 0.0f, 4.0f}) gaps.Tick(silence, 1.0);
    EXPECT_EQ(gaps.Describe(), "max=12.000s | <=0.1:1 <=0.4:1 >10:1");
}
