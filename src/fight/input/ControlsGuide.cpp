/*
 * Builds the rows that explain the controls. Most rows in the ring take their keys and buttons
 * from FightDeeds, so they follow its table; the others name keys or gamepad actions here. Faces
 * are joined by signs, "/" between alternatives and "+" between buttons that are pressed together.
 * Everywhere copies the rows of InTheRing and adds reversals, quick-time events and menus, while
 * OfButton goes the other way, from a control's place to its text. The family of the gamepad is
 * asked for at each call, so a list that was kept can show the menu buttons of an earlier gamepad.
 */
#include "fight/input/ControlsGuide.h"

#include "core/input/GamepadButtonProfile.h"
#include "core/input/GamepadFamilyTracker.h"
#include "fight/input/FightDeed.h"

#include <algorithm>

namespace {

using Deed = FightDeed;
using Faces = std::vector<ButtonFace>;

// A sign travels in the same list as the buttons; isKey is off so that it can be told from a key.
ButtonFace Joint(const char* sign) { return {.text = sign, .isKey = false}; }

// Puts the sign only between neighbours: A and D become the three faces A, / and D. A single face
// or an empty list comes back unchanged.
Faces Join(const Faces& faces, const char* sign)
{
    Faces joined;
    for (const ButtonFace& face : faces) {
        if (!joined.empty()) joined.push_back(Joint(sign));
        joined.push_back(face);
    }
    return joined;
}

Faces Keys(const std::vector<Key>& keys)
{
    Faces faces;
    for (const Key key : keys) faces.push_back(ButtonFace::Of(key));
    return Join(faces, "/");
}

/// The buttons of these actions, as alternatives.
Faces Buttons(const std::vector<const char*>& actions)
{
    Faces faces;
    for (const char* action : actions) std::ranges::copy(ButtonFace::ForAction(action), std::back_inserter(faces));
    return Join(faces, "/");
}

// One action may have several faces, which are alternatives joined by "/". Several actions form a
// chord, for which FacesFor gives one face per action: Super has SPModifier and SP1, so its two
// faces are joined by "+".
ControlUse Use(const char* text, Deed deed)
{
    const std::vector<const char*>& actions = FightDeeds::ActionsFor(deed);
    const bool isChord = actions.size() > 1;
    // Only the first key is shown, so Super appears as U although Digit1 and Numpad1 do the same.
    // front() needs a deed with at least one key.
    return {text, Keys({FightDeeds::KeysFor(deed).front()}),
            isChord ? Join(FightDeeds::FacesFor(deed, DeviceKind::Gamepad), "+") : Buttons(actions)};
}

/// The gamepad's buttons for reversals. Every special can be a reversal, so these are the button that is held for
/// specials, and each of the specials' own buttons.
Faces Reversals()
{
    // Starts with the whole chord of Super and then adds only the last button of the others, which
    // gives SPModifier + SP1 / SP2 / SP3.
    Faces faces = Join(FightDeeds::FacesFor(Deed::Super, DeviceKind::Gamepad), "+");
    for (const Deed deed : {Deed::Signature, Deed::Special}) {
        const Faces chord = FightDeeds::FacesFor(deed, DeviceKind::Gamepad);
        // back() is the special's own button because the table names the modifier first. It must
        // not be called on an empty chord, which occurs if no button is found for the actions.
        if (!chord.empty()) faces.insert(faces.end(), {Joint("/"), chord.back()});
    }
    return faces;
}

// The family is read once and used for both the control's name and its face, so the two match.
Faces MenuButton(GamepadButtonProfile::Role role)
{
    const GamepadFamily family = GamepadFamilyTracker::Family();
    return {ButtonFace::Of(GamepadButtonProfile::ControlName(role, family), family)};
}

}

std::vector<ControlUse> ControlsGuide::InTheRing()
{
    // Walking and dashing are written out since each of these rows covers two deeds, while Use can
    // describe only one.
    return {Use("k_CTRL_TAP", Deed::Tap),
            Use("k_CTRL_SWIPE", Deed::Swipe),
            Use("k_CTRL_CHARGE", Deed::Charge),
            Use("k_CTRL_BLOCK", Deed::Block),
            {"k_CTRL_WALK", Keys({Key::A, Key::D}), {}},
            {"k_CTRL_DASH", Keys({Key::W, Key::S}), Buttons({"LeftStick", "Dpad"})},
            Use("k_CTRL_TAUNT", Deed::Taunt),
            Use("k_CTRL_SPECIAL_3", Deed::Super),
            Use("k_CTRL_SPECIAL_2", Deed::Signature),
            Use("k_CTRL_SPECIAL_1", Deed::Special),
            Use("k_CTRL_TAG", Deed::Tag),
            Use("k_CTRL_TAG_2", Deed::Tag2),
            Use("k_CTRL_ASSIST", Deed::Assist),
            Use("k_CTRL_MANAGER", Deed::Manager),
            Use("k_CTRL_AUTO_FIGHT", Deed::AutoPlay)};
}

