/*
 * Fills the first part of a player's row from two sources: the account gives the name, and the
 * profile gives the picture, title and passes. Show does this in one go and hands the title and
 * the VIP badge to static methods, which other screens can call with their own widgets. Taps on
 * the two badges lead through Explain to a tooltip.
 */
#include "ui/shared/UserLine.h"

#include "backend/QV_User.h"
#include "engine/base/Fields.h"
#include "engine/data/Texts.h"
#include "engine/scene/ListedComponent.h"
#include "engine/ui/Widgets.h"
#include "game/GameManager.h"
#include "items/kinds/ePasses.h"
#include "items/tables/Collectables.h"
#include "player/COwnedCharacter.h"
#include "player/passes/VipPassManager.h"
#include "player/profile/PlayerProfileData.h"
#include "ui/framework/PanelTooltip.h"
#include "ui/shared/PanelMenuItemObject.h"
#include "ui/shared/ProfilePicture.h"

LISTED_COMPONENT(UserLine);

void UserLine::Describe(Fields& f)
{
    MEMBERS(f, spriteFrame, texturePicture, labelName, labelTitle, spriteTitle, objSeasonPass, objVipPass,
            &UserLine::OnButton_SeasonPass, &UserLine::OnButton_VipPass);
}

void UserLine::ShowPicture(const PlayerProfileData& profile)
{
    // A custom icon isn't one of the player's characters, so no top character is looked up and
    // ShowFrame gets null.
    const auto best = profile.CustomProfileIcon.empty() ? profile.GetTopCharacters(1).front() : nullptr;
    texturePicture->SetTexture(ProfilePicture::PictureOf(profile));
    ProfilePicture::ShowFrame(*spriteFrame, best ? best->m_character.get() : nullptr);
}

void UserLine::Show(const QV_User& user, const PlayerProfileData& profile)
{
    // Read once, so that both passes are judged at the same moment.
    const int64_t now = GameManager::TimeInSeconds();
    // Decides both the colour of the name and the badge, which therefore agree.
    const eSubscriptionVipPassType vipPass = profile.GetValidVipPass(now);
    ShowPicture(profile);
    // Players without a display name appear under their user name.
    labelName->SetText(user.name.empty() ? user.userName : user.name);
    labelName->SetColor(VipPassManager::ColorOf(vipPass));
    ShowTitle(*spriteTitle, *labelTitle, profile.GetActiveTitle());
    objSeasonPass->SetActive(profile.IsSeasonPassValid(now));
    ShowVipPass(*objVipPass, vipPass);
}

void UserLine::ShowTitle(Sprite& sign, Label& name, const Title* title)
{
    sign.Object().SetActive(title != nullptr);
    name.Object().SetActive(title != nullptr);
    // The sign and the name are already hidden here, so their old contents can stay.
    if (!title) return;
    sign.SetSpriteName(title->GetTitleIcon());
    name.SetText(title->GetName());
    name.SetColor(title->GetColor());
}

void UserLine::ShowVipPass(Sprite& badge, eSubscriptionVipPassType pass)
{
    // Only values above NONE show the badge; NONE itself and anything below hide it.
    badge.Object().SetActive(pass > eSubscriptionVipPassType::NONE);
    badge.SetSpriteName(PanelMenuItemObject::GetVipPassIcon(pass));
}

static void Explain(SceneObject& badge, const char* text)
{
    // Asks for the tooltip right away, so this has to run from the tap itself, as in the OnButton
    // methods.
    PanelTooltip::AttemptShowTooltip(badge, Texts::Get(text),
                                     {.hue = 0.15f, .follow = PanelTooltip::Follow::UntilMoved});
}

void UserLine::ExplainSeasonPass(SceneObject& badge) { Explain(badge, "k_POP_OBJ_SEASON_TOOLTIP"); }
void UserLine::ExplainVipPass(SceneObject& badge) { Explain(badge, "k_POP_OBJ_VIP_TOOLTIP"); }

void UserLine::OnButton_SeasonPass() { ExplainSeasonPass(*objSeasonPass); }
void UserLine::OnButton_VipPass() { ExplainVipPass(objVipPass->Object()); }
