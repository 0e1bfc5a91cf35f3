#include "screens/news/MenuNotices.h"
#include "screens/news/PanelPopupNewsUpdate.h"
#include "screens/news/PanelPopupUrlRedirect.h"
#include "ui/framework/popups/Popups.h"

void NewsScreens()
{
    ComponentTypes::RegisterListed<MenuNotices>();
    Popups::List<PanelPopupNewsUpdate>(
        [] { Popups::Open<PanelPopupNewsUpdate>("WhatsNew", "", "k_NEWS_UPDATE_DESC"); });
    Popups::List<PanelPopupUrlRedirect>([] {
        Popups::Open<PanelPopupUrlRedirect>("k_URL_SURVEY_TITLE", "k_URL_SURVEY_DESC", "k_URL_SURVEY_BUTTON",
                                            "Managers", "https://example.org");
    });
}
