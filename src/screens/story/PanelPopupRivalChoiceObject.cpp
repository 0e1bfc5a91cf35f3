#include "screens/story/PanelPopupRivalChoiceObject.h"

#include "engine/base/Fields.h"
#include "engine/scene/ListedComponent.h"
#include "engine/ui/Widgets.h"
#include "roster/teams/SquadInfo.h"
#include "screens/story/PanelPopupRivalInfo.h"
#include "ui/shared/cards/PanelMenuSquadObject.h"

LISTED_COMPONENT(PanelPopupRivalChoiceObject);

void PanelPopupRivalChoiceObject::Describe(Fields& f)
{
    MEMBERS(f, buttonRival, labelOr, &PanelPopupRivalChoiceObject::OnButton_Select,
            &PanelPopupRivalChoiceObject::OnButton_Rewards);
    SKIPPED(f, m_rival, m_select);
}

void PanelPopupRivalChoiceObject::Init(const SquadInfo& rival, bool isLast, std::function<void()> select)
{
    m_rival = rival.ID;
    m_select = std::move(select);
    buttonRival->InitSquad(rival.ID, rival.Rarity, false);
    buttonRival->EnableSquadInfo();
    // hidden, since the rival's rating grows with the player's until they fight each other
    buttonRival->labelRating->SetText("");
    // the player chooses with the button below and not with a tap on the wrestler, since the choice applies to the
    // whole season
    buttonRival->OnSelect = [this] { OnButton_Rewards(); };
    labelOr->SetActive(!isLast);
}

void PanelPopupRivalChoiceObject::OnButton_Rewards() { PanelPopupRivalInfo::ShowRewards(m_rival); }
