/*
 * Draws a row of the leaderboard, for a member or for an alliance. The standing's user decides
 * which: if it is set, the member's line is shown, otherwise the crest. EnablePlayer keeps the
 * user and the alliance's id, and a tap uses them to offer actions for the player or to open the
 * alliance.
 */
#include "screens/alliance/popups/PanelPopupAllianceLeaderboardObject.h"

#include "backend/QV_User.h"
#include "core/audio/AudioManager.h"
#include "engine/base/Fields.h"
#include "engine/data/Texts.h"
#include "engine/scene/ListedComponent.h"
#include "engine/ui/Widgets.h"
#include "player/profile/PlayerProfileData.h"
#include "screens/alliance/AlliancePictures.h"
#include "screens/alliance/players/PlayerActions.h"
#include "screens/alliance/popups/PanelPopupAllianceClanInfo.h"
#include "ui/shared/UserLine.h"

LISTED_COMPONENT(PanelPopupAllianceLeaderboardObject);

void PanelPopupAllianceLeaderboardObject::Describe(Fields& f)
{
    MEMBERS(f, spriteBkg, labelRank, labelName, labelLoyalty, textureClan, line,
            &PanelPopupAllianceLeaderboardObject::OnButton_Selected);
    SKIPPED(f, _user, clanID);
}

static Color RankColor(int64_t rank)
{
    const Color gold(1.0f, 0.82f, 0.35f), silver(0.83f, 0.87f, 0.97f), bronze(0.85f, 0.6f, 0.4f);
    // The first three ranks get medal colours; all others share a pale blue.
    return rank == 1 ? gold : rank == 2 ? silver : rank == 3 ? bronze : Color(0.66f, 0.74f, 0.93f);
}

void PanelPopupAllianceLeaderboardObject::EnablePlayer(const AllianceStanding& standing)
{
    _user = standing.user;
    clanID = standing.clanId;
    // The background marks the player's own row, or the row of their alliance.
    spriteBkg->SetEnabled(standing.isPlayers);
    labelRank->SetText(Texts::Fill("{0:n0}", standing.rank));
    labelRank->SetColor(RankColor(standing.rank));
    labelLoyalty->SetText(Texts::Fill("{0:n0}", standing.score));
    labelName->SetText(standing.name);
    // Both are switched at each call, so a row that showed an alliance before can show a member.
    textureClan->Object().SetActive(!_user);
    line->Object().SetActive(_user != nullptr);
    // An alliance's row ends here, since the rest reads from the user.
    if (!_user) return textureClan->SetTexture(AlliancePictures::CrestOf(standing.customData));
    constexpr Color pale{0.55f, 0.6f, 0.72f, 1.0f};
    PlayerProfileData profile;
    profile.Load(_user->extras);
    line->Show(*_user, profile);
    // Comes after Show, so that the line can't replace the pale colour of a member who has left.
    if (standing.hasLeft) line->labelName->SetColor(pale);
}

void PanelPopupAllianceLeaderboardObject::OnButton_Selected()
{
    AudioManager::Instance().PlayAudio(eAudioSource::UI, "Button");
    // The user goes first, since a member's standing has no alliance id. With neither, the tap
    // just plays the sound.
    if (_user)
        PlayerActions::Offer(Object(), _user);
    else if (!clanID.empty())
        PanelPopupAllianceClanInfo::OpenForAlliance(clanID);
}
