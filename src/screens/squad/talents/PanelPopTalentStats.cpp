/*
 * Shows one level of a talent: its number, its values and a bar that tells its state. ShowLevel
 * writes the texts and Setcolor the marks; they are separate, so the marks can follow the chosen
 * amount without the values being written again.
 */
#include "screens/squad/talents/PanelPopTalentStats.h"

#include "engine/base/Fields.h"
#include "engine/data/Texts.h"
#include "engine/scene/ListedComponent.h"
#include "engine/ui/Widgets.h"
#include "roster/talents/TalentCollection.h"

LISTED_COMPONENT(PanelPopTalentStats);

void PanelPopTalentStats::Describe(Fields& f)
{
    Component::Describe(f);
    MEMBERS(f, HighLight, labelLevel, talentStatLabels, fillbarsprite, &PanelPopTalentStats::OnButton_Select);
    SKIPPED(f, OnSelect);
}

void PanelPopTalentStats::ShowLevel(const TalentBase& talent, int level)
{
    labelLevel->SetText(std::to_string(level));
    const int parameters = static_cast<int>(talent.talentParameters.size());
    const float seconds = talent.GetDurationToBeApplied(level);
    int i = 0;
    for (Label* label : talentStatLabels->Object().GetAllInChildren<Label>(true)) {
        // The duration takes the row after the last parameter. With two parameters and 5 seconds,
        // rows 0 and 1 show percentages, row 2 the seconds, and further rows are hidden; without a
        // duration row 2 is hidden too.
        label->Object().SetActive(i < parameters || (i == parameters && seconds > 0.0f));
        label->SetText(i < parameters
                           ? Texts::Fill("{0:0.##}%", talent.GetParamPercentageToBeApplied(i, level) * 100.0f)
                           : Texts::Fill("{0:0.##}s", seconds));
        ++i;
    }
}

void PanelPopTalentStats::Setcolor(const Color* color, bool isNext)
{
    fillbarsprite->Object().SetActive(color != nullptr);
    if (color) fillbarsprite->SetColor(*color);
    HighLight->SetActive(isNext);
}
