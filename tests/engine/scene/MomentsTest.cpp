// Components that change the scene while it calls them: they activate, switch, move and destroy each other.
#include "engine/base/Fields.h"
#include "engine/base/program/Log.h"
#include "engine/scene/ForPicture.h"
#include "engine/scene/Loop.h"
#include "engine/scene/Scenes.h"
#include "engine/scene/Time.h"
#include "support/Mishaps.h"

#include <gmock/gmock.h>

using testing::ElementsAre;

namespace {

std::vector<std::string> g_moments;

/// A component that notes its calls, and runs the action that a test has set for each.
struct Actor : Component
{
    std::function<void()> whenCreated, whenActivated, whenFrame, whenDeactivated, whenDestroyed;
    void Describe(Fields& f) override { SKIPPED(f, *this); }

    void Note(const char* moment, const std::function<void()>& action)
    {
        g_moments.push_back(Name() + ":" + moment);
        if (action) action();
    }
    void OnCreated() override { Note("created", whenCreated); }
    void OnActivated() override { Note("activated", whenActivated); }
    void OnFrame() override { Note("frame", whenFrame); }
    void OnDeactivated() override { Note("deactivated", whenDeactivated); }
    void OnDestroyed() override { Note("destroyed", whenDestroyed); }
};

Actor& MakeActor(const char* name, SceneObject* parent = nullptr)
{
    return SceneObject::Create(name, parent).Add<Actor>();
}
std::vector<std::string> TakeMoments() { return std::exchange(g_moments, {}); }
long CountOf(const char* moment) { return std::count(g_moments.begin(), g_moments.end(), moment); }

}

TEST(Moments, TheDyingCannotBeWokenAgain)
{
    Actor& switched = MakeActor("switched");
    switched.whenDeactivated = [&] {
        switched.SetEnabled(false);
        switched.SetEnabled(true);
    };
    Actor& whole = MakeActor("whole");
    whole.whenDeactivated = [&] {
        whole.Object().SetActive(false);
        whole.Object().SetActive(true);
    };
    TakeMoments();
    switched.DestroyNow();
    whole.Object().DestroyNow();
    EXPECT_THAT(TakeMoments(),
                ElementsAre("switched:deactivated", "switched:destroyed", "whole:deactivated", "whole:destroyed"));
    for (int i = 0; i < 3; ++i) Loop::Frame(0.02f);
    EXPECT_THAT(TakeMoments(), ElementsAre());
}

TEST(Moments, EveryoneIsDestroyedOnceThoughOthersDestroyThemToo)
{
    SceneObject& parent = SceneObject::Create("parent");
    Actor& first = MakeActor("first", &parent);
    Actor& second = MakeActor("second", &parent);
    Actor& third = MakeActor("third", &parent);
    first.whenDestroyed = [&] { third.Object().DestroyNow(); };
    second.whenDestroyed = [&] { first.Object().DestroyNow(); };
    third.whenDestroyed = [&] { first.DestroyNow(), parent.DestroyNow(); };
    parent.DestroyNow();
    for (const char* moment : {"first:destroyed", "second:destroyed", "third:destroyed"})
        EXPECT_EQ(CountOf(moment), 1) << moment;
    Loop::Frame(0.0f);
}

TEST(Moments, WhatIsMovedOutOfADyingObjectLivesOn)
{
    SceneObject& rig = SceneObject::Create("rig");
    Actor& last = MakeActor("last breath", &rig);
    Ref<SceneObject> camera = SceneObject::Create("camera", &rig);
    Ref<Actor> eye = camera->Add<Actor>();
    last.whenDestroyed = [&] { camera->SetParent(nullptr); };
    rig.DestroyNow();
    Loop::Frame(0.0f);
    ASSERT_TRUE(camera);
    EXPECT_TRUE(eye->IsActive());
    EXPECT_EQ(CountOf("camera:destroyed"), 0);
    EXPECT_EQ(CountOf("camera:frame"), 1);
}

TEST(Moments, AFailureEndsOnlyOneMoment)
{
    Mishaps::Expect();
    std::vector<std::string> problems;
    int listener = Log::AddListener([&](LogKind kind, std::string_view message, std::string_view) {
        if (kind == LogKind::Exception) problems.emplace_back(message);
    });
    Actor& careless = MakeActor("careless");
    careless.whenFrame = [] { static_cast<void>(std::vector<int>().at(3)); };
    Actor& forgetful = MakeActor("forgetful");
    forgetful.whenFrame = [] { Ref<Actor>()->Name(); };
    MakeActor("neighbour");
    Loop::Frame(0.0f);
    Loop::Frame(0.0f);
    EXPECT_EQ(CountOf("neighbour:frame"), 2);
    EXPECT_EQ(problems.size(), 4u);
    Log::RemoveListener(listener);
}

