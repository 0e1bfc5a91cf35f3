// The actions of the game's controls that gamepads use in a fight, and how far and how long they must be pushed.
#pragma once

#include "engine/data/DataAsset.h"

class GamepadFightInputConfig final : public DataAsset
{
public:
    static constexpr const char* ResourcePath = "08_CharacterDataAssets/GamepadFightInputConfig";

    // Names of the actions; an empty name disables the control.
    std::string leftStick = "LeftStick"; // name of the control that makes the fighter dash
    std::string dpad = "Dpad";           // name of another control that also makes the fighter dash
    std::string tap = "Tap";
    std::string swipe = "Swipe";
    std::string taunt = "Taunt";
    std::string block = "Block";
    std::string charge = "Charge";
    // while this button is held, the buttons of sp1, sp2 and sp3 below play specials
    std::string modifier = "SPModifier";
    std::string sp1 = "SP1";
    std::string sp2 = "SP2";
    std::string sp3 = "SP3";
    std::string tag = "Tag";
    std::string manager = "Manager";
    std::string autoPlay = "AutoPlay";
    std::string pause = "Pause";
    std::string cheat = "Cheat";
    std::string pin = "Pin";
    std::string qteSwipeStick = "RightStick";

    // How far the stick must be pushed, as a part of its whole way.
    float stickThreshold = 0.7f;
    float dpadThreshold = 0.5f;
    float qteStickThreshold = 0.6f;
    // Times in seconds.
    float dashHoldDelay = 0.3f; // seconds until a held dash repeats
    float dashRepeatInterval = 0.2f;
    // seconds that the button must be held to charge; if it is released sooner, the fighter strikes without a charge
    float chargeArmHoldTime = 0.15f;

    void Describe(Fields& f) override;
};
