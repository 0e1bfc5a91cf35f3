#include "fight/flow/TutorialManager.h"

#include "determinism/run/DeterminismMode.h"
#include "player/PlayerData.h"

eTutorial TutorialManager::Tutorial() { return DeterminismMode::InLinkedMatch() ? eTutorial::NONE : _tutorial; }

bool TutorialManager::TutorialActive() { return _tutorialActive && !DeterminismMode::InLinkedMatch(); }

bool TutorialManager::IsFirstFight()
{
    const eTutorial step = Tutorial();
    return step == eTutorial::GAMEPLAY_1 || step == eTutorial::GAMEPLAY_2 || step == eTutorial::GAMEPLAY_3;
}

bool TutorialManager::IsBeginner(int untilLevel)
{
    return PlayerData::Exists() && !DeterminismMode::InLinkedMatch() && PlayerData::Level() < untilLevel;
}

std::string TutorialManager::GetDeckKey(const std::string& own, bool isPlayer)
{
    return isPlayer && Tutorial() == eTutorial::GAMEPLAY_1 ? "Deck_FTUE_1" : own;
}

void TutorialManager::Set(eTutorial step, bool isActive)
{
    _tutorial = step;
    _tutorialActive = isActive;
}
