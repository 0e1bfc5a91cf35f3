/*
 * Shows one or two key caps for a deed, centred on the object. Refresh runs on activation, when
 * the device changes, and when the deed changes while the hint is active.
 */
#include "fight/hud/buttons/FightButtonHint.h"

#include "core/input/DeviceInUse.h"
#include "engine/base/Bind.h"
#include "engine/base/Fields.h"
#include "fight/hud/buttons/KeyCap.h"
#include "fight/kinds/eButton.h"

#include <utility>

static constexpr float gap = 4.0f;

void FightButtonHint::Describe(Fields& f)
{
    MEMBERS(f, deed, first, second);
    SKIPPED(f, m_device, m_width);
}

void FightButtonHint::SetSpecial(eButton button)
{
    SetDeed(button == eButton::MOVE_1   ? FightDeed::Super
            : button == eButton::MOVE_2 ? FightDeed::Signature
                                        : FightDeed::Special);
}

void FightButtonHint::SetDeed(FightDeed shown)
{
    // The deed is stored in any case. An inactive hint isn't redrawn here, because OnActivated
    // does so later.
    if (std::exchange(deed, shown) != shown && IsActive()) Refresh();
}

void FightButtonHint::OnActivated()
{
    m_device = DeviceInUse::Changed().Connect(Bind(this, &FightButtonHint::Refresh));
    Refresh();
}

/// Arranges the keys side by side around the middle.
void FightButtonHint::Refresh()
{
    const std::vector<ButtonFace> faces = FightDeeds::FacesFor(deed);
    KeyCap* const caps[] = {first.Get(), second.Get()};
    float widths[] = {0.0f, 0.0f};
    for (size_t i = 0; i < 2; ++i) {
        caps[i]->Object().SetActive(i < faces.size());
        if (i < faces.size()) widths[i] = caps[i]->Show(faces[i]);
    }
    const bool hasBoth = faces.size() == 2;
    m_width = widths[0] + widths[1] + (hasBoth ? gap : 0.0f);
    // Each cap moves by half of the other's width plus half the gap. Widths of 30 and 40 put the
    // centres at -22 and 17, so the pair reaches from -37 to 37 with 4 units between.
    first->Object().SetLocalX(hasBoth ? -(widths[1] + gap) / 2.0f : 0.0f);
    second->Object().SetLocalX((widths[0] + gap) / 2.0f);
}
