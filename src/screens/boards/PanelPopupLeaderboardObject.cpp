/*
 * Fills one row of a leaderboard from a LeaderboardPlayer and reacts to touches on it.
 * EnablePlayer sets the rank and score itself, and leaves the name and the badges to ShowName and
 * ShowBadges. It also remembers who the row stands for, because OnButton_Profile runs later, when
 * the LeaderboardPlayer may be gone.
 */
#include "screens/boards/PanelPopupLeaderboardObject.h"

#include "engine/base/Fields.h"
#include "engine/data/Texts.h"
#include "engine/scene/ListedComponent.h"
#include "engine/ui/Widgets.h"
#include "engine/ui/pointer/TouchArea.h"
#include "engine/ui/text/Markup.h"
#include "items/kinds/ePasses.h"
#include "player/passes/VipPassManager.h"
#include "screens/boards/PanelPopupLeaderboard.h"
#include "screens/profile/PanelPopupPlayerProfile.h"
#include "ui/framework/popups/Popups.h"
#include "ui/shared/UserLine.h"

LISTED_COMPONENT(PanelPopupLeaderboardObject);

void PanelPopupLeaderboardObject::Describe(Fields& f)
{
    MEMBERS(f, spriteBkg, labelRank, labelName, labelScore, spriteTitle, labelTitle, gridBadges, objVipPassSprite,
            objSeasonPass, spriteExtra, colorFirst, colorSecond, colorThird, colorDefault, colorYou,
            &PanelPopupLeaderboardObject::OnButton_Profile, &PanelPopupLeaderboardObject::OnButton_SeasonPass,
            &PanelPopupLeaderboardObject::OnButton_VipPass);
    SKIPPED(f, m_isPlayer, m_userName);
}

// Ranks 1 to 3 have a colour each; 4 and beyond share the default, as would 0.
Color PanelPopupLeaderboardObject::RankColor(int64_t rank) const
{
    return rank == 1 ? colorFirst : rank == 2 ? colorSecond : rank == 3 ? colorThird : colorDefault;
}

void PanelPopupLeaderboardObject::EnablePlayer(const LeaderboardPlayer& player)
{
    m_isPlayer = player.Player;
    m_userName = player.UserName;
    // The row reacts only if there is a profile to open: the player's own, or that of someone with
    // a user name. Bots and alliances have neither.
    Object().Get<TouchArea>()->SetEnabled(m_isPlayer || !m_userName.empty());
    spriteBkg->SetEnabled(player.Player);
    labelRank->SetText(Texts::Fill("{0:n0}", player.Rank));
    // On the player's own row, their colour takes precedence even over those of the first three
    // ranks.
    labelRank->SetColor(player.Player ? colorYou : RankColor(player.Rank));
    ShowName(player);
    ShowBadges(player);
    // Hiding applies to others only; players still see their own score.
    labelScore->SetText(player.HideScore && !player.Player ? "" : player.Score);
    Object().SetActive(true);
}

/// Shows the player's name, which moves up if a title stands below it.
void PanelPopupLeaderboardObject::ShowName(const LeaderboardPlayer& player)
{
    constexpr float room = 16.0f;
    // The tag "ABC" becomes a grey "[ABC]" before the name. The brackets are escaped along with
    // the tag, since the label would otherwise read them as markup, and "[-]" ends the grey. The
    // name is escaped too, so that players can't style their own.
    const std::string tag =
        player.ClanTag.empty() ? "" : "[C8C8C8]" + Markup::Escape("[" + player.ClanTag + "]") + "[-] ";
    const bool isVip = player.VipPass > eSubscriptionVipPassType::NONE;
    labelName->SetText(tag + Markup::Escape(player.Name));
    // The colour of a VIP pass comes first, then the player's own colour, then the default. A
    // player with a VIP pass thus sees their name in the colour of the pass.
    labelName->SetColor(isVip ? VipPassManager::ColorOf(player.VipPass) : player.Player ? colorYou : colorDefault);
    labelName->Object().SetLocalY(player.eCurrTitle ? room : 0.0f);
    UserLine::ShowTitle(*spriteTitle, *labelTitle, player.eCurrTitle);
}

void PanelPopupLeaderboardObject::ShowBadges(const LeaderboardPlayer& player)
{
    UserLine::ShowVipPass(*objVipPassSprite, player.VipPass);
    objSeasonPass->Object().SetActive(player.SeasonPass);
    spriteExtra->Object().SetActive(!player.Extra.empty());
    spriteExtra->SetSpriteName(player.Extra);
    // The grid is arranged last, once it is settled which badges are visible.
    gridBadges->Reposition();
}

void PanelPopupLeaderboardObject::OnButton_Profile()
{
    // One's own profile is opened without a name. EnablePlayer has made sure that any other row
    // that can be touched has one.
    if (m_isPlayer)
        Popups::Open<PanelPopupPlayerProfile>();
    else
        Popups::Open<PanelPopupPlayerProfile>(m_userName);
}

void PanelPopupLeaderboardObject::OnButton_SeasonPass() { UserLine::ExplainSeasonPass(objSeasonPass->Object()); }
void PanelPopupLeaderboardObject::OnButton_VipPass() { UserLine::ExplainVipPass(objVipPassSprite->Object()); }
