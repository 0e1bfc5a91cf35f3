/*
 * Finds what to draw for a gamepad control or a key. ForAction goes through an action's bindings,
 * keeps those of gamepads and passes the rest of each path to Of, which picks the current family's
 * entry in a fixed table. Keys take another way: a few have translated labels here, and the others
 * get theirs from SystemKeys. An unknown control gives an empty face, which ForAction leaves out.
 */
#include "core/input/ButtonFace.h"

#include "core/input/GamepadFamilyTracker.h"
#include "core/input/ZPLKravixControls.h"
#include "engine/data/Texts.h"
#include "engine/input/Gamepad.h"
#include "engine/input/InputAction.h"
#include "engine/input/SystemKeys.h"

#include <algorithm>
#include <array>
#include <iterator>
#include <utility>

namespace {

// One row of the table: a control's path without the device, and how it looks on each family.
struct Faces
{
    std::string_view control;
    // Indexed by GamepadFamily, so the order must follow that enum's values.
    std::array<ButtonFace, 3> faces; // the button's label for each family of gamepads
};

constexpr Color white{}, green{0.42f, 0.85f, 0.35f, 1.0f}, red{0.95f, 0.36f, 0.36f, 1.0f},
    blue{0.40f, 0.66f, 1.0f, 1.0f}, yellow{1.0f, 0.82f, 0.26f, 1.0f}, pink{1.0f, 0.55f, 0.78f, 1.0f};

const std::vector<Faces>& Known()
{
    // Built once and never freed, so the reference stays valid until the program ends. Texts that
    // start with "k_" are keys, which are translated only in Of.
    static const auto& known = *new std::vector<Faces>{
        {"buttonSouth", {{{"A", "", green}, {"", "PadCross", blue}, {"B", "", white}}}},
        {"buttonEast", {{{"B", "", red}, {"", "PadCircle", red}, {"A", "", white}}}},
        {"buttonWest", {{{"X", "", blue}, {"", "PadSquare", pink}, {"Y", "", white}}}},
        {"buttonNorth", {{{"Y", "", yellow}, {"", "PadTriangle", green}, {"X", "", white}}}},
        {"leftShoulder", {{{"LB", "", white}, {"L1", "", white}, {"L", "", white}}}},
        {"rightShoulder", {{{"RB", "", white}, {"R1", "", white}, {"R", "", white}}}},
        {"leftTrigger", {{{"LT", "", white}, {"L2", "", white}, {"ZL", "", white}}}},
        {"rightTrigger", {{{"RT", "", white}, {"R2", "", white}, {"ZR", "", white}}}},
        {"leftStick", {{{"LS", "", white}, {"LS", "", white}, {"LS", "", white}}}},
        {"leftStickPress", {{{"k_CTRL_PRESS_LS", "", white}, {"L3", "", white}, {"k_CTRL_PRESS_LS", "", white}}}},
        {"start", {{{"MENU", "", white}, {"OPTIONS", "", white}, {"+", "", white}}}},
        {"select", {{{"VIEW", "", white}, {"SHARE", "", white}, {"-", "", white}}}},
        {"rightStick", {{{"RS", "", white}, {"RS", "", white}, {"RS", "", white}}}},
        {"dpad", {{{"D-PAD", "", white}, {"D-PAD", "", white}, {"D-PAD", "", white}}}},
        {"dpad/up", {{{"k_CTRL_DPAD_UP", "", white}, {"k_CTRL_DPAD_UP", "", white}, {"k_CTRL_DPAD_UP", "", white}}}},
    };
    return known;
}

}

ButtonFace ButtonFace::Of(std::string_view control, GamepadFamily family)
{
    const auto found = std::ranges::find(Known(), control, &Faces::control);
    if (found == Known().end()) return {};
    // Takes a copy, since the lines below change the text and the table is shared by all calls. As
    // a number, the family must be below 3, the count of faces in a row.
    ButtonFace face = found->faces[static_cast<size_t>(family)];
    const Gamepad* pad = GamepadFamilyTracker::CurrentDevice();
    // The same family has pads that name this button differently: on a DualSense, "select" is
    // labelled "CREATE". The current device may be null, which keeps the usual label.
    const bool isNewer = family == GamepadFamily::PlayStation && pad && pad->HasLayout("DualSenseGamepadHID");
    if (isNewer && control == "select") face.text = "CREATE";
    // the text is the key of a word, which is translated
    if (face.text.starts_with("k_")) face.text = Texts::Get(face.text);
    return face;
}

/// Returns the label of a key. Keys without letters have their labels here, since the system calls them by English
/// names.
ButtonFace ButtonFace::Of(Key key)
{
    constexpr std::pair<Key, const char*> named[] = {{Key::Space, "k_CTRL_SPACE"},
                                                     {Key::Enter, "k_CTRL_ENTER"},
                                                     {Key::UpArrow, "k_CTRL_UP"},
                                                     {Key::DownArrow, "k_CTRL_DOWN"}};
    const auto* found = std::ranges::find(named, key, &std::pair<Key, const char*>::first);
    return {.text = found == std::end(named) ? SystemKeys::PrintedOn(key) : Texts::Get(found->second)};
}

std::vector<ButtonFace> ButtonFace::ForAction(std::string_view action)
{
    constexpr std::string_view pad = "<Gamepad>/";
    const InputAction* found = ZPLKravixControls::Player(action);
    std::vector<ButtonFace> faces;
    if (!found) return faces;
    for (const InputBinding& binding : found->Bindings()) {
        if (!binding.path.starts_with(pad)) continue;
        // Cutting off the device leaves the table's form of the name, such as "buttonSouth". A
        // further slash stays, so "dpad/up" is found as a control of its own.
        const ButtonFace face = Of(std::string_view(binding.path).substr(pad.size()), GamepadFamilyTracker::Family());
        if (!face.IsEmpty()) faces.push_back(face);
    }
    return faces;
}
