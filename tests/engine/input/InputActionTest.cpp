#include "engine/input/Gamepad.h"
#include "engine/input/Input.h"
#include "engine/input/InputActionSet.h"
#include "engine/input/Keyboard.h"
#include "engine/scene/Loop.h"
#include "support/Mishaps.h"

#include <gtest/gtest.h>

namespace {

constexpr const char* controls = R"({
    "name": "Controls",
    "maps": [
        {"name": "Player",
         "actions": [
             {"name": "Move", "type": "Value", "control": "Vector2", "initialStateCheck": true},
             {"name": "Tap", "type": "Button"},
             {"name": "Taunt", "type": "Button"},
             {"name": "Pin", "type": "Button"},
             {"name": "Skip", "type": "Button"},
             {"name": "Throttle", "type": "Value"}],
         "bindings": [
             {"action": "Move", "path": "<Gamepad>/leftStick"},
             {"action": "Move", "path": "<Gamepad>/dpad"},
             {"action": "Tap", "path": "<Gamepad>/buttonWest"},
             {"action": "Taunt", "path": "<Gamepad>/dpad/up"},
             {"action": "Pin", "path": "<Gamepad>/buttonSouth"},
             {"action": "Pin", "path": "<Gamepad>/buttonWest"},
             {"action": "Skip", "path": "<Gamepad>/start"},
             {"action": "Skip", "path": "<Keyboard>/anyKey"},
             {"action": "Throttle", "path": "<Gamepad>/rightTrigger"}]},
        {"name": "UI",
         "actions": [{"name": "Submit", "type": "Button"}],
         "bindings": [{"action": "Submit", "path": "<Gamepad>/buttonSouth"}]}]})";

struct InputActionTest : testing::Test
{
    std::shared_ptr<InputActionSet> set = *InputActionSet::Parse(controls);
    Gamepad& pad = Input::Add<Gamepad>();
    std::string heard;
    std::vector<Connection> connections;

    void SetUp() override
    {
        auto hear = [this](const ActionContext& context) {
            const char* phases[] = {"+", "!", "-"};
            heard += phases[static_cast<int>(context.phase)] + context.action.Name() + " ";
        };
        for (InputAction* action : set->AllActions())
            for (auto* event : {&action->started, &action->performed, &action->cancelled})
                connections.push_back(event->Connect(hear));
    }
    ~InputActionTest() override
    {
        Input::RemoveAll();
        Input::Update();
    }

    std::string Frame()
    {
        heard.clear();
        Loop::Frame(0.01f);
        return heard;
    }
    std::string Frame(const char* control, float value)
    {
        pad.Report(control, value);
        return Frame();
    }
};

}

TEST_F(InputActionTest, OneControlDrivesEveryActionBoundToItInMapsThatAreOn)
{
    EXPECT_EQ(Frame("buttonWest", 1), "");
    Frame("buttonWest", 0);
    set->FindMap("Player")->Enable();
    EXPECT_EQ(Frame("buttonWest", 1), "+Tap !Tap +Pin !Pin ");
    InputAction& pin = *set->Find("Pin");
    EXPECT_TRUE(pin.WasPressed());
    EXPECT_EQ(pin.ActiveControl(), &pad.buttonWest);

    EXPECT_EQ(Frame("buttonSouth", 1), "!Pin ") << "each press counts, though another is held; the UI map is off";
    EXPECT_TRUE(pin.WasPressed());
    EXPECT_EQ(pin.ActiveControl(), &pad.buttonSouth);
    EXPECT_EQ(Frame("buttonSouth", 0), "");
    EXPECT_EQ(pin.ActiveControl(), &pad.buttonWest);
    EXPECT_EQ(Frame("buttonWest", 0), "-Tap -Pin ");
    EXPECT_TRUE(pin.WasReleased());
    EXPECT_FALSE(pin.ActiveControl());
}

TEST_F(InputActionTest, SticksAndTheirDirectionsMoveEachOther)
{
    set->Enable();
    EXPECT_EQ(Frame("dpad/up", 1), "+Move !Move +Taunt !Taunt ");
    EXPECT_EQ(set->Find("Move")->Vector(), Vec2(0, 1));
    Frame("dpad/right", 1);
    EXPECT_NEAR(set->Find("Move")->Vector().x, 0.707f, 0.001f) << "never longer than 1";
    Frame("dpad/right", 0);
    EXPECT_EQ(Frame("dpad/up", 0), "-Move -Taunt ");

    pad.Report("dpad", Vec2(-0.2f, 0.9f));
    EXPECT_EQ(Frame(), "+Move !Move +Taunt !Taunt ");
    pad.Report("leftStick", Vec2(1.0f, 0.0f));
    EXPECT_EQ(Frame(), "!Move ") << "the strongest counts";
    EXPECT_EQ(set->Find("Move")->ActiveControl(), &pad.leftStick);
    EXPECT_EQ(pad.Find("leftStick/x")->Value(), 1.0f);

    EXPECT_EQ(Frame("rightTrigger", 0.25f), "+Throttle !Throttle ");
    EXPECT_EQ(set->Find("Throttle")->Value(), 0.25f);
}

