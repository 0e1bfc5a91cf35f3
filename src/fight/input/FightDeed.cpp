/*
 * Holds one table of the keys and gamepad actions for each deed, from which all three functions
 * answer, so that bindings and labels agree. The order within a row matters: the first key is the
 * one displayed, and in a chord the modifier comes before the button itself.
 */
#include "fight/input/FightDeed.h"

#include "core/input/ButtonFace.h"

#include <map>

namespace {

// The keys must not be empty, since FacesFor takes the first one unchecked.
struct Means
{
    std::vector<Key> keys;
    std::vector<const char*> actions; // controls of the gamepad
};

/// Every action that is possible by touch has a key. The arrow keys are only for holds.
const Means& MeansOf(FightDeed deed)
{
    using enum FightDeed;
    // Built at the first call and never destroyed, so the references that KeysFor and ActionsFor
    // return stay valid until the program ends.
    static const auto& means = *new std::map<FightDeed, Means>{
        {Left, {{Key::A}, {"LeftStick"}}},
        {Right, {{Key::D}, {"LeftStick"}}},
        {DashForward, {{Key::W}, {"LeftStick"}}},
        {DashBackward, {{Key::S}, {"LeftStick"}}},
        {Block, {{Key::Space}, {"Block"}}},
        {Tap, {{Key::J}, {"Tap"}}},
        {Swipe, {{Key::K}, {"Swipe"}}},
        {Charge, {{Key::L}, {"Charge"}}},
        {Taunt, {{Key::T}, {"Taunt"}}},
        // The specials, in the order of their buttons on the screen, from left to right.
        {Super, {{Key::U, Key::Digit1, Key::Numpad1}, {"SPModifier", "SP1"}}},
        {Signature, {{Key::I, Key::Digit2, Key::Numpad2}, {"SPModifier", "SP2"}}},
        {Special, {{Key::O, Key::Digit3, Key::Numpad3}, {"SPModifier", "SP3"}}},
        {Tag, {{Key::Q}, {"Tag"}}},
        {Tag2, {{Key::E}, {"SPModifier", "Tag"}}},
        {Manager, {{Key::M}, {"Manager"}}},
        {AutoPlay, {{Key::P}, {"AutoPlay"}}},
        {Assist, {{Key::R}, {"SPModifier", "Manager"}}},
        {Pause, {{Key::Escape}, {"Pause"}}},
        {Pin, {{Key::J, Key::K, Key::Space}, {"Pin"}}},
        {ArrowLeft, {{Key::A, Key::LeftArrow}, {"QTE"}}},
        {ArrowRight, {{Key::D, Key::RightArrow}, {"QTE"}}},
        {ArrowUp, {{Key::W, Key::UpArrow}, {"QTE"}}},
        {ArrowDown, {{Key::S, Key::DownArrow}, {"QTE"}}},
    };
    // at() throws for a deed without a row, so a new deed needs one above.
    return means.at(deed);
}

}

const std::vector<Key>& FightDeeds::KeysFor(FightDeed deed) { return MeansOf(deed).keys; }

const std::vector<const char*>& FightDeeds::ActionsFor(FightDeed deed) { return MeansOf(deed).actions; }

std::vector<ButtonFace> FightDeeds::FacesFor(FightDeed deed, DeviceKind device)
{
    const Means& means = MeansOf(deed);
    std::vector<ButtonFace> faces;
    // Players with a mouse see the label of the key.
    if (device == DeviceKind::Keyboard || device == DeviceKind::Mouse)
        faces.push_back(ButtonFace::Of(means.keys.front()));
    // Takes the first face of each action. An action without a button is left out, so the result
    // can be shorter than the list of actions.
    if (device == DeviceKind::Gamepad)
        for (const char* action : means.actions)
            if (const auto buttons = ButtonFace::ForAction(action); !buttons.empty()) faces.push_back(buttons.front());
    return faces;
}
