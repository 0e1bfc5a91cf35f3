/*
 * Shows one perk as a row with a column for each pass, and explains it in a tooltip on request.
 * EnablePerk() keeps the key, from which OnButton_Info() later forms the key of the explanation.
 */
#include "screens/vip/PanelPopupVipPerkObject.h"

#include "engine/base/Fields.h"
#include "engine/data/Texts.h"
#include "engine/scene/ListedComponent.h"
#include "engine/ui/widgets/Label.h"
#include "ui/framework/PanelTooltip.h"

LISTED_COMPONENT(PanelPopupVipPerkObject);

void PanelPopupVipPerkObject::Describe(Fields& f)
{
    MEMBERS(f, labelPerk, marks, labels, &PanelPopupVipPerkObject::OnButton_Info);
    SKIPPED(f, m_key);
}

void PanelPopupVipPerkObject::EnablePerk(const std::string& key, const std::array<float, passes>& factors)
{
    m_key = key;
    labelPerk->SetText(Texts::Get(key));
    for (size_t i = 0; i < passes; ++i) {
        // Each column shows one of three things: 0 gives "-", exactly 1 gives the mark and no
        // text, and 1.5 gives "x1.5" without a mark.
        marks[i]->SetActive(factors[i] == 1.0f);
        labels[i]->SetText(factors[i] > 1.0f ? Texts::Fill("x{0:0.##}", factors[i]) : factors[i] > 0.0f ? "" : "-");
    }
}

void PanelPopupVipPerkObject::OnButton_Info()
{
    PanelTooltip::AttemptShowTooltip(labelPerk->Object(), Texts::Get(m_key + "_DESC"),
                                     {.seconds = 3.0f, .follow = PanelTooltip::Follow::UntilMoved});
}
