// The actions of a player in a fight, and their keys or buttons on the current device.
#pragma once

#include "core/input/DeviceInUse.h"
#include "engine/base/NamedEnum.h"

#include <vector>

enum class Key : int;
struct ButtonFace;

NAMED_ENUM(FightDeed, Left, Right, DashForward, DashBackward, Block, Tap, Swipe, Charge, Taunt,
           Special, // from here on specials, the cheapest first
           Signature, Super, Tag, Tag2, Manager, AutoPlay, Assist, Pause,
           // Actions for quick-time events.
           Pin, ArrowLeft, ArrowRight, ArrowUp, ArrowDown)

namespace FightDeeds {

/// The keys for the action, each of which does the same. The first one is displayed.
const std::vector<Key>& KeysFor(FightDeed deed);
/// The gamepad buttons for the action, by the names of their input actions. If there are several, they must be pressed
/// together.
const std::vector<const char*>& ActionsFor(FightDeed deed);
/// The labels of the key, or of the buttons; empty for touch.
std::vector<ButtonFace> FacesFor(FightDeed deed, DeviceKind device = DeviceInUse::Current());

}
