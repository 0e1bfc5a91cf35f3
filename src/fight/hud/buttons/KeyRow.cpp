/*
 * Lays out key caps from left to right and shrinks them if they exceed the room. Caps are reused:
 * the row grows to the longest list so far and hides those it doesn't need.
 */
#include "fight/hud/buttons/KeyRow.h"

#include "core/input/ButtonFace.h"
#include "engine/base/Fields.h"
#include "engine/ui/layout/Template.h"
#include "fight/hud/buttons/KeyCap.h"

void KeyRow::Describe(Fields& f)
{
    MEMBERS(f, room);
    SKIPPED(f, m_caps);
}

void KeyRow::Show(const std::vector<ButtonFace>& faces)
{
    constexpr float gap = 4.0f;
    while (m_caps.size() < faces.size()) m_caps.emplace_back(Templates::Make<KeyCap>("Component/KeyCap", Object()));
    float x = 0.0f;
    for (size_t i = 0; i < m_caps.size(); ++i) {
        m_caps[i]->Object().SetActive(i < faces.size());
        if (i >= faces.size()) continue;
        const float width = m_caps[i]->Show(faces[i]);
        m_caps[i]->Object().SetLocalX(x + width / 2.0f);
        x += width + gap;
    }
    // Widths of 40 and 52 make x 100, including the gap after the last cap. A room of 50 then
    // halves sizes and positions, moving the centres from 20 and 70 to 10 and 35.
    const float fit = room > 0.0f && x > room ? room / x : 1.0f;
    for (const Ref<KeyCap>& cap : m_caps) {
        cap->Object().SetLocalScale(Vec3(fit));
        cap->Object().SetLocalX(cap->Object().LocalPosition().x * fit);
    }
}
