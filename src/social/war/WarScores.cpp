#include "social/war/WarScores.h"

#include "backend/clans/QV_Clan.h"
#include "core/data/PackedText.h"
#include "social/alliance/AllianceManager.h"

#include <cmath>

void WarScores::Initialize()
{
    const AllianceWarScoreInfo info = AllianceWarScoreInfo::Load();
    const auto clan = AllianceManager::MyClan();
    Rating = clan ? clan->profileScores.x[8] : 0.0;
    Prestige = clan ? clan->profileScores.x[12] : 0.0;
    std::tie(Tier, TierMuliplier) = info.GetAllianceWarTier(Rating);
    WinBonus = static_cast<double>(info.WinBonous_const);
    kFactor = GetCalculatedKFactor();
}

double WarScores::GetCalculatedKFactor() const
{
    const AllianceWarScoreInfo info = AllianceWarScoreInfo::Load();
    const auto clan = AllianceManager::MyClan();
    const int members = clan ? clan->memberCount : 0;
    return static_cast<float>(members * members) / info.F_const + info.G_const;
}

double WarScores::GetExpectedOutcome(double oppPrestige) const
{
    const AllianceWarScoreInfo info = AllianceWarScoreInfo::Load();
    return 1.0 / (1.0 + std::pow(double{info.C_const}, (oppPrestige - Prestige) / double{info.Delta_P}));
}

double WarScores::CalculateDeltaWarRating(double oppPrestige, bool isWon) const
{
    return GetCalculatedKFactor() * ((isWon ? 1.0 : 0.0) - GetExpectedOutcome(oppPrestige));
}

WarScores::Points WarScores::GetCalculatedScore(bool isWon, int attempts)
{
    const AllianceWarScoreInfo info = AllianceWarScoreInfo::Load();
    if (!isWon) return {};
    return {.transition = info.NodeTransitionValue, .attackBonus = info.GetAttackBonus(attempts - 1)};
}

void WarScores::Pack(PackedText& f)
{
    for (double* value : {&Prestige, &Rating}) f(*value);
    f(Tier);
    for (double* value : {&ExpectedOutcome, &TierMuliplier, &WinBonus, &kFactor, &WinDeltaRating, &LoseDeltaRating})
        f(*value);
    for (int* value : {&TotalAttackBonus, &TotalUniqueDefenderScore}) f(*value);
    f.Unused(); // the text ends with a separator
}

std::string WarScores::Pack() const { return PackedText::Write(";", *this); }

bool WarScores::Load(const std::string& text)
{
    WarScores read;
    if (text.empty() || !PackedText::Read(text, ";", read)) return false;
    *this = read;
    return true;
}
