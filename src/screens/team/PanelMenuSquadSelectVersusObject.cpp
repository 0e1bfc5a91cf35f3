/*
 * Compares two fighters and lets their stat widgets take turns at showing numbers. EnableVersus
 * fills both sides, makes the stats fully visible and restarts the countdown. From then on OnFrame
 * counts down and starts DelayedToggleStat, which fades both sides out, moves them to the next
 * stat and fades them in, so the two stay in step.
 */
#include "screens/team/PanelMenuSquadSelectVersusObject.h"

#include "engine/base/Fields.h"
#include "engine/scene/ListedComponent.h"
#include "engine/scene/Time.h"
#include "engine/ui/Widgets.h"
#include "screens/team/SelectVersusInfo.h"
#include "screens/team/popups/PanelPopupClassAdvantage.h"
#include "ui/framework/popups/Popups.h"

LISTED_COMPONENT(PanelMenuSquadSelectVersusObject);

static constexpr float statSeconds = 4.0f, fadeSeconds = 0.5f;

void PanelMenuSquadSelectVersusObject::Describe(Fields& f)
{
    Component::Describe(f);
    MEMBERS(f, infoPlayer, infoOpponent, buttonClasses, &PanelMenuSquadSelectVersusObject::OnButton_ClassAdvantage);
    SKIPPED(f, m_statTimer);
}

void PanelMenuSquadSelectVersusObject::EnableVersus(const CharacterDetails* player, const CharacterDetails* opponent,
                                                    const EpisodeNode& node)
{
    infoPlayer->SetInfo(player);
    infoOpponent->SetInfo(opponent);
    infoPlayer->ToggleBadges(player, true, node);
    infoOpponent->ToggleBadges(opponent, false, node);
    for (const auto& info : {infoPlayer, infoOpponent}) TweenAlpha::Begin(*info->widgetStat, 0.0f, 1.0f);
    m_statTimer = statSeconds;
}

void PanelMenuSquadSelectVersusObject::ShowDetails(bool areShown)
{
    for (const auto& info : {infoPlayer, infoOpponent}) info->ShowDetails(areShown);
    buttonClasses->SetActive(areShown);
}

void PanelMenuSquadSelectVersusObject::OnFrame()
{
    m_statTimer -= Time::Delta();
    if (m_statTimer > 0.0f) return;
    // Restarted before the routine begins, so the next frame doesn't start a second one. The fades
    // take 0.5 + 0.5 seconds, well within the 4 seconds between two starts.
    m_statTimer = statSeconds;
    StartRoutine(DelayedToggleStat());
}

Routine PanelMenuSquadSelectVersusObject::DelayedToggleStat()
{
    const auto fade = [this](float alpha) {
        for (const auto& info : {infoPlayer, infoOpponent}) TweenAlpha::Begin(*info->widgetStat, fadeSeconds, alpha);
    };
    fade(0.0f);
    // Waits until the fade-out is over, so that the numbers change while they are invisible.
    co_await Seconds(fadeSeconds);
    for (const auto& info : {infoPlayer, infoOpponent}) info->ShowNextStat();
    fade(1.0f);
}

void PanelMenuSquadSelectVersusObject::OnButton_ClassAdvantage() { Popups::Open<PanelPopupClassAdvantage>(); }