TEST_F(InputActionTest, WhatIsHeldWhileItsMapIsOffMustBePressedAnew)
{
    set->Enable();
    Frame("buttonWest", 1);
    pad.Report("leftStick", Vec2(0.0f, 1.0f));
    Frame();

    heard.clear();
    set->FindMap("Player")->Disable();
    EXPECT_EQ(heard, "-Move -Tap -Pin ");
    EXPECT_FALSE(set->Find("Tap")->IsPressed());
    EXPECT_EQ(Frame(), "");

    set->FindMap("Player")->Enable();
    EXPECT_EQ(Frame(), "+Move !Move ") << "only it checks its initial state";
    EXPECT_EQ(Frame("buttonWest", 0), "");
    EXPECT_EQ(Frame("buttonWest", 1), "+Tap !Tap +Pin !Pin ");
}

TEST_F(InputActionTest, OverridesTakeTheirBindingsPlaceAndLeaveThePathReadable)
{
    set->Enable();
    InputAction& submit = *set->Find("UI/Submit");
    submit.OverrideBinding(0, "<Gamepad>/buttonEast");
    EXPECT_EQ(submit.Bindings()[0].path, "<Gamepad>/buttonSouth");
    EXPECT_EQ(Frame("buttonSouth", 1), "+Pin !Pin ");
    EXPECT_EQ(Frame("buttonEast", 1), "+Submit !Submit ");
    heard.clear();
    submit.OverrideBinding(0, std::nullopt);
    EXPECT_EQ(heard, "-Submit ");
    EXPECT_EQ(Frame(), "") << "held since before it counted";
}

TEST_F(InputActionTest, DevicesComeAndGoAndASetMayHearOnlySome)
{
    set->Enable();
    auto& second = Input::Add<Gamepad>("DualSenseGamepadHID");
    EXPECT_TRUE(second.HasLayout("DualShockGamepad"));
    EXPECT_FALSE(second.HasLayout("SwitchProControllerHID"));
    second.Report("start", 1);
    EXPECT_EQ(Frame(), "+Skip !Skip ");
    auto& keyboard = Input::Add<Keyboard>();
    keyboard.Press(Key::X);
    EXPECT_EQ(Frame(), "!Skip ");
    heard.clear();
    Input::Remove(keyboard);
    EXPECT_EQ(heard, "");
    Input::Remove(second);
    EXPECT_EQ(heard, "-Skip ");

    auto& third = Input::Add<Gamepad>();
    set->SetDevices(std::vector<Ref<InputDevice>>{third});
    EXPECT_EQ(Frame("start", 1), "");
    third.Report("start", 1);
    EXPECT_EQ(Frame(), "+Skip !Skip ");
}

TEST_F(InputActionTest, AHandlerMaySwitchItsActionOff)
{
    set->Enable();
    InputAction& tap = *set->Find("Tap");
    Connection off = tap.started.Connect([&](const ActionContext&) { tap.Disable(); });
    EXPECT_EQ(Frame("buttonWest", 1), "+Tap -Tap +Pin !Pin ");
}

TEST_F(InputActionTest, AHandlerThatFailsCostsTheOtherActionsNothing)
{
    Mishaps::Expect();
    set->Enable();
    const Connection failing =
        set->Find("Tap")->started.Connect([](const ActionContext&) { Ref<InputDevice>()->DisplayName(); });
    EXPECT_EQ(Frame("buttonWest", 1), "+Tap !Tap +Pin !Pin ");
    EXPECT_EQ(Frame("buttonWest", 0), "-Tap -Pin ");
}

TEST(InputActionSet, BrokenOnesSayWhatIsWrong)
{
    struct Case
    {
        const char* json;
        const char* error;
    };
    for (Case c : {Case{R"({"maps": [{"actions": [{"name": "A", "type": "Knob"}]}]})", "Knob"},
                   Case{R"({"maps": [{"bindings": [{"action": "B", "path": "<Mouse>/delta"}]}]})", "B"},
                   Case{R"({"maps": 7})", "maps"}, Case{"{", ""}}) {
        auto set = InputActionSet::Parse(c.json);
        ASSERT_FALSE(set) << c.json;
        EXPECT_NE(set.Error().find(c.error), std::string::npos) << set.Error();
    }
}
