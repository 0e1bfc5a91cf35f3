/*
 * Fills a panel with a manager's picture, texts and type sprite, taken straight from a
 * TeamManager. Show sets these widgets anew on each call and keeps nothing between calls, so the
 * same panel can go from one manager to the next.
 */
#include "screens/squad/managers/PanelSquadManagerObject.h"

#include "engine/base/Fields.h"
#include "engine/data/Texts.h"
#include "engine/scene/ListedComponent.h"
#include "engine/ui/Widgets.h"
#include "roster/managers/TeamManager.h"
#include "roster/stats/WholeRating.h"
#include "ui/shared/cards/PanelMenuMgrObject.h"

LISTED_COMPONENT(PanelSquadManagerObject);

void PanelSquadManagerObject::Describe(Fields& f)
{
    Component::Describe(f);
    MEMBERS(f, textureManager, labelName, labelInfo, labelClass, labelRank, spriteType);
}

void PanelSquadManagerObject::Show(const TeamManager& manager, bool isOwned)
{
    constexpr Color dark{0.35f, 0.38f, 0.5f, 1.0f}, bright{1.0f, 1.0f, 1.0f, 1.0f};
    textureManager->SetTexture(PanelMenuMgrObject::GetManagerTexture(&manager));
    // Set in both cases, because the dark tint of a manager the player doesn't own would otherwise
    // stay on the next one.
    textureManager->SetColor(isOwned ? bright : dark);
    labelName->SetText(manager.GetNameDisplay());
    labelInfo->SetText(manager.GetManagerInfo());
    labelClass->SetText(TeamManager::GetManagerClassName(manager.m_ManagerClass));
    labelRank->SetText(manager.GetManagerRankName() + "   " +
                       Texts::Format("k_RATING_OF", WholeRating(manager.m_ManagerRating)));
    spriteType->SetSpriteName(PanelMenuMgrObject::GetTypeSprite(manager.m_ManagerClass));
}
