#include "screens/settings/PanelPopupCredits.h"

#include "engine/base/Fields.h"
#include "engine/data/Text.h"
#include "engine/scene/ListedComponent.h"
#include "engine/ui/Widgets.h"
#include "roster/CharacterDetails.h"
#include "roster/Warehouse.h"

#include <set>

LISTED_COMPONENT(PanelPopupCredits);

void PanelPopupCredits::Describe(Fields& f)
{
    PopUpBase::Describe(f);
    MEMBERS(f, table, labelWrestlers);
}

void PanelPopupCredits::ShowPopup()
{
    std::set<std::string> names;
    for (const auto& [key, who] : Warehouse::Current().m_CharMasterCollection.CharacterDictionary())
        names.insert(who->GetNameDisplay());
    labelWrestlers->SetText(Text::Join(std::vector(names.begin(), names.end()), "\n"));
    table->Reposition();
}
