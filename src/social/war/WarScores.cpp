/*
 * Looks up what a won fight brings: a fixed part and a bonus by attempt.
 */
#include "social/war/WarScores.h"

#include "social/war/AllianceWarScoreInfo.h"

WarScores::Points WarScores::GetCalculatedScore(bool isWon, int attempts)
{
    const AllianceWarScoreInfo info = AllianceWarScoreInfo::Load();
    if (!isWon) return {};
    // The first attempt asks for bonus 0, the second for bonus 1.
    return {.transition = info.NodeTransitionValue, .attackBonus = info.GetAttackBonus(attempts - 1)};
}
