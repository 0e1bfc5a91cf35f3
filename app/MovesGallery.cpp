// A scene that shows the moves as the game draws them: `play --scene Moves`. Each pair of clips plays once as in a
// fight and once at a quarter of the speed, first with the two wrestlers for whom it was made, and then with the
// smallest and the largest one.
#include "engine/anim/LegacyAnimation.h"
#include "engine/anim/Poser.h"
#include "engine/data/Resources.h"
#include "engine/render/Camera.h"
#include "engine/render/lights/Atmosphere.h"
#include "engine/render/models/Model.h"
#include "engine/scene/Scenes.h"
#include "engine/scene/Time.h"
#include "fight/presentation/DrawnPair.h"
#include "fight/presentation/ropes/RopeController.h"
#include "fight/presentation/ropes/RopeScript.h"
#include "game/arena/ArenaSet.h"

namespace {

struct Actor
{
    std::shared_ptr<Clip> clip;
    Ref<SceneObject> figure;
    std::shared_ptr<const Skeleton> skeleton;
    Poser poser;
    bool isMirrored = false;

    void BringIn(const std::string& clipName, bool isAttacker, const std::string& standIn)
    {
        isMirrored = !isAttacker; // mirrors the defender's figure, as in a fight
        clip = Resources::Load<Clip>("animations/" + clipName);
        const std::string& player = standIn.empty() ? clip->touches->figure : standIn;
        SceneObject& object = Resources::Load<Model>("characters/" + player)->Instantiate();
        object.SetPosition({isAttacker ? -0.6f : -0.6f + clip->touches->apart, 0.0f, 0.0f});
        object.SetRotation(FromEuler({0.0f, isAttacker ? 90.0f : -90.0f, 0.0f}));
        skeleton = Skeleton::Below(object);
        poser.Bind(object, skeleton);
        figure = object;
    }
    void Show(float seconds)
    {
        seconds = std::min(seconds, clip->Length());
        poser.Begin();
        poser.BlendIn({*clip, seconds / clip->Length(), isMirrored}, 1.0f);
        poser.Write();
    }
    PlayedClip Played(float seconds) const
    {
        return {*figure, *clip, seconds / clip->Length(), isMirrored, skeleton->HipHeight()};
    }
    void Remove()
    {
        if (figure) figure->Destroy();
    }
};

/// The camera, which stands before the ring or follows the path that a fight gives it.
struct Eye
{
    Ref<Camera> camera;
    Ref<SceneObject> rig;

    void Stand()
    {
        camera->Object().SetParent(nullptr);
        camera->Object().SetPosition(Vec3(0.0f, 1.5f, -2.9f));
        camera->Object().LookAt(Vec3(0.0f, 1.0f, 0.0f));
        camera->fieldOfView = 60.0f;
        if (rig) rig->Destroy();
    }
    void FollowMovesCamera(const SceneObject& attacker, const std::string& move)
    {
        const auto way = Resources::Load<Clip>("cameras/" + move);
        if (!way) return;
        rig = SceneObject::Create("Rig", attacker.FindDeep("Root"));
        SceneObject& mount = SceneObject::Create("Camera", rig.Get()); // the object that the camera's clip moves
        auto& animation = rig->Add<LegacyAnimation>();
        animation.AddClip(way, move);
        animation.Play(move);
        animation.Sample();
        camera->Object().SetParent(&mount, false);
        camera->Object().SetLocalPosition(Vec3(0.0f));
        camera->Object().SetLocalRotation(FromEuler({0.0f, 270.0f, 0.0f}));
        camera->fieldOfView = 38.0f;
    }
};

struct MoveShow : Component
{
    static constexpr int rounds = 3;
    std::vector<std::string> moves;
    size_t next = 0;
    int round = rounds - 1;
    float seconds = 0.0f;
    Actor attacker, victim;
    DrawnPair pair;
    Eye eye;

    void OnCreated() override
    {
        for (const auto& clip : Resources::LoadAll<Clip>("animations"))
            if (clip->Name().ends_with("Action")) moves.push_back(clip->Name().substr(0, clip->Name().size() - 6));
    }
    void OnFrame() override
    {
        seconds += Time::Delta() * (round == 1 ? 0.25f : 1.0f);
        if (!attacker.clip || seconds > attacker.clip->Length()) Begin();
        attacker.Show(seconds);
        victim.Show(seconds);
        pair.Bend({attacker.Played(seconds), victim.Played(seconds)}, {}, Time::Delta());
    }
    void Begin()
    {
        seconds = 0.0f;
        round = (round + 1) % rounds;
        eye.Stand();
        if (round == 1) return; // each pair of clips plays in two rounds: at normal speed, then more slowly
        attacker.Remove();
        victim.Remove();
        if (round == 0) next = (next + 1) % moves.size();
        const bool isTrial = round == 2;
        attacker.BringIn(moves[next] + "Action", true, isTrial ? "Comet" : "");
        victim.BringIn(moves[next] + "Reaction", false, isTrial ? "Titan" : "");
        if (round == 0) eye.FollowMovesCamera(*attacker.figure, moves[next]);
    }
};

Routine BuildMoves(Scene&)
{
    SceneObject& arena = ArenaSet::Build();
    // the camera looks through the front ropes, so they are hidden
    arena.GetInChildren<RopeController>(true)->m_frontRope->ShowRopes(false);
    SceneObject& eye = SceneObject::Create("Camera");
    eye.SetTag("MainCamera");
    auto& camera = eye.Add<Camera>();
    camera.background = arena.Get<Atmosphere>()->haze;
    SceneObject::Create("Moves").Add<MoveShow>().eye.camera = camera;
    co_return;
}

}

void RegisterMovesGallery() { Scenes::Register("Moves", BuildMoves); }
