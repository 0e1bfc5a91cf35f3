// How abilities look on the fighters: effects that play when something happens while an ability of a category runs, and
// effects that replace those of a hit. The table ships with the game.
#pragma once

#include "engine/base/Math.h"
#include "engine/data/DataAsset.h"
#include "fight/kinds/arena/eVFXName.h"
#include "fight/kinds/hits/BodyPart.h"
#include "roster/abilities/eAbilityCategoryType.h"
#include "roster/kinds/eAbilityTriggerType.h"

#include <vector>

class ControlsScript;

struct AbilityVFX
{
    eVFXName vfxName = eVFXName::None;
    BodyPart bodyPart = BodyPart::none; // the part of the body at which the effect plays; none: the right hand
    bool onOppBody = false;             // the effect plays on the opponent of the fighter who has the ability
    bool isSticky = false;
    // The next four values tell for which hits this effect is shown instead of the hit's own effect.
    bool onCrit = false; // only for critical hits
    bool OnTap = false;
    bool OnSwipe = false;
    bool OnBlock = false;
    Vec3 posOffset{0.0f};
    float killTime = -1.0f; // seconds that the effect lasts; less than 0: as long as the ability runs
    eAbilityCategoryType ability{};
    eAbilityTriggerType triggerPoint{}; // the event that starts the effect; NONE: the beginning of the ability

    bool ReplacesHits() const { return OnTap || OnSwipe || OnBlock; }
    void Describe(Fields& f);
};

class AbilityVFXManager : public DataAsset
{
public:
    /// Returns the table of effects; an empty one if its file is missing.
    static const AbilityVFXManager& Current();

    std::vector<AbilityVFX> abilityVfxList;

    /// Returns the effects that this trigger starts for the running abilities of a side, each with its duration.
    std::vector<AbilityVFX> GetActiveVFXAbilitiesForTrigger(eAbilityTriggerType trigger, int playerNum) const;
    /// Shows the effect of an ability that has begun.
    void ShowStart(ControlsScript& owner, eAbilityCategoryType ability) const;
    /// The effect of a blow that the fighter has taken or blocked: the blow's own, or that of an ability.
    eVFXName EffectOfHit(eVFXName own, const ControlsScript& fighter, bool isBlocked) const;

    void Describe(Fields& f) override;
};
