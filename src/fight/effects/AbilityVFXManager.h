// What abilities look like on the fighters: effects that play while an ability of a category runs and something
// happens, and those that take the place of a hit's own. The table ships with the game.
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
    BodyPart bodyPart = BodyPart::none; // none: the right hand
    bool onOppBody = false;             // not on him whose ability it is
    bool isSticky = false;
    // In place of the effects of these hits
    bool onCrit = false; // and only of critical ones
    bool OnTap = false;
    bool OnSwipe = false;
    bool OnBlock = false;
    Vec3 posOffset{0.0f};
    float killTime = -1.0f; // seconds; less than 0: as long as the ability runs
    eAbilityCategoryType ability{};
    eAbilityTriggerType triggerPoint{}; // when it plays; NONE: when the ability begins

    bool ReplacesHits() const { return OnTap || OnSwipe || OnBlock; }
    void Describe(Fields& f);
};

class AbilityVFXManager : public DataAsset
{
public:
    /// Empty where the table is missing.
    static const AbilityVFXManager& Current();

    std::vector<AbilityVFX> abilityVfxList;

    /// The effects of a side's running abilities, each with the seconds that it plays.
    std::vector<AbilityVFX> GetActiveVFXAbilitiesForTrigger(eAbilityTriggerType trigger, int playerNum) const;
    /// An ability has begun.
    void ShowStart(ControlsScript& owner, eAbilityCategoryType ability) const;
    /// What is seen of a blow that the fighter has taken, or blocked: its own effect, or that of an ability.
    eVFXName OfHit(eVFXName own, const ControlsScript& fighter, bool isBlocked) const;

    void Describe(Fields& f) override;
};
