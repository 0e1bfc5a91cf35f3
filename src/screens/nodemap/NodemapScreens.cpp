#include "ui/framework/MenuScreens.h"

class PanelMenuEpisodeSelect;
class PanelMenuEpisodeSelectObject;
class PanelMenuNodeSelect;
class PanelMenuNodeSelectBadgeObject;
class PanelMenuNodeSelectLineObject;
class PanelMenuNodeSelectObject;

void NodemapScreens()
{
    ComponentTypes::RegisterListed<PanelMenuEpisodeSelectObject, PanelMenuNodeSelectBadgeObject,
                                   PanelMenuNodeSelectLineObject, PanelMenuNodeSelectObject>();
    MenuScreens::List<PanelMenuEpisodeSelect>({});
    MenuScreens::List<PanelMenuNodeSelect>({});
}
