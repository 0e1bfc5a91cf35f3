/*
 * Writes the state of the running fight into the walker as pairs of a name and a text. DeepWalk
 * empties the walker, then adds the step, the fight's roots, the figures with their bones, the
 * present objects and the camera. DeterminismMode::Fight must be set before. The entries follow
 * the order of the children and lists that are walked.
 */
#include "determinism/proof/DeepWalk.h"

#include "determinism/proof/DeterminismStateWalker.h"
#include "determinism/run/DeterminismMode.h"
#include "determinism/run/IDeterministicFight.h"
#include "determinism/snapshot/FightObjects.h"
#include "engine/render/Camera.h"
#include "engine/scene/SceneObject.h"

#include <glm/gtc/type_ptr.hpp>

namespace {

template <class Vector> std::string Scalars(const Vector& vector)
{
    return DeterminismStateWalker::Scalars(glm::value_ptr(vector), static_cast<size_t>(Vector::length()));
}

void WalkPlace(DeterminismStateWalker& walker, const std::string& path, const SceneObject& object)
{
    walker.Emit(path + ".pos", Scalars(object.Position()));
    walker.Emit(path + ".rot", Scalars(object.Rotation()));
    walker.Emit(path + ".scale", Scalars(object.LocalScale()));
}

void WalkBones(DeterminismStateWalker& walker, const std::string& fighter, const SceneObject& object)
{
    // A bone comes before its children. Its name holds only the fighter and the bone, so bones of
    // one fighter that share a name also share the names of their entries.
    for (int i = 0; i < object.ChildCount(); ++i) {
        const SceneObject& bone = object.Child(i);
        if (!AnyRef(&bone)) continue; // skips bones of objects that have been removed from the fight
        WalkPlace(walker, fighter + ".bone[" + bone.Name() + "]", bone);
        WalkBones(walker, fighter, bone);
    }
}

void WalkFigure(DeterminismStateWalker& walker, const std::string& name, const SceneObject* fighter)
{
    // An entry is written even without a figure, so its absence shows in the output.
    if (!fighter) return walker.Emit(name, "null");
    WalkPlace(walker, name + ".transform", *fighter);
    WalkBones(walker, name, *fighter);
}

void WalkCamera(DeterminismStateWalker& walker)
{
    const Camera* camera = Camera::Main();
    if (!camera) return walker.Emit("camera", "null");
    WalkPlace(walker, "camera", camera->Object());
    walker.Emit("camera.fov", DeterminismStateWalker::Scalar(camera->fieldOfView));
    const SceneObject* parent = camera->Object().Parent();
    walker.Emit("camera.parent", parent ? parent->Name() : "none");
}

}

void DeepWalk(DeterminismStateWalker& walker, int fixedFrame, int roundBeganAt)
{
    walker.Reset();
    // Step 250 of a round that began at 200 is written as "250 R+50".
    walker.Emit("frame", std::to_string(fixedFrame) + " R+" + std::to_string(fixedFrame - roundBeganAt));
    DeterminismMode::Fight->CaptureRoots(walker);
    for (const IDeterministicFight::Figure& figure : DeterminismMode::Fight->Figures())
        WalkFigure(walker, figure.name, figure.object);
    // The numbers are positions in Present(), so an object that goes missing renumbers those after
    // it.
    int number = 0;
    for (const SceneObject* object : FightObjects::Present())
        WalkPlace(walker, "object[" + std::to_string(number++) + "]", *object);
    WalkCamera(walker);
}