std::vector<ControlUse> ControlsGuide::ByHand()
{
    const auto sign = [](const char* name) { return ButtonFace{.sign = name, .color = Color()}; };
    const ButtonFace tap = sign("GestureTap"), hold = sign("GestureHold"), right = sign("GestureRight");
    // Gestures fill the place of the keys; the list of gamepad buttons stays empty.
    return {{"k_CTRL_TAP", {tap}, {}},
            {"k_CTRL_SWIPE", {right}, {}},
            {"k_CTRL_CHARGE", {hold}, {}},
            {"k_CTRL_BLOCK", {sign("GestureEdge"), hold}, {}},
            {"k_CTRL_DASH", {right, Joint("/"), sign("GestureLeft")}, {}},
            {"k_CTRL_TAUNT", {sign("GestureUp")}, {}},
            {"k_CTRL_TAG", {sign("MatchTag"), tap}, {}}};
}

std::vector<ControlUse> ControlsGuide::Everywhere()
{
    using GamepadButtonProfile::Role;
    // A row without keys and buttons is a heading for the rows after it, so the order of the list
    // matters.
    std::vector<ControlUse> uses{{"k_CTRL_SEC_FIGHT", {}, {}}};
    std::ranges::copy(InTheRing(), std::back_inserter(uses));
    std::ranges::copy(
        std::vector<ControlUse>{
            {"k_CTRL_REVERSAL", Keys({Key::U, Key::I, Key::O}), Reversals()},
            Use("k_CTRL_PAUSE", Deed::Pause),
            {"k_CTRL_SKIP", Keys({Key::Escape}), Buttons({"Cheat"})},
            {"k_CTRL_SEC_QTE", {}, {}},
            {"k_CTRL_PIN", Keys(FightDeeds::KeysFor(Deed::Pin)), Buttons({"Pin"})},
            {"k_CTRL_ARROWS", Keys({Key::W, Key::A, Key::S, Key::D}), Buttons({"RightStick", "QTE"})},
            {"k_CTRL_SEC_MENUS", {}, {}},
            {"k_CTRL_CURSOR", Keys({Key::Tab, Key::UpArrow, Key::DownArrow}), Buttons({"LeftStick", "Dpad"})},
            {"k_CTRL_SELECT", Keys({Key::Enter}), MenuButton(Role::Confirm)},
            {"k_CTRL_BACK", Keys({Key::Escape}), MenuButton(Role::Back)},
            {"k_CTRL_SCROLL", {}, Buttons({"RightStick"})},
            {"k_CTRL_FULLSCREEN", Keys({Key::F11}), {}}},
        std::back_inserter(uses));
    return uses;
}

/// The function of a gamepad control. If it has several, the main one.
ControlUse ControlsGuide::OfButton(std::string_view control)
{
    constexpr std::pair<std::string_view, const char*> sticks[] = {
        {"leftStick", "k_CTRL_DASH"}, {"rightStick", "k_CTRL_ARROWS"}, {"dpad", "k_CTRL_DPAD"}};
    constexpr std::pair<const char*, const char*> actions[] = {
        {"Tap", "k_CTRL_TAP"},     {"Swipe", "k_CTRL_SWIPE"},     {"Charge", "k_CTRL_CHARGE"},
        {"Taunt", "k_CTRL_TAUNT"}, {"Block", "k_CTRL_BLOCK"},     {"SPModifier", "k_CTRL_SPECIALS"},
        {"Tag", "k_CTRL_TAG"},     {"Manager", "k_CTRL_MANAGER"}, {"Pause", "k_CTRL_PAUSE"}};
    const Faces face{ButtonFace::Of(control, GamepadFamilyTracker::Family())};
    // Two faces count as the same button if they look the same, by text and by symbol.
    const auto isIt = [&](const ButtonFace& other) {
        return other.text == face.front().text && other.sign == face.front().sign;
    };
    // Sticks and the d-pad are recognised by name, before any faces are compared.
    for (const auto& [stick, text] : sticks)
        if (stick == control) return {text, face, face};
    // The order of the table decides which function is the main one: a button that serves both Tap
    // and Block gets the text of Tap.
    for (const auto& [action, text] : actions)
        if (std::ranges::any_of(ButtonFace::ForAction(action), isIt)) return {text, face, face};
    // A control without a known function still gets its face, with an empty text.
    return {"", face, face};
}
