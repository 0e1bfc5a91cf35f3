// Which material a fighter's training needs.
#pragma once

class CharacterDetails;
enum class eRankUpMaterialTypes : int;
enum class eTrainingTypes : int;

namespace Utility {

eRankUpMaterialTypes GetRankUpMatFromTrainingType(eTrainingTypes a_TrnType, const CharacterDetails& a_Char);
// At rest: a page that says for which training a material is
eTrainingTypes GetTrainingfromRankUpMat(eRankUpMaterialTypes a_matType);

}
