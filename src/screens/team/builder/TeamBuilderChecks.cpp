// Checks before the team is handed over: whether it can fight, and whether it is much too weak.
#include "core/balancing/GameVariables.h"
#include "engine/data/Texts.h"
#include "engine/ui/Widgets.h"
#include "fight/episodes/EpisodeData.h"
#include "fight/flow/AutoPlay.h"
#include "player/PlayerData.h"
#include "roster/CharacterDetails.h"
#include "roster/Warehouse.h"
#include "screens/squad/PanelMenuSquadInfo.h"
#include "screens/team/builder/PanelMenuSquadSelectTeam.h"
#include "screens/team/builder/PanelPopupRatingMismatch.h"
#include "screens/team/popups/PanelPopupEntryCriteria.h"
#include "services/analytics/Reports.h"
#include "ui/framework/popups/PanelPopupOk.h"
#include "ui/framework/popups/Popups.h"

#include <algorithm>

/// Returns why the team can't be confirmed: it lacks men or women to match the opponents, or wrestlers whom the
/// difficulty asks for. Absent if nothing is missing.
std::optional<PanelMenuSquadSelectTeam::Refusal>
PanelMenuSquadSelectTeam::RefusalOf(const std::vector<SquadInfo>& team) const
{
    constexpr Refusal noMan{"k_POP_SQUAD_NO_MALE_TITLE", "k_POP_SQUAD_NO_MALE"},
        noWoman{"k_POP_SQUAD_NO_FEMALE_TITLE", "k_POP_SQUAD_NO_FEMALE"};
    if (team.empty()) return Refusal{"k_POP_TEAM_EMPTY_TITLE", "k_POP_TEAM_EMPTY_DESC"};
    CharacterDetails::Squad members;
    for (const SquadInfo& who : team)
        members.push_back(PlayerData::Current().GetOwnedCharacterDetails(who.ID, who.Rarity));
    const bool hasMan = std::ranges::any_of(members, [](const auto* member) { return member && member->m_IsMale; });
    const bool hasWoman = std::ranges::any_of(members, [](const auto* member) { return member && !member->m_IsMale; });
    const auto refuse = [](bool isRefused, const Refusal& refusal) {
        return isRefused ? std::optional(refusal) : std::nullopt;
    };
    if (m_opening.mode == eGameMode::PVP_EVENT) {
        if (hasMan && hasWoman) return Refusal{"k_POP_SQUAD_INELIGIBLE_TITLE", "k_POP_SQUAD_INELIGIBLE_MIX"};
        return refuse(std::ssize(team) < m_teamMax,
                      {"k_POP_TAG_TEAM_EMPTY_TITLE",
                       m_teamMax == 3 ? "k_POP_TAG_TEAM_EMPTY_DESC_3V3" : "k_POP_TAG_TEAM_EMPTY_DESC"});
    }
    EpisodeDifficulty* difficulty = Difficulty();
    if (!difficulty) return {};
    switch (difficulty->m_warningType) {
    case eMatchGenderWarningType::MALE:
        return refuse(!hasMan, noMan);
    case eMatchGenderWarningType::FEMALE:
        return refuse(!hasWoman, noWoman);
    case eMatchGenderWarningType::MIX:
        return refuse(!hasMan || !hasWoman, {hasMan ? noWoman.title : noMan.title, "k_POP_SQUAD_NO_MIX"});
    case eMatchGenderWarningType::NONE:
        break;
    default:
        return {};
    }
    const bool wantsWoman = m_women > 0 && !hasWoman, wantsMan = m_men > 0 && !hasMan;
    if (wantsWoman && m_men == 0) return noWoman;
    if (wantsMan && m_women == 0) return noMan;
    // on a map with branches, it is enough to be able to fight at one of the first nodes
    if (m_opening.episode->m_IsBranchNode) {
        const std::vector<int>& beginnings = m_opening.beginnings;
        const auto canBegin = [&](int node) {
            const EpisodeNode& first = difficulty->Nodes.at(static_cast<size_t>(node));
            return !m_opening.IsAhead(first) || first.HasFighters(members);
        };
        return refuse(!beginnings.empty() && std::ranges::none_of(beginnings, canBegin), hasMan ? noWoman : noMan);
    }
    return wantsWoman ? refuse(true, noWoman) : refuse(wantsMan, noMan);
}

