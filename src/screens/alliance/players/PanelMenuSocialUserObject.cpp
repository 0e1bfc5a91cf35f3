#include "screens/alliance/players/PanelMenuSocialUserObject.h"

#include "backend/QV_ProfileScores.h"
#include "backend/QV_User.h"
#include "core/audio/AudioManager.h"
#include "engine/base/Fields.h"
#include "engine/data/Texts.h"
#include "engine/scene/ListedComponent.h"
#include "engine/ui/Widgets.h"
#include "player/profile/PlayerProfileData.h"
#include "screens/alliance/players/PlayerActions.h"
#include "ui/shared/UserLine.h"

#include <algorithm>

LISTED_COMPONENT(PanelMenuSocialUserObject);

void PanelMenuSocialUserObject::Describe(Fields& f)
{
    MEMBERS(f, line, labelLevel, labelTag, &PanelMenuSocialUserObject::OnButton_Select);
    SKIPPED(f, _user);
}

PanelMenuSocialUserObject::User PanelMenuSocialUserObject::WithAlliance(const QV_User& user)
{
    auto known = std::make_shared<QV_User>(user);
    const auto told = [&](const char* key) {
        const auto entry = user.clanMiscData.find(key);
        return entry == user.clanMiscData.end() ? std::string() : entry->second;
    };
    if (user.clanMiscData.empty()) return known;
    const bool isIn = told("currently_joined") != "0";
    known->clanId = isIn ? told("clan_id") : "";
    known->clanName = isIn ? told("clan_name") : "";
    known->clanRole =
        isIn ? EnumFrom<ClanRole>(Text::ToLower(told("clan_role"))).value_or(ClanRole::none) : ClanRole::none;
    return known;
}

void PanelMenuSocialUserObject::EnableMember(const User& user)
{
    _user = user;
    PlayerProfileData profile;
    profile.Load(user->extras);
    line->Show(*user, profile);
    labelLevel->SetText(Texts::Format("k_PLAYER_LEVEL", user->profileScores ? user->profileScores->level : 1));
    labelTag->SetText(user->clanName);
}

void PanelMenuSocialUserObject::OnButton_Select()
{
    AudioManager::Instance().PlayAudio(eAudioSource::UI, "Button");
    PlayerActions::Offer(Object(), _user);
}
