/*
 * Makes the alliance's components, its menu and its popups known to the UI framework. Components
 * are registered by type, the menu is listed under its state, and each popup is listed with a
 * function that opens it. Popups that need an alliance or a member get one from MadeUpAlliance, so
 * opening them here takes no alliance from the servers.
 */
#include "backend/clans/QV_Clan.h"
#include "screens/alliance/MadeUpAlliance.h"
#include "screens/alliance/PanelMenuAlliance.h"
#include "screens/alliance/popups/PanelPopupAllianceClanInfo.h"
#include "screens/alliance/popups/PanelPopupAllianceEdit.h"
#include "screens/alliance/popups/PanelPopupAllianceIconSelect.h"
#include "screens/alliance/popups/PanelPopupAllianceJoinPrompt.h"
#include "screens/alliance/popups/PanelPopupAllianceLeaderboard.h"
#include "screens/alliance/popups/PanelPopupAllianceUserSearch.h"
#include "screens/alliance/popups/PanelPopupCountrySelect.h"
#include "screens/alliance/treasury/PanelPopupAllianceDonate.h"
#include "screens/alliance/treasury/PanelPopupAllianceDonateSelect.h"
#include "ui/framework/MenuScreens.h"
#include "ui/framework/popups/Popups.h"

// Declarations are enough for these classes, because they are only named as template arguments of
// RegisterListed. The menu and the popups listed below are included with their headers instead.
class PanelMenuAllianceChatObject;
class PanelMenuAllianceClanObject;
class PanelMenuAllianceClanSearch;
class PanelMenuAllianceCountryObject;
class PanelMenuAllianceCreate;
class PanelMenuAllianceFeed;
class PanelMenuAllianceHome;
class PanelMenuAllianceInfo;
class PanelMenuAllianceJoin;
class PanelMenuAllianceMemberObject;
class PanelMenuAllianceMembers;
class PanelMenuAllianceProgress;
class PanelMenuAllianceProgressObject;
class PanelMenuAllianceTreasury;
class PanelMenuSocialUserObject;
class PanelPlayerBubble;
class PanelPlayerBubbleObject;
class PanelPopupAllianceDonateSelectGroupObject;
class PanelPopupAllianceIconSelectObject;
class PanelPopupAllianceLeaderboardObject;
class TreasuryDetailDonorItem;

void AllianceScreens()
{
    ComponentTypes::RegisterListed<PanelMenuAllianceJoin, PanelMenuAllianceClanSearch, PanelMenuAllianceClanObject,
                                   PanelMenuAllianceCreate>();
    ComponentTypes::RegisterListed<PanelMenuAllianceHome, PanelMenuAllianceInfo, PanelMenuAllianceMembers,
                                   PanelMenuAllianceMemberObject, PanelMenuAllianceFeed, PanelMenuAllianceChatObject>();
    ComponentTypes::RegisterListed<PanelMenuSocialUserObject, PanelPlayerBubble, PanelPlayerBubbleObject,
                                   PanelMenuAllianceCountryObject, PanelPopupAllianceIconSelectObject>();
    ComponentTypes::RegisterListed<PanelMenuAllianceProgress, PanelMenuAllianceProgressObject>();
    ComponentTypes::RegisterListed<PanelMenuAllianceTreasury, TreasuryDetailDonorItem,
                                   PanelPopupAllianceDonateSelectGroupObject, PanelPopupAllianceLeaderboardObject>();
    // PanelMenuAlliance listens to the back event of this same state, so the two must agree.
    MenuScreens::List<PanelMenuAlliance>({.state = UIManager::MenuState::ALLIANCE, .isMadeWithMenu = true});
    // The functions passed to Popups::List open the popup only when they are called; listing alone
    // shows nothing.
    Popups::List<PanelPopupCountrySelect>([] { Popups::Open<PanelPopupCountrySelect>(nullptr, true); });
    Popups::List<PanelPopupAllianceIconSelect>([] { Popups::Open<PanelPopupAllianceIconSelect>(3, nullptr); });
    // The alliance is made inside the function, so each call gets a new one, and changes made to
    // it don't show up in the next.
    Popups::List<PanelPopupAllianceClanInfo>(
        [] { Popups::Open<PanelPopupAllianceClanInfo>(MadeUpAlliance::Clan(), std::string()); });
    Popups::List<PanelPopupAllianceEdit>([] { Popups::Open<PanelPopupAllianceEdit>(MadeUpAlliance::Clan()); });
    Popups::List<PanelPopupAllianceDonate>([] { Popups::Open<PanelPopupAllianceDonate>(eCurrency::Cash); });
    // The last member is Emil, a rookie. This expression keeps the alliance itself alive only
    // until Open returns.
    Popups::List<PanelPopupAllianceDonateSelect>(
        [] { Popups::Open<PanelPopupAllianceDonateSelect>(MadeUpAlliance::Clan()->members.back()); });
    // The remaining popups take no arguments, so no invented data is handed to them.
    Popups::List<PanelPopupAllianceLeaderboard>([] { Popups::Open<PanelPopupAllianceLeaderboard>(); });
    Popups::List<PanelPopupAllianceJoinPrompt>([] { Popups::Open<PanelPopupAllianceJoinPrompt>(); });
    Popups::List<PanelPopupAllianceUserSearch>([] { Popups::Open<PanelPopupAllianceUserSearch>(); });
}
