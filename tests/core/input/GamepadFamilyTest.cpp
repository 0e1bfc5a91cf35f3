/*
 * Tests how a gamepad is assigned to a family and what follows from it: which button confirms and
 * what the buttons are called. Devices are plugged in through Input, frames let the tracker notice
 * plugging, use and removal, and then the family or a binding is read. Input is shared by the
 * tests, so the fixture starts the tracker before each one and removes the devices after it.
 */
#include "core/input/ButtonFace.h"
#include "core/input/ControllerSettings.h"
#include "core/input/GamepadButtonProfile.h"
#include "core/input/GamepadFamilyTracker.h"
#include "core/input/ZPLKravixControls.h"
#include "engine/input/Gamepad.h"
#include "engine/input/Input.h"
#include "engine/input/InputAction.h"
#include "engine/scene/Loop.h"

#include <gtest/gtest.h>

class GamepadFamilies : public testing::Test
{
protected:
    void SetUp() override { GamepadFamilyTracker::Start(); }
    void TearDown() override { Input::RemoveAll(); }

    static Gamepad& Plug(std::string product, std::string layout = "Gamepad", std::string capabilities = {})
    {
        return Input::Add<Gamepad>(std::move(layout), DeviceDescription{.interfaceName = "HID",
                                                                        .product = std::move(product),
                                                                        .capabilities = std::move(capabilities)});
    }
    // Registers the controls on each call before it reads the first binding of Submit, so the path
    // belongs to the present family and overrides and not to those of an earlier call.
    static std::string SubmitPath()
    {
        GamepadButtonProfile::Register(ZPLKravixControls::Asset());
        return ZPLKravixControls::UI("Submit")->Bindings().front().EffectivePath();
    }
};

TEST_F(GamepadFamilies, AreKnownByTheirNames)
{
    struct Case
    {
        const char *product, *layout, *capabilities;
        GamepadFamily family;
    };
    // In a name XBOX wins over Switch. The layout is enough if the name says nothing, and so is
    // the vendor in the capabilities. Capabilities that aren't valid JSON are ignored, which
    // leaves Xbox as the family of unknown pads.
    for (const Case& each : {Case{"XBOX pad for Switch", "Gamepad", "", GamepadFamily::Xbox},
                             {"Wireless Controller", "Gamepad", "", GamepadFamily::PlayStation},
                             {"Any", "DualSenseGamepadHID", "", GamepadFamily::PlayStation},
                             {"Any", "Gamepad", "{\"vendorId\": 1406, \"productId\": 1}", GamepadFamily::Nintendo},
                             {"Any", "Gamepad", "{broken", GamepadFamily::Xbox}})
        EXPECT_EQ(GamepadFamilyTracker::DetectFamily(Plug(each.product, each.layout, each.capabilities)), each.family)
            << each.product;
}

TEST_F(GamepadFamilies, TheOneInUseDecidesWhatConfirms)
{
    Plug("Xbox");
    Loop::Frame(0.01f);
    Gamepad& other = Plug("Pro Controller");
    Loop::Frame(0.01f);
    EXPECT_EQ(GamepadFamilyTracker::Family(), GamepadFamily::Xbox) << "it only lies there";
    EXPECT_EQ(SubmitPath(), "<Gamepad>/buttonSouth");
    // Only use makes a pad the current one, and the button needn't be the one that confirms. The
    // tracker takes it over in the next frame.
    other.Report("buttonWest", 1.0f);
    Loop::Frame(0.01f);
    EXPECT_EQ(GamepadFamilyTracker::Family(), GamepadFamily::Nintendo);
    EXPECT_EQ(SubmitPath(), "<Gamepad>/buttonEast");
    // An override needs no frame to take effect. It turns the confirming button from the right one
    // back to the lower one, and nullopt takes it away again.
    ControllerSettings::SetSwapOverride(other, true);
    EXPECT_EQ(SubmitPath(), "<Gamepad>/buttonSouth") << "it reports what is printed on its buttons";
    ControllerSettings::SetSwapOverride(other, std::nullopt);

    Input::RemoveAll();
    Loop::Frame(0.01f);
    EXPECT_EQ(GamepadFamilyTracker::Family(), GamepadFamily::Nintendo) << "as the last one";
    // Without a pad the family is kept but the binding goes back to the lower button, so one can't
    // be concluded from the other.
    EXPECT_EQ(SubmitPath(), "<Gamepad>/buttonSouth");
}

TEST_F(GamepadFamilies, NameAButtonAsItIsPrintedOnTheModel)
{
    for (const auto& [layout, printed] :
         {std::pair("DualShock4GamepadHID", "SHARE"), {"DualSenseGamepadHID", "CREATE"}}) {
        // The product tells nothing here, so the text can differ only because of the layout.
        Plug("Any", layout);
        Loop::Frame(0.01f);
        EXPECT_EQ(ButtonFace::Of("select", GamepadFamily::PlayStation).text, printed);
        // The pad has to be gone, and a frame has to pass, before the next model is plugged in, or
        // two would be connected at once.
        Input::RemoveAll();
        Loop::Frame(0.01f);
    }
}

TEST_F(GamepadFamilies, WhatThePlayerSaysCountsForThatModel)
{
    Gamepad& pad = Plug("Strange One");
    ControllerSettings::SetTypeOverride(pad, GamepadFamily::PlayStation);
    EXPECT_EQ(GamepadFamilyTracker::Family(), GamepadFamily::PlayStation);
    // The choice is stored for the model and not for the device, so a second pad with the same
    // description has it too, and one with another name doesn't.
    EXPECT_EQ(ControllerSettings::GetTypeOverride(Plug("Strange One")), GamepadFamily::PlayStation);
    EXPECT_EQ(ControllerSettings::GetTypeOverride(Plug("Another")), std::nullopt);
    ControllerSettings::SetTypeOverride(pad, std::nullopt);
    EXPECT_EQ(GamepadFamilyTracker::Family(), GamepadFamily::Xbox);
    // Parts that the device doesn't tell stay as empty places between the bars, so the name keeps
    // its position in the key.
    EXPECT_EQ(ControllerSettings::DeviceKey(pad), "Gamepad|||Strange One");
    // The hash has to be the same in each run, as a fixed text of eight lowercase digits.
    EXPECT_EQ(ControllerSettings::Hash("a"), "e40c292c");
}
