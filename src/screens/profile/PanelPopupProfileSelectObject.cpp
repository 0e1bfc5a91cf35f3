/*
 * Fills one side of the choice between two saved profiles. Show writes the given progress into the
 * labels, then looks up the best wrestler in the character table and puts its card into
 * objCharacter. The labels come first, so they are filled even if Show returns early because there
 * is no card to make.
 */
#include "screens/profile/PanelPopupProfileSelectObject.h"

#include "engine/base/Fields.h"
#include "engine/data/Texts.h"
#include "engine/scene/ListedComponent.h"
#include "engine/ui/layout/Template.h"
#include "engine/ui/widgets/Label.h"
#include "player/COwnedCharacter.h"
#include "player/profile/ProfileSelectData.h"
#include "roster/CharacterDetails.h"
#include "roster/Warehouse.h"
#include "ui/shared/cards/PanelMenuSquadObject.h"

LISTED_COMPONENT(PanelPopupProfileSelectObject);

void PanelPopupProfileSelectObject::Describe(Fields& f)
{
    MEMBERS(f, labelTitle, labelName, labelLevel, labelXP, labelGold, labelSocial, objCharacter);
}

void PanelPopupProfileSelectObject::Show(const std::string& title, const std::string& name,
                                         const ProfileSelectData& data, bool isLinked)
{
    labelTitle->SetText(title);
    labelName->SetText(name);
    labelLevel->SetText(Texts::Format("k_PLAYER_LEVEL", data.m_playerLevel));
    // Despite its name, labelXP shows the number of wrestlers, not experience points.
    labelXP->SetText(Texts::Format("k_POP_PROFILE_SELECT_OWNED", data.m_superstarCount));
    labelGold->SetText(Texts::Fill("{0:n0}", data.m_goldCurrency));
    labelSocial->SetText(isLinked ? Texts::Get("k_FACEBOOK_SIGNIN_ACTIVE") : "");
    const CharacterDetails* best = Warehouse::Current().m_CharMasterCollection.GetCharacter(data.m_bestCharacter, '^');
    // Made from the name and rarity in the table, not taken from the running player's wrestlers,
    // since the account's save may hold others.
    const auto owned = best ? COwnedCharacter::Make(best->m_eNames, best->m_characterRarity) : nullptr;
    if (!owned) return; // the save names no best wrestler, or one that only a newer version of the game has
    auto card = Templates::Make<PanelMenuSquadObject>("03_UI_Assets/Prefabs/Menu/PanelMenuSquadObject", *objCharacter);
    card->InitSquad(*owned->m_character, true);
    card->EnableSquadAll();
    // hidden: only the rating from the table is known, which doesn't include the wrestler's training
    card->labelRating->SetText("");
}
