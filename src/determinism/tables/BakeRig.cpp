/*
 * Plays clips on a hidden copy of a fighter's joints and records the motion in tables, so that the
 * live figure isn't touched. The constructor builds the copy; Begin then starts a clip on it, and
 * Bake or BakeBones advances it in steps of fixed length. Bake sums up how far the figure moves,
 * while BakeBones notes where each bone is. Both scale lengths by 65536 before ToUnits converts
 * them.
 */
#include "determinism/tables/BakeRig.h"

#include "engine/anim/Animator.h"

static void CopyJoints(const SceneObject& from, SceneObject& to)
{
    for (int i = 0; i < from.ChildCount(); ++i) {
        // Joints keep their names, because BakeBones finds them by path.
        SceneObject& joint = SceneObject::Create(from.Child(i).Name(), &to);
        joint.SetLocalPose(from.Child(i).LocalPose());
        CopyJoints(from.Child(i), joint);
    }
}

BakeRig::BakeRig(const Animator& live)
{
    SceneObject& root = SceneObject::Create("DetRootMotionBakeRig");
    root.SetActive(false); // an inactive object isn't found by searches, and its OnFrame isn't called
    root.SetPosition({0.0f, -10.0f, 0.0f});
    SceneObject& figure = SceneObject::Create(live.Object().Name(), &root);
    CopyJoints(live.Object(), figure);
    m_root = root;

    Animator& animator = figure.Add<Animator>();
    animator.SetEnabled(false);
    animator.firesEvents = false;
    animator.SetSkeleton(live.FigureSkeleton());
    // the copy begins with the rest pose, since the figure's current pose may differ between the two devices
    animator.ShowRestPose();
    m_animator = animator;
}

BakeRig::~BakeRig()
{
    if (m_root) m_root->DestroyNow();
}

void BakeRig::Begin(const AnimatorController* baseController, const char* state, const std::shared_ptr<Clip>& clip)
{
    if (!baseController) throw Missing("no base controller");
    // The clips are replaced in a copy, so that the controller passed in keeps its own.
    std::shared_ptr<AnimatorController> clips = baseController->Copy();
    clips->SetClip("Default", clip);
    clips->SetClip(state, clip);
    m_animator->SetController(clips);
    if (m_animator->HasParameter("Mirror")) m_animator->SetBool("Mirror", false);
    m_animator->speed = 1.0f;
    m_animator->Play(state);
    // Advances no time, so the clip is still at its start when the callers begin to step.
    m_animator->Step(0.0f);
}

void BakeRig::Bake(ClipTable& table, const AnimatorController* baseController, const std::shared_ptr<Clip>& clip)
{
    // Entry 0 stays zero, as the figure hasn't moved yet. For a clip without length, all entries
    // do.
    table.values.assign(table.ValueCount(), 0);
    if (clip->Length() <= 0.0f) return;

    m_animator->extractsRootMotion = true;
    Begin(baseController, "State1", clip);
    glm::dvec3 way(0.0);
    for (int i = 1; i <= table.N; ++i) {
        m_animator->Step(table.Step);
        // The exact sum is kept and converted anew at each step, so conversion errors don't add
        // up. A sum of 0.25 gives 16384 before ToUnits.
        way += glm::dvec3(m_animator->DeltaPosition());
        for (int axis = 0; axis < 3; ++axis) table.Value(axis, i) = MotionTable::ToUnits(way[axis] * 65536.0);
    }
}

void BakeRig::BakeBones(BoneTable& table, const AnimatorController* baseController, const std::shared_ptr<Clip>& clip,
                        bool mirror, bool rootMotion, const std::vector<std::string>& bonePaths)
{
    const SceneObject& model = m_animator->Object();
    std::vector<const SceneObject*> bones;
    for (const std::string& path : bonePaths) {
        // An empty path means the model itself. A missing bone throws before the table is changed.
        bones.push_back(path.empty() ? &model : model.Find(path));
        if (!bones.back()) throw Missing("bone " + path + " not found on the bake rig");
    }

    m_animator->extractsRootMotion = rootMotion;
    Begin(baseController, mirror ? "State3" : "State1", clip);
    // Taken once, before the first step, so that movement of the whole model stays in the values:
    // a bone 2 ahead of the model is at 3 after the model has moved 1 ahead.
    Mat4 toModel = model.WorldToLocal();
    table.values.clear();
    table.values.reserve(table.ValueCount());
    // Writes N + 1 rows, the first one being the starting pose. Values are ordered by step, bone
    // and axis: with two bones, axis 1 of bone 1 at step 3 is at (3 * 2 + 1) * 3 + 1 = 22.
    for (int i = 0; i <= table.N; ++i) {
        if (i > 0 && clip->Length() > 0.0f) m_animator->Step(table.Step);
        for (const SceneObject* bone : bones) {
            Vec3 place(toModel * Vec4(bone->Position(), 1.0f));
            for (int axis = 0; axis < 3; ++axis) table.values.push_back(MotionTable::ToUnits(place[axis] * 65536.0f));
        }
    }
}
