// From the loaded scene to the fighters' intros: makes the fighters, and the arena around them.
#include "core/audio/AudioManager.h"
#include "core/balancing/GameVariables.h"
#include "core/helpers/SceneIdentifier.h"
#include "determinism/run/DeterminismMode.h"
#include "engine/base/program/Guarded.h"
#include "engine/scene/Scenes.h"
#include "fight/engine/KRN.h"
#include "fight/flow/AutoPlay.h"
#include "fight/flow/EpisodeArena.h"
#include "fight/flow/LevelManager.h"
#include "fight/presentation/ArenaManager.h"
#include "fight/presentation/ropes/MultiRopeController.h"
#include "fight/teams/TagManager.h"
#include "game/GameManager.h"
#include "roster/CharacterDetails.h"
#include "services/logging/GameLog.h"
#include "ui/framework/UIManager.h"

namespace {

/// Sets the time for a parry: the more stars the opponent has, the shorter it is.
void SetParryTimes()
{
    GAMEPLAY_VARIABLES& variables = GameVariables::Instance().GameplayVariables;
    const Ptr<CharacterDetails> opponent = TagManager::Current().m_opponentTagTeam->GetPlayerDetails(0);
    const auto stars = static_cast<size_t>(opponent->m_characterRarity);
    if (stars < variables.m_lstParryTime.size()) variables.parryTime = variables.m_lstParryTime[stars];
    if (stars < variables.m_lstParryChargeTime.size())
        variables.parryChargeTime = variables.m_lstParryChargeTime[stars];
}

/// Loads the music, which the menu hasn't done yet before a new player's first fight, and the commentators' lines about
/// these fighters. Some of them depend on the gender.
void LoadMusicAndCommentary()
{
    AudioManager::Instance().LoadAudioGroups("Audio_Menu");
    const TagManager& teams = TagManager::Current();
    const TagTeam &own = *teams.m_playerTagTeam, &others = *teams.m_opponentTagTeam;
    std::vector<std::string> lines{"Generic"};
    if (!own.IsFemaleOnlyTeam() || !others.IsFemaleOnlyTeam()) lines.emplace_back("Male");
    if (own.HasFemaleCharacters() || others.HasFemaleCharacters()) lines.emplace_back("Female");
    for (const std::string& about : lines)
        AudioManager::Instance().LoadAudioGroups("Characters/Commentary/Audio_Commentary " + about);
}

}

Routine LevelManager::AttemptStartGame()
{
    // does nothing, but a match only begins if this event has a handler
    m_listening.Add(KRN::OnGameBegin, this, [](auto&&...) {});
    bool hasBegun = false;
    const auto begin = [&] {
        if (!KRN::_StartGame()) return;
        AutoPlay::BeginMatch();
        const bool isLinked = DeterminismMode::InLinkedMatch(); // another person plays the other side
        KRN::SetCPU(1, !isLinked && (m_isForShow || AutoPlay::IsPlayerBotActive(GameManager::Mode())));
        KRN::SetCPU(2, !isLinked);
        SetParryTimes();
        LoadMusicAndCommentary();
        TagManager::Current().DisableNonPlayingCharacters();
        KRN::FireGameBegins();
        hasBegun = true;
    };
    Guarded(begin, [] { return "while a match is set up"; }); // catches errors such as moves that can't be read
    if (!hasBegun) GiveUp("The fighters can't be made");
    co_return;
}

/// Returns to the menu because the match can't begin. A match for show has no menu to which it could return.
void LevelManager::GiveUp(const std::string& reason) const
{
    GameLog::Error(reason + ": the match doesn't begin");
    if (!m_isForShow) GameManager::m_instance->AttemptChangeState(eGameState::MENU, false);
}

// --- The arena

void LevelManager::LoadArena()
{
    m_isGameLoaded = false;
    const GameManager* game = GameManager::m_instance;
    if (game && game->m_currentEpisode) m_currentArena = EpisodeArena::Of(*game->m_currentEpisode);
    if (m_currentArena != eScene::MAX) StartRoutine(TryLoadArena());
}

Routine LevelManager::TryLoadArena()
{
    const auto arena = Scenes::Load(SceneIdentifier::GetSceneString(m_currentArena), LoadMode::Additive);
    co_await Until([arena] { return arena->isDone; });
    if (arena->hasFailed) GiveUp("There is no arena " + arena->name);
    m_isGameLoaded = !arena->hasFailed;
}

/// Takes the arena that has been loaded. Its ropes need the moves of both teams, which are known by now.
void LevelManager::SetArenaManager(ArenaManager& arena)
{
    m_arenaManager = arena;
    const TagManager& teams = TagManager::Current();
    for (const Ptr<TagTeam>& team : {teams.m_playerTagTeam, teams.m_opponentTagTeam})
        if (team && arena.m_multiRopeController) arena.m_multiRopeController->ExtractRopeAnimInfo(*team);
}

bool LevelManager::IsArenaReady() const
{
    const bool hasArena = m_isGameLoaded && m_arenaManager && m_arenaManager->IsRingAnimationLoaded;
    return KRN::p1ControlsScript && (hasArena || m_currentArena == eScene::MAX);
}
