#include "roster/TrainingMaterials.h"

#include "items/kinds/eRankUpMaterialTypes.h"
#include "items/kinds/eTrainingTypes.h"
#include "roster/CharacterDetails.h"

eRankUpMaterialTypes Utility::GetRankUpMatFromTrainingType(eTrainingTypes a_TrnType, const CharacterDetails& a_Char)
{
    eCharacterColors color = a_Char.m_characterColors;
    bool hasClass = color >= eCharacterColors::BRAWLER && color <= eCharacterColors::SHOWMAN;
    if (a_TrnType == eTrainingTypes::BASIC) return eRankUpMaterialTypes::BASIC;
    if (a_TrnType == eTrainingTypes::ADVANCED) return eRankUpMaterialTypes::ADVANCED;
    if (a_TrnType != eTrainingTypes::CHAR_COLOR || !hasClass) return eRankUpMaterialTypes::LAST;
    // The classes have the same order in both enumerations, but in that of materials they begin one number later.
    return static_cast<eRankUpMaterialTypes>(static_cast<int>(color) + 1);
}
eTrainingTypes Utility::GetTrainingfromRankUpMat(eRankUpMaterialTypes a_matType)
{
    if (a_matType == eRankUpMaterialTypes::BASIC) return eTrainingTypes::BASIC;
    if (a_matType == eRankUpMaterialTypes::ADVANCED) return eTrainingTypes::ADVANCED;
    bool isOfClass = a_matType >= eRankUpMaterialTypes::BRAWLER && a_matType <= eRankUpMaterialTypes::SHOWMAN;
    return isOfClass ? eTrainingTypes::CHAR_COLOR : eTrainingTypes::LAST;
}
