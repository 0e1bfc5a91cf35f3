/*
 * Turns the kind of a hint into at most two key caps for the device in use: one printed key for a
 * keyboard, one or two buttons for a gamepad, and nothing otherwise. KeyFor and PadButtonsFor look
 * the kind up, Faces builds the pictures, and Refresh shows and places them. Refresh runs on
 * activation, on a change of device, and on a new kind while the hint is active; both caps must be
 * set by then.
 */
#include "fight/hud/FightButtonHint.h"

#include "core/input/DeviceInUse.h"
#include "core/input/GamepadFamilyTracker.h"
#include "engine/base/Bind.h"
#include "engine/base/EnumTable.h"
#include "engine/base/Fields.h"
#include "engine/input/SystemKeys.h"
#include "fight/hud/KeyCap.h"
#include "fight/input/KeyboardFightInputSource.h"

namespace {

using Kind = FightButtonHint::Kind;
using Deed = KeyboardFightInputSource::Deed;

constexpr float gap = 4.0f;
constexpr const char* modifier = "rightShoulder";

Key KeyFor(Kind kind)
{
    switch (kind) {
    case Kind::Special:
        return KeyboardFightInputSource::KeyFor(Deed::Special);
    case Kind::Signature:
        return KeyboardFightInputSource::KeyFor(Deed::Signature);
    case Kind::Super:
        return KeyboardFightInputSource::KeyFor(Deed::Super);
    case Kind::Tag:
        return KeyboardFightInputSource::KeyFor(Deed::Tag);
    case Kind::Tag2:
        return KeyboardFightInputSource::KeyFor(Deed::Tag2);
    case Kind::Manager:
        return KeyboardFightInputSource::KeyFor(Deed::Manager);
    case Kind::AutoPlay:
        return KeyboardFightInputSource::KeyFor(Deed::AutoPlay);
    case Kind::Run:
        return KeyboardFightInputSource::KeyFor(Deed::DashForward);
    case Kind::Strike:
        return KeyboardFightInputSource::KeyFor(Deed::Tap);
    case Kind::Block:
        return KeyboardFightInputSource::KeyFor(Deed::Block);
    case Kind::Assist:
        return KeyboardFightInputSource::KeyFor(Deed::Assist);
    case Kind::Pause:
        break;
    }
    // Only Pause leaves the switch and gets here.
    return Key::Escape;
}

// Returns no more than two names, since Refresh has only two caps. In a pair the modifier comes
// first and so stands on the left.
std::vector<const char*> PadButtonsFor(Kind kind)
{
    switch (kind) {
    case Kind::Special:
        return {modifier, "buttonWest"};
    case Kind::Signature:
        return {modifier, "buttonSouth"};
    case Kind::Super:
        return {modifier, "buttonEast"};
    case Kind::Tag:
        return {"rightTrigger"};
    case Kind::Tag2:
        return {modifier, "rightTrigger"};
    case Kind::Manager:
        return {"leftTrigger"};
    case Kind::AutoPlay:
        return {"leftStickPress"};
    case Kind::Run:
        return {"leftStick"};
    case Kind::Strike:
        return {"buttonWest"};
    case Kind::Block:
        return {"leftShoulder"};
    case Kind::Assist:
        return {modifier, "leftTrigger"};
    case Kind::Pause:
        break;
    }
    return {"start"};
}

}

const EnumTable& NamesOf(FightButtonHint::Kind)
{
    // The numbers must follow the order of the enum Kind.
    static const EnumTable names{{"Special", 0}, {"Signature", 1}, {"Super", 2},  {"Tag", 3},
                                 {"Tag2", 4},    {"Manager", 5},   {"Pause", 6},  {"AutoPlay", 7},
                                 {"Run", 8},     {"Strike", 9},    {"Block", 10}, {"Assist", 11}};
    return names;
}

void FightButtonHint::Describe(Fields& f)
{
    MEMBERS(f, kind, first, second);
    SKIPPED(f, m_device);
}

void FightButtonHint::SetSpecial(eButton button)
{
    // Any button other than MOVE_1 and MOVE_2 counts as Special.
    SetKind(button == eButton::MOVE_1 ? Kind::Super : button == eButton::MOVE_2 ? Kind::Signature : Kind::Special);
}

void FightButtonHint::SetKind(Kind shown)
{
    kind = shown;
    // An inactive hint only stores the kind; OnActivated draws it later.
    if (IsActive()) Refresh();
}

void FightButtonHint::OnActivated()
{
    m_device = DeviceInUse::Changed().Connect(Bind(this, &FightButtonHint::Refresh));
    Refresh();
}

std::vector<ButtonFace> FightButtonHint::Faces() const
{
    std::vector<ButtonFace> faces;
    // The caps show what is printed on the key, which SystemKeys looks up.
    if (DeviceInUse::Current() == DeviceKind::Keyboard) faces.push_back({.text = SystemKeys::PrintedOn(KeyFor(kind))});
    if (DeviceInUse::Current() == DeviceKind::Gamepad)
        for (const char* button : PadButtonsFor(kind))
            faces.push_back(ButtonFace::Of(button, GamepadFamilyTracker::Family()));
    return faces;
}

/// Side by side about the middle.
void FightButtonHint::Refresh()
{
    const std::vector<ButtonFace> faces = Faces();
    KeyCap* const caps[] = {first.Get(), second.Get()};
    float widths[] = {0.0f, 0.0f};
    for (size_t i = 0; i < 2; ++i) {
        caps[i]->Object().SetActive(i < faces.size());
        if (i < faces.size()) widths[i] = caps[i]->Show(faces[i]);
    }
    const bool hasBoth = faces.size() == 2;
    // Centres the pair as a whole, not the gap. With widths 30 and 50, the first cap is at -27 and
    // the second at 17, so together they reach from -42 to 42 with 4 units between them. A single
    // cap stays at 0, and the second is then hidden.
    first->Object().SetLocalX(hasBoth ? -(widths[1] + gap) / 2.0f : 0.0f);
    second->Object().SetLocalX((widths[0] + gap) / 2.0f);
}
