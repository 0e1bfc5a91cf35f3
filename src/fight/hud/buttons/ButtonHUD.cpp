/*
 * Plays a tween when ctaFlag turns on, which a poller checks in each frame. The events for the
 * start and end of a round switch `running`, and both put the tween back to its beginning and stop
 * it.
 */
#include "fight/hud/buttons/ButtonHUD.h"

#include "engine/base/Fields.h"
#include "engine/ui/tweens/Tween.h"
#include "fight/engine/KRN.h"

void ButtonHUD::OnStarted()
{
    poller.Add(*this, &ButtonHUD::ctaFlag, {}, [this](bool isOn) { StartCTAAnimation(isOn); });
    m_rounds.Add(KRN::OnRoundBegins, this, [this](int) { SetRunning(true); });
    m_rounds.Add(KRN::OnRoundEnds, this, [this](auto*, auto*) { SetRunning(false); });
}

void ButtonHUD::SetRunning(bool isRunning)
{
    running = isRunning;
    if (!ctaAnimation) return;
    ctaAnimation->ResetToBeginning();
    ctaAnimation->SetEnabled(false);
}

void ButtonHUD::StartCTAAnimation(bool isWanted)
{
    // A request outside a round is dropped, not kept for the next one.
    if (!isWanted || !running || !ctaAnimation) return;
    ctaAnimation->Object().SetActive(true);
    ctaAnimation->ResetToBeginning();
    ctaAnimation->PlayForward();
}

void ButtonHUD::Describe(Fields& f)
{
    MEMBERS(f, ctaAnimation, ctaFlag);
    SKIPPED(f, running, poller, m_rounds);
}
