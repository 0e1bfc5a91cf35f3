/*
 * Checks that a Poller compares watched fields with what it saw last and reports differences only
 * when polled. A field can have a callback without the value, one with it, or both, called in that
 * order.
 */
#include "core/components/Poller.h"

#include "engine/scene/SceneObject.h"

#include <gmock/gmock.h>
#include <string>

using testing::ElementsAre;

namespace {

struct Lamp : Component
{
    bool isOn = false;
    std::string label = "off";
    Ref<SceneObject> bulb;
};

}

TEST(Poller, ReportsEachChangeOnceAndInOrder)
{
    Lamp lamp;
    std::vector<std::string> calls;
    Poller poller;
    poller
        .Add(
            lamp, &Lamp::label, [&] { calls.push_back("label"); },
            [&](const std::string& label) { calls.push_back("is " + label); })
        .Add(lamp, &Lamp::isOn, {}, [&](bool isOn) { calls.push_back(isOn ? "on" : "off"); });
    poller.Poll();
    EXPECT_THAT(calls, ElementsAre()) << "nothing has changed since it was added";

    lamp.isOn = true;
    lamp.label = "bright";
    poller.Poll();
    poller.Poll();
    // Switching off and on again between two polls goes unnoticed, and the rebuilt string counts
    // as unchanged because its text is equal.
    lamp.isOn = false, lamp.isOn = true;
    lamp.label = std::string("bri") + "ght";
    poller.Poll();
    EXPECT_THAT(calls, ElementsAre("label", "is bright", "on"));

    calls.clear();
    lamp.label = "dim";
    // With true the callback gets the value before the change, here "bright" instead of "dim".
    poller.Poll(true);
    EXPECT_THAT(calls, ElementsAre("label", "is bright")) << "asked for the value before";
}

TEST(Poller, WhatBecomesAbsentHasNotChanged)
{
    Lamp& lamp = SceneObject::Create("lamp").Add<Lamp>();
    SceneObject &first = SceneObject::Create("first"), &second = SceneObject::Create("second");
    lamp.bulb = first;
    std::vector<std::string> seen;
    Poller poller;
    poller.Add(lamp, &Lamp::bulb, {}, [&](Ref<SceneObject> bulb) { seen.push_back(bulb->Name()); });

    // Going from first to null is not reported and doesn't replace the remembered value, so the
    // return to first is no change either.
    for (SceneObject* bulb : {static_cast<SceneObject*>(nullptr), &first, &second}) {
        lamp.bulb = bulb;
        poller.Poll();
    }
    EXPECT_THAT(seen, ElementsAre("second"));

    lamp.bulb = first;
    // The lamp goes before its last change was polled, so the poller must drop the entry instead
    // of reading the field.
    lamp.Object().DestroyNow();
    poller.Poll();
    EXPECT_THAT(seen, ElementsAre("second")) << "nothing to watch any more";
}
