#include "localmp/match/LocalMpPeerStatBoost.h"

#include "localmp/protocol/FighterSpec.h"
#include "roster/CharacterDetails.h"
#include "roster/kinds/eOpponentOverride.h"
#include "roster/kinds/eTalentType.h"

#include <algorithm>
#include <cmath>

namespace {

constexpr float same = 0.0005f; // ratios that differ by less count as equal

/// The sum of the bonuses from talents of this type, which the other player has learned.
float Talent(const std::vector<LocalMpProtocol::TalentSpec>& talents, eTalentType type)
{
    float sum = 0.0f;
    for (const LocalMpProtocol::TalentSpec& talent : talents)
        if (talent.type == static_cast<int>(type) && !talent.param.empty()) sum += talent.param.front();
    return sum;
}

eOpponentOverride Changed(float health, float damage)
{
    const bool isHealth = std::abs(health - 1.0f) > same, isDamage = damage > 1.0f;
    return static_cast<eOpponentOverride>(isHealth + 2 * isDamage);
}

}

float LocalMpPeerStatBoost::Ratio(float reported, float ownBase, float floor)
{
    if (!std::isfinite(reported) || reported <= 0.0f || ownBase <= 0.001f) return 1.0f;
    return std::clamp(reported / ownBase, floor, MaxRatio);
}

/// Makes the fighter as strong as the other device has reported. Apart from talents that cost health, nothing makes the
/// fighter weaker than the tables say.
bool LocalMpPeerStatBoost::Apply(CharacterDetails& details, const LocalMpProtocol::FighterSpec& spec)
{
    using enum eTalentType;
    const std::vector<LocalMpProtocol::TalentSpec> talents = LocalMpProtocol::DecodeTalents(spec.talents);
    bool hasChanged = false;
    if (spec.ownedHealth >= 0.0f && spec.ownedDamage >= 0.0f) {
        const float lost = Talent(talents, INCREASE_BASE_HEALTH) - Talent(talents, INCREASE_ATTACK_DECREASE_MAX_HEALTH);
        const float floor = std::clamp(MinRatio + std::min(lost, 0.0f), 0.1f, MinRatio);
        const float health = Ratio(spec.ownedHealth, details.m_Health, floor);
        const float damage = Ratio(spec.ownedDamage, details.m_Damage, MinRatio);
        const eOpponentOverride changed = Changed(health, damage);
        hasChanged = changed != eOpponentOverride::NONE;
        if (hasChanged)
            details.InitCharacterDetailsForRankAndLevel(details.m_currentRank, details.m_currentLevel, health, damage,
                                                        changed, details.m_OverDriveLevel);
        // changed numbers mark a boss; this fighter is none, so the mark is removed
        details.m_StatOverride = eOpponentOverride::NONE;
    }
    const float critDamage = Talent(talents, INCREASE_CRIT_DAMAGE), critRate = Talent(talents, INCREASE_CRIT_RATE),
                block = Talent(talents, INCREASE_BASE_BLOCK_RATE);
    if (critDamage == 0.0f && critRate == 0.0f && block == 0.0f) return hasChanged;
    details.ApplyTalentStatModifiers(critDamage, critRate, block);
    return true;
}
