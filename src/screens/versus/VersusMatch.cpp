// The way from a mode's card to the ring: choice of the team, search for an opponent, and both sides before the fight.
// Developers can choose the opponents with `--match --wrestlers`, but not here.
#include "core/balancing/GameVariables.h"
#include "engine/data/Texts.h"
#include "engine/ui/text/Markup.h"
#include "fight/episodes/EpisodeData.h"
#include "fight/episodes/FightBase.h"
#include "fight/flow/MatchSetUp.h"
#include "game/GameManager.h"
#include "items/tables/ItemTables.h"
#include "modes/events/EventManager.h"
#include "modes/events/PlayerTeamSystem.h"
#include "modes/versus/FoundOpponents.h"
#include "modes/versus/StoredOpponents.h"
#include "modes/versus/TagEvent.h"
#include "modes/versus/VersusMode.h"
#include "modes/versus/VersusProgression.h"
#include "online/AsyncMatchMaking.h"
#include "player/PlayerData.h"
#include "player/progress/PlayerProgressionData.h"
#include "player/save/PlayerSaveData.h"
#include "roster/Warehouse.h"
#include "roster/teams/TeamSystem.h"
#include "screens/team/PanelMenuSquadSelect.h"
#include "screens/team/builder/PanelMenuSquadSelectTeam.h"
#include "screens/team/builder/PanelPopupRatingMismatch.h"
#include "screens/versus/PanelMenuVersus.h"
#include "screens/versus/PanelMenuVersusMatch.h"
#include "services/analytics/Reports.h"
#include "ui/framework/MenuScreens.h"
#include "ui/framework/UIManager.h"

#include <algorithm>

using eVersusState::MATCH, eVersusState::MODES, eVersusState::SELECT_TEAM;

static Team& ModeTeam() { return PlayerData::Current().m_teamSystem->GetTeam(VersusMode::Current().Mode); }
static std::vector<std::string> TeamKeys()
{
    std::vector<std::string> keys;
    for (const CharacterDetails* member : ModeTeam().GetCharacterListForTeam()) keys.push_back(member->Info().Key());
    return keys;
}

static std::string LeaguePlayed()
{
    const VersusMode& played = VersusMode::Current();
    return played.ModeEvent ? played.ModeEvent->league->id : "";
}

/// Whether an opponent has been found who waits while the player puts together another team.
static bool IsAwaited()
{
    const FoundOpponent& found = FoundOpponents::Current().InHub();
    return found.opponent.oppUser && found.mode == VersusMode::Current().Mode && found.league == LeaguePlayed();
}

const Opponent& PanelMenuVersus::ModeOpponent() { return FoundOpponents::Current().InHub().opponent; }

void PanelMenuVersus::SelectMode(eVersusMode mode)
{
    const PVP_1v1_CONFIG& config = GameVariables::Instance().m_PvP_1v1_Config;
    VersusMode::Current().SelectMode(mode, nullptr, 1);
    m_matchCost = {static_cast<eCurrency>(config.FindCostType), static_cast<float>(config.FindCostAmount)};
    m_rematchCost = {static_cast<eCurrency>(config.ReMatchCostType), static_cast<float>(config.ReMatchCostAmount)};
    m_episode = EpisodeData::LoadFromFile("PvP_1v1");
}

// --- The team

/// Whether the event will choose a much stronger opponent for this team. It does so if the player keeps winning with
/// too weak a team.
static bool MeetsStrongOnes(const CharacterDetails::Squad& team)
{
    const VersusMode& played = VersusMode::Current();
    return played.ModeEvent &&
           TagEvent(*played.ModeEvent).ShouldDeathSquadTrigger(played.EventRecord().m_Winsteak, team);
}

/// Warns the player of stronger opponents before the search, while the team can still be changed. False if there is
/// nothing to warn of.
static bool WarnOfStrong(const std::vector<SquadInfo>& ids, PopupManagerButtonDelegate callback)
{
    const VersusMode& played = VersusMode::Current();
    if (!played.ModeEvent) return false;
    const TagEvent rules(*played.ModeEvent);
    const int winStreak = played.EventRecord().m_Winsteak;
    CharacterDetails::Squad team;
    for (const SquadInfo& who : ids) team.push_back(PlayerData::Current().GetOwnedCharacterDetails(who.ID, who.Rarity));
    if (!MeetsStrongOnes(team)) return false;
    PanelPopupRatingMismatch::OpenForVersus(std::move(callback), TagEvent::GetWeight(team),
                                            rules.GetTargetWeight(winStreak));
    return true;
}

