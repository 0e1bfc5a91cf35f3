// A scene for looking at the moves as the game draws them: `play --scene Moves`. Each pair of clips plays once as it is
// and once at a quarter of its speed, on the two it was made for.
#include "engine/anim/Poser.h"
#include "engine/data/Json.h"
#include "engine/data/Resources.h"
#include "engine/render/Atmosphere.h"
#include "engine/render/Camera.h"
#include "engine/render/Model.h"
#include "engine/scene/Scenes.h"
#include "engine/scene/Time.h"
#include "game/arena/ArenaSet.h"

namespace {

struct Actor
{
    std::shared_ptr<Clip> clip;
    Ref<SceneObject> figure;
    Poser poser;

    void Enter(const std::string& clipName, bool isAttacker)
    {
        clip = Resources::Load<Clip>("animations/" + clipName);
        Json notes = *Json::Parse(*Resources::ReadFile("animations/" + clipName + ".json"));
        SceneObject& object = Resources::Load<Model>("characters/" + notes["figure"].Text())->Instantiate();
        object.SetPosition({isAttacker ? -0.6f : -0.6f + notes["apart"].Float(), 0.0f, 0.0f});
        object.SetRotation(FromEuler({0.0f, isAttacker ? 90.0f : -90.0f, 0.0f}));
        poser.Bind(object, Skeleton::Below(object));
        figure = object;
    }
    void Show(float seconds)
    {
        poser.Begin();
        poser.Lay({*clip, seconds / clip->Length()}, 1.0f);
        poser.Write();
    }
    void Leave()
    {
        if (figure) figure->Destroy();
    }
};

struct MoveShow : Component
{
    std::vector<std::string> moves;
    size_t next = 0;
    bool isSlow = true;
    float seconds = 0.0f;
    Actor attacker, victim;

    void OnCreated() override
    {
        for (const auto& clip : Resources::LoadAll<Clip>("animations"))
            if (clip->Name().ends_with("Action")) moves.push_back(clip->Name().substr(0, clip->Name().size() - 6));
    }
    void OnFrame() override
    {
        seconds += Time::Delta() * (isSlow ? 0.25f : 1.0f);
        if (!attacker.clip || seconds > attacker.clip->Length()) Begin();
        attacker.Show(seconds);
        victim.Show(seconds);
    }
    void Begin()
    {
        seconds = 0.0f;
        isSlow = !isSlow;
        if (isSlow) return; // the same pair once more
        attacker.Leave();
        victim.Leave();
        const std::string& move = moves[next++ % moves.size()];
        attacker.Enter(move + "Action", true);
        victim.Enter(move + "Reaction", false);
    }
};

Routine BuildMoves(Scene&)
{
    SceneObject& arena = ArenaSet::Build();
    SceneObject& eye = SceneObject::Create("Camera");
    eye.SetTag("MainCamera");
    eye.SetPosition(Vec3(0.0f, 1.5f, -2.9f));
    eye.Add<Camera>().background = arena.Get<Atmosphere>()->haze;
    eye.LookAt(Vec3(0.0f, 1.0f, 0.0f));
    SceneObject::Create("Moves").Add<MoveShow>();
    co_return;
}

}

void RegisterMovesGallery() { Scenes::Register("Moves", BuildMoves); }
