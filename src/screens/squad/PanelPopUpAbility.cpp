#include "screens/squad/PanelPopUpAbility.h"

#include "core/audio/AudioManager.h"
#include "engine/base/EnumTable.h"
#include "engine/base/Fields.h"
#include "engine/data/Texts.h"
#include "engine/scene/ListedComponent.h"
#include "engine/ui/Widgets.h"
#include "engine/ui/layout/Template.h"
#include "fight/abilities/AdvanceAbility.h"
#include "fight/episodes/EpisodeNode.h"
#include "fight/texts/AbilityTexts.h"
#include "roster/CharacterDetails.h"
#include "screens/squad/PanelPopupAbilityObject.h"
#include "ui/shared/cards/PanelMenuSquadObject.h"

LISTED_COMPONENT(PanelPopUpAbility);

void PanelPopUpAbility::Describe(Fields& f)
{
    PopUpBase::Describe(f);
    MEMBERS(f, labelTitle, spriteClass, labelInfo, labelClassMove, scrollAbilities, tableContent, labelDynamic,
            labelManager, labelAbilities, gridDynamicAbilities, gridManagerAbilities, gridAbilities);
}

void PanelPopUpAbility::ShowPopup(const CharacterDetails& details, bool isPlayer, const EpisodeNode* node)
{
    AudioManager::Instance().PlayAudio(eAudioSource::UI_STATE, "Popup");
    LoadClass(details);
    LoadAbilities(details, isPlayer, node);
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
static CharacterDetails::Abilities HisOwn(const CharacterDetails& details)
{
    CharacterDetails::Abilities all;
    std::ranges::copy_if(details.m_MyCharAdvAbilities, std::back_inserter(all), [](const Ptr<AbilityBase>& ability) {
        return static_cast<const AdvanceAbility&>(*ability).IsFirst();
    });
    std::ranges::copy(details.GetSigMoveAbilites_Revamp(), std::back_inserter(all));
    std::ranges::copy(details.GetSharedAbilities_Revamp(), std::back_inserter(all));
    return all;
}

void PanelPopUpAbility::LoadAbilities(const CharacterDetails& details, bool isPlayer, const EpisodeNode* node)
{
    std::vector<EnhancementData> enhancements;
    if (node) enhancements = node->Enhancements();
    const auto list = [&](const CharacterDetails::Abilities& abilities, Label& title, Grid& grid) {
        auto rows = Templates::MakeMany<PanelPopupAbilityObject>("03_UI_Assets/Prefabs/Popup/PanelPopupAbilityObject",
                                                                 grid.Object(), abilities.size(), "Ability_{0:D2}");
        for (size_t i = 0; i < rows.size(); ++i)
            rows[i]->EnableAbility({.ability = *abilities[i],
                                    .character = details,
                                    .isPlayer = isPlayer,
                                    .useSynergy = node != nullptr,
                                    .enhancements = enhancements});
        title.Object().SetActive(!rows.empty());
        grid.Object().SetActive(!rows.empty());
        grid.Reposition();
    };
    const CharacterDetails::Abilities none;
    list(node ? details.GetDynamicAbilities_Revamp() : none, *labelDynamic, *gridDynamicAbilities);
    list(node ? details.GetManagerAbilities_Revamp() : none, *labelManager, *gridManagerAbilities);
    list(HisOwn(details), *labelAbilities, *gridAbilities);
    tableContent->Reposition();
    scrollAbilities->ResetPosition();
}