/// The rules of the event about who may take part. Null outside events.
static const ModeData* RulesPlayed()
{
    const VersusMode& played = VersusMode::Current();
    return played.ModeEvent ? &played.ModeEvent->modeData : nullptr;
}

/// Returns the line above the team: the name of the opponent who waits, which wrestlers still rest, or the mode's rule.
static std::string RuleOfTeam(int places)
{
    if (IsAwaited())
        return "[F5D67A]" +
               Texts::Format("k_VS_TEAM_AWAITED", Markup::Escape(PanelMenuVersus::ModeOpponent().oppUser->name)) +
               "[-]";
    const std::string resting = VersusMode::WhoRests(places, RulesPlayed());
    if (!resting.empty()) return "[F5D67A]" + Texts::Format("k_VS_TEAM_RESTS", resting) + "[-]";
    return places > 1 ? Texts::Get("k_VS_TEAM_RULE") : "";
}

static void FillTeam() { VersusMode::Current().FillTeam(ModeTeam()); }

/// Shows the opponent again who has been found, but not fought yet, because the player has fought in another mode or
/// closed the game.
void PanelMenuVersus::ShowFoundOpponentAgain()
{
    const FoundOpponent& found = FoundOpponents::Current().InHub();
    VersusMode& played = VersusMode::Current();
    if (m_state > MODES || !found.opponent.oppUser || played.ModeProgress) return;
    const EventPtr event = EventManager::Current().GetEventWRTLeagueID(found.league);
    if (!event && !found.league.empty()) return;
    played.Mode = found.mode;
    played.ModeEvent = event;
    SelectAgain();
    m_left = played;
    m_state = MATCH;
    RestoreModeAndEvent();
}

/// Shows the opponent again whom the player has left for a match against a rival. This is needed because matches
/// against rivals are a mode of their own.
void PanelMenuVersus::ShowLeftOpponentAgain()
{
    if (VersusMode::Current().Mode == eVersusMode::RIVALS && IsChoosingTeamOrFighter()) RestoreModeAndEvent();
}

/// Restores the mode and event that the player had chosen when they left the hub. If the team has changed since, the
/// player has to confirm it again.
void PanelMenuVersus::RestoreModeAndEvent()
{
    VersusMode::Current() = m_left;
    FillTeam();
    if (std::ranges::is_permutation(TeamKeys(), FoundOpponents::Current().InHub().team)) return;
    UIManager::GetInstance()->CloseOver(*this);
    m_state = SELECT_TEAM;
}

/// Opens the choice of the team, filled up with wrestlers who have rested since.
void PanelMenuVersus::ShowTeam()
{
    const std::vector<std::string> before = TeamKeys();
    FillTeam();
    if (TeamKeys() != before) m_proposed = TeamKeys();
    if (auto* builder = MenuScreens::GetWaiting<PanelMenuSquadSelectTeam>(*this)) return builder->Enable(false);
    const VersusMode& played = VersusMode::Current();
    PanelMenuSquadSelectTeam::Show(*this,
                                   {.mode = eGameMode::PVP_EVENT,
                                    .event = played.ModeEvent,
                                    .slots = played.ModeSlots,
                                    .rule = RuleOfTeam(played.ModeSlots),
                                    .cost = IsAwaited() ? Currency() : m_matchCost,
                                    .onWarn = WarnOfStrong},
                                   Bind(this, &PanelMenuVersus::OnSquadSelectTeam));
}

/// Updates the line above the team while wrestlers come back from their rest.
Routine PanelMenuVersus::UpdateRestingLine()
{
    while (m_state == eVersusState::SELECT_TEAM) {
        if (auto* builder = MenuScreens::GetOver<PanelMenuSquadSelectTeam>(*this))
            builder->ShowRule(RuleOfTeam(VersusMode::Current().ModeSlots));
        co_await Seconds(1.0f);
    }
}

