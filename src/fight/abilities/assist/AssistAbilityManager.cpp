#include "fight/abilities/assist/AssistAbilityManager.h"

#include "determinism/services/Det.h"
#include "engine/scene/Time.h"
#include "fight/abilities/SideDraw.h"
#include "fight/abilities/assist/AADetails.h"
#include "fight/abilities/assist/AssistAbilityCard.h"
#include "fight/combat/DamageModifier.h"
#include "fight/combat/HealthManager.h"
#include "fight/controller/ControlsScript.h"
#include "fight/engine/KRN.h"
#include "fight/teams/TagManager.h"
#include "fight/teams/TagPlayer.h"
#include "roster/CharacterDetails.h"
#include "roster/kinds/eAbilityTriggerType.h"

#include <algorithm>

namespace {

using Category = AssistAbility::eCategory;
using SubType = AssistAbility::eSubType;

const Ptr<TagTeam>& TeamOf(bool isPlayer) { return TagManager::Current().TeamOf(isPlayer ? 1 : 2); }

template <class Use> void ForHelpers(bool isPlayer, const Use& use)
{
    if (const Ptr<TagTeam>& team = TeamOf(isPlayer))
        for (const Ptr<TagPlayer>& member : team->m_playerList)
            if (member->m_assist) use(*member->m_assist);
}

template <class Use> void ForStanding(bool isPlayer, const Use& use)
{
    for (const Ptr<TagPlayer>& member : TeamOf(isPlayer)->m_playerList)
        if (HealthManager* health = member->IsDefeated ? nullptr : member->HealthMgr()) use(*health);
}

/// Notes that a waiting member has no health left, and so can neither come into the ring again nor help.
void OnMemberDefeated(TagPlayer& member)
{
    const HealthManager* health = member.HealthMgr();
    const bool isInRing = member.m_myTeam->GetActiveTagPlayer().Get() == &member;
    if (!isInRing && health && health->HasNothingLeft()) member.IsDefeated = true;
}

// --- Effects

void ReduceDamageBy(const AADetails& details, const AssistAbility& ability)
{
    using Operation = DamageModifier::eOperation;
    const bool isPart = ability.m_ImpactPerc > 0.0f, isAmount = !isPart && ability.m_ImpactValue > 0.0f;
    const DamageModifier shield{.Operation = isPart     ? Operation::Mul
                                             : isAmount ? Operation::Sub
                                                        : Operation::Set,
                                .Value = isPart     ? ability.m_ImpactPerc / 100.0f
                                         : isAmount ? ability.m_ImpactValue
                                                    : 0.0f,
                                .EndTime =
                                    ability.IsTimeBased() ? Det::Clock().Time() + ability.m_ImpactDuration : 0.0f,
                                .AnyOneMoves = {eBasicMoveType::T2T_ATTACK_TAP, eBasicMoveType::T2T_ATTACK_SWIPE}};
    ForStanding(details.IsPlayer(), [&](HealthManager& health) { health.RegisterDamageModifier(shield); });
}

void ApplyEffect(const AADetails& details, const AssistAbility& ability)
{
    const float seconds = ability.IsTimeBased() ? Time::FixedDelta() : 1.0f;
    if (ability.m_Category == Category::Heal && ability.m_SubType == SubType::OneTimeHeal)
        ForStanding(details.IsPlayer(), [&](HealthManager& health) {
            health.IncrementHealthInstantly(seconds * ability.ImpactOn(health.m_FullHealth));
        });
    if (ability.m_Category == Category::DirectHit && ability.m_SubType == SubType::SingleAttack) {
        const float damage = seconds * ability.ImpactOn(details.TagPlayerRef->m_charDetail->m_Damage);
        ForStanding(!details.IsPlayer(), [&](HealthManager& health) { health.DecrementHealthInstantly(damage); });
    }
}

void StepAbility(AADetails& details, AssistAbility& ability)
{
    if (!ability.IsActivated || !ability.IsValid()) return;
    const bool isBeaten = details.TagPlayerRef->IsDefeated;
    if (!isBeaten) ApplyEffect(details, ability);
    if (ability.TimeRemaining() > 0.0f && !isBeaten) return;
    ability.IsActivated = false;
    AssistAbilityManager::OnAAEnded(details, ability);
}

/// Lets the computer use its assist cards. Each card is considered once a second, or after a longer rest if a member
/// has just helped.
void LetComputerHelp()
{
    constexpr float betweenChecks = 1.0f;
    constexpr int shortestRest = 2, restsToDraw = 4; // after a member has helped, all members rest for 2 to 5 seconds
    const float now = Det::Clock().Time();
    if (KRN::IsInSpecial()) return;
    float rest = 0.0f;
    ForHelpers(false, [&](AADetails& details) {
        if (now < details.nextCheck || rest > 0.0f) return;
        details.nextCheck = now + betweenChecks;
        if (AssistAbilityManager::ActivateAA(details))
            rest = static_cast<float>(shortestRest + RandomBelow(restsToDraw));
    });
    if (rest > 0.0f) ForHelpers(false, [&](AADetails& details) { details.nextCheck = now + rest; });
}

// --- Bars

eAABarFillStatsAction ActionOf(eAbilityTriggerType trigger)
{
    using enum eAABarFillStatsAction;
    switch (trigger) {
    case eAbilityTriggerType::BLOCK_SUCCESS:
        return BLOCK_SUCCESS;
    case eAbilityTriggerType::CHARGE_SUCESS:
        return CHARGE_SUCCESS;
    case eAbilityTriggerType::SHARED_SP_SUCCESS:
        return SPECIAL_SUCCESS;
    case eAbilityTriggerType::SIGNATURE_SUCCESS:
        return SIGNATURE_SUCCESS;
    case eAbilityTriggerType::REVERSE_SUCCESS:
        return REVERSE_SUCCESS;
    case eAbilityTriggerType::PARRY_SUCCESS:
        return PARRY_SUCCESS;
    case eAbilityTriggerType::SUPER_SUCCESS:
        return SUPER_SIGNATURE_SUCCESS;
    case eAbilityTriggerType::TAP_SUCCESS:
        return TAP_SUCCESS;
    case eAbilityTriggerType::SWIPE_SUCCESS:
        return SWIPE_SUCCESS;
    default:
        return NONE;
    }
}

Ptr<AADetails> MakeDetails(TagPlayer& member)
{
    const CharacterDetails& character = *member.m_charDetail;
    const AssistAbilityCard* card =
        AssistAbilityCardCollection::Current().GetAssistAbilityCard(character.m_eNames, character.m_characterRarity);
    if (!card || card->m_AssistAbilityList.empty()) return nullptr;
    const Ptr<AADetails> details = KRN::Objects().Make<AADetails>();
    details->TagPlayerRef = &member;
    details->AAList = card->m_AssistAbilityList;
    details->m_eAABarFillRate = card->m_eAABarFillRate;
    return details;
}

}

