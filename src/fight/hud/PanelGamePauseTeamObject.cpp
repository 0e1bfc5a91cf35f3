#include "fight/hud/PanelGamePauseTeamObject.h"

#include "engine/base/Fields.h"
#include "engine/ui/Widgets.h"
#include "roster/CharacterDetails.h"
#include "roster/managers/TeamManager.h"
#include "ui/shared/PanelMenuItemObject.h"
#include "ui/shared/cards/PanelMenuMgrObject.h"
#include "ui/shared/cards/PanelMenuSquadObject.h"

void PanelGamePauseTeamObject::Describe(Fields& f) { MEMBERS(f, objItem, labelName); }

void PanelGamePauseTeamObject::EnableTeam(const CharacterDetails* details, bool isPlayers)
{
    Object().SetActive(details != nullptr);
    if (!details) return;
    objItem->EnableItem(ItemInfo::Of(eItemCategory::CHARACTERS, static_cast<int>(details->m_eNames),
                                     static_cast<int>(details->m_characterRarity), 1),
                        isPlayers);
    ShowFighter(*details, isPlayers);
    objItem->OnSelect = [details, isPlayers] { OnTeamInfoEvent(*details, isPlayers); };
    labelName->SetText(details->GetNameDisplay());
}

/// Shows the character with clothes and overdrive, even if the player doesn't own it.
void PanelGamePauseTeamObject::ShowFighter(const CharacterDetails& details, bool isPlayers)
{
    constexpr Color freeAgent{0.0f, 1.0f, 0.0f, 1.0f};
    objItem->textureCharacter->SetTexture(PanelMenuSquadObject::GetCharacterTexture(&details));
    PanelMenuSquadObject::ShowStars(*objItem->gridStars, objItem->objHero.Get(), objItem->spriteHero.Get(), details);
    if (isPlayers && details.m_IsAuthority && details.m_IsFreeAgentTypeActive)
        objItem->spriteFrame->SetColor(freeAgent);
}

void PanelGamePauseTeamObject::EnableManager(const TeamManager* manager)
{
    Object().SetActive(manager != nullptr);
    if (!manager) return;
    objItem->EnableItem(ItemInfo::Of(eItemCategory::TEAM_MANAGER, static_cast<int>(manager->m_eNames), -1, 1), false);
    objItem->OnSelect = [manager] { OnManagerInfoEvent(*manager); };
    objItem->spriteFrame->SetColor(PanelMenuMgrObject::GetManagerFrameColor(manager->m_currentRank));
    labelName->SetText(manager->GetNameDisplay());
}
