#include "fight/hud/debug/PanelMenuDebugAA.h"

#include "engine/base/Fields.h"
#include "engine/data/Text.h"
#include "engine/ui/Widgets.h"
#include "fight/abilities/assist/AssistAbilityCard.h"
#include "fight/hud/debug/DebugAA.h"
#include "roster/CharacterDetails.h"

void PanelMenuDebugAA::Describe(Fields& f)
{
    PanelBase::Describe(f);
    MEMBERS(f, heading, root, &PanelMenuDebugAA::OnClose);
}

bool PanelMenuDebugAA::Setup(const CharacterDetails& who)
{
    AssistAbilityCard* card = AssistAbilityCardCollection::ForDevelopers(who.m_eNames, who.m_characterRarity);
    if (!card || card->m_AssistAbilityList.empty()) return false;
    heading->SetText(Text::Format("{0} [{1}]", EnumText(card->m_SuperstarName), EnumText(card->m_SuperstarRarity)));
    size_t shown = 0;
    for (DebugAA* row : root->GetAllInChildren<DebugAA>(true)) {
        row->Object().SetActive(shown < card->m_AssistAbilityList.size());
        if (row->Object().IsSetActive()) row->Setup(card->m_AssistAbilityList[shown++]);
    }
    Enable(true);
    return true;
}
