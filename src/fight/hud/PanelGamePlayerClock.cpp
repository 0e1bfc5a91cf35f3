// The round's clock and the ladder's meter between both fighters.
#include "core/balancing/GameVariables.h"
#include "determinism/services/DeterminismMode.h"
#include "engine/data/Text.h"
#include "engine/scene/Time.h"
#include "engine/ui/Widgets.h"
#include "fight/engine/KRN.h"
#include "fight/episodes/FightBase.h"
#include "fight/flow/LadderMeter.h"
#include "fight/hands/Hands.h"
#include "fight/hud/PanelGamePlayer.h"
#include "game/GameManager.h"

#include <algorithm>
#include <cmath>

namespace {

constexpr int minute = 60;
constexpr int lastSeconds = 10; // count aloud

int SecondsOf(float time) { return std::max(static_cast<int>(time) % minute, 0); }

bool HasTimeOfItsOwn()
{
    const eGameMode mode = GameManager::Mode();
    return mode == eGameMode::PVE_EVENT || mode == eGameMode::ALLIANCE_EVENT;
}

}

// At rest: the times of event matches, alliance events and training.
void PanelGamePlayer::ChooseTime(eMatchType match, int matchTime)
{
    timerMatch = matchTime >= 1 && HasTimeOfItsOwn() ? static_cast<float>(matchTime) : 0.0f;
    objTimer->SetActive(timerMatch > 0.0f);
    ShowTime();
    objLadder->SetActive(FightBase::GetFightLadder(match));
}

void PanelGamePlayer::ShowTime()
{
    labelTimer->SetText(Text::Format("{0:0}:{1:00}", static_cast<int>(timerMatch) / minute, SecondsOf(timerMatch)));
}

Routine PanelGamePlayer::DelayedTimer()
{
    co_await Until([] { return DeterminismMode::FightIsLive(); });
    timerSeconds = SecondsOf(timerMatch);
    while (timerMatch > 0.0f) {
        timerMatch -= Time::Delta();
        const int seconds = SecondsOf(timerMatch);
        const bool isLast = timerMatch < minute && seconds >= 1 && seconds <= lastSeconds;
        if (std::exchange(timerSeconds, seconds) != seconds && isLast)
            for (Tween* tween : labelTimer->Object().GetAll<Tween>()) {
                tween->ResetToBeginning();
                tween->PlayForward();
            }
        ShowTime();
        co_await NextFrame();
    }
    timerMatch = 0.0f;
    labelTimer->SetText("[FF0000]0:00");
    Hands::SetTimeEnded(matchType);
}

/// Full when somebody may climb.
Routine PanelGamePlayer::FollowLadder()
{
    for (;;) {
        objLadder->SetActive(!KRN::IsInSpecial());
        spriteLadderFill->SetFillAmount(LadderMeter::Filled());
        co_await NextFrame();
    }
}
