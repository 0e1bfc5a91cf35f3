#include "screens/versus/PanelMenuVersusProgress.h"

#include "core/audio/AudioManager.h"
#include "engine/base/Fields.h"
#include "engine/data/Texts.h"
#include "engine/scene/ListedComponent.h"
#include "engine/ui/Widgets.h"
#include "fight/presentation/LiveFigure.h"
#include "modes/events/RwdData.h"
#include "modes/versus/VersusMode.h"
#include "player/PlayerData.h"
#include "screens/boards/PanelPopupEventRewardsObject.h"
#include "screens/versus/PanelMenuVersusStatObject.h"
#include "ui/shared/effects/StarBurst.h"

LISTED_COMPONENT(PanelMenuVersusProgress);

void PanelMenuVersusProgress::Describe(Fields& f)
{
    PanelBase::Describe(f);
    MEMBERS(f, labelStatus, figure, labelStat, objButtons, objMilestone, labelMilestoneEvent, milestoneObject,
            vfxSuccess, colorGain, colorBoost, &PanelMenuVersusProgress::OnButton_Versus,
            &PanelMenuVersusProgress::OnButton_Next);
}

void PanelMenuVersusProgress::SetProgress(bool success)
{
    // the team can't tell who has fought, since its members rest after a fight
    const SquadInfo& fighter = VersusMode::Current().ModeFighter;
    if (const CharacterDetails* who = PlayerData::Current().GetOwnedCharacterDetails(fighter.ID, fighter.Rarity))
        figure->Show(*who, success ? LiveFigure::Mood::Wins : LiveFigure::Mood::Loses);
    labelStatus->SetText(Texts::Get(success ? "k_RESULTS_VICTORY" : "k_RESULTS_DEFEAT"));
    labelStatus->SetGradient(success ? Color{1.0f, 0.95f, 0.69f} : Color{0.91f, 0.93f, 0.96f},
                             success ? Color{0.96f, 0.6f, 0.12f} : Color{0.5f, 0.55f, 0.66f});
    labelStat->SetAlpha(0.0f);
    objButtons->SetActive(!success);
    HideMilestone();
}

void PanelMenuVersusProgress::ShowMilestone(const std::string& event)
{
    labelStatus->SetEnabled(false);
    objMilestone->SetActive(true);
    labelMilestoneEvent->SetText(event);
}

Routine PanelMenuVersusProgress::DelayedTallyMilestone(int index, const RwdData& reward, double from, double to,
                                                       float seconds)
{
    constexpr float larger = 1.15f, shrinks = 0.2f;
    milestoneObject->EnableReward(index, false, from, reward);
    co_await Seconds(0.4f);
    co_await milestoneObject->DelayedTallyReward(from, to, reward.Limit(), seconds);
    if (to < reward.Limit()) co_return;
    milestoneObject->EnableReward(index, true, to, reward);
    milestoneObject->Object().SetLocalScale(Vec3(larger));
    TweenScale::Begin(milestoneObject->Object(), shrinks, Vec3(1.0f));
    AudioManager::Instance().PlayAudio(eAudioSource::UI_STATE, "Upgrade_Level");
    co_await Seconds(0.6f);
}

void PanelMenuVersusProgress::HideMilestone()
{
    labelStatus->SetEnabled(true);
    objMilestone->SetActive(false);
}

void PanelMenuVersusProgress::Celebrate()
{
    vfxSuccess->Play();
    AudioManager::Instance().PlayAudio(eAudioSource::UI_STATE, "Fireworks");
}

void PanelMenuVersusProgress::ShowButtons() { objButtons->SetActive(true); }

Routine PanelMenuVersusProgress::DelayedTallyStat(Ref<PanelMenuVersusStatObject> stat, std::string gain,
                                                  std::string value, bool isBoost)
{
    constexpr float rise = 0.5f, rest = 0.75f, flight = 0.5f;
    SceneObject& flying = labelStat->Object();
    if (!gain.empty()) {
        labelStat->SetText(gain);
        labelStat->SetColor(isBoost ? colorBoost : colorGain);
        flying.SetLocalPosition({0.0f, 60.0f, 0.0f});
        flying.SetLocalScale(Vec3(1.0f));
        TweenAlpha::Begin(flying, rise, 1.0f);
        TweenPosition::Begin(flying, rise, {0.0f, 124.0f, 0.0f}, {.ease = Ease::InOut});
        co_await Seconds(rest);
        TweenPosition::BeginWorld(flying, flight, stat->Object().Position(), {.ease = Ease::In});
        TweenScale::Begin(flying, flight, Vec3(0.1f), {.ease = Ease::In});
        co_await Seconds(flight);
        TweenAlpha::Begin(flying, 0.0f, 0.0f);
    }
    AudioManager::Instance().PlayAudio(eAudioSource::UI_STATE, "Upgrade_Level");
    stat->ToggleStat(value);
    co_await Seconds(0.4f);
}

void PanelMenuVersusProgress::OnButton_Versus()
{
    if (!GetInTransition()) OnNextEvent(false);
}
void PanelMenuVersusProgress::OnButton_Next()
{
    if (!GetInTransition()) OnNextEvent(true);
}
