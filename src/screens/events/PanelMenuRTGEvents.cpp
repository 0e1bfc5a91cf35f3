#include "screens/events/PanelMenuRTGEvents.h"

#include "engine/data/Texts.h"
#include "engine/scene/ListedComponent.h"
#include "fight/texts/GameNames.h"
#include "modes/events/EventManager.h"
#include "roster/teams/Team.h"
#include "ui/framework/popups/PanelPopupYesNo.h"
#include "ui/framework/popups/Popups.h"

LISTED_COMPONENT(PanelMenuRTGEvents);

eGameMode PanelMenuRTGEvents::Mode() const { return eGameMode::ROAD_TO_GLORY; }

/// Returns the wrestler for whom this event, a road to glory, is made; None if all wrestlers may take part.
static eCharacterNames RoadOwner(const EventData& event)
{
    const std::vector<eCharacterNames>& owners = event.modeData.entry.characterList;
    return owners.empty() ? eCharacterNames::None : owners.front();
}

PanelMenuNodeSelect::Map PanelMenuRTGEvents::GetMap() const
{
    PanelMenuNodeSelect::Map map = PanelMenuEvents::GetMap();
    if (const eCharacterNames owner = RoadOwner(*m_event); owner != eCharacterNames::None)
        map.cards = "Rtg_" + EnumText(owner);
    return map;
}

void PanelMenuRTGEvents::SelectEvent(const std::shared_ptr<EventData>& event)
{
    const EventManager::EventPtr other = EventManager::Current().GetEventWRTLeagueID(ModeTeam().m_id);
    if (!other || other == event || ModeTeam().m_bTeamEditOptionEnabled) return PanelMenuEvents::SelectEvent(event);
    if (!CheckEntry(event)) return;
    const auto answer = [this, event, other](const std::string&, PopupButtonClick click, PopUpBase* popup) {
        if (click == PopupButtonClick::CloseButtonClick) return; // the popup's cross only closes it
        popup->ClosePopup(true);
        PanelMenuEvents::SelectEvent(click == PopupButtonClick::RightButtonClick ? other : event);
    };
    Popups::Ask<PanelPopupYesNo>(
        "AnotherRTGACtive", While(StillOpen(), Bind(this, answer)),
        PanelPopupYesNo::Question{
            .title = Texts::Get("k_RTG_ANOTHER_EVENT_ACTIVE_TITLE"),
            .info = Texts::Format("k_RTG_ANOTHER_EVENT_ACTIVE_DESC", GameTexts::GetCharacterName(RoadOwner(*other))),
            .left = Texts::Get("k_START_NEW"),
            .right = Texts::Get("k_RESUME_PREVIOUS")});
}
