#include "fight/effects/AbilityVFXManager.h"

#include "engine/base/Fields.h"
#include "engine/data/OfPackages.h"
#include "fight/abilities/RunningAbilities.h"
#include "fight/cards/Card.h"
#include "fight/combat/HealthManager.h"
#include "fight/controller/ControlsScript.h"
#include "fight/effects/VFXManager.h"
#include "fight/engine/KRN.h"
#include "fight/physics/HitBoxesScript.h"

#include <algorithm>

const AbilityVFXManager& AbilityVFXManager::Current()
{
    return PackagedRecord<AbilityVFXManager>("effects/AbilityEffects");
}

std::vector<AbilityVFX> AbilityVFXManager::GetActiveVFXAbilitiesForTrigger(eAbilityTriggerType trigger,
                                                                           int playerNum) const
{
    std::vector<AbilityVFX> active;
    const ControlsScript* owner = KRN::GetControlsScript(playerNum);
    for (const AbilityVFX& effect : abilityVfxList) {
        if (!owner || effect.triggerPoint != trigger || effect.ReplacesHits()) continue;
        const AbilityBase* ability = FindRunning(*owner->m_CharacterDetailsRef, effect.ability);
        if (!ability) continue;
        active.push_back(effect);
        if (effect.killTime < 0.0f) active.back().killTime = ability->Duration();
    }
    return active;
}

void AbilityVFXManager::ShowStart(ControlsScript& owner, eAbilityCategoryType ability) const
{
    for (const AbilityVFX& effect : GetActiveVFXAbilitiesForTrigger(eAbilityTriggerType::NONE, owner.playerNum))
        if (effect.ability == ability) (effect.onOppBody ? *owner.opControlsScript : owner).PlayAbilityVFX(effect);
}

static bool IsMeant(const AbilityVFX& effect, const ControlsScript& fighter, bool isBlocked)
{
    if (isBlocked) return effect.OnBlock;
    const Ptr<Card> card = fighter.opControlsScript->GetCurrentCard();
    const bool isTap = card && card->m_type == eMoveType::TAP, isSwipe = card && card->m_type == eMoveType::SWIPE;
    return ((effect.OnTap && isTap) || (effect.OnSwipe && isSwipe)) &&
           (!effect.onCrit || fighter.m_healthManager->m_isCriticalDmg);
}

eVFXName AbilityVFXManager::EffectOfHit(eVFXName own, const ControlsScript& fighter, bool isBlocked) const
{
    const ControlsScript& attacker = *fighter.opControlsScript;
    eVFXName name = own;
    for (const AbilityVFX& effect : abilityVfxList) {
        if (!IsMeant(effect, fighter, isBlocked)) continue;
        // Finds the fighter whose ability shows this effect: at a block the one who blocks, at a landed blow the
        // attacker. For effects on the opponent's body it is the other one.
        const ControlsScript& owner = isBlocked == effect.onOppBody ? attacker : fighter;
        if (HasRunning(*owner.m_CharacterDetailsRef, effect.ability)) name = effect.vfxName;
    }
    return name;
}

void AbilityVFX::Describe(Fields& f)
{
    MEMBERS(f, vfxName, bodyPart, onOppBody, isSticky, onCrit, OnTap, OnSwipe, OnBlock, posOffset, killTime, ability,
            triggerPoint);
}
void AbilityVFXManager::Describe(Fields& f) { MEMBERS(f, abilityVfxList); }

// --- On a fighter

void ControlsScript::PlayAbilityVFXAtTrigger(eAbilityTriggerType trigger, int checkAbilityOnPlayerNum)
{
    for (const AbilityVFX& effect :
         AbilityVFXManager::Current().GetActiveVFXAbilitiesForTrigger(trigger, checkAbilityOnPlayerNum))
        (effect.onOppBody ? *opControlsScript : *this).PlayAbilityVFX(effect);
}

void ControlsScript::PlayAbilityVFX(const AbilityVFX& effect)
{
    const BodyPart part = effect.bodyPart == BodyPart::none ? BodyPart::rightHand : effect.bodyPart;
    if (SceneObject* anchor = myHitBoxesScript->GetTransform(part))
        VFXManager::PlayVFX(effect.vfxName, *anchor, m_mirror, effect.posOffset, effect.isSticky, effect.killTime);
}
