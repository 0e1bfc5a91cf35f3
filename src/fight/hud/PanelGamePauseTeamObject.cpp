#include "fight/hud/PanelGamePauseTeamObject.h"

#include "engine/base/Fields.h"
#include "engine/data/Resources.h"
#include "engine/render/Texture.h"
#include "engine/ui/Widgets.h"
#include "roster/CharacterDetails.h"

void PanelGamePauseTeamObject::Describe(Fields& f) { MEMBERS(f, textureCharacter, labelName); }

void PanelGamePauseTeamObject::EnableTeam(const CharacterDetails* details)
{
    Object().SetActive(details != nullptr);
    if (!details) return;
    textureCharacter->SetTexture(
        Resources::Load<Texture>("03_UI_Assets/Textures/Characters/" + details->m_charAssetName));
    labelName->SetText(details->GetNameDisplay());
}
