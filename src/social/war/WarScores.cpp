#include "social/war/WarScores.h"

#include "social/war/AllianceWarScoreInfo.h"

/// Returns the points of a fight. At rest: additional points for an alliance whose defenders are all different
/// wrestlers.
WarScores::Points WarScores::GetCalculatedScore(bool isWon, int attempts)
{
    const AllianceWarScoreInfo info = AllianceWarScoreInfo::Load();
    if (!isWon) return {};
    return {.transition = info.NodeTransitionValue, .attackBonus = info.GetAttackBonus(attempts - 1)};
}
