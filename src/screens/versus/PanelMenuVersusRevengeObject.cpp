#include "screens/versus/PanelMenuVersusRevengeObject.h"

#include "backend/QV_Session.h"
#include "engine/base/Fields.h"
#include "engine/data/Text.h"
#include "engine/data/Texts.h"
#include "engine/scene/ListedComponent.h"
#include "engine/ui/Widgets.h"
#include "roster/CharacterDetails.h"
#include "roster/Warehouse.h"
#include "ui/shared/cards/PanelMenuSquadObject.h"

LISTED_COMPONENT(PanelMenuVersusRevengeObject);

void PanelMenuVersusRevengeObject::Describe(Fields& f)
{
    MEMBERS(f, objSquad, labelName, labelLevel, &PanelMenuVersusRevengeObject::OnButton_Select);
    SKIPPED(f, OnSelect);
}

/// "Titan|STAR_1", as his game has sent it. Null for what makes no sense.
static const CharacterDetails* CharacterNamed(const std::string& text)
{
    const std::vector<std::string> parts = Text::Split(text, "|");
    if (parts.size() != 2) return nullptr;
    const auto name = EnumFrom<eCharacterNames>(parts[0]);
    const auto stars = EnumFrom<eRarity>(parts[1]);
    return name && stars ? Warehouse::Current().m_CharMasterCollection.GetCharacter(*name, *stars) : nullptr;
}

void PanelMenuVersusRevengeObject::EnableRevengeObj(const QV_Session& session)
{
    const QV_SessionUserInfo& opponent = session.OppnInfo();
    labelName->SetText(opponent.name);
    labelLevel->SetText(Texts::Format("k_EVENT_UNLOCKED_LEVEL", std::max(opponent.profileScores.level, 1)));
    const CharacterDetails* best = CharacterNamed(opponent.customData);
    objSquad->Object().SetActive(best);
    if (best) {
        objSquad->InitSquad(*best, false);
        objSquad->EnableSquadInfo(*best, false);
    }
    Object().SetActive(true);
}
