/*
 * Turns the current step of the lobby into one of two screens that other modes use too. In the
 * Pick step the player chooses a fighter, in the Fight step both fighters are shown, and the other
 * steps open nothing here. What the player confirms there goes back to the lobby through
 * callbacks, and the session supplies the data of the other player.
 */
#include "screens/localmp/PanelMenuLocalMpPreFight.h"

#include "engine/scene/ListedComponent.h"
#include "fight/flow/LocalMpDualFightBootstrap.h"
#include "localmp/match/LocalMpExhibition.h"
#include "localmp/session/LocalMpLog.h"
#include "localmp/session/LocalMpSessionRuntime.h"
#include "localmp/session/LocalMpSessionService.h"
#include "player/COwnedCharacter.h"
#include "player/PlayerData.h"
#include "roster/teams/TeamSystem.h"
#include "screens/localmp/LocalMpLobby.h"
#include "screens/team/PanelMenuSquadSelect.h"
#include "screens/team/builder/PanelMenuSquadSelectTeam.h"
#include "ui/framework/UIManager.h"

LISTED_COMPONENT(PanelMenuLocalMpPreFight);

static constexpr eGameMode mode = eGameMode::LOCAL_MULTIPLAYER;

void PanelMenuLocalMpPreFight::PrepareEnablePanel(bool) { ShowStep(); }

void PanelMenuLocalMpPreFight::ShowStep()
{
    const LocalMpLobby* lobby = LocalMpLobby::Get();
    if (!lobby) return; // there is no lobby if a test or a developer has opened only this screen
    // Closes what an earlier step has opened over this panel before the next screen comes. In the
    // Wait step nothing follows, so only the closing takes effect.
    UIManager::GetInstance()->CloseOver(*this);
    if (lobby->GetStep() == LocalMpLobby::Step::Pick) ChooseFighter();
    if (lobby->GetStep() == LocalMpLobby::Step::Fight) ShowBothFighters();
}

/// Opens the choice of the fighter. The first time, the player's best wrestler is chosen already.
void PanelMenuLocalMpPreFight::ChooseFighter()
{
    const PlayerData& player = PlayerData::Current();
    Team& team = *player.m_teamSystem->GetTeam(mode);
    const auto best = player.GetTopCharacters(1);
    // Fills slot 0 only if it is empty, so an earlier choice stays. A player without any wrestlers
    // starts with an empty slot.
    if (!team.GetCharacterForSlot(0) && !best.empty()) team.SetCharacterForSlot(best.front()->m_character, 0);
    PanelMenuSquadSelectTeam::Show(*this, {.mode = mode, .slots = 1, .rule = LocalMpLobby::Get()->PickRule()},
                                   [](const std::vector<SquadInfo>& who) {
                                       // Looks the lobby up again, since it may have ended while
                                       // the player was choosing. An empty choice isn't reported.
                                       LocalMpLobby* lobby = LocalMpLobby::Get();
                                       if (lobby && !who.empty()) lobby->SetCharacterLocked();
                                   });
}

// Needs a lobby and a running session, both of which it uses directly. ShowStep comes here only in
// the Fight step.
void PanelMenuLocalMpPreFight::ShowBothFighters()
{
    LocalMpLobby::Get()->SetCharacterLocked(); // sends the fighter again, whose numbers may have improved
    LocalMpSessionService& session = *LocalMpSessionRuntime::Current();
    const LocalMpSessionService::Player& other = session.Remote();
    // Rebuilds the other player's fighter from the character, rarity and numbers in the session.
    // The stage depends on this fighter, so it comes second.
    const auto fighter = LocalMpExhibition::BuildSpecFighter(other.character, other.rarity, other.spec);
    const auto stage = LocalMpDualFightBootstrap::StageFor(fighter);
    // Without a stage there can be no match: the session refuses the opponent, and the view of the
    // fighters doesn't open.
    if (!stage) {
        LocalMpLog::Error("Local Multiplayer: " + stage.Error());
        return session.RefuseOpponent();
    }
    std::vector<eBoostID> boosts;
    for (int id : {other.spec.boostHpId, other.spec.boostAtkId, other.spec.boostXpId, other.spec.boostSuperId})
        boosts.push_back(static_cast<eBoostID>(id));
    // The stage gives the episode and node, and the boosts belong to the opponent. Confirming
    // reports the player as ready.
    PanelMenuSquadSelect::Show(*this,
                               {.mode = mode, .episode = stage->episode, .node = stage->node, .opponentBoosts = boosts},
                               [](const auto& fighters) {
                                   if (LocalMpLobby* lobby = LocalMpLobby::Get(); lobby && !fighters.empty())
                                       lobby->SetReady();
                               });
}
