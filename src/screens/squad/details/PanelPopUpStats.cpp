#include "screens/squad/details/PanelPopUpStats.h"

#include "core/audio/AudioManager.h"
#include "engine/base/Fields.h"
#include "engine/data/Texts.h"
#include "engine/scene/ListedComponent.h"
#include "engine/ui/Widgets.h"
#include "roster/CharacterDetails.h"
#include "roster/talents/TalentTreeManager.h"

#include <cmath>

LISTED_COMPONENT(PanelPopUpStats);

void PanelPopUpStats::Describe(Fields& f)
{
    PopUpBase::Describe(f);
    MEMBERS(f, labelTitle, Description, StatsTitle, StatsValue);
}

/// With its sign, green for more and red for less.
static std::string ColorizeByDelta(float delta, const char* format)
{
    const std::string number = Texts::Fill(format, delta);
    return delta > 0.0f ? "[6BE38A]+" + number + "[-]" : delta < 0.0f ? "[FF9C8C]" + number + "[-]" : number;
}

void PanelPopUpStats::ShowPopup(const CharacterDetails& details, const std::string& stateType)
{
    constexpr const char *whole = "{0:n0}", *percent = "{0:0.##}%";
    const TalentTreeManager& talents = TalentTreeManager::Current();
    const CharacterBaseStatInfo base =
        details.GetBaseStatsBeforeTalentBoosts(details.m_currentRank, details.m_currentLevel);
    const auto line = [](const char* key, float value, float part, const char* format) {
        return Texts::Format(key, Texts::Fill(format, value), ColorizeByDelta(value * part, format));
    };
    const auto show = [&](const char* title, const std::string& value, const std::string& lines) {
        StatsTitle->SetText(Texts::Get(title));
        StatsValue->SetText(value);
        Description->SetText(lines);
    };
    AudioManager::Instance().PlayAudio(eAudioSource::UI_STATE, "Popup");
    labelTitle->SetText(Texts::Get("k_STATS"));
    if (stateType == "Health")
        show("k_HEALTH", Texts::Fill(whole, std::ceil(details.m_Health)),
             line("k_POPUPSTATS_LINE", std::ceil(base.Health), talents.GetHealthModifierFromTalents(), whole));
    if (stateType == "Attack")
        show("k_POWER", Texts::Fill(whole, std::ceil(details.m_Damage)),
             line("k_POPUPSTATS_LINE", std::ceil(base.Damage), talents.GetAttackRateModifierFromTalents(), whole));
    if (stateType == "Block")
        show("k_BLOCK", Texts::Fill(percent, details.m_BlockPrevent * 100.0f),
             line("k_POPUPSTATS_LINE", base.BlockPrevent * 100.0f, talents.GetBlockRateModifierFromTalents(), percent));
    if (stateType == "Crit")
        show("k_SQUAD_CRITICAL", Texts::Fill(percent, details.m_CritPercent * 100.0f),
             line("k_POPUPSTATS_CRIT_RATE", base.CritRate * 100.0f, talents.GetCritRateModifierFromTalents(), percent) +
                 "\n" +
                 line("k_POPUPSTATS_CRIT_DAMAGE", base.CritDamage * 100.0f, talents.GetCritDamageModifierFromTalents(),
                      percent));
}
