/*
 * Delivers two tables of texts, loads them and checks which texts the game then gives.
 */
#include "game/OnlineTexts.h"

#include "engine/data/Texts.h"
#include "support/DataFiles.h"

#include <gtest/gtest.h>

TEST(OnlineTexts, ReplacePackagedOnes)
{
    DataFiles files;
    // The quoted cell keeps its comma, and this table's lines end differently from those of the
    // next.
    files.Deliver("LocalizationData/LocalizationCSV.csv", "Keys,Type,English,German\r\n"
                                                          "k_BUTTON_OK,Text,\"Fine, go on\",Weiter\r\n"
                                                          "k_BUTTON_NO,Text,,Nein danke\r\n");
    files.Deliver("LocalizationData/LocalizationLiteCSV.csv", "Keys,English\nk_NEW_EVENT,Night of Stars\n");
    OnlineTexts::Load();
    EXPECT_EQ(Texts::Get("k_BUTTON_OK"), "Fine, go on");
    // Its English cell is empty, so the packaged text stays.
    EXPECT_EQ(Texts::Get("k_BUTTON_NO"), "No");
    EXPECT_EQ(Texts::Get("k_NEW_EVENT"), "Night of Stars");
}
