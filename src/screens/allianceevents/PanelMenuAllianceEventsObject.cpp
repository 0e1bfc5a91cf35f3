/*
 * Fills an event's card and checks, when its button is pressed, whether the event may be entered.
 * The season and the number of members are read at that moment, so a card filled earlier doesn't
 * decide with old values. Only if both conditions hold does the base class carry on with the
 * selection.
 */
#include "screens/allianceevents/PanelMenuAllianceEventsObject.h"

#include "backend/clans/QV_Clan.h"
#include "engine/base/Fields.h"
#include "engine/data/Texts.h"
#include "engine/scene/ListedComponent.h"
#include "engine/ui/Widgets.h"
#include "modes/events/EventData.h"
#include "screens/alliance/PanelMenuAllianceBase.h"
#include "screens/allianceevents/PanelMenuAllianceEvents.h"
#include "social/events/AllianceEventProgressionData.h"
#include "social/season/AllianceSeason.h"
#include "ui/framework/popups/PanelPopupOk.h"
#include "ui/framework/popups/Popups.h"

LISTED_COMPONENT(PanelMenuAllianceEventsObject);

void PanelMenuAllianceEventsObject::Describe(Fields& f)
{
    PanelMenuEventsObject::Describe(f);
    MEMBERS(f, labelButtonEnter);
}

void PanelMenuAllianceEventsObject::EnableEvent(const std::shared_ptr<EventData>& event)
{
    PanelMenuEventsObject::EnableEvent(event);
    labelButtonEnter->SetText(Texts::Get(event->IsPaidOnce ? "k_BUTTON_CONTINUE" : "k_EVENT_ENTER"));
}

std::optional<float> PanelMenuAllianceEventsObject::Progress() const
{
    return AllianceEventProgressionData::Of(m_data) ? std::nullopt : PanelMenuEventsObject::Progress();
}

void PanelMenuAllianceEventsObject::OnButton_Select()
{
    const std::shared_ptr<EventData> season = AllianceSeason::activeSeason();
    if (!season)
        return void(
            Popups::Open<PanelPopupOk>(Texts::Get("k_NO_SEASON_EVT_TITLE"), Texts::Get("k_NO_SEASON_EVT_DESC"), false));
    // Without an alliance the number shown is 0, and the test for `clan` still refuses entry if
    // the event requires no members. With 4 members and a requirement of 5, the popup names both
    // numbers.
    const auto clan = PanelMenuAllianceBase::MyClan();
    const int members = clan ? clan->memberCount : 0, least = season->modeData.memberCountRestriction;
    if (clan && members >= least) return PanelMenuEventsObject::OnButton_Select();
    Popups::Open<PanelPopupOk>(
        Texts::Get("k_AL_MEMBER_COUNT_RESTRICTION_TITLE"),
        Texts::Format("k_AL_MEMBER_COUNT_RESTRICTION_DESC", Text::Format("[FF9C8C]{0}[-]", members), least), false);
}
