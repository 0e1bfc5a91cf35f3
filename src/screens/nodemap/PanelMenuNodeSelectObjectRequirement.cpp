/*
 * Draws one picture of what a node demands of the team. An entry can hold several lists of rules,
 * but only the first one that isn't empty is drawn. CountOf tells the caller how many pictures
 * that list needs, and EnableRequirement then draws the one at a given index. Each picture ends in
 * ShowOnly, which leaves a single part of the object visible, so the same object can be used again
 * for another rule.
 */
#include "screens/nodemap/PanelMenuNodeSelectObjectRequirement.h"

#include "engine/base/Fields.h"
#include "engine/scene/ListedComponent.h"
#include "engine/ui/Widgets.h"
#include "fight/episodes/EntryEligibilty.h"
#include "roster/Warehouse.h"
#include "ui/shared/PanelMenuItemObject.h"
#include "ui/shared/cards/PanelMenuSquadObject.h"

#include <algorithm>

LISTED_COMPONENT(PanelMenuNodeSelectObjectRequirement);

void PanelMenuNodeSelectObjectRequirement::Describe(Fields& f)
{
    MEMBERS(f, objRequirementCharacter, objRequirementSprite, objRequirementTags, textureRequirementCharacter,
            gridRequirementStars, objRequirementHero, spriteRequirementHero, spriteRequirement, spriteRequirementAlt);
}

size_t PanelMenuNodeSelectObjectRequirement::CountOf(const EntryEligibilty& entry)
{
    // The order of these lists must match the order of the tests in EnableRequirement, because the
    // count of one list is used there as the range of the index. With two colours and three tags
    // the count is 2, and EnableRequirement reads colorList[0] and colorList[1]. If tags came
    // first here, index 2 would run past the end of colorList.
    for (const size_t count : {entry.characterList.size(), entry.rarityList.size(), entry.colorList.size(),
                               entry.characterTagList.size(), entry.showTypeList.size(), entry.moveGender.size(),
                               entry.overDriveList.size(), entry.charRarityNameList.size(), entry.currencyList.size()})
        if (count > 0) return count;
    return 0;
}

// Needs an index below CountOf(entry). An entry whose lists are all empty has a count of 0 and
// mustn't be passed, since the last branch reads currencyList without a test.
void PanelMenuNodeSelectObjectRequirement::EnableRequirement(const EntryEligibilty& entry, size_t index)
{
    using Card = PanelMenuSquadObject;
    // A rule with both names and stars is drawn as wrestlers. Every picture then uses the lowest
    // of the allowed rarities, whatever the index is.
    if (!entry.characterList.empty())
        ShowCharacter(entry.characterList[index],
                      entry.rarityList.empty() ? eRarity::NONE : std::ranges::min(entry.rarityList));
    else if (!entry.rarityList.empty())
        ShowRarity(entry.rarityList[index], false);
    else if (!entry.colorList.empty())
        ShowColor(entry.colorList[index]);
    else if (!entry.characterTagList.empty())
        ShowOnly(objRequirementTags);
    else if (!entry.showTypeList.empty())
        ShowSprite(Card::GetShowSprite(entry.showTypeList[index]));
    else if (!entry.moveGender.empty())
        ShowSprite(Card::GetGenderSprite(entry.moveGender[index]));
    else if (!entry.overDriveList.empty())
        ShowRarity(entry.overDriveList[index], true);
    else if (!entry.charRarityNameList.empty())
        ShowCharacter(entry.charRarityNameList[index],
                      index < entry.charRarityStarList.size() ? entry.charRarityStarList[index] : eRarity::NONE);
    else
        ShowSprite(PanelMenuItemObject::GetCurrencyIcon(entry.currencyList[index], true));
}

void PanelMenuNodeSelectObjectRequirement::ShowOnly(const Ref<SceneObject>& part)
{
    for (const auto& each : {objRequirementCharacter, objRequirementSprite, objRequirementTags})
        each->SetActive(each == part);
}

/// Shows a wrestler with these stars, or his lowest variant if there is none with them.
void PanelMenuNodeSelectObjectRequirement::ShowCharacter(eCharacterNames name, eRarity rarity)
{
    const CharMasterCollection& roster = Warehouse::Current().m_CharMasterCollection;
    const CharacterDetails* exact = roster.GetCharacter(name, rarity);
    textureRequirementCharacter->SetTexture(
        PanelMenuSquadObject::GetCharacterTexture(exact ? exact : roster.GetCharacterOfLowestRarity(name, false)));
    // An earlier call of ShowRarity may have turned these on.
    gridRequirementStars->Object().SetActive(false);
    objRequirementHero->SetActive(false);
    ShowOnly(objRequirementCharacter);
}

void PanelMenuNodeSelectObjectRequirement::ShowRarity(eRarity rarity, bool overdrive)
{
    // The rule names no wrestler here, hence null instead of his details.
    textureRequirementCharacter->SetTexture(PanelMenuSquadObject::GetCharacterTexture(nullptr));
    // Needed because ShowCharacter turns the grid off.
    gridRequirementStars->Object().SetActive(true);
    PanelMenuSquadObject::ShowStars(*gridRequirementStars, objRequirementHero.Get(), spriteRequirementHero.Get(),
                                    rarity, overdrive);
    ShowOnly(objRequirementCharacter);
}

void PanelMenuNodeSelectObjectRequirement::ShowColor(eCharacterColors color)
{
    ShowSprite(PanelMenuSquadObject::GetTypeSprite(color));
    // Must come after ShowSprite, which turns spriteRequirementAlt off for icons that need no
    // colour behind them.
    spriteRequirementAlt->SetColor(PanelMenuSquadObject::GetTypeColor(color));
    spriteRequirementAlt->SetEnabled(true);
}

void PanelMenuNodeSelectObjectRequirement::ShowSprite(const std::string& sprite)
{
    spriteRequirement->SetSpriteName(sprite);
    spriteRequirementAlt->SetEnabled(false);
    ShowOnly(objRequirementSprite);
}
