/*
 * Draws a team manager's card from a state, which says what the card is for, and a TeamManager,
 * which says whom it shows. InitSquad binds the card to an id and to the player's copy or the
 * common table. The EnableSquad methods change the state first and refresh afterwards, because the
 * frame's sprite and colour depend on State(). The refresh overloads lead to RefreshSquad(const
 * TeamManager*), which does the drawing and which subclasses extend. The static functions read
 * nothing from a card, so other widgets can call them without one.
 */
#include "ui/shared/cards/PanelMenuMgrObject.h"

#include "core/helpers/Utility.h"
#include "engine/base/Fields.h"
#include "engine/data/Resources.h"
#include "engine/render/Texture.h"
#include "engine/scene/ListedComponent.h"
#include "engine/ui/widgets/Picture.h"
#include "engine/ui/widgets/Sprite.h"
#include "player/PlayerData.h"
#include "roster/Warehouse.h"
#include "services/logging/GameLog.h"

LISTED_COMPONENT(PanelMenuMgrObject);

void PanelMenuMgrObject::Describe(Fields& f)
{
    MenuCard::Describe(f);
    MEMBERS(f, textureManager, widgetNone);
    SKIPPED(f, _id);
}

// --- The manager

const OwnedTeamManager* PanelMenuMgrObject::OwnCopy() const
{
    // The result is a borrowed pointer and can be null, so callers check it before they use it.
    return PlayerData::Current().m_ownedTeamManagers.GetOwnedTeamManager(_id).get();
}

const TeamManager* PanelMenuMgrObject::ShownManager() const
{
    // An owned card whose copy can't be found falls back to the table here, whereas RefreshBound
    // puts such a card into the state NONE.
    const OwnedTeamManager* own = Owned() ? OwnCopy() : nullptr;
    return own ? own->m_TeamManager.get() : Warehouse::Current().m_TeamManagerCollection.GetTeamManager(EnumText(_id));
}

void PanelMenuMgrObject::InitSquad(eTeamManagerName name, bool owned)
{
    _id = name;
    SetOwned(owned);
}

void PanelMenuMgrObject::InitSquad(const TeamManager& details, bool owned)
{
    // Ownership has to be set before the refresh, because the list card asks Owned() while it
    // refreshes.
    InitSquad(details.m_eNames, owned);
    RefreshSquad(&details);
}

// --- The card's purpose

void PanelMenuMgrObject::EnableSquad(eMgrState state, const TeamManager& details)
{
    ChangeState(state);
    RefreshSquad(&details);
}

void PanelMenuMgrObject::RefreshBound()
{
    if (Owned())
        RefreshSquad();
    else
        RefreshSquad(ShownManager());
}

void PanelMenuMgrObject::EnableSquadAll()
{
    ChangeState(eMgrState::ALL);
    RefreshBound();
}

void PanelMenuMgrObject::EnableSquadInfo()
{
    // The placeholder is switched before the early return, so it also disappears again once the
    // card has a manager.
    const bool isNobody = _id == eTeamManagerName::NONE;
    if (widgetNone) widgetNone->SetActive(isNobody);
    if (isNobody) return ShowNobody();
    ChangeState(eMgrState::INFO);
    RefreshBound();
}

void PanelMenuMgrObject::ShowNobody()
{
    ChangeState(eMgrState::INACTIVE);
    textureManager->SetTexture(nullptr);
    spriteFrame->SetSpriteName(GetManagerFrame());
    // The rank 0 has no effect here, since `inactive` chooses the colour before the rank is looked
    // at.
    spriteFrame->SetColor(GetManagerFrameColor(0, true));
}

void PanelMenuMgrObject::EnableSquadSelect(const TeamManager& details, const OpponentData* opponent)
{
    ChangeState(eMgrState::SELECT);
    ShowClassAdvantageOnPreFight(details, opponent);
    RefreshSquad(&details);
}

// --- The manager's looks

Picture& PanelMenuMgrObject::Portrait() const { return *textureManager; }

void PanelMenuMgrObject::RefreshSquad() { RefreshSquad(OwnCopy()); }

void PanelMenuMgrObject::RefreshSquad(const OwnedTeamManager* owned)
{
    RefreshSquad(owned ? owned->m_TeamManager.get() : nullptr);
}

