// Draws the player's eye to a button of the fight: each time that its flag turns on while a round runs, it pulses.
// At rest: a button that wants it; specials shine by themselves when they are ready.
#pragma once

#include "core/components/Poller.h"
#include "engine/base/Connections.h"
#include "engine/scene/Component.h"

class Tween;

class ButtonHUD : public Component
{
public:
    Ref<Tween> ctaAnimation;
    bool ctaFlag = false; // set by the button's layout, or whoever moves it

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
