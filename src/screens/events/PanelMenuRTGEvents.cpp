#include "screens/events/PanelMenuRTGEvents.h"

#include "engine/scene/ListedComponent.h"
#include "modes/events/EventData.h"

LISTED_COMPONENT(PanelMenuRTGEvents);

eGameMode PanelMenuRTGEvents::Mode() const { return eGameMode::ROAD_TO_GLORY; }

PanelMenuNodeSelect::Map PanelMenuRTGEvents::GetMap() const
{
    PanelMenuNodeSelect::Map map = PanelMenuEvents::GetMap();
    const std::vector<eCharacterNames>& whose = m_event->modeData.entry.characterList;
    if (!whose.empty()) map.cards = "Rtg_" + EnumText(whose.front());
    return map;
}
