#include "fight/flow/TaughtFight.h"

#include "engine/base/Contains.h"
#include "engine/scene/Loop.h"
#include "engine/scene/Time.h"
#include "fight/combat/EnergySystem.h"
#include "fight/controller/ControlsScript.h"
#include "fight/engine/GlobalInfo.h"
#include "fight/engine/KRN.h"
#include "fight/flow/Decisions.h"
#include "fight/flow/LevelManager.h"
#include "fight/hands/Hands.h"
#include "fight/hands/IComputerOpponent.h"

#include <utility>

static int Opponent() { return 3 - KRN::localPlayer; }

TaughtFight::TaughtFight()
{
    m_steps = Loop::BeforeFixedStep().Connect([this] { BeginStep(); });
    m_pauses = KRN::OnGamePaused.Connect([this](bool isPaused) {
        if (!isPaused) KeepPace();
    });
}

void TaughtFight::Allow(std::initializer_list<Deed> deeds)
{
    m_forbidden.fill(true);
    for (const Deed deed : deeds) m_forbidden[static_cast<size_t>(deed)] = false;
    m_hasOpened = false;
}

void TaughtFight::AllowAll()
{
    m_forbidden.fill(false);
    m_hasOpened = false;
}

void TaughtFight::ForbidSpecials(const std::vector<eButton>& specials)
{
    s_forbidden = specials;
    m_forbidsSpecials = !specials.empty();
}

bool TaughtFight::Forbids(eButton special) { return Contains(s_forbidden, special); }

void TaughtFight::HideSpecials(const std::vector<int>& players)
{
    s_withoutSpecials = players;
    m_hidesSpecials = !players.empty();
}

bool TaughtFight::HidesSpecials(int player) { return Contains(s_withoutSpecials, player); }

void TaughtFight::HoldOpponent(bool isHeld)
{
    m_isHeld = isHeld;
    if (IComputerOpponent* opponent = IComputerOpponent::Of(Opponent())) opponent->Hold(isHeld);
}

void TaughtFight::Order(eButton button) { Decisions::Press(Opponent(), button); }

void TaughtFight::SetEnergyGain(int player, float factor) { m_energyGain[static_cast<size_t>(player - 1)] = factor; }

void TaughtFight::SetPace(float pace)
{
    if (std::exchange(m_pace, pace) == pace) return;
    KRN::PauseGame(pace == 0.0f);
}

/// After the player's pause, too, unless he leaves.
void TaughtFight::KeepPace()
{
    const bool isLeaving = KRN::MyLevelManager && KRN::MyLevelManager->m_fightQuit;
    if (m_pace != 1.0f && !isLeaving) Time::SetScale(KRN::config->gameSpeed * m_pace);
}

/// The fight itself opens and locks everything now and then.
void TaughtFight::BeginStep()
{
    if (!KRN::p1ControlsScript || !KRN::p2ControlsScript) return;
    Hands& hands = Hands::Of(KRN::localPlayer);
    if (!std::exchange(m_hasOpened, true)) hands.EnableInputAll();
    bool* const locks[] = {&hands.m_disableTapAttacks, &hands.m_disableSwipeAttacks,
                           &hands.m_disableCharge,     &hands.m_disableSpecialAttacks,
                           &hands.m_disableBlock,      &hands.m_disableFwd,
                           &hands.m_disableBck,        &hands.m_disableTaunt};
    for (size_t i = 0; i < m_forbidden.size(); ++i) *locks[i] |= m_forbidden[i];
    for (const int player : {1, 2})
        if (EnergySystem* energy = KRN::GetControlsScript(player)->MyEnergySystem())
            energy->m_ftueMultiplier = m_energyGain[static_cast<size_t>(player - 1)];
    if (m_isClockStopped) KRN::PauseTimer();
}

void TaughtFight::GiveBack()
{
    SetPace(1.0f);
    if (m_isHeld) HoldOpponent(false);
    if (std::exchange(m_isClockStopped, false)) KRN::PlayTimer();
    if (std::exchange(m_keepsCheap, false)) s_areReversalsCheap = false;
    m_energyGain.fill(1.0f);
    if (m_forbidsSpecials) ForbidSpecials({});
    if (m_hidesSpecials) HideSpecials({});
    AllowAll();
    BeginStep();
}
