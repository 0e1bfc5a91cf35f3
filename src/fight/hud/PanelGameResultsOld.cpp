#include "fight/hud/PanelGameResultsOld.h"

#include "core/audio/AudioManager.h"
#include "engine/base/Fields.h"
#include "engine/data/Texts.h"
#include "engine/ui/Widgets.h"
#include "game/GameManager.h"
#include "player/PlayerData.h"

void PanelGameResultsOld::Describe(Fields& f)
{
    PanelBase::Describe(f);
    MEMBERS(f, objVictory, objDefeat, labelRewards, labelLevel, &PanelGameResultsOld::OnButton_Continue);
}

void PanelGameResultsOld::PrepareEnablePanel(bool)
{
    AudioManager::Instance().PlayAudio(eAudioSource::UI_STATE, "Panel_Open");
    objVictory->SetActive(gains.hasWon);
    objDefeat->SetActive(!gains.hasWon);
    const std::string cash = gains.cash > 0 ? "\n" + Texts::Format("k_RESULT_CASH", gains.cash) : std::string();
    labelRewards->SetText(Texts::Format("k_RESULT_XP", gains.xp) + cash);
    labelLevel->SetText(Texts::Format("k_PLAYER_LEVEL", PlayerData::Level()));
}

void PanelGameResultsOld::OnButton_Continue()
{
    if (!GetInTransition()) GameManager::m_instance->AttemptChangeState(eGameState::MENU, false);
}
