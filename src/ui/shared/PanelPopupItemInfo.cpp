#include "ui/shared/PanelPopupItemInfo.h"

#include "core/audio/AudioManager.h"
#include "engine/base/Fields.h"
#include "engine/data/Text.h"
#include "engine/scene/ListedComponent.h"
#include "engine/ui/widgets/Label.h"
#include "roster/CharacterDetails.h"
#include "roster/Warehouse.h"
#include "ui/shared/PanelMenuItemObject.h"
#include "ui/shared/PanelMenuSquadObject.h"

LISTED_COMPONENT(PanelPopupItemInfo);

void PanelPopupItemInfo::Describe(Fields& f)
{
    PopUpBase::Describe(f);
    MEMBERS(f, labelTitle, objInfo, objItem, labelInfo, labelSource, objCharacter, objCard, labelClass, labelHealth,
            labelPower);
}

void PanelPopupItemInfo::ShowPopup(const ItemInfo& info)
{
    AudioManager::Instance().PlayAudio(eAudioSource::UI_STATE, "Popup");
    const CharacterDetails* details =
        info.Item == eItemCategory::CHARACTERS
            ? Warehouse::Current().m_CharMasterCollection.GetCharacter(static_cast<eCharacterNames>(info.Subtype1),
                                                                       static_cast<eRarity>(info.Subtype2))
            : nullptr;
    objCharacter->SetActive(details != nullptr);
    objInfo->SetActive(!details);
    if (details)
        LoadCharacter(*details);
    else
        LoadDefault(info);
}

void PanelPopupItemInfo::LoadCharacter(const CharacterDetails& details)
{
    labelTitle->SetText(details.GetNameDisplay());
    objCard->EnableSquad(eSquadState::ALL, details);
    labelClass->SetText(details.GetCharacterClassText());
    labelHealth->SetText(Text::Format("{0:n0}", details.m_MinHealth));
    labelPower->SetText(Text::Format("{0:n0}", details.m_MinDamage));
}

void PanelPopupItemInfo::LoadDefault(const ItemInfo& info)
{
    labelTitle->SetText(PanelMenuItemObject::GetTitle(info));
    objItem->InitItem(false);
    objItem->EnableItem(info, false);
    objItem->ToggleInput(false);
    labelInfo->SetText(PanelMenuItemObject::GetDesc(info));
    labelSource->SetText(PanelMenuItemObject::GetSource(info));
}
