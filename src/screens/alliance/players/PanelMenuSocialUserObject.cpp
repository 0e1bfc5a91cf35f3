/*
 * Shows a found player in a row and keeps that user for a later press. WithAlliance settles the
 * alliance fields on a copy, leaving the given user unchanged; EnableMember takes a user of that
 * kind, loads the profile from its extras and fills the labels. The press needs a user, so
 * EnableMember must have run before it.
 */
#include "screens/alliance/players/PanelMenuSocialUserObject.h"

#include "backend/QV_ProfileScores.h"
#include "backend/QV_User.h"
#include "backend/clans/ClanTitle.h"
#include "backend/clans/QV_Clan.h"
#include "core/audio/AudioManager.h"
#include "engine/base/Fields.h"
#include "engine/data/Texts.h"
#include "engine/scene/ListedComponent.h"
#include "engine/ui/Widgets.h"
#include "player/profile/PlayerProfileData.h"
#include "screens/alliance/PanelMenuAllianceBase.h"
#include "screens/alliance/players/PlayerActions.h"
#include "ui/shared/UserLine.h"

LISTED_COMPONENT(PanelMenuSocialUserObject);

void PanelMenuSocialUserObject::Describe(Fields& f)
{
    MEMBERS(f, line, labelLevel, labelTag, &PanelMenuSocialUserObject::OnButton_Select);
    SKIPPED(f, _user);
}

PanelMenuSocialUserObject::User PanelMenuSocialUserObject::WithAlliance(const QV_User& user)
{
    auto known = std::make_shared<QV_User>(user);
    // A missing key gives an empty text. A missing "currently_joined" thus differs from "0" and
    // counts as joined.
    const auto told = [&](const char* key) {
        const auto entry = user.clanMiscData.find(key);
        return entry == user.clanMiscData.end() ? std::string() : entry->second;
    };
    if (!user.clanMiscData.empty()) {
        known->clanId = told("clan_id");
        known->clanName = told("clan_name");
        // A role that is missing or unknown becomes none instead of failing.
        known->clanRole = EnumFrom<ClanRole>(Text::ToLower(told("clan_role"))).value_or(ClanRole::none);
    }
    const auto own = PanelMenuAllianceBase::MyClan();
    // The stored data may lag behind the player's own alliance, whose member list is taken as the
    // better source. An empty list proves nothing about who has left, so it is ignored.
    const bool hasLeftOurs = own && own->id == known->clanId && !own->members.empty() && !own->HasMember(user.userName);
    if (told("currently_joined") != "0" && !hasLeftOurs) return known;
    known->clanId = known->clanName = "";
    known->clanRole = ClanRole::none;
    return known;
}

void PanelMenuSocialUserObject::EnableMember(const User& user)
{
    _user = user;
    PlayerProfileData profile;
    profile.Load(user->extras);
    line->Show(*user, profile);
    // A user without scores is shown with level 1.
    labelLevel->SetText(Texts::Format("k_PLAYER_LEVEL", user->profileScores ? user->profileScores->level : 1));
    labelTag->SetText(ClanTitle::NameOf(user->clanName));
}

void PanelMenuSocialUserObject::OnButton_Select()
{
    AudioManager::Instance().PlayAudio(eAudioSource::UI, "Button");
    PlayerActions::Offer(Object(), _user);
}
