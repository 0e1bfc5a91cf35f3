/*
 * Turns the members of an alliance into sorted rows. Fill wraps each user in a temporary Member
 * that loads the profile and level, sorts these, and passes each to its row through EnableMember.
 * A row keeps only the user, which the button for the role and the one for selecting read later,
 * so a row must be filled before it can be pressed.
 */
#include "screens/alliance/players/PanelMenuAllianceMemberObject.h"

#include "backend/QV_ProfileScores.h"
#include "backend/QV_User.h"
#include "backend/async/QV_AsyncMultiplayer.h"
#include "backend/clans/QV_Clan.h"
#include "core/audio/AudioManager.h"
#include "engine/base/Fields.h"
#include "engine/data/Texts.h"
#include "engine/scene/ListedComponent.h"
#include "engine/ui/Widgets.h"
#include "online/AsyncAlliance.h"
#include "player/profile/PlayerProfileData.h"
#include "screens/alliance/AllianceNames.h"
#include "screens/alliance/players/MemberActions.h"
#include "screens/alliance/players/PlayerActions.h"
#include "screens/chat/WhoIsThere.h"
#include "ui/framework/PanelTooltip.h"
#include "ui/shared/Rows.h"
#include "ui/shared/UserLine.h"

#include <algorithm>

LISTED_COMPONENT(PanelMenuAllianceMemberObject);

// Holds what both sorting and showing need, so that each profile is loaded once per filling and
// not again at every comparison.
struct PanelMenuAllianceMemberObject::Member
{
    std::shared_ptr<QV_User> user;
    PlayerProfileData profile;
    int level = 0;

    /// The player's own profile is read from this device, where it is newer than on the servers.
    explicit Member(const std::shared_ptr<QV_User>& who) : user(who)
    {
        if (QV_AsyncMultiplayer::IsMatched(user->userName))
            profile = PlayerProfileData::Mine();
        else
            profile.Load(user->extras);
        // Without scores the level stays 0, which sorts after any real level and is shown as 1.
        if (user->profileScores) level = user->profileScores->level;
    }
    // The number of the role is the first sorting key, lower meaning higher in rank. Reordering
    // ClanRole would therefore reorder the list. Users without a role get 9 in place of their enum
    // value, to put them at the end.
    int Place() const { return user->clanRole == ClanRole::none ? 9 : static_cast<int>(user->clanRole); }
    // Points and level are negated because the sort is ascending: 500 and 300 points become -500
    // and -300, so the member with 500 comes first. The level decides only between equal roles and
    // equal points.
    auto Order() const { return std::tuple(Place(), -profile.AllianceLoyaltyEarnedForAlliance, -level); }
};

void PanelMenuAllianceMemberObject::Describe(Fields& f)
{
    MEMBERS(f, spriteBkg, line, spriteOnline, labelRole, labelLevel, labelLoyalty, objHelp,
            &PanelMenuAllianceMemberObject::OnButton_Info, &PanelMenuAllianceMemberObject::OnButton_Points,
            &PanelMenuAllianceMemberObject::OnButton_Select);
    SKIPPED(f, _user);
}

void PanelMenuAllianceMemberObject::Fill(Grid& grid, const QV_Clan& clan)
{
    std::vector<Member> members;
    for (const auto& user : clan.members) members.emplace_back(user);
    // Members who are equal in all three keys keep the order they have in the alliance's data.
    std::ranges::stable_sort(members, {}, &Member::Order);
    const auto rows = Rows::MakeRows<PanelMenuAllianceMemberObject>(
        grid, "03_UI_Assets/Prefabs/Menu/PanelMenuAllianceMemberObject", members.size());
    // Row i belongs to member i, so the sort must be finished before the rows are filled.
    for (size_t i = 0; i < rows.size(); ++i) rows[i]->EnableMember(members[i]);
    grid.Reposition();
}

void PanelMenuAllianceMemberObject::EnableMember(const Member& member)
{
    _user = member.user;
    line->Show(*_user, member.profile);
    spriteBkg->SetEnabled(QV_AsyncMultiplayer::IsMatched(_user->userName));
    spriteOnline->SetActive(WhoIsThere::IsOnline(_user->userName));
    labelRole->SetText(AsyncAlliance::RoleText(_user->clanRole));
    labelRole->SetColor(AllianceNames::ColorOf(_user->clanRole));
    // An abandoned account shows a fixed text in place of its level. For others, the level is
    // raised to at least 1, which covers missing scores.
    labelLevel->SetText(_user->IsAbandoned() ? Texts::Get("k_POP_HACKER_TITLE")
                                             : Texts::Format("k_PLAYER_LEVEL", std::max(member.level, 1)));
    labelLoyalty->SetText(Texts::Fill("{0:n0}", member.profile.AllianceLoyaltyEarnedForAlliance));
}

void PanelMenuAllianceMemberObject::OnButton_Info()
{
    // The text is chosen by the role of the member in this row, not by the player's own role.
    PanelTooltip::AttemptShowTooltip(*objHelp, MemberActions::HelpOn(_user->clanRole),
                                     {.width = 512, .seconds = 5.0f, .follow = PanelTooltip::Follow::UntilMoved});
}

void PanelMenuAllianceMemberObject::OnButton_Points()
{
    PanelTooltip::AttemptShowTooltip(labelLoyalty->Object(), Texts::Get("k_ALLIANCE_HELP_MEMBERS_POINTS"),
                                     {.width = 512, .seconds = 5.0f, .follow = PanelTooltip::Follow::UntilMoved});
}

void PanelMenuAllianceMemberObject::OnButton_Select()
{
    AudioManager::Instance().PlayAudio(eAudioSource::UI, "Button");
    // Passes this row along as the anchor: the buttons open beside it and close when it moves.
    PlayerActions::Offer(Object(), _user);
}
