// The fighter's part in saving and rewinding the fight.
#include "determinism/snapshot/FightStateWriter.h"
#include "engine/render/Camera.h"
#include "engine/scene/SceneObject.h"
#include "fight/abilities/character/CharacterAbilities.h"
#include "fight/cards/Card.h"
#include "fight/combat/EnergySystem.h"
#include "fight/combat/HealthManager.h"
#include "fight/controller/ControlsScript.h"
#include "fight/engine/KRNCharacterInfo.h"
#include "fight/moves/AnimatorControl.h"
#include "fight/moves/MoveInfo.h"
#include "fight/moves/MoveSetScript.h"
#include "fight/physics/PhysicsScript.h"
#include "roster/CharacterDetails.h"

namespace {

bool IsInside(const SceneObject& root, const Ref<SceneObject>& object)
{
    for (const SceneObject* at = object.Get(); at; at = at->Parent())
        if (at == &root) return true;
    return false;
}

}

int ControlsScript::DeterminismDestroyOrphanedRig(const CameraRig& before, bool& cameraRescued)
{
    cameraRescued = false;
    int destroyed = 0;
    auto destroy = [&](const Ref<SceneObject>& object, const Ref<SceneObject>& current) {
        if (!object || object == current || IsInside(*object, rig.emulatedCam) || IsInside(*object, rig.cameraRefFrame))
            return;
        if (Camera* camera = Camera::Main(); camera && IsInside(*object, &camera->Object())) {
            camera->Object().SetParent(nullptr);
            cameraRescued = true;
        }
        object->Destroy();
        ++destroyed;
    };
    destroy(before.emulatedCam, rig.emulatedCam);
    destroy(before.cameraRefFrame, rig.cameraRefFrame);
    return destroyed;
}

void ControlsScript::DeterminismEndOfStep()
{
    if (m_CharacterDetailsRef) CharacterAbilities::removeStolenAbility(*m_CharacterDetailsRef);
}

void ControlsScript::DeterminismWriteState(FightStateWriter& writer, const std::string& prefix) const
{
    auto add = [&](const char* name, const auto& value) { writer.Add(prefix + name, value); };
    auto nameOf = [](const Ptr<MoveInfo>& move) { return move ? move->moveName : std::string(); };
    const Vec3 place = Object().Position();
    const EnergySystem* energy = MyEnergySystem();
    const PhysicsScript* physics = myPhysicsScript.Get();
    const AnimatorControl* clips = myMoveSetScript ? myMoveSetScript->animatorControl.Get() : nullptr;
    const Ptr<AnimationData> clip = clips ? clips->GetCurrentAnimationData() : nullptr;
    const Ptr<Card> card = GetCurrentCard();

    add(".x", place.x);
    add(".y", place.y);
    add(".z", place.z);
    add(".mirror", m_mirror);
    add(".state", static_cast<int>(currentState));
    add(".sub", static_cast<int>(currentSubState));
    add(".move", nameOf(currentMove));
    add(".moveFrame", currentMove ? currentMove->currentFrame : -1);
    add(".stored", nameOf(storedMove));
    add(".storedT", storedMoveTime);
    add(".stun", stun.stunTime);
    add(".block", isBlocking);
    add(".blockStun", stun.blockStunned);
    add(".dead", isDead);
    add(".parry", potentialParry);
    add(".combo", streak.comboHits);
    add(".life", myInfo ? myInfo->currentLifePoints : -1.0f);
    add(".health", m_healthManager ? m_healthManager->m_CurrentHealth : -1.0f);
    add(".energy", energy ? energy->m_energy : -1.0f);
    add(".hForce", horizontalForce);
    add(".physV", physics ? physics->verticalForce : 0.0f);
    add(".physH", physics ? physics->horizontalForce : 0.0f);
    add(".clip", clip ? clip->clipName : std::string());
    add(".clipT", clip ? clip->secondsPlayed : -1.0f);
    add(".card", card ? card->m_key : std::string());
}
