#include "screens/squad/details/PanelPopUpStats.h"

#include "engine/base/Fields.h"
#include "engine/data/Texts.h"
#include "engine/scene/ListedComponent.h"
#include "engine/ui/Widgets.h"
#include "roster/CharacterDetails.h"
#include "roster/stats/InFight.h"
#include "roster/talents/TalentTreeManager.h"
#include "ui/shared/LivingGuest.h"

#include <cmath>

LISTED_COMPONENT(PanelPopUpStats);

void PanelPopUpStats::Describe(Fields& f)
{
    PopUpBase::Describe(f);
    MEMBERS(f, labelTitle, Description, StatsTitle, StatsValue);
}

/// Returns the difference with its sign, green for more and red for less.
static std::string ColorizeByDelta(float delta, const char* format)
{
    const std::string number = Texts::Fill(format, delta);
    return delta > 0.0f ? "[6BE38A]+" + number + "[-]" : delta < 0.0f ? "[FF9C8C]" + number + "[-]" : number;
}

void PanelPopUpStats::ShowPopup(const CharacterDetails& details, const std::string& stateType)
{
    LivingGuest::GuestBeside(*this).Show(details);
    constexpr const char *whole = "{0:n0}", *percent = "{0:0.##}%";
    const TalentTreeManager& talents = TalentTreeManager::Current();
    const CharacterBaseStatInfo base =
        details.GetBaseStatsBeforeTalentBoosts(details.m_currentRank, details.m_currentLevel);
    const auto line = [](const char* key, float own, float added, const char* format) {
        return Texts::Format(key, Texts::Fill(format, own), ColorizeByDelta(added, format));
    };
    /// Rounds the wrestler's own part and the talents' part to whole numbers, so that they add up to the sum above.
    const auto amount = [&](float own, float now) {
        return line("k_POPUPSTATS_LINE", std::ceil(own), std::ceil(now) - std::ceil(own), whole);
    };
    /// Adds a line about a number that `made` converts to its effect in a fight. The line shows, in percent, what the
    /// wrestler's `own` number does (and `beside`, which is added to it), and what talents add by raising that number
    /// by `part`. Both are rounded as they are shown, so that they add up to the sum above.
    const auto inFight = [&](const char* key, float (*made)(float), float own, float part, float beside = 0.0f) {
        const auto read = [made](float value) { return std::round(10'000.0f * made(value)) / 100.0f; };
        const float before = read(own), now = read(own + own * part);
        return line(key, beside + before, now - before, percent);
    };
    const auto show = [&](const char* title, const std::string& value, const std::string& lines) {
        StatsTitle->SetText(Texts::Get(title));
        StatsValue->SetText(value);
        Description->SetText(lines);
    };
    labelTitle->SetText(Texts::Get("k_STATS"));
    if (stateType == "Health")
        show("k_HEALTH", Texts::Fill(whole, std::ceil(details.m_Health)), amount(base.Health, details.m_Health));
    if (stateType == "Attack")
        show("k_POWER", Texts::Fill(whole, std::ceil(details.m_Damage)), amount(base.Damage, details.m_Damage));
    if (stateType == "Block")
        show("k_BLOCK", Texts::Fill(percent, InFight::BlockedPart(details.m_BlockPrevent) * 100.0f),
             inFight("k_POPUPSTATS_LINE", InFight::BlockedPart, base.BlockPrevent,
                     talents.GetBlockRateModifierFromTalents()));
    if (stateType == "Crit")
        show("k_SQUAD_CRITICAL", Texts::Fill(percent, details.m_CritPercent * 100.0f),
             inFight(
                 "k_POPUPSTATS_CRIT_RATE", [](float rate) { return rate; }, base.CritRate,
                 talents.GetCritRateModifierFromTalents()) +
                 "\n" +
                 inFight("k_POPUPSTATS_CRIT_DAMAGE", InFight::CriticalExtra, base.CritDamage,
                         talents.GetCritDamageModifierFromTalents(), 100.0f));
}
