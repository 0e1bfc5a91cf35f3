/*
 * Converts between training types and rank-up materials, where a fighter's colour decides the
 * material and LAST is the answer if nothing fits.
 */
#include "roster/TrainingMaterials.h"
#include "items/kinds/eRankUpMaterialTypes.h"
#include "items/kinds/eTrainingTypes.h"
#include "roster/CharacterDetails.h"

#include <gtest/gtest.h>

TEST(TrainingMaterials, BelongToTheClassOfAFighter)
{
    CharacterDetails fighter;
    EXPECT_EQ(Utility::GetRankUpMatFromTrainingType(eTrainingTypes::CHAR_COLOR, fighter), eRankUpMaterialTypes::LAST);
    fighter.m_characterColors = eCharacterColors::SHOWMAN;
    EXPECT_EQ(Utility::GetRankUpMatFromTrainingType(eTrainingTypes::CHAR_COLOR, fighter),
              eRankUpMaterialTypes::SHOWMAN);
    EXPECT_EQ(Utility::GetTrainingfromRankUpMat(eRankUpMaterialTypes::BRAWLER), eTrainingTypes::CHAR_COLOR);
    // A number outside the enum must give LAST too, as it may not be used for a lookup unchecked.
    EXPECT_EQ(Utility::GetTrainingfromRankUpMat(static_cast<eRankUpMaterialTypes>(-3)), eTrainingTypes::LAST);
}
