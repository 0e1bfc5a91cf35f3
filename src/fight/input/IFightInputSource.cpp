#include "fight/input/IFightInputSource.h"

#include "engine/base/Fields.h"
#include "fight/engine/KRN.h"
#include "ui/framework/UIManager.h"
#include "ui/framework/popups/PopupManager.h"

void IFightInputSource::DescribeEvents(Fields& f)
{
    SKIPPED(f, OnTap, OnSwipeRight, OnSwipeUp, OnSpecialMove, OnTagSlot, OnManager, OnAssist, OnDashForward,
            OnDashBackward, OnBlockHoldStart, OnBlockHoldEnd, OnChargeStart, OnChargeEnd, OnPauseButton, OnCheat,
            OnAutoPlay, OnWalk, OnPin, OnQTESwipe);
}

bool IFightInputSource::IsFightOpen()
{
    const UIManager::GameState state = UIManager::GetStateGame();
    const Ref<PopupManager> popups = PopupManager::GetInstance();
    return KRN::gameRunning && state != UIManager::GameState::PAUSE && state != UIManager::GameState::CHEAT &&
           !(popups && popups->GetPopupReallyActive());
}
