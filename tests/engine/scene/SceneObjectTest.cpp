#include "engine/scene/SceneObject.h"
#include "engine/base/Fields.h"
#include "engine/scene/ComponentTypes.h"
#include "engine/scene/Loop.h"
#include "engine/scene/Scenes.h"
#include "engine/scene/Time.h"
#include "support/Mishaps.h"

#include <gmock/gmock.h>

using testing::ElementsAre;

namespace {

std::vector<std::string> g_moments;

/// A component that notes each of its moments, such as its start, as "name:moment".
struct Witness : Component
{
    Ref<SceneObject> friendObject;
    int number = 0;
    int order = 0;

    void Describe(Fields& f) override
    {
        MEMBERS(f, friendObject, number);
        SKIPPED(f, order);
        f("Add", &Witness::AddNumber);
    }
    void AddNumber(int amount) { number += amount; }
    void Note(const char* moment) { g_moments.push_back(Name() + ":" + moment); }
    void OnCreated() override { Note("created"); }
    void OnActivated() override { Note("activated"); }
    void OnStarted() override { Note("started"); }
    void OnFixedStep() override { Note("fixed"); }
    void OnFrame() override { Note("frame"); }
    void OnLateFrame() override { Note("late"); }
    void OnDeactivated() override { Note("deactivated"); }
    void OnDestroyed() override { Note("destroyed"); }
    int ExecutionOrder() const override { return order; }
};

struct EarlyWitness : Witness
{
    EarlyWitness() { order = -10; }
};

std::vector<std::string> TakeMoments() { return std::exchange(g_moments, {}); }

}

TEST(SceneObject, ComponentsGetTheirMomentsInOrder)
{
    SceneObject& object = SceneObject::Create("a");
    object.Add<Witness>();
    Loop::Frame(0.02f);
    object.Destroy();
    EXPECT_FALSE(object.IsDestroyed());
    Loop::Frame(0.0f);
    EXPECT_THAT(TakeMoments(), ElementsAre("a:created", "a:activated", "a:started", "a:fixed", "a:frame", "a:late",
                                           "a:frame", "a:late", "a:deactivated", "a:destroyed"));
}

TEST(SceneObject, WhatWasDestroyedIsNotDrawnAnyMore)
{
    Ref<SceneObject> object = SceneObject::Create("old");
    bool isThere = true;
    Connection onDraw = Loop::Draw().Connect([&] { isThere = !object.IsDestroyed(); });
    object->Destroy();
    Loop::Frame(0.02f);
    EXPECT_FALSE(isThere);
}

TEST(SceneObject, ThoseBelowAnInactiveParentWaitUntilItIsActivated)
{
    SceneObject& parent = SceneObject::Create("parent");
    parent.SetActive(false);
    SceneObject& child = SceneObject::Create("child", &parent);
    child.Add<Witness>();
    Loop::Frame(0.02f);
    EXPECT_THAT(TakeMoments(), ElementsAre());
    parent.SetActive(true);
    child.SetActive(false);
    child.SetActive(true);
    EXPECT_THAT(TakeMoments(), ElementsAre("child:created", "child:activated", "child:deactivated", "child:activated"));
}

TEST(SceneObject, ThoseAddedDuringAFrameStartInTheNext)
{
    struct Maker : Component
    {
        void OnFrame() override
        {
            if (!Get<Witness>()) Object().Add<Witness>();
        }
    };
    SceneObject::Create("a").Add<Maker>();
    Loop::Frame(0.0f);
    Loop::Frame(0.0f);
    EXPECT_THAT(TakeMoments(), ElementsAre("a:created", "a:activated", "a:started", "a:frame", "a:late"));

    // The component `late` is switched off before it has started. Another component switches it on again during the
    // next frame.
    auto& late = SceneObject::Create("b").Add<Witness>();
    struct Switch : Component
    {
        Ref<Component> other;
        void OnFrame() override { other->SetEnabled(true); }
    };
    SceneObject::Create("c").Add<Switch>().other = late;
    late.SetEnabled(false);
    TakeMoments();
    Loop::Frame(0.0f);
    Loop::Frame(0.0f);
    EXPECT_THAT(TakeMoments(), testing::IsSupersetOf({"b:activated", "b:started", "b:frame"}));
}

