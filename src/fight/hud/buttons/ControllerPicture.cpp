/*
 * Adapts the picture to the family of the connected gamepad, then fills in labels and functions.
 * The names of the child objects are the keys for both lookups, so renaming one in the layout
 * changes what it shows.
 */
#include "fight/hud/buttons/ControllerPicture.h"

#include "core/input/GamepadFamilyTracker.h"
#include "engine/base/Fields.h"
#include "fight/hud/buttons/ControlRow.h"
#include "fight/hud/buttons/KeyCap.h"
#include "fight/input/ControlsGuide.h"

void ControllerPicture::Describe(Fields& f) { MEMBERS(f, stick, cross, printed, uses); }

void ControllerPicture::Show()
{
    const GamepadFamily family = GamepadFamilyTracker::Family();
    const Vec3 above{-78.0f, 16.0f, 0.0f}, below{-34.0f, -31.0f, 0.0f};
    const bool isCrossAbove = family == GamepadFamily::PlayStation;
    stick->SetLocalPosition(isCrossAbove ? below : above);
    cross->SetLocalPosition(isCrossAbove ? above : below);
    for (KeyCap* cap : printed->GetAllInChildren<KeyCap>(true)) {
        ButtonFace face = ButtonFace::Of(cap->Object().Name(), family);
        // Makes KeyCap hide its plate, so only the label or sign appears.
        face.isKey = false;
        cap->Show(face);
    }
    for (ControlRow* row : uses->GetAllInChildren<ControlRow>(true))
        row->Show(ControlsGuide::OfButton(row->Object().Name()));
}
