/*
 * Fills one row of the controls guide with the text of an action and the keys for it. A use
 * without keys and buttons counts as a heading.
 */
#include "fight/hud/buttons/ControlRow.h"

#include "core/input/DeviceInUse.h"
#include "engine/base/Fields.h"
#include "engine/data/Texts.h"
#include "engine/ui/Widgets.h"
#include "fight/hud/buttons/KeyRow.h"
#include "fight/input/ControlsGuide.h"

#include <algorithm>

static constexpr Color headingColor{1.0f, 0.82f, 0.24f, 1.0f};

/// Returns only the first of several alternative keys, which a "/" separates, for rows with little space.
static std::vector<ButtonFace> FirstOf(std::vector<ButtonFace> faces)
{
    // Without a "/", find returns the end and nothing is erased. "A", "/", "B" becomes "A", while
    // "A", "B" stays whole.
    faces.erase(std::ranges::find(faces, "/", &ButtonFace::text), faces.end());
    return faces;
}

void ControlRow::Describe(Fields& f) { MEMBERS(f, labelUse, back, keys, buttons); }

void ControlRow::Show(const ControlUse& use)
{
    labelUse->SetText(Texts::Get(use.text));
    if (back) {
        const bool isHeading = use.keys.empty() && use.buttons.empty();
        back->SetActive(!isHeading);
        labelUse->SetColor(isHeading ? headingColor : Color());
    }
    // The device matters only if the layout has no separate row for buttons.
    const bool isOfPad = !buttons && DeviceInUse::Current() == DeviceKind::Gamepad;
    keys->Show(isOfPad ? FirstOf(use.buttons) : use.keys);
    if (buttons) buttons->Show(use.buttons);
}
