#include "screens/squad/PanelPopUpAbility.h"

#include "core/audio/AudioManager.h"
#include "engine/base/EnumTable.h"
#include "engine/base/Fields.h"
#include "engine/data/Texts.h"
#include "engine/scene/ListedComponent.h"
#include "engine/ui/Widgets.h"
#include "engine/ui/layout/Template.h"
#include "fight/abilities/AdvanceAbility.h"
#include "fight/texts/AbilityTexts.h"
#include "roster/CharacterDetails.h"
#include "screens/squad/PanelPopupAbilityObject.h"
#include "ui/shared/PanelMenuSquadObject.h"

LISTED_COMPONENT(PanelPopUpAbility);

void PanelPopUpAbility::Describe(Fields& f)
{
    PopUpBase::Describe(f);
    MEMBERS(f, labelTitle, spriteClass, labelInfo, labelClassMove, scrollAbilities, tableContent);
}

void PanelPopUpAbility::ShowPopup(const CharacterDetails& details)
{
    AudioManager::Instance().PlayAudio(eAudioSource::UI_STATE, "Popup");
    LoadClass(details);
    LoadAbilities(details);
}

void PanelPopUpAbility::LoadClass(const CharacterDetails& details)
{
    labelTitle->SetText(details.GetNameDisplay());
    spriteClass->SetSpriteName(PanelMenuSquadObject::GetTypeSprite(details.m_characterColors));
    labelInfo->SetText(details.GetCharacterInfo());
    labelClassMove->SetText(
        Texts::Format("k_PREFERRED_MOVE_" + EnumText(details.m_PreferredMove),
                      GameTexts::GetGameplayAbilityValuePercent(details.GetPreferredMoveMultiplier(), true)));
}

/// What comes after a sequence of events first, then what comes with signatures.
static CharacterDetails::Abilities InOrder(const CharacterDetails& details)
{
    CharacterDetails::Abilities all;
    std::ranges::copy_if(details.m_MyCharAdvAbilities, std::back_inserter(all), [](const Ptr<AbilityBase>& ability) {
        return static_cast<const AdvanceAbility&>(*ability).IsFirst();
    });
    std::ranges::copy(details.GetSigMoveAbilites_Revamp(), std::back_inserter(all));
    std::ranges::copy(details.GetSharedAbilities_Revamp(), std::back_inserter(all));
    return all;
}

void PanelPopUpAbility::LoadAbilities(const CharacterDetails& details)
{
    CharacterDetails::Abilities abilities = InOrder(details);
    auto rows =
        Templates::MakeMany<PanelPopupAbilityObject>("03_UI_Assets/Prefabs/Popup/PanelPopupAbilityObject",
                                                     tableContent->Object(), abilities.size(), "Ability_{0:D2}");
    for (size_t i = 0; i < rows.size(); ++i) rows[i]->EnableAbility(details, *abilities[i]);
    tableContent->Reposition();
    scrollAbilities->ResetPosition();
}
