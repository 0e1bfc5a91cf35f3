#include "core/balancing/GameVariables.h"
#include "support/DataFiles.h"

#include <gtest/gtest.h>

TEST(GameVariables, TakeWhatTheFileNamesAndKeepTheRest)
{
    const GameVariables packaged;
    GameVariables variables;
    variables.Load(); // there may be no file
    DataFiles files;
    files.Deliver("GameBalancing/_GameVariables.txt",
                  R"({"GameplayVariables": {"energyOnHitMin": 0.25}, "SomethingNew": 1})");
    variables.Load();
    EXPECT_EQ(variables.GameplayVariables.energyOnHitMin, 0.25f);
    EXPECT_EQ(variables.GameplayVariables.energyOnHitMax, packaged.GameplayVariables.energyOnHitMax);
    files.Deliver("GameBalancing/_GameVariables.txt", "{");
    variables.Load();
    EXPECT_EQ(variables.GameplayVariables.energyOnHitMin, 0.25f);
}