TEST(SceneObject, LowerExecutionOrdersComeFirst)
{
    SceneObject::Create("late").Add<Witness>();
    SceneObject::Create("early").Add<EarlyWitness>();
    TakeMoments();
    Loop::Frame(0.0f);
    EXPECT_THAT(TakeMoments(),
                ElementsAre("early:started", "late:started", "early:frame", "late:frame", "early:late", "late:late"));
}

TEST(SceneObject, AFixedStepCanBeCalledByHandWithinAFrame)
{
    struct Rewinder : Component
    {
        void OnFrame() override
        {
            SceneObject::Create("born in the frame").Add<Witness>();
            for (int i = 0; i < 3; ++i) Loop::FixedStep();
        }
    };
    SceneObject::Create("rewinder").Add<Rewinder>();
    SceneObject::Create("b").Add<Witness>();
    TakeMoments();
    Loop::Frame(0.0f);
    EXPECT_EQ(std::count(g_moments.begin(), g_moments.end(), "b:fixed"), 3);
    EXPECT_EQ(std::count(g_moments.begin(), g_moments.end(), "b:frame"), 1);
    EXPECT_EQ(std::count(g_moments.begin(), g_moments.end(), "born in the frame:fixed"), 3);
}

TEST(SceneObject, ReferencesReadAsAbsentFromTheDestructionOnAndKnowTheDifference)
{
    Ref<Witness> never;
    Ref<Witness> witness = SceneObject::Create("a").Add<Witness>();
    EXPECT_FALSE(never.IsSet());
    EXPECT_FALSE(never.IsDestroyed());
    EXPECT_TRUE(witness);
    Witness* memory = witness.Get();
    witness->Object().DestroyNow();
    EXPECT_TRUE(witness.IsDestroyed());
    EXPECT_EQ(witness, nullptr);
    EXPECT_THROW(witness->AddNumber(1), Missing);
    // AddNumber has changed nothing; the destroyed component can still be read, since its memory exists until the
    // frame's end
    EXPECT_EQ(memory->number, 0);
}

TEST(SceneObject, AComponentMayDestroyItsObjectInAnyMoment)
{
    struct Doomed : Component
    {
        void OnActivated() override { Object().DestroyNow(); }
        void OnDestroyed() override { Object().DestroyNow(); }
    };
    SceneObject& object = SceneObject::Create("doomed");
    Ref<Doomed> doomed = object.Add<Doomed>();
    EXPECT_TRUE(doomed.IsDestroyed());
    Loop::Frame(0.02f);
}

TEST(SceneObject, CopiesAreDeepAndPointIntoThemselves)
{
    SceneObject& outside = SceneObject::Create("outside");
    SceneObject& original = SceneObject::Create("original");
    SceneObject& child = SceneObject::Create("child", &original);
    original.Add<Witness>().friendObject = child;
    child.Add<Witness>().friendObject = outside;
    child.Get<Witness>()->number = 7;
    child.SetLocalPosition({1, 2, 3});

    SceneObject& copy = SceneObject::Copy(original);
    EXPECT_EQ(copy.Name(), "original(Clone)");
    SceneObject& copiedChild = copy.Child(0);
    EXPECT_EQ(copiedChild.Name(), "child");
    EXPECT_EQ(copy.Get<Witness>()->friendObject, &copiedChild);
    EXPECT_EQ(copiedChild.Get<Witness>()->friendObject, &outside);
    EXPECT_EQ(copiedChild.Get<Witness>()->number, 7);
    EXPECT_EQ(copiedChild.LocalPosition(), Vec3(1, 2, 3));
    EXPECT_EQ(SceneObject::Copy(original, nullptr, true).Name(), "original");
}

TEST(SceneObject, ChildrenCanBeSorted)
{
    SceneObject& list = SceneObject::Create("list");
    for (const char* name : {"c1", "a1", "b1", "a2", "c2"}) SceneObject::Create(name, &list);
    list.SortChildren([](auto& a, auto& b) { return a.Name()[0] < b.Name()[0]; });
    std::string names;
    for (int i = 0; i < list.ChildCount(); ++i) names += list.Child(i).Name();
    EXPECT_EQ(names, "a1a2b1c1c2");
}

