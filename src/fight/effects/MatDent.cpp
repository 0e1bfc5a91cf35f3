#include "fight/effects/MatDent.h"

#include "engine/base/Fields.h"
#include "engine/render/models/TautSheet.h"
#include "engine/scene/SceneObject.h"
#include "fight/camera/ViewKeeper.h"
#include "fight/cards/Card.h"
#include "fight/controller/ControlsScript.h"
#include "fight/effects/VFXObject.h"
#include "fight/events/ArenaEvents.h"

void MatDent::Describe(Fields& f) { MEMBERS(f, depth); }

/// How much greater than other specials the one is that throws this fighter: 0.5 for a signature, 1 for a super.
static float GreatnessOfFall(const ControlsScript& fighter)
{
    const ControlsScript& attacker = *fighter.opControlsScript;
    const Ptr<Card> card = attacker.special.isInSpecialMoveFlow ? attacker.GetCurrentCard() : nullptr;
    const eCardTier tier = card ? card->m_specialTier : eCardTier::NONE;
    return tier == eCardTier::SP_SUPER ? 1.0f : tier == eCardTier::SP_SIGNATURE ? 0.5f : 0.0f;
}

void MatDent::OnActivated()
{
    const auto* effect = Object().GetInParents<VFXObject>();
    const SceneObject* body = effect ? effect->PlaysAt() : nullptr;
    const auto* fighter = body ? body->GetInParents<ControlsScript>() : nullptr;
    const float greatness = fighter ? GreatnessOfFall(*fighter) : 0.0f, dent = depth * (1.0f + greatness);
    TautSheet::StrikeAt(Object().Position(), dent);
    if (fighter) ViewKeeper::ShakeForFall(*fighter, dent);
    if (greatness > 0.0f) ArenaEvents::OnGreatFallEvent(Object().Position(), greatness);
}
