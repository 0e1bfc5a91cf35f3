#include "screens/squad/details/PanelMenuSquadInfoItemObject.h"

#include "core/balancing/GameVariables.h"
#include "core/helpers/Utility.h"
#include "engine/base/Fields.h"
#include "engine/data/Texts.h"
#include "engine/scene/ListedComponent.h"
#include "engine/ui/Widgets.h"
#include "player/PlayerData.h"
#include "player/inventory/PlayerInventory.h"
#include "roster/CharacterDetails.h"
#include "ui/shared/PanelMenuItemObject.h"

LISTED_COMPONENT(PanelMenuSquadInfoItemObject);

void PanelMenuSquadInfoItemObject::Describe(Fields& f)
{
    Component::Describe(f);
    MEMBERS(f, objItem, labelName, labelAmount, labelActive, &PanelMenuSquadInfoItemObject::OnButton_Select);
    SKIPPED(f, OnSelect, _info, m_who);
}

void PanelMenuSquadInfoItemObject::EnableItem(const CharacterDetails& details, const ItemInfo& info)
{
    _info = info;
    m_who = details.Info();
    const int owned = PlayerData::Current().m_inventory->m_ItemsInventory.Count(info.Id());
    objItem->InitItem(false);
    objItem->EnableItem(info, false);
    objItem->ToggleInput(false);
    labelName->SetText(PanelMenuItemObject::GetTitle(info));
    labelAmount->SetText(Text::Format(owned > 0 ? "[6BE38A]x{0}[-]" : "[FF9C8C]x{0}[-]", owned));
    ShowState(details);
    OnActivated();
}

static std::string StateOfSkill(const CharacterDetails& details, int applied, int most)
{
    if (details.m_OverDriveLevel < 1) return Texts::Get("k_POP_ITEMUSE_OD_REQ");
    return applied < most ? Texts::Format("k_POP_ITEMUSE_SKILL_TOTAL", applied, most)
                          : Texts::Get("k_POP_ITEMUSE_OD_MAXED");
}

static std::string StateOfFreeAgent(const CharacterDetails& details)
{
    if (details.m_iCountAppliedFreeAgent < 1) return {};
    if (details.m_FreeAgentActivatedTimeStamp < 0) return Texts::Get("k_READY_TO_ACTIVATES");
    return Texts::Get(details.m_IsFreeAgentTypeActive ? "k_FREE_AGENT_ACTIVE_TILL" : "k_FREE_AGENT_ACTIVATES_AFTER") +
           " " + Utility::GetTimeString(details.m_FreeAgentTimeRemaining);
}

void PanelMenuSquadInfoItemObject::ShowState(const CharacterDetails& details)
{
    const CHAR_DATA& limits = GameVariables::Instance().CharData;
    const int stones = details.GetAppliedODMats();
    switch (_info.Item) {
    case eItemCategory::OVERDRIVE_MATERIAL:
        return labelActive->SetText(
            stones < limits.MAX_OVERDRIVE_ITEM_COUNT
                ? Texts::Format("k_POP_ITEMUSE_OD_TOTAL", stones, limits.MAX_OVERDRIVE_ITEM_COUNT)
                : Texts::Get("k_POP_ITEMUSE_OD_MAXED"));
    case eItemCategory::SKILL_MATERIAL_SMASH:
        return labelActive->SetText(
            StateOfSkill(details, details.m_iCountAppliedSmashSkill, limits.MAX_SMASH_SKILL_PER_CHAR));
    case eItemCategory::SKILL_MATERIAL_STEAL:
        return labelActive->SetText(
            StateOfSkill(details, details.m_iCountAppliedStealSkill, limits.MAX_STEAL_SKILL_PER_CHAR));
    default:
        return labelActive->SetText(StateOfFreeAgent(details));
    }
}

void PanelMenuSquadInfoItemObject::OnActivated()
{
    if (_info.Item != eItemCategory::FREE_AGENT || !IsActive()) return;
    StopAllRoutines();
    StartRoutine(FollowFreeAgent());
}

Routine PanelMenuSquadInfoItemObject::FollowFreeAgent()
{
    for (;;) {
        const CharacterDetails* own = PlayerData::Current().GetOwnedCharacterDetails(m_who.ID, m_who.Rarity);
        if (!own || _info.Item != eItemCategory::FREE_AGENT) co_return;
        ShowState(*own);
        co_await Seconds(1.0f);
    }
}
