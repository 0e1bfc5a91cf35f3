#include "game/arena/MatchResult.h"

#include "engine/base/Fields.h"
#include "fight/engine/KRN.h"
#include "game/GameManager.h"
#include "game/RateUsManager.h"
#include "player/PlayerData.h"
#include "player/save/PlayerSaveData.h"

static constexpr float secondsToCheer = 5.0f;

void MatchResult::Describe(Fields& f)
{
    MEMBERS(f, &MatchResult::BackToMenu);
    SKIPPED(f, m_end);
}

void MatchResult::OnStarted()
{
    m_end = KRN::OnRoundEnds.Connect([this](auto* winner, auto*) { OnRoundEnds(winner); });
}

void MatchResult::OnRoundEnds(const KRNCharacterInfo* winner)
{
    m_end.Disconnect();
    PlayerData& player = *GameManager::m_instance->m_playerData;
    bool hasWon = winner == KRN::GetPlayer1();
    player.m_XpLevels.AddXp(hasWon ? xpOfWinner : xpOfLoser);
    if (hasWon) player.m_wallet.AttemptCredit(eCurrency::Cash, cashOfWinner, "FIGHT");
    PlayerSaveData::MarkDirty(eSave::XP_LEVEL);
    GameManager::m_instance->m_rateUsManager->CountFight();
    CallLater("BackToMenu", secondsToCheer);
}

void MatchResult::BackToMenu() { GameManager::m_instance->AttemptChangeState(eGameState::MENU, false); }