/// Stores a full team that the player has chosen, even if it hasn't fought.
void PanelMenuVersus::StoreChosenTeam() const
{
    std::vector<SquadInfo> team;
    for (const CharacterDetails* member : ModeTeam().GetCharacterListForTeam()) team.push_back(member->Info());
    if (std::ssize(team) == VersusMode::Current().ModeSlots && TeamKeys() != m_proposed)
        VersusMode::RememberTeam(team, RulesPlayed());
}

/// Begins the search for an opponent with the chosen team. If an opponent already waits, shows that one instead.
void PanelMenuVersus::OnSquadSelectTeam(const std::vector<SquadInfo>& ids)
{
    if (ids.empty() && IsAwaited()) {
        ShowTeam();
        return AskToLeave();
    }
    if (ids.empty()) {
        StoreChosenTeam();
        return AttemptChangeState(MODES, false);
    }
    std::vector<CharMasterDictKey> keys;
    for (const SquadInfo& member : ids) keys.push_back({member.ID, member.Rarity});
    VersusMode::RememberTeam(ids, RulesPlayed());
    ModeTeam().SetCharactersForSlots(eGameMode::PVP_EVENT, keys, "", Warehouse::Current().m_CharMasterCollection);
    ModeTeam().m_bTeamEditOptionEnabled = true;
    PlayerSaveData::MarkDirty(eSave::PROGRESSION);
    Reports::Record("OnPVP_Add_Superstar", {{"team", ModeTeam().GetCharacterListForTeam()}});
    AsyncMatchMaking::Instance->ClearOpponentUserList();
    if (IsAwaited()) return ShowAwaitingOpponent();
    FindMatch(m_matchCost);
}

/// Shows the opponent who has waited. If the player's team has changed, the opponent gets a new team that matches it.
void PanelMenuVersus::ShowAwaitingOpponent()
{
    Opponent opponent = ModeOpponent();
    if (!std::ranges::is_permutation(TeamKeys(), FoundOpponents::Current().InHub().team))
        opponent.Team = MakeOpponent(opponent.oppUser).Team;
    const FoundOpponent& found = FoundOpponents::Current().InHub();
    ShowOpponent(opponent, {found.currency, static_cast<float>(found.price)});
}

// --- An opponent

static MatchRules::Rules RulesFor(const CharacterDetails::Squad& team)
{
    const std::shared_ptr<EventData>& event = VersusMode::Current().ModeEvent;
    if (team.empty()) return {};
    return event ? MatchRules::ForTeam(team, TagEvent(*event)) : MatchRules::ForSingle(*team.front());
}

/// Looks for an opponent. If the player can't pay, the opponent who was found before remains.
void PanelMenuVersus::FindMatch(const Currency& cost)
{
    const auto isWanted = [event = VersusMode::Current().ModeEvent, isOpen = StillOpen()] {
        return isOpen() && (!event || event->Status() == QV_LeagueStatus::Started);
    };
    const CharacterDetails::Squad team = ModeTeam().GetCharacterListForTeam();
    m_search.Begin(EnumText(VersusMode::Current().Mode), cost,
                   {.make = [this](const auto& user) { return MakeOpponent(user); },
                    .found = Bind(this,
                                  [this, cost](const Opponent& opponent) {
                                      Reports::Record("OnPVP_FindMatch",
                                                      {{"isAgain", m_state == MATCH},
                                                       {"team", ModeTeam().GetCharacterListForTeam()},
                                                       {"opponent", opponent},
                                                       {"currency", cost.Type},
                                                       {"amount", cost.Amount}});
                                      ShowOpponent(opponent, cost);
                                  }),
                    .refused = Bind(this,
                                    [this] {
                                        if (m_state == SELECT_TEAM) AttemptChangeState(SELECT_TEAM, false);
                                    }),
                    .isWanted = isWanted},
                   {.isMadeUp = MeetsStrongOnes(team), .rules = RulesFor(team)});
}

