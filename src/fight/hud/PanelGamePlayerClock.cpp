// The round's clock and the ladder's meter between both fighters.
#include "core/audio/AudioManager.h"
#include "determinism/run/DeterminismMode.h"
#include "engine/data/Text.h"
#include "engine/ui/Widgets.h"
#include "fight/engine/KRN.h"
#include "fight/episodes/FightBase.h"
#include "fight/flow/LevelManager.h"
#include "fight/flow/TrainingFightSetup.h"
#include "fight/flow/course/LadderMeter.h"
#include "fight/hud/PanelGamePlayer.h"
#include "game/GameManager.h"

#include <cmath>

namespace {

constexpr int minute = 60;
constexpr int lastSeconds = 10; // the last seconds, which are counted aloud

/// Seconds until the time is up. Absent before a drill begins, and for drills without a time limit.
std::optional<float> SecondsLeft()
{
    if (GameManager::Mode() != eGameMode::TRAINING) return KRN::timer;
    return TrainingFightSetup::drill ? TrainingFightSetup::drill->SecondsLeft() : std::nullopt;
}

/// Whether the clock is visible: all the time in drills and matches with a time limit of their own, and only for the
/// last seconds in others, since most of these end long before.
bool IsClockShown(int seconds)
{
    if (GameManager::Mode() == eGameMode::TRAINING) return SecondsLeft().has_value();
    const LevelManager* level = LevelManager::_instance.Get();
    // hides the clock during the celebration, although time goes on
    if (seconds > 0 && level && level->IsDecided()) return false;
    const FightBase* fight = GameManager::CurrentFight();
    return fight && FightBase::HasClock(fight->m_matchType) && DeterminismMode::FightIsLive() &&
           (fight->m_matchTime > 0 || seconds <= lastSeconds);
}

}

Routine PanelGamePlayer::UpdateClock()
{
    for (int shown = -1;; co_await NextFrame()) {
        const int seconds = static_cast<int>(std::ceil(SecondsLeft().value_or(0.0f)));
        objTimer->SetActive(IsClockShown(seconds));
        objTimeUp->SetActive(seconds <= lastSeconds && GameManager::Mode() != eGameMode::TRAINING);
        if (!objTimer->IsActive() || std::exchange(shown, seconds) == seconds) continue;
        const char* color = seconds == 0 ? "[FF0000]" : "";
        labelTimer->SetText(color + Text::Format("{0:0}:{1:00}", seconds / minute, seconds % minute));
        if (seconds == 0 || seconds > lastSeconds) continue;
        AudioManager::Instance().PlayAudio(eAudioSource::ENVIRONMENT, "CountdownTick");
        for (Tween* tween : labelTimer->Object().GetAll<Tween>()) {
            tween->ResetToBeginning();
            tween->PlayForward();
        }
    }
}

/// Follows the ladder's meter, which is full when a fighter may climb.
Routine PanelGamePlayer::UpdateLadder()
{
    for (;; co_await NextFrame()) {
        objLadder->SetActive(!KRN::IsInSpecial());
        spriteLadderFill->SetFillAmount(LadderMeter::FilledPart());
    }
}