TEST(Moments, AFailureInAPhaseOfTheFrameEndsOnlyOneListener)
{
    Mishaps::Expect();
    std::vector<Connection> connections;
    int heard = 0;
    for (Event<>* phase : {&Loop::ReadInput(), &Loop::BeforeFixedStep(), &Loop::AfterFixedStep(), &Loop::HandOver(),
                           &Loop::Animate(), &Loop::BeforeDraw(), &Loop::Draw(), &Loop::AfterDraw()}) {
        connections.push_back(phase->Connect([] { Ref<Actor>()->Name(); }));
        connections.push_back(phase->Connect([&] { ++heard; }));
    }
    Loop::Frame(Time::FixedDelta());
    EXPECT_EQ(heard, 8);
}

TEST(Moments, ThePictureIsPreparedInStagesAndPutBackInReverse)
{
    std::vector<std::string> calls;
    const auto note = [&](const char* call) { return [&calls, call] { calls.push_back(call); }; };
    const ForPicture camera(PictureStage::CAMERA, note("camera moves"), note("camera returns")),
        body(PictureStage::BODIES, note("body bends"), note("body straightens"));
    const Connection draw = Loop::Draw().Connect(note("draw"));
    Loop::Frame(0.0f);
    EXPECT_THAT(calls, ElementsAre("body bends", "camera moves", "draw", "camera returns", "body straightens"));
}

TEST(Moments, ASceneStandsThoughAListenerFailsWhenItComes)
{
    Mishaps::Expect();
    Scenes::Register("Careless", [](Scene&) -> Routine { co_return; });
    const Connection loaded = Scenes::Loaded().Connect([](Scene&, LoadMode) { Ref<Actor>()->Name(); });
    const std::shared_ptr<SceneLoad> load = Scenes::Load("Careless", LoadMode::Additive);
    EXPECT_TRUE(load->isDone);
}

TEST(Moments, ExecutionOrderHoldsFromTheCreationOn)
{
    struct Manager : Actor
    {
        int ExecutionOrder() const override { return -100; }
    };
    struct Content
    {
        static Routine Build(Scene&)
        {
            MakeActor("user");
            SceneObject::Create("manager", &SceneObject::Create("managers")).Add<Manager>();
            co_return;
        }
    };
    Scenes::Register("Ordered", Content::Build);
    Scenes::Load("Ordered");
    EXPECT_THAT(TakeMoments(), ElementsAre("manager:created", "manager:activated", "user:created", "user:activated"));
}

TEST(Moments, ADyingObjectMayLeaveItsScene)
{
    struct Content
    {
        static Routine Build(Scene&) { co_return; }
    };
    Scenes::Register("First", Content::Build);
    Scenes::Register("Next", Content::Build);
    Scenes::Load("First");
    Actor& actor = MakeActor("actor");
    actor.whenDestroyed = [&] {
        Scenes::Load("Next");
        EXPECT_EQ(Scenes::Active().Name(), "First");
        Scenes::Unload("First");
        EXPECT_EQ(actor.Object().InScene().Name(), "First");
    };
    actor.Object().DestroyNow();
    Loop::Frame(0.0f);
    EXPECT_EQ(Scenes::Active().Name(), "Next");
    EXPECT_EQ(CountOf("actor:destroyed"), 1);
}

TEST(DelayedCalls, CanCancelEachOtherAndFailAlone)
{
    Mishaps::Expect();
    struct Caller : Component
    {
        int count = 0;
        void Describe(Fields& f) override { MEMBERS(f, &Caller::CancelSecond, &Caller::Second, &Caller::Fail); }
        void CancelSecond() { CancelCalls("Second"); }
        void Second() { ++count; }
        void Fail() { Ref<Caller>()->Second(); }
    };
    Caller& caller = SceneObject::Create("caller").Add<Caller>();
    caller.CallLater("CancelSecond", 0.0f);
    caller.CallLater("Second", 0.0f);
    Loop::Frame(0.02f);
    EXPECT_EQ(caller.count, 0);
    caller.CallLater("Fail", 0.0f);
    caller.CallLater("Second", 0.0f);
    Loop::Frame(0.02f);
    EXPECT_EQ(caller.count, 1);

    int errors = 0;
    int listener =
        Log::AddListener([&](LogKind kind, std::string_view, std::string_view) { errors += kind == LogKind::Error; });
    caller.CallLater("Sceond", 0.0f);
    EXPECT_EQ(errors, 1);
    Log::RemoveListener(listener);
}
