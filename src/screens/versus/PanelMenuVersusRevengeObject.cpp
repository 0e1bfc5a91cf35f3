#include "screens/versus/PanelMenuVersusRevengeObject.h"

#include "backend/QV_Session.h"
#include "engine/base/Fields.h"
#include "engine/data/Texts.h"
#include "engine/scene/ListedComponent.h"
#include "engine/ui/Widgets.h"
#include "roster/CharacterDetails.h"
#include "roster/Warehouse.h"
#include "ui/shared/cards/PanelMenuSquadObject.h"

LISTED_COMPONENT(PanelMenuVersusRevengeObject);

void PanelMenuVersusRevengeObject::Describe(Fields& f)
{
    MEMBERS(f, objSquad, textureUser, labelName, labelLevel, labelRating,
            &PanelMenuVersusRevengeObject::OnButton_Select);
    SKIPPED(f, OnSelect);
}

void PanelMenuVersusRevengeObject::EnableRevengeObj(const QV_Session& session)
{
    const QV_SessionUserInfo& opponent = session.OppnInfo();
    labelName->SetText(opponent.name);
    labelLevel->SetText(Texts::Format("k_EVENT_UNLOCKED_LEVEL", std::max(opponent.profileScores.level, 1)));
    labelRating->SetText(Texts::Format("k_VS_REVENGE_RATING", static_cast<int64_t>(opponent.profileScores.BestFive())));
    const CharacterDetails* best = Warehouse::Current().m_CharMasterCollection.GetCharacter(opponent.customData);
    objSquad->Object().SetActive(best);
    textureUser->Object().SetActive(!best);
    if (best) {
        objSquad->InitSquad(*best, false);
        objSquad->EnableSquadInfo(*best);
        // hidden, since only the rating from the table is known, not the opponent's training
        objSquad->labelRating->SetText("");
    }
    Object().SetActive(true);
}
