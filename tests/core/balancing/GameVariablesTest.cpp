/*
 * Checks that loading lays a delivered file over the packaged variables and that an unreadable one
 * brings back the values from before the delivery.
 */
#include "core/balancing/GameVariables.h"
#include "support/DataFiles.h"

#include <gtest/gtest.h>

TEST(GameVariables, TakeWhatTheFileNamesAndKeepTheRest)
{
    const GameVariables packaged;
    GameVariables variables;
    variables.Load();
    const float own = variables.GameplayVariables.energyOnHitMin;
    DataFiles files;
    // The flat keys end up in nested fields, such as energyMobrixFillRateOppMax in
    // energyEventA.opponent.fillRate.beaten, and the unknown last key must not spoil the load.
    files.Deliver("GameBalancing/_GameVariables.txt",
                  R"({"GameplayVariables": {"energyOnHitMin": 0.25, "energyMobrixFillRateOppMax": 3,
                      "energyCINDRELOnHitMultiplierMinOpp": 2}, "SomethingNew": 1})");
    variables.Load();
    EXPECT_EQ(variables.GameplayVariables.energyEventA.opponent.fillRate.beaten, 3.0f);
    EXPECT_EQ(variables.GameplayVariables.energyEventB.opponent.onHit.fresh, 2.0f);
    EXPECT_EQ(variables.GameplayVariables.energyOnHitMin, 0.25f);
    EXPECT_EQ(variables.GameplayVariables.energyOnHitMax, packaged.GameplayVariables.energyOnHitMax);
    // A lone brace is no valid JSON. The expected value is the first one loaded, not the 0.25 from
    // the previous delivery.
    files.Deliver("GameBalancing/_GameVariables.txt", "{");
    variables.Load();
    EXPECT_EQ(variables.GameplayVariables.energyOnHitMin, own);
}