bool PanelMenuSquadSelectTeam::IsRatingTooLow() const
{
    if (m_opening.mode == eGameMode::PVP_EVENT || m_opening.mode == eGameMode::LOCAL_MULTIPLAYER) return false;
    return GameVariables::Instance().PvEModeConfig.RatingWarningPopupMulti * static_cast<float>(m_ratings.total) <
           static_cast<float>(m_ratings.recommended);
}

void PanelMenuSquadSelectTeam::OnButton_SelectTeam()
{
    if (GetInTransition()) return;
    if (const auto refusal = RefusalOf(Members())) {
        Popups::Open<PanelPopupOk>(Texts::Get(refusal->title), Texts::Get(refusal->text), false);
        return;
    }
    const auto goOn = [this](const std::string&, PopupButtonClick click, PopUpBase* popup) {
        if (click == PopupButtonClick::CloseButtonClick) return;
        popup->ClosePopup(true);
        if (click == PopupButtonClick::LeftButtonClick) return;
        // the player has only been warned of missing bonuses, so a low rating needs a warning of its own
        const bool isWeak = m_opening.season && m_ratings.total < m_ratings.recommended;
        isWeak ? WarnOfRating() : CheckRating();
    };
    if (!m_opening.onWarn || !m_opening.onWarn(Members(), While(StillOpen(), Bind(this, goOn)))) CheckRating();
}

void PanelMenuSquadSelectTeam::CheckRating() { IsRatingTooLow() ? WarnOfRating() : SelectTeam(); }

/// Returns the team's weakest wrestler who could be trained. Absent if the player has a better wrestler for the team,
/// who should come instead.
std::optional<SquadInfo> PanelMenuSquadSelectTeam::WeakestToTrain() const
{
    const PlayerData& player = PlayerData::Current();
    CharacterDetails::Squad team;
    for (const SquadInfo& who : Members())
        if (CharacterDetails* member = player.GetOwnedCharacterDetails(who.ID, who.Rarity)) team.push_back(member);
    const bool hasRoom = std::ssize(team) < m_teamMax && player.m_ownedCharacters.size() > team.size();
    if (hasRoom || player.HasBetterThan(team)) return std::nullopt;
    std::erase_if(team, [](const auto* member) { return member->IsMaxedOut(); });
    if (team.empty()) return std::nullopt;
    const CharacterDetails* weakest = *std::ranges::min_element(team, {}, [](const CharacterDetails* member) {
        const bool awaitsPromotion = member->IsRankUpAvailable(false);
        return std::pair(awaitsPromotion, member->m_CharRating);
    });
    return weakest->Info();
}

void PanelMenuSquadSelectTeam::WarnOfRating()
{
    PanelPopupRatingMismatch::Open(While(StillOpen(), Bind(this, &PanelMenuSquadSelectTeam::OnPopupRatingMismatch)),
                                   m_ratings, WeakestToTrain() ? "k_SQUAD_TRAIN" : "k_EDIT_TEAM");
}

void PanelMenuSquadSelectTeam::OnPopupRatingMismatch(const std::string&, PopupButtonClick click, PopUpBase* popup)
{
    if (click == PopupButtonClick::CloseButtonClick) return;
    popup->ClosePopup(true);
    if (click == PopupButtonClick::RightButtonClick) return SelectTeam();
    Reports::Record("OnTeamSelected", {{"mode", m_opening.mode}, {"choice", "Edit_Team"}});
    if (const auto who = WeakestToTrain()) PanelMenuSquadInfo::ShowSquad(*who);
}

/// Passes the team to the mode's screen. If there is a price, the player is asked first.
void PanelMenuSquadSelectTeam::SelectTeam()
{
    // in versus, the player pays once an opponent is found
    const bool isSearch = m_opening.mode == eGameMode::PVP_EVENT;
    if (isSearch || !m_opening.cost || !m_opening.cost->Valid()) return CallBackWithTeam();
    PanelPopupEntryCriteria::AskForFee(*m_opening.cost, StillOpen(),
                                       Bind(this, &PanelMenuSquadSelectTeam::CallBackWithTeam));
}

void PanelMenuSquadSelectTeam::CallBackWithTeam()
{
    const std::vector<SquadInfo> ids = Members();
    if (ids.empty()) return;
    const char* choice = IsRatingTooLow() ? "Continue" : "";
    AutoPlay::TogglePlayerAI(m_opening.mode, false);
    Disable(false);
    const eGameMode mode = m_opening.mode;
    if (const TeamSelectCallback callback = std::exchange(m_callback, nullptr)) callback(ids);
    Reports::Record("OnTeamSelected", {{"mode", mode}, {"choice", choice}});
}
