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
#include "fight/hands/IComputerOpponent.h"

#include <algorithm>
#include <utility>

static int Opponent() { return 3 - KRN::localPlayer; }

TaughtFight::TaughtFight()
{
    s_all.push_back(this);
    m_steps = Loop::BeforeFixedStep().Connect([this] { BeginStep(); });
    m_pauses = KRN::OnGamePaused.Connect([this](bool isPaused) {
        if (!isPaused) KeepPace();
    });
}

TaughtFight::~TaughtFight()
{
    RestoreFight();
    std::erase(s_all, this);
}

void TaughtFight::Allow(std::initializer_list<Deed> deeds)
{
    m_forbidden.fill(true);
    for (const Deed deed : deeds) m_forbidden[static_cast<size_t>(deed)] = false;
}

bool TaughtFight::Forbids(Deed deed)
{
    return std::ranges::any_of(s_all,
                               [=](const TaughtFight* each) { return each->m_forbidden[static_cast<size_t>(deed)]; });
}

bool TaughtFight::Forbids(eButton special)
{
    return std::ranges::any_of(s_all,
                               [=](const TaughtFight* each) { return Contains(each->m_forbiddenSpecials, special); });
}

bool TaughtFight::HidesSpecials(int player)
{
    return std::ranges::any_of(s_all,
                               [=](const TaughtFight* each) { return Contains(each->m_withoutSpecials, player); });
}

bool TaughtFight::AreReversalsCheap() { return std::ranges::any_of(s_all, &TaughtFight::m_keepsCheap); }

void TaughtFight::HoldOpponent(bool isHeld)
{
    m_isHeld = isHeld;
    if (IComputerOpponent* opponent = IComputerOpponent::Of(Opponent())) opponent->Hold(isHeld);
}

void TaughtFight::PressForOpponent(eButton button) { Decisions::AddPress(Opponent(), button); }

void TaughtFight::SetEnergyGain(int player, float factor) { m_energyGain[static_cast<size_t>(player - 1)] = factor; }

/// Sets the speed of the fight. If something else has paused the fight, the speed only changes when that pause ends.
void TaughtFight::SetPace(float pace)
{
    const float before = std::exchange(m_pace, pace);
    const bool isPausedByOthers = before != 0.0f && KRN::isPaused();
    if (before != pace && !isPausedByOthers) KRN::PauseGame(pace == 0.0f);
}

/// Sets the pace again after the player's pause, unless the player is leaving.
void TaughtFight::KeepPace()
{
    const bool isLeaving = KRN::MyLevelManager && KRN::MyLevelManager->m_fightQuit;
    if (m_pace != 1.0f && !isLeaving) Time::SetScale(KRN::config->gameSpeed * m_pace);
}

void TaughtFight::BeginStep()
{
    if (!KRN::p1ControlsScript || !KRN::p2ControlsScript) return;
    for (const int player : {1, 2})
        if (EnergySystem* energy = KRN::GetControlsScript(player)->MyEnergySystem())
            energy->m_ftueMultiplier = m_energyGain[static_cast<size_t>(player - 1)];
    if (m_isClockStopped) KRN::PauseTimer();
}

void TaughtFight::RestoreFight()
{
    SetPace(1.0f);
    if (m_isHeld) HoldOpponent(false);
    if (std::exchange(m_isClockStopped, false)) KRN::PlayTimer();
    m_keepsCheap = false;
    m_energyGain.fill(1.0f);
    ForbidSpecials({});
    HideSpecials({});
    AllowAll();
    BeginStep();
}
