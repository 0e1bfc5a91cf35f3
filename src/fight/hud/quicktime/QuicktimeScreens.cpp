#include "engine/scene/ComponentTypes.h"
#include "fight/hud/quicktime/PanelGameQTECircle.h"
#include "fight/hud/quicktime/PanelGameQTEDamageBar.h"
#include "fight/hud/quicktime/PanelGameQTEMatch.h"
#include "fight/hud/quicktime/PanelGameQTEMatchObject.h"
#include "fight/hud/quicktime/PanelGameQTESwing.h"
#include "fight/hud/quicktime/PanelGameQTETap.h"

void QuicktimeScreens()
{
    ComponentTypes::Register<PanelGameQTE, PanelGameQTESwing, PanelGameQTEMatch, PanelGameQTEMatchObject,
                             PanelGameQTECircle, PanelGameQTEDamageBar, PanelGameQTETap>();
}
