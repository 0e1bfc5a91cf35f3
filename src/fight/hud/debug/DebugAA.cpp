/*
 * Lets a developer change three values of an ability while the game runs. Setup ties each row to a
 * field of the ability by reference, so sliders and buttons write straight into it. The ability
 * must therefore live until the next Setup or the panel's destruction, which cut these
 * connections.
 */
#include "fight/hud/debug/DebugAA.h"

#include "engine/base/Fields.h"
#include "engine/data/Text.h"
#include "engine/ui/Widgets.h"
#include "fight/abilities/assist/AssistAbility.h"

#include <algorithm>
#include <cmath>

void DebugAA::Describe(Fields& f)
{
    Component::Describe(f);
    MEMBERS(f, heading, impactPerc, impactValue, impactDuration);
    SKIPPED(f, m_untilClosed);
}

static float RoundedWithin(float value, float end)
{
    constexpr float parts = 100.0f; // values are rounded to hundredths
    return std::clamp(std::nearbyint(value * parts) / parts, 0.0f, end);
}

float DebugAA::Step(float value, int way, float end)
{
    constexpr float step = 0.25f;
    const float whole = std::trunc(value);
    // Multiples of a quarter are exact in binary, so comparing with 0 works: 1.25 steps up to 1.5,
    // while 1.3 becomes 1.0 in either direction.
    const bool isOnStep = std::fmod(value - whole, step) == 0.0f;
    return RoundedWithin(isOnStep ? value + step * static_cast<float>(way) : whole, end);
}

void DebugAA::Setup(AssistAbility& ability)
{
    // Without this, the controls would go on changing the previous ability as well.
    m_untilClosed.Clear();
    heading->SetText(Text::Format("{0} [{1}]", EnumText(ability.m_Category), EnumText(ability.m_SubType)));
    ShowRow(*impactPerc, "Percent", ability.m_ImpactPerc, 50.0f, ability.m_ImpactPerc >= 0.0f);
    ShowRow(*impactValue, "Value", ability.m_ImpactValue, 1000.0f, ability.m_ImpactValue >= 0.0f);
    // A duration of 0 hides its row, whereas the two values above are hidden only if negative.
    ShowRow(*impactDuration, "Seconds", ability.m_ImpactDuration, 30.0f, ability.m_ImpactDuration > 0.0f);
    Object().SetActive(true);
}

/// Shows a value with its slider; hidden if the ability doesn't use this value.
void DebugAA::ShowRow(SceneObject& row, const char* title, float& value, float end, bool isShown)
{
    Slider& slider = *row.GetInChildren<Slider>(true);
    // The handlers below keep copies of this function. It refers to the row, the slider and the
    // ability's field themselves, which outlast this call.
    const auto show = [&row, &slider, &value, end](float now) {
        value = now;
        slider.SetValue(now / end, false);
        row.FindDeep("value")->Get<Label>()->SetText(Text::Format("{0:F2}", now));
    };
    row.SetActive(isShown);
    if (!isShown) return;
    row.FindDeep("title")->Get<Label>()->SetText(title);
    row.FindDeep("value")->Get<Label>()->SetText(Text::Format("{0:F2}", value));
    slider.SetValue(value / end, false);
    // The slider gives a part of the range: 0.5 with an end of 30 sets 15 seconds.
    m_untilClosed.Add(slider.changed, this, [=](float part) { show(RoundedWithin(part * end, end)); });
    for (const auto& [button, way] : {std::pair("buttonMinus", -1), std::pair("buttonPlus", 1)})
        m_untilClosed.Add(row.FindDeep(button)->Get<Button>()->clicked, this,
                          [=, &value] { show(Step(value, way, end)); });
}
