/*
 * Sorts events by mode: both season modes count outright, while the PvE and quest modes count only
 * with a certain objective or quest type.
 */
#include "modes/events/AllianceEvents.h"

#include "modes/events/EventData.h"

bool AllianceEvents::IsAllianceEvent(const EventData& event)
{
    switch (event.mode) {
    case eGameMode::ALLIANCE_SEASONS:
    case eGameMode::ALLIANCE_WAR_SEASONS:
        return true;
    case eGameMode::ALLIANCE_EVENT:
        return event.pveModeObjective == ePvEEventMode::EVENT_SET;
    case eGameMode::QUEST:
        return event.objQuestMode == eQuestType::ALLIANCE_QUEST;
    default:
        return false;
    }
}
