/*
 * Tells title and tag fights by their type, partly from the order of eFightType.
 */
#include "fight/flow/FightBase.h"

bool FightBase::GetFightTitle(eFightType type)
{
    return type == eFightType::FIGHT_1v1_TITLE || type == eFightType::FIGHT_TAG_TITLE ||
           type == eFightType::FIGHT_TITLE_MODIFIED || type == eFightType::FIGHT_3v3_TAG_TITLE;
}

bool FightBase::GetFightTagAny(eFightType type)
{
    // Types inserted between these two count as tag fights.
    return type == eFightType::FIGHT_TAG || type == eFightType::FIGHT_TAG_TITLE ||
           (type >= eFightType::FIGHT_HANDICAP && type <= eFightType::FIGHT_2v2_MIX_TAG);
}
