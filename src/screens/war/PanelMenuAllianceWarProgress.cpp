/*
 * Counts up what a won fight brought, one line of points after the other, and then keeps the panel
 * open until the player closes it. TallyProgress runs the whole sequence and awaits TallyPoints
 * for each line. The close button only sets a flag, which the waiting routine checks before it
 * disables the panel.
 */
#include "screens/war/PanelMenuAllianceWarProgress.h"

#include "core/audio/AudioManager.h"
#include "engine/base/Fields.h"
#include "engine/data/Texts.h"
#include "engine/scene/ListedComponent.h"
#include "engine/scene/Time.h"
#include "engine/ui/Widgets.h"

#include <cmath>

LISTED_COMPONENT(PanelMenuAllianceWarProgress);

void PanelMenuAllianceWarProgress::Describe(Fields& f)
{
    PanelBase::Describe(f);
    MEMBERS(f, labelTitle, widgetPointsBase, widgetPointsBonus, labelPointsBase, labelPointsBonus, labelPointsTotal,
            buttonClose, &PanelMenuAllianceWarProgress::OnButton_Close);
    SKIPPED(f, m_canClose);
}

Routine PanelMenuAllianceWarProgress::TallyProgress(std::string title, WarScores::Points points)
{
    constexpr float rest = 0.4f;
    // Still true from the last closing, which would end the wait below at once.
    m_canClose = false;
    labelTitle->SetText(title);
    labelPointsBase->SetText(Texts::Fill("+{0:n0}", points.transition));
    labelPointsBonus->SetText(Texts::Fill("+{0:n0}", points.attackBonus));
    labelPointsTotal->SetText("0");
    for (const Ref<Widget>& line : {widgetPointsBase, widgetPointsBonus}) line->SetAlpha(0.0f);
    buttonClose->SetActive(false);
    Enable(false);
    co_await Seconds(rest);
    co_await TallyPoints(widgetPointsBase, 0, points.transition);
    // Counts on from where the first line stopped, say from 150. Without a bonus, its line stays
    // transparent.
    if (points.attackBonus > 0) co_await TallyPoints(widgetPointsBonus, points.transition, points.Total());
    buttonClose->SetActive(true);
    co_await Until([this] { return m_canClose; });
    Disable(false);
}

Routine PanelMenuAllianceWarProgress::TallyPoints(Ref<Widget> line, int from, int to)
{
    constexpr float appears = 0.25f, seconds = 0.5f, rest = 0.4f;
    TweenAlpha::Begin(line->Object(), appears, 1.0f);
    AudioManager::Instance().PlayAudio(eAudioSource::UI_STATE, "Numbers", true);
    for (float gone = 0.0f; gone < seconds; gone += Time::Delta()) {
        // Halfway from 0 to 75, at 0.25 of 0.5 seconds, this shows 37.
        labelPointsTotal->SetText(Texts::Fill("{0:n0}", std::floor(std::lerp(from, to, gone / seconds))));
        co_await NextFrame();
    }
    AudioManager::Instance().StopAudio(eAudioSource::UI_STATE);
    // The loop stops short of the full share, so the exact end value is set here.
    labelPointsTotal->SetText(Texts::Fill("{0:n0}", to));
    co_await Seconds(rest);
}

void PanelMenuAllianceWarProgress::OnButton_Close()
{
    if (!GetInTransition()) m_canClose = true;
}
