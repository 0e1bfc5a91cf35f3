// Which material a fighter's training needs.
#pragma once

class CharacterDetails;
enum class eRankUpMaterialTypes : int;
enum class eTrainingTypes : int;

namespace Utility {

eRankUpMaterialTypes GetRankUpMatFromTrainingType(eTrainingTypes a_TrnType, const CharacterDetails& a_Char);
eTrainingTypes GetTrainingfromRankUpMat(eRankUpMaterialTypes a_matType); // At rest: nothing calls this yet

}
