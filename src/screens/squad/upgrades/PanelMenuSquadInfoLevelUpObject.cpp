/*
 * Shows one value of a celebration and moves it from old to new. Show stores the value and hides
 * the gain, ShowGain fades the gain in, and ShowPart is called with rising parts until 1 ends the
 * count.
 */
#include "screens/squad/upgrades/PanelMenuSquadInfoLevelUpObject.h"

#include "engine/base/Fields.h"
#include "engine/data/Texts.h"
#include "engine/scene/ListedComponent.h"
#include "engine/ui/Widgets.h"
#include "ui/shared/effects/StarBurst.h"

#include <algorithm>

LISTED_COMPONENT(PanelMenuSquadInfoLevelUpObject);

void PanelMenuSquadInfoLevelUpObject::Describe(Fields& f)
{
    Component::Describe(f);
    MEMBERS(f, labelStat, labelValue, widgetAdd, labelAdd, vfxStat);
    SKIPPED(f, m_value);
}

void PanelMenuSquadInfoLevelUpObject::Show(const Celebration::Value& value)
{
    m_value = value;
    labelStat->SetText(value.caption);
    // A value that has fallen shows a gain of 0, though ShowPart counts it down.
    labelAdd->SetText("+ " + Texts::Fill(value.format, std::max(value.after - value.before, 0.0f)));
    widgetAdd->SetAlpha(0.0f);
    labelValue->SetText(Texts::Fill(value.format, value.before));
}

void PanelMenuSquadInfoLevelUpObject::ShowGain(float seconds)
{
    TweenAlpha::Begin(widgetAdd->Object(), seconds, 1.0f, {.ease = Ease::Out});
}

void PanelMenuSquadInfoLevelUpObject::ShowPart(float part)
{
    // From 70 to 80, a part of 0.5 gives 75.
    labelValue->SetText(Texts::Fill(m_value.format, m_value.before + (m_value.after - m_value.before) * part));
    if (part < 1.0f) return;
    // After a skip, ShowGain may not have run for this row, so the gain is made visible here.
    widgetAdd->SetAlpha(1.0f);
    if (IsActive()) vfxStat->Play();
}
