// Which actions of the game's controls a gamepad fights with, and how far and how long it must be pushed.
#pragma once

#include "engine/data/DataAsset.h"

class GamepadFightInputConfig final : public DataAsset
{
public:
    static constexpr const char* ResourcePath = "08_CharacterDataAssets/GamepadFightInputConfig";

    // By name; an empty one is left out.
    std::string leftStick = "LeftStick"; // dashes
    std::string dpad = "Dpad";           // the same
    std::string tap = "Tap";
    std::string swipe = "Swipe";
    std::string taunt = "Taunt";
    std::string block = "Block";
    std::string charge = "Charge";
    std::string modifier = "SPModifier"; // while it is held, the next three are specials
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

    // Of the whole way.
    float stickThreshold = 0.7f;
    float dpadThreshold = 0.5f;
    float qteStickThreshold = 0.6f;
    // Seconds.
    float dashHoldDelay = 0.3f; // until a held dash repeats
    float dashRepeatInterval = 0.2f;
    float chargeArmHoldTime = 0.15f; // let go sooner, it was no charge

    void Describe(Fields& f) override;
};