TEST(SceneObject, KeepsItsWorldPoseOrItsLocalOneWhenItMoves)
{
    SceneObject& parent = SceneObject::Create("parent");
    parent.SetLocalPose({{1, 0, 0}, FromEuler({0, 90, 0}), Vec3(2.0f)});
    SceneObject& object = SceneObject::Create("object");
    object.SetLocalPosition({3, 4, 5});
    object.SetParent(&parent);
    EXPECT_LT(glm::distance(object.Position(), Vec3(3, 4, 5)), 1e-5f);
    EXPECT_LT(glm::distance(object.WorldScale(), Vec3(1.0f)), 1e-5f);
    object.SetParent(nullptr);
    object.SetParent(&parent, false);
    EXPECT_LT(glm::distance(object.LocalPosition(), Vec3(3, 4, 5)), 1e-5f);
    EXPECT_LT(glm::distance(object.Position(), Vec3(1 + 10, 8, -6)), 1e-4f);
}

TEST(SceneObject, IsFoundByPathNameAndTagWhileItIsActive)
{
    SceneObject& body = SceneObject::Create("Body");
    SceneObject& hand = SceneObject::Create("Hand", &SceneObject::Create("Arm", &body));
    hand.SetTag("Grip");
    EXPECT_EQ(body.Find("Arm/Hand"), &hand);
    EXPECT_EQ(body.Find("Arm/Foot"), nullptr);
    EXPECT_EQ(Scenes::FindObject("Body/Arm/Hand"), &hand);
    EXPECT_EQ(Scenes::FindObject("Arm/Hand"), &hand);
    EXPECT_EQ(Scenes::FindObject("/Arm/Hand"), nullptr);
    EXPECT_EQ(Scenes::FindWithTag("Grip"), &hand);
    hand.SetActive(false);
    EXPECT_EQ(body.Find("Arm/Hand"), &hand);
    EXPECT_EQ(Scenes::FindObject("Hand"), nullptr);
    EXPECT_EQ(Scenes::FindWithTag("Grip"), nullptr);
}

TEST(SceneObject, CallsByNameReachEveryComponentThatHasTheMethod)
{
    SceneObject& object = SceneObject::Create("object");
    Witness& first = object.Add<Witness>();
    Witness& second = object.Add<EarlyWitness>();
    object.Send("Add", 5);
    object.Send("Add", "no number");
    object.Send("NobodyHasThis", 5);
    EXPECT_EQ(first.number, 5);
    EXPECT_EQ(second.number, 5);
}

TEST(SceneObject, CanBeDestroyedLaterInScaledTimeEvenWhileSwitchedOff)
{
    Ref<SceneObject> spark = SceneObject::Create("spark");
    spark->DestroyAfter(0.1f);
    spark->SetActive(false);
    Time::SetScale(0.0f);
    Loop::Frame(0.2f);
    EXPECT_TRUE(spark);
    Time::SetScale(1.0f);
    Loop::Frame(0.05f);
    EXPECT_TRUE(spark);
    Loop::Frame(0.06f);
    EXPECT_TRUE(spark.IsDestroyed());
}

TEST(Scenes, LoadOverFramesAndLeaveTheOthersOnceTheNewOneStands)
{
    std::vector<std::string> loaded;
    Connection connection = Scenes::Loaded().Connect([&](Scene& scene, LoadMode) { loaded.push_back(scene.Name()); });
    struct Content
    {
        static Routine Build(Scene&)
        {
            SceneObject::Create("first").Add<Witness>();
            co_await NextFrame();
            SceneObject::Create("second");
        }
    };
    Scenes::Register("Arena", Content::Build);
    Ref<SceneObject> old = SceneObject::Create("old");
    Ref<SceneObject> kept = SceneObject::Create("kept");
    Scenes::KeepAcrossLoads(*kept);

    std::shared_ptr<SceneLoad> load = Scenes::Load("Arena");
    EXPECT_FALSE(load->isDone);
    EXPECT_TRUE(old);
    EXPECT_THAT(TakeMoments(), ElementsAre());
    Loop::Frame(0.0f);
    EXPECT_TRUE(load->isDone);
    EXPECT_THAT(loaded, ElementsAre("Arena"));
    EXPECT_TRUE(old.IsDestroyed());
    EXPECT_TRUE(kept);
    EXPECT_THAT(TakeMoments(), testing::Contains("first:created"));
    EXPECT_EQ(&Scenes::FindObject("second")->InScene(), &Scenes::Active());

    Scenes::Load("Arena", LoadMode::Additive);
    Loop::Frame(0.0f);
    EXPECT_EQ(Scenes::FindComponents<Witness>().size(), 2u);
    Scenes::Unload("Arena");
    EXPECT_EQ(Scenes::FindComponents<Witness>().size(), 1u);
    EXPECT_TRUE(Scenes::Load("Nowhere")->hasFailed);
}

