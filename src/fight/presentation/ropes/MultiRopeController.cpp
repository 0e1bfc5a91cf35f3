/*
 * Passes calls on to several sets of ropes, and adapts the ropes to the camera and the fighters
 * for the picture. The set for a match is chosen by its type in SetAnimatorsToValue, which
 * deactivates the others. Once activated, the object registers a callback that first sets how far
 * the ropes open to the view, then lets bodies press against them or pass through. The bodies are
 * measured at the hips of the models, not at the positions of the fighters.
 */
#include "fight/presentation/ropes/MultiRopeController.h"

#include "engine/base/Fields.h"
#include "engine/render/Camera.h"
#include "engine/scene/SceneObject.h"
#include "fight/controller/ControlsScript.h"
#include "fight/engine/KRN.h"
#include "fight/moves/MoveInfo.h"
#include "fight/presentation/TagAnimController.h"
#include "fight/presentation/ropes/RopeController.h"

#include <cmath>

void MultiRopeController::ExtractRopeAnimInfo(const TagTeam& team) const
{
    for (const Ref<RopeController>& ropes : m_ropeController) ropes->ExtractRopeAnimInfo(team);
}

void MultiRopeController::SetAnimatorsToValue(eRopeControllerType type, eRopeAnimations value,
                                              const ControlsScript* fighter, const RopeObject& entry) const
{
    // Sets of another type are switched off and keep their animators' values. GiveWay and
    // LetThrough later skip them because they are inactive.
    for (const Ref<RopeController>& ropes : m_ropeController) {
        const bool isWanted = ropes->m_ropeControllerType == type;
        ropes->Object().SetActive(isWanted);
        if (isWanted) ropes->SetAnimatorsToValue(value, fighter, entry);
    }
}

void MultiRopeController::SetRopeAnimationSpeed(float speed) const
{
    for (const Ref<RopeController>& ropes : m_ropeController) ropes->SetAnimatorSpeed(speed);
}

// If both fighters' moves set the visibility, that of player 1 wins. The pointer is borrowed from
// the fighter, so don't keep it beyond the present picture.
static const MoveInfo* MoveThatShowsRopes()
{
    for (int player : {1, 2})
        if (const ControlsScript* fighter = KRN::GetControlsScript(player);
            fighter && fighter->currentMove && fighter->currentMove->m_customRopeVisibility)
            return fighter->currentMove.Get();
    return nullptr;
}

// A move with its own visibility replaces the view-dependent opening by one fixed opacity for
// every set.
void MultiRopeController::OpenTowards(Vec3 eye) const
{
    const MoveInfo* move = MoveThatShowsRopes();
    for (const Ref<RopeController>& ropes : m_ropeController)
        move ? ropes->SetOpacity(move->m_ropeVisibilityValue) : ropes->OpenTowards(eye);
}

void MultiRopeController::GiveWay()
{
    constexpr float near = 2.0f; // metres from the ring's middle; closer to it, nobody touches the ropes
    for (const int player : {1, 2}) {
        const ControlsScript* fighter = KRN::GetControlsScript(player);
        if (!fighter || !fighter->character) continue;
        BodyVolume& body = m_bodies[player - 1];
        // Comes before the test of x below, since somebody can crawl through the far ropes near
        // the middle of their length, where x is about 0.
        LetThrough(*fighter, body);
        const ControlsScript& partner = TagAnimController::PartnerOf(*fighter);
        // PartnerOf returns the fighter itself if there is no partner; the comparison keeps that
        // fighter from being handled twice.
        if (&partner != fighter) LetThrough(partner, m_partners[player - 1]);
        // somebody who pins the opponent kneels far from where the fight has the fighter
        const SceneObject* hips = fighter->character->FindDeep("Hips");
        // Counts to both sides: hips at x = -2.5 reach the ropes, hips at x = 1.9 don't.
        if (!hips || std::abs(hips->Position().x) < near) continue;
        body.BelongTo(*fighter->character);
        const Capsules trunk = body.Trunk();
        for (const Ref<RopeController>& ropes : m_ropeController)
            if (ropes->Object().IsActive()) ropes->GiveWay(hips->Position(), trunk);
    }
}

void MultiRopeController::LetThrough(const ControlsScript& fighter, BodyVolume& body) const
{
    constexpr float near = 2.0f, crawling = 0.75f; // metres: from the ring's middle, and from the mat, to the hips
    const SceneObject* hips = fighter.character ? fighter.character->FindDeep("Hips") : nullptr;
    // partners stand at the far side
    if (!hips || hips->Position().z < near || hips->Position().y > crawling) return;
    body.BelongTo(*fighter.character);
    for (const Ref<RopeController>& ropes : m_ropeController)
        if (ropes->Object().IsActive()) ropes->LetThrough(body.Trunk());
}

void MultiRopeController::Describe(Fields& f)
{
    MEMBERS(f, m_ropeController);
    // The bodies are assigned to their models again before each use, and the callback is set in
    // OnActivated, so none of these carries state from one picture to the next.
    SKIPPED(f, m_bodies, m_partners, m_picture);
}

void MultiRopeController::OnActivated()
{
    m_picture = ForPicture(PictureStage::SURROUNDINGS, [this] {
        const Camera* camera = Camera::Main();
        if (!camera || !KRN::MyLevelManager) return; // menus choose for themselves which ropes they show
        OpenTowards(camera->Object().Position());
        GiveWay();
    });
}
