// Draws attention to a button of the fight: it pulses each time that its flag is set during a round.
// At rest: no layout uses this yet, since specials shine by themselves when they are ready.
#pragma once

#include "core/components/Poller.h"
#include "engine/base/Connections.h"
#include "engine/scene/Component.h"

class Tween;

class ButtonHUD : public Component
{
public:
    Ref<Tween> ctaAnimation;
    bool ctaFlag = false; // whether the button pulses; set by its layout, or by the code that moves it

    void OnStarted() override;
    void OnFrame() override { poller.Poll(); }
    void Describe(Fields& f) override;

private:
    void SetRunning(bool isRunning);
    void StartCTAAnimation(bool isWanted);

    bool running = true;
    Poller poller;
    Connections m_rounds;
};
