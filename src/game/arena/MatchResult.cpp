/*
 * Rewards the player when a round ends and switches to the results screen after five seconds of
 * cheering. The gains are booked at once and also left in PanelGameResultsOld.
 */
#include "game/arena/MatchResult.h"

#include "engine/base/Fields.h"
#include "fight/engine/KRN.h"
#include "fight/hud/PanelGameResultsOld.h"
#include "game/GameManager.h"
#include "game/RateUsManager.h"
#include "player/PlayerData.h"
#include "player/save/PlayerSaveData.h"
#include "ui/framework/UIManager.h"

static constexpr float secondsToCheer = 5.0f;

void MatchResult::Describe(Fields& f)
{
    MEMBERS(f, &MatchResult::ShowResults);
    SKIPPED(f, m_end);
}

void MatchResult::OnStarted()
{
    m_end = KRN::OnRoundEnds.Connect([this](auto* winner, auto*) { OnRoundEnds(winner); });
}

void MatchResult::OnRoundEnds(const KRNCharacterInfo* winner)
{
    // Disconnects first, so that a further round end cannot pay out a second time.
    m_end.Disconnect();
    PlayerData& player = *GameManager::m_instance->m_playerData;
    bool hasWon = winner == KRN::GetPlayer1();
    // A win brings 60 XP and 100 cash, a loss 25 XP and no cash.
    const MatchGains gains{hasWon, hasWon ? xpOfWinner : xpOfLoser, hasWon ? cashOfWinner : 0};
    player.m_XpLevels.AddXp(gains.xp);
    if (gains.cash > 0) player.m_wallet.AttemptCredit(eCurrency::Cash, gains.cash, "FIGHT");
    PanelGameResultsOld::gains = gains;
    PlayerSaveData::MarkDirty(eSave::XP_LEVEL);
    GameManager::m_instance->m_rateUsManager->CountFight();
    // The method is called by its name as text, so renaming ShowResults means changing this string
    // too.
    CallLater("ShowResults", secondsToCheer);
}

void MatchResult::ShowResults() { UIManager::OnGameUITransitionEvent(UIManager::GameState::RESULTS); }
