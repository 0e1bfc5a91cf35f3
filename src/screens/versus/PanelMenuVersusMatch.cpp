#include "screens/versus/PanelMenuVersusMatch.h"

#include "engine/base/Fields.h"
#include "engine/data/Texts.h"
#include "engine/scene/ListedComponent.h"
#include "engine/ui/Widgets.h"
#include "engine/ui/pointer/TouchArea.h"
#include "modes/events/EventData.h"
#include "modes/versus/Opponent.h"
#include "modes/versus/VersusMode.h"
#include "online/AsyncGameManager.h"
#include "player/COwnedCharacter.h"
#include "player/PlayerData.h"
#include "player/save/PlayerSaveData.h"
#include "roster/teams/TeamSystem.h"
#include "screens/versus/PanelMenuVersusMatchObject.h"
#include "ui/framework/popups/PanelPopupYesNo.h"
#include "ui/framework/popups/Popups.h"
#include "ui/shared/PriceTag.h"

LISTED_COMPONENT(PanelMenuVersusMatch);

void PanelMenuVersusMatch::Describe(Fields& f)
{
    PanelBase::Describe(f);
    MEMBERS(f, objPlayer, objOpponent, buttonFindNew, labelAccept, priceFind, &PanelMenuVersusMatch::OnButton_Accept,
            &PanelMenuVersusMatch::OnButton_FindNew);
    SKIPPED(f, OnAccept, OnFindNew, m_opponentAt);
}

void PanelMenuVersusMatch::InitializePanel() { m_opponentAt = objOpponent->Object().LocalPosition().x; }

void PanelMenuVersusMatch::PrepareEnablePanel(bool)
{
    sinceFilled.Add(PlayerSaveData::OnProfileChanged, this, &PanelMenuVersusMatch::LoadPlayer);
}

void PanelMenuVersusMatch::LoadCost(const Currency& cost)
{
    priceFind->Show(cost.Type, static_cast<int64_t>(cost.Amount));
}

void PanelMenuVersusMatch::LoadPlayer()
{
    const eVersusMode mode = VersusMode::Current().Mode;
    const PvPStatsData::Record record = VersusMode::Current().OwnRecord();
    QV_User you;
    you.name = AsyncGameManager::GetUserName();
    you.country = PlayerData::Current().m_countryCode;
    TeamSystem& teams = *PlayerData::Current().m_teamSystem;
    Team& defense = teams.m_pvpRivalDefenseTeam;
    CharacterDetails::Squad squad = (mode == eVersusMode::RIVALS ? defense : teams.GetTeam(mode)).GetCharacters();
    std::erase(squad, nullptr);
    // A player's only man attacks, so the player has no defenders. Rivals meet this man nevertheless.
    const bool hasOneMan = mode == eVersusMode::RIVALS && squad.empty();
    if (hasOneMan)
        for (const auto& owned : PlayerData::Current().GetTopCharactersByGender(true, 1))
            squad.push_back(owned->m_character.get());
    if (mode == eVersusMode::RIVALS) // a rival's defenders fight one by one, so they get no synergies from each other
        for (CharacterDetails* defender : squad) CharacterDetails::ComputeTotalStatsFromSynergies({defender});
    objPlayer->Show({.user = you,
                     .profile = PlayerProfileData::Mine(),
                     .level = PlayerData::Level(),
                     .squad = squad,
                     .defense = hasOneMan ? CharacterDetails::GetTeamRating(squad) : defense.GetTotalRating(true),
                     .respect = VersusMode::SeasonRespect(),
                     .winStreakBest = record.HighestWinstreak,
                     .winStreak = record.Winstreak,
                     .wins = record.WinCount,
                     .losses = record.LoseCount,
                     .isMine = true});
}

void PanelMenuVersusMatch::ReloadOpponent(const Opponent& opponent)
{
    CharacterDetails::Squad squad;
    for (const OpponentData& member : opponent.Team) squad.push_back(member.m_characterDetails.get());
    // a rival's defenders fight one by one, so they get no synergies from each other
    if (VersusMode::Current().Mode != eVersusMode::RIVALS) CharacterDetails::ComputeTotalStatsFromSynergies(squad);
    PlayerProfileData profile;
    profile.Load(opponent.oppUser->extras);
    objOpponent->Show({.user = *opponent.oppUser,
                       .profile = profile,
                       .level = opponent.Level,
                       .squad = squad,
                       .defense = CharacterDetails::GetTeamRating(squad),
                       .respect = opponent.Respect,
                       .winStreakBest = opponent.WinStreakBest,
                       .winStreak = opponent.WinStreak,
                       .wins = opponent.MatchesWon,
                       .losses = opponent.MatchesLost});
    constexpr float away = 2048.0f, seconds = 0.3f;
    SceneObject& object = objOpponent->Object();
    const Vec3 place{m_opponentAt, object.LocalPosition().y, 0.0f};
    object.SetLocalPosition({away, place.y, 0.0f});
    TweenPosition::Begin(object, seconds, place, {.ease = Ease::InOut});
    // a touch that began before is dropped, or it would replace the new opponent before the player has seen them
    buttonFindNew->GetInChildren<TouchArea>(true)->Renew();
}

void PanelMenuVersusMatch::AskToLeave(const std::function<bool()>& stillHolds, std::function<void()> leave)
{
    Popups::Ask<PanelPopupYesNo>(
        "back", While(stillHolds, IfYes(std::move(leave))),
        PanelPopupYesNo::Question{.title = Texts::Get("k_VS_CANCEL_TITLE"), .info = Texts::Get("k_VS_CANCEL_DESC")});
}

void PanelMenuVersusMatch::OnButton_Accept()
{
    if (!GetInTransition()) OnAccept();
}
/// Looks for another opponent. Ignored until the player has seen the present one, so that pressing twice finds only
/// one.
void PanelMenuVersusMatch::OnButton_FindNew()
{
    const bool isThere = objOpponent->Object().LocalPosition().x == m_opponentAt;
    if (!GetInTransition() && isThere) OnFindNew();
}