void PanelMenuMgrObject::RefreshSquad(const TeamManager* data)
{
    // The id stays as it was, so the card remains bound to the previous manager even after a null.
    if (!data) {
        GameLog::Error("No CharacterDetails!");
        return ChangeState(eMgrState::NONE);
    }
    // Keeps the id in step with what is drawn, since EnableSquadAll and EnableSquadInfo later look
    // the manager up by it.
    _id = data->m_eNames;
    textureManager->SetTexture(GetManagerTexture(data));
    textureManager->Object().SetLocalPosition(GetManagerPosition(SquadLarge()));
    ShowName(data->GetNameDisplay());
    if (spriteType) spriteType->SetSpriteName(GetTypeSprite(data->m_ManagerClass));
    ShowFrame(*data);
    constexpr int smallest = 0;
    ShowRating(data->m_ManagerRating, smallest);
}

void PanelMenuMgrObject::ShowFrame(const TeamManager& data)
{
    spriteFrame->SetSpriteName(State() == eMgrState::HIDDEN ? "SquadFrame3" : GetManagerFrame());
    if (spriteFrameOverlay) SetManagerFrameOverlay(*spriteFrameOverlay);
    if (spriteInfoBkg) spriteInfoBkg->SetWidth(GetInfoWidth(SquadLarge()));
    FadeColors(GetManagerFrameColor(data.m_currentRank, State() == eMgrState::INACTIVE));
}

void PanelMenuMgrObject::ShowFrameSelect() { SetManagerFrameSelect(*spriteSelected, State(), SquadLarge()); }

// --- Looks that others share

const char* PanelMenuMgrObject::GetManagerFrame() { return "SquadFrameLargeManagerDiamondBase"; }

void PanelMenuMgrObject::SetManagerFrameOverlay(Sprite& overlay)
{
    overlay.SetSpriteName("SquadFrameLargeManagerDiamondNoTint");
    overlay.SetEnabled(true);
}

Color PanelMenuMgrObject::GetManagerFrameColor(int rank, bool inactive)
{
    // Inactive wins over every rank. Ranks without a case of their own, including numbers that are
    // no rank at all, get the default colour.
    if (inactive) return Utility::ColorConvert(64.5f, 66, 68.5f);
    switch (static_cast<eTeamManagerRank>(rank)) {
    case eTeamManagerRank::SILVER:
        return Utility::ColorConvert(109, 143, 147);
    case eTeamManagerRank::GOLD:
        return Utility::ColorConvert(255, 174, 0);
    case eTeamManagerRank::PLATINUM:
        return Utility::ColorConvert(50, 189, 187);
    case eTeamManagerRank::DIAMOND:
        return Utility::ColorConvert(131, 33, 242);
    default:
        return Utility::ColorConvert(152, 86, 57);
    }
}

void PanelMenuMgrObject::SetManagerFrameSelect(Sprite& select, eSquadState state, bool list)
{
    // For a sprite centred on its position, both heights end at the same upper edge: -2 + 260 / 2
    // and 6 + 244 / 2 are both 128. Change size and offset together, or the selection shifts
    // against the frame. List cards return earlier and keep the position from their layout.
    const bool hasWholePlate = state == eSquadState::INFO || state == eSquadState::SELECT;
    select.SetSpriteName("SquadFrameSelectManagerDiamondBase");
    if (list) return select.SetSize(318, 325);
    select.SetSize(256, hasWholePlate ? 260 : 244);
    select.Object().SetLocalPosition({0.0f, hasWholePlate ? -2.0f : 6.0f, 0.0f});
}

Vec3 PanelMenuMgrObject::GetManagerPosition(bool list) { return {0.0f, list ? 44.0f : 0.0f, 0.0f}; }

const char* PanelMenuMgrObject::GetTypeSprite(eTeamManagerClass type)
{
    switch (type) {
    case eTeamManagerClass::ADVOCATE:
        return "ClassMgrAdvocate";
    case eTeamManagerClass::MASTERMIND:
        return "ClassMgrMastermind";
    case eTeamManagerClass::PRANKSTER:
        return "ClassMgrPrankster";
    case eTeamManagerClass::INCITER:
        return "ClassMgrInciter";
    default:
        return "";
    }
}

std::string PanelMenuMgrObject::GetManagerClassNameStr(eTeamManagerClass type)
{
    return TeamManager::GetManagerClassName(type);
}

std::shared_ptr<Texture> PanelMenuMgrObject::GetManagerTexture(const TeamManager* manager)
{
    const std::string folder = "03_UI_Assets/Textures/TeamManagers/";
    // A null manager and a picture that can't be loaded both end at the same fallback texture.
    auto texture = manager ? Resources::Load<Texture>(folder + manager->m_icon) : nullptr;
    return texture ? texture : Resources::Load<Texture>(folder + "None");
}