Opponent PanelMenuVersus::MakeOpponent(const std::shared_ptr<const QV_User>& user)
{
    const VersusMode& played = VersusMode::Current();
    const CharacterDetails::Squad team = ModeTeam().GetCharacterListForTeam();
    if (team.empty()) return {};
    const AsyncMatchMaking& search = *AsyncMatchMaking::Instance;
    const SummaryData* summary = search.CurrentOpponent() == user ? search.CurrentSummary() : nullptr;
    if (!played.ModeEvent) {
        Opponent opponent = m_madeUp.MakeSingle(user, *team.front());
        if (summary) StoredOpponents::SetSingle(opponent, *summary, *team.front());
        return opponent;
    }
    const TagEvent rules(*played.ModeEvent);
    EventSpecificData& record = PlayerProgressionData::Current().m_PvPProgressionData.m_EventSpecificDataHandler.Of(
        *played.ModeEvent->league, played.ModeEvent->mode);
    record.m_IsDeathSquad = MeetsStrongOnes(team) ? 1 : 0;
    Opponent opponent = m_madeUp.MakeTeam(user, team, rules, record);
    if (summary && record.m_IsDeathSquad == 0 && !rules.IsSponsored)
        StoredOpponents::SetTeam(opponent, *summary, team, rules, record.m_Winsteak);
    return opponent;
}

void PanelMenuVersus::ShowOpponent(const Opponent& opponent, const Currency& cost)
{
    FoundOpponents::Current().SetInHub({.opponent = opponent,
                                        .mode = VersusMode::Current().Mode,
                                        .league = LeaguePlayed(),
                                        .team = TeamKeys(),
                                        .currency = cost.Type,
                                        .price = static_cast<int>(cost.Amount)});
    if (m_state == MATCH)
        panelMatch->ReloadOpponent(opponent);
    else
        AttemptChangeState(MATCH, false);
}

// --- Both sides

static eFightType KindOf(const std::vector<OpponentData>& team)
{
    const auto isMan = [](const OpponentData& member) { return member.m_characterDetails->m_IsMale; };
    return FightBase::KindFor(team.size(), static_cast<size_t>(std::ranges::count_if(team, isMan)));
}

/// In a sponsor's event, a win brings points instead of the game's rewards.
static Reward PointsOfSponsor(const EventData& event)
{
    const EventSpecificData record = VersusMode::Current().EventRecord();
    const int points = TagEvent(event).RespectFor(0.0f, record.m_Winsteak, record.m_IsDeathSquad == 1);
    return Reward({RewardItem(eItemCategory::SPONSORED_EV_POINTS, -1, -1, points)});
}

std::shared_ptr<EpisodeNode> PanelMenuVersus::PrepareNode()
{
    std::shared_ptr<EpisodeNode> node = EpisodeData::ShareNode(m_episode, 0, 0);
    NodeFight& fight = node->m_nodeFightList.front();
    fight.m_opponentList = ModeOpponent().Team;
    fight.m_fightType = KindOf(fight.m_opponentList);
    const ItemTables& tables = ItemTables::Current();
    const auto& event = VersusMode::Current().ModeEvent;
    const RewardList& rewards = (event ? tables.m_PvPTagRewards : tables.m_PvP1v1Rewards)->m_RewardList;
    fight.m_reward =
        event && event->m_bSponsored ? PointsOfSponsor(*event) : Reward(rewards.GetAlwaysGiven(PlayerData::Level()));
    if (event && event->m_isTeamSelect)
        PlayerTeamSystem::Current().OverrideGachaShards(fight.m_reward.m_ItemList, GachaType::VERSUS_SHARDS);
    VersusMode::Current().AddVersusSwitches(fight);
    fight.SetFightType(0, 0);
    return node;
}

void PanelMenuVersus::ShowSquad()
{
    if (auto* prefight = MenuScreens::GetWaiting<PanelMenuSquadSelect>(*this)) return prefight->Enable(false);
    PanelMenuSquadSelect::Show(
        *this, {.mode = eGameMode::PVP_EVENT, .progression = {}, .episode = m_episode, .node = PrepareNode()},
        Bind(this, &PanelMenuVersus::OnSquadSelect));
}

/// Begins the fight with these fighters. If there are none, the player has left the choice, so the opponent is shown
/// again.
void PanelMenuVersus::OnSquadSelect(const CharacterDetails::Squad& fighters)
{
    if (fighters.empty()) return AttemptChangeState(MATCH, false);
    VersusMode::Current().InitProgress();
    const std::shared_ptr<const QV_User> opponent = ModeOpponent().oppUser;
    MatchSetUp{.mode = eGameMode::PVP_EVENT,
               .progression = std::make_shared<VersusProgression>(opponent->name, opponent->userName),
               .episode = m_episode,
               .node = EpisodeData::ShareNode(m_episode, 0, 0),
               .players = MatchSetUp::ForFight(fighters)}
        .Begin();
}
