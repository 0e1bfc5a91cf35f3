#include "screens/boards/PanelPopupLeaderboardObject.h"

#include "engine/base/Fields.h"
#include "engine/scene/ListedComponent.h"
#include "engine/ui/Widgets.h"
#include "engine/ui/pointer/TouchArea.h"
#include "screens/boards/PanelPopupLeaderboard.h"
#include "screens/profile/PanelPopupPlayerProfile.h"
#include "ui/framework/popups/Popups.h"

LISTED_COMPONENT(PanelPopupLeaderboardObject);

void PanelPopupLeaderboardObject::Describe(Fields& f)
{
    MEMBERS(f, spriteBkg, labelRank, labelName, labelScore, colorFirst, colorSecond, colorThird, colorDefault, colorYou,
            &PanelPopupLeaderboardObject::OnButton_Profile);
    SKIPPED(f, m_isPlayer, m_userName);
}

Color PanelPopupLeaderboardObject::RankColor(int64_t rank) const
{
    return rank == 1 ? colorFirst : rank == 2 ? colorSecond : rank == 3 ? colorThird : colorDefault;
}

void PanelPopupLeaderboardObject::EnablePlayer(const LeaderboardPlayer& player)
{
    m_isPlayer = player.Player;
    m_userName = player.UserName;
    Object().Get<TouchArea>()->SetEnabled(m_isPlayer || !m_userName.empty());
    spriteBkg->SetEnabled(player.Player);
    labelRank->SetText(std::to_string(player.Rank));
    labelRank->SetColor(player.Player ? colorYou : RankColor(player.Rank));
    labelName->SetText(player.Name);
    labelName->SetColor(player.Player ? colorYou : colorDefault);
    labelScore->SetText(player.Score);
    Object().SetActive(true);
}

void PanelPopupLeaderboardObject::OnButton_Profile()
{
    if (m_isPlayer)
        Popups::Open<PanelPopupPlayerProfile>();
    else
        Popups::Open<PanelPopupPlayerProfile>(m_userName);
}