TEST(Scenes, TellWhenTheirBuilderHasFailed)
{
    Mishaps::Expect();
    struct Content
    {
        static Routine Build(Scene&)
        {
            co_await NextFrame();
            Ref<SceneObject>()->Name();
        }
    };
    Scenes::Register("Ruin", Content::Build);
    const std::shared_ptr<SceneLoad> load = Scenes::Load("Ruin", LoadMode::Additive);
    EXPECT_FALSE(load->hasFailed);
    Loop::Frame(0.0f);
    EXPECT_TRUE(load->isDone && load->hasFailed);
}

TEST(Time, AStepIsAStepLongAndScaleZeroStopsOnlyTheSteps)
{
    struct Clock : Component
    {
        int steps = 0, frames = 0;
        float stepDelta = 0.0f;
        void OnFixedStep() override { ++steps, stepDelta = Time::Delta(); }
        void OnFrame() override { ++frames; }
    };
    Clock& clock = SceneObject::Create("clock").Add<Clock>();
    for (int i = 0; i < 10; ++i) Loop::Frame(0.05f);
    EXPECT_EQ(clock.steps, 25);
    EXPECT_FLOAT_EQ(clock.stepDelta, 0.02f);
    Time::SetScale(0.0f);
    for (int i = 0; i < 10; ++i) Loop::Frame(0.05f);
    EXPECT_EQ(clock.steps, 25);
    EXPECT_EQ(clock.frames, 20);
    Time::SetScale(1.0f);
    Loop::Frame(0.03f);
    EXPECT_EQ(clock.steps, 26);
    EXPECT_NEAR(Time::StepFraction(), 0.5f, 1e-3f);
}

TEST(Time, AStopSkipsTheFramesOtherStepsToo)
{
    struct Clock : Component
    {
        int steps = 0;
        void OnFixedStep() override
        {
            if (++steps == 2) Time::SetScale(0.0f);
        }
    };
    Clock& clock = SceneObject::Create("clock").Add<Clock>();
    Loop::Frame(0.1f);
    EXPECT_EQ(clock.steps, 2);
    Time::SetScale(1.0f);
    Loop::Frame(0.0f);
    EXPECT_LE(clock.steps, 3) << "it goes on where it was";
}

TEST(Time, AStepRunByHandIsTimeInAddition)
{
    struct Clock : Component
    {
        int steps = 0;
        void OnFixedStep() override { ++steps; }
    };
    Clock& clock = SceneObject::Create("clock").Add<Clock>();
    Loop::Frame(0.02f);
    double before = Time::Now();
    for (int i = 0; i < 10; ++i) Loop::FixedStep();
    EXPECT_NEAR(Time::Now() - before, 0.2, 1e-6);
    Loop::Frame(0.02f); // this frame must run a fixed step of its own, although ten were run just before
    EXPECT_EQ(clock.steps, 12);

    Loop::Frame(0.005f);
    EXPECT_FLOAT_EQ(Time::Delta(), 0.005f);
    Time::StepScope step;
    EXPECT_FLOAT_EQ(Time::Delta(), 0.02f);
}

TEST(ComponentTypes, ANameBelongsToOneClass)
{
    ComponentTypes::Register<Witness>("Witness");
    ComponentTypes::Register<Witness>("Witness");
    EXPECT_DEATH(ComponentTypes::Register<EarlyWitness>("Witness"), "two classes are registered as Witness");
}
