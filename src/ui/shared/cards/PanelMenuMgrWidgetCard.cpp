#include "ui/shared/cards/PanelMenuMgrWidgetCard.h"

#include "engine/base/Fields.h"
#include "engine/data/Resources.h"
#include "engine/render/Texture.h"
#include "engine/scene/ListedComponent.h"
#include "engine/ui/widgets/Picture.h"
#include "roster/Warehouse.h"

LISTED_COMPONENT(PanelMenuMgrWidgetCard);

void PanelMenuMgrWidgetCard::Describe(Fields& f) { MEMBERS(f, textureCharacter); }

void PanelMenuMgrWidgetCard::UpdateTeamManagerWidget(eTeamManagerName name)
{
    // The manager from the table is used, since the player's own copy has the same picture.
    if (const TeamManager* manager = Warehouse::Current().m_TeamManagerCollection.GetTeamManager(EnumText(name)))
        textureCharacter->SetTexture(
            Resources::Load<Texture>("03_UI_Assets/Textures/TeamManagers/" + manager->m_GymIcon));
}
