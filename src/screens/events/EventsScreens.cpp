#include "fight/kinds/eMoveType.h"
#include "modes/events/CampaignData.h"
#include "modes/events/EventData.h"
#include "screens/events/PanelPopupCampaignEventComplete.h"
#include "screens/events/PanelPopupCampaignEventInfo.h"
#include "screens/events/PanelPopupNewsEvent.h"
#include "screens/events/PanelPopupUnlockingConditions.h"
#include "ui/framework/MenuScreens.h"
#include "ui/framework/popups/Popups.h"

class PanelMenuCampaignEventDataObject;
class PanelMenuCampaignEventObject;
class PanelMenuCampaignEvents;
class PanelMenuEventTypeSelection;
class PanelMenuEvents;
class PanelMenuEventsObject;
class PanelMenuRTGEvents;

/// Opens the popup for an invented campaign, so that it can be looked at without a running event.
template <class Popup> static void ShowOfCampaign()
{
    EventData event;
    event.mode = eGameMode::CAMPAIGN_EVENT;
    event.league = std::make_shared<QV_League>();
    event.league->name = "The Three Towns";
    CampaignData campaign;
    campaign.m_campaignDescription = "k_CAMPAIGN_THREE_TOWNS";
    campaign.m_campaignReward.m_ItemList = {{eItemCategory::CURRENCY, 1, 0, 250}, {eItemCategory::XP, 0, 0, 40}};
    Popups::Open<Popup>(event, campaign);
}

static void ShowConditions()
{
    CampaignEventData wish;
    wish.m_ClassValue = eCharacterColors::POWERHOUSE;
    wish.m_MoveTypeValue = eMoveType::SPECIAL_MOVE;
    Popups::Open<PanelPopupUnlockingConditions>(wish, CampaignEventData::Missed{.attack = true});
}

static void ShowNews()
{
    const auto event = std::make_shared<EventData>();
    event->mode = eGameMode::PVP_EVENT;
    event->league = std::make_shared<QV_League>();
    event->league->name = "Open Ring";
    event->league->description = "Come as often as you like.";
    event->league->IsEndless = true;
    Popups::Open<PanelPopupNewsEvent>(event, "k_POP_NEWS_EV_INFO_1");
}

void EventsScreens()
{
    ComponentTypes::RegisterListed<PanelMenuEventsObject, PanelMenuCampaignEventObject,
                                   PanelMenuCampaignEventDataObject>();
    MenuScreens::List<PanelMenuEventTypeSelection>({.state = UIManager::MenuState::EVENTS});
    MenuScreens::List<PanelMenuEvents>({});
    MenuScreens::List<PanelMenuCampaignEvents>({});
    MenuScreens::List<PanelMenuRTGEvents>({});
    Popups::List<PanelPopupCampaignEventComplete>(ShowOfCampaign<PanelPopupCampaignEventComplete>);
    Popups::List<PanelPopupCampaignEventInfo>(ShowOfCampaign<PanelPopupCampaignEventInfo>);
    Popups::List<PanelPopupNewsEvent>(ShowNews);
    Popups::List<PanelPopupUnlockingConditions>(ShowConditions);
}