void AssistAbilityManager::Setup()
{
    for (bool isPlayer : {true, false})
        if (TeamOf(isPlayer)->GetSize() > 1)
            for (const Ptr<TagPlayer>& member : TeamOf(isPlayer)->m_playerList) member->m_assist = MakeDetails(*member);
    bool isAny = false;
    ForHelpers(true, [&](const AADetails&) { isAny = true; });
    if (isAny) OnAAReady();
}

void AssistAbilityManager::OnAction(eAbilityTriggerType action, int player)
{
    const eAABarFillStatsAction counted = ActionOf(action);
    if (counted == eAABarFillStatsAction::NONE) return;
    ForHelpers(player == 1, [&](AADetails& own) {
        own.AddBarUnits(AssistAbilityBarFillData::Current().GetAAFillBarActionData(own.m_eAABarFillRate, counted));
    });
    ForHelpers(player != 1, [&](AADetails& other) {
        other.AddBarUnits(
            AssistAbilityBarFillData::Current().GetAAFillBarReactionData(other.m_eAABarFillRate, counted));
    });
}

bool AssistAbilityManager::ActivateAA(AADetails& details)
{
    if (!details.IsBarFull() || details.TagPlayerRef->IsDefeated) return false;
    bool isAny = false;
    for (AssistAbility& ability : details.AAList) {
        if (ability.IsActivated) continue;
        ability.IsActivated = isAny = true;
        ability.StartTime = Det::Clock().Time();
        if (ability.m_Category == Category::Defense && ability.m_SubType == SubType::ShieldToe2ToeAttack)
            ReduceDamageBy(details, ability);
        details.ResetBar();
        OnAATriggered(details, ability);
    }
    return isAny;
}

bool AssistAbilityManager::ActivateAA(int atIndex, bool bPlayer)
{
    const Ptr<TagTeam>& team = TeamOf(bPlayer);
    if (!team || atIndex < 0 || atIndex >= static_cast<int>(team->m_playerList.size())) return false;
    const Ptr<AADetails> details = team->m_playerList[static_cast<size_t>(atIndex)]->m_assist;
    return details && ActivateAA(*details);
}

AADetails* AssistAbilityManager::FirstReady(bool isPlayer)
{
    AADetails* first = nullptr;
    ForHelpers(isPlayer, [&](AADetails& details) {
        if (!first && details.IsBarFull() && !details.TagPlayerRef->IsDefeated) first = &details;
    });
    return first;
}

void AssistAbilityManager::Step()
{
    if (!KRN::gameRunning || !KRN::newRoundCasted) return;
    for (bool isPlayer : {true, false})
        ForHelpers(isPlayer, [](AADetails& details) {
            OnMemberDefeated(*details.TagPlayerRef);
            for (AssistAbility& ability : details.AAList) StepAbility(details, ability);
        });
    LetComputerHelp();
}
