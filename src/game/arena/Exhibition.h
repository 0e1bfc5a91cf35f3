// Plays one fight after the other for show, the computer against itself. Once a key is pressed, the first wrestler does
// what the player wants:
//
//     A D walk, W S dash, Space blocks, J taps, K swipes, U I O specials, T taunts
#pragma once

#include "engine/base/Event.h"
#include "engine/scene/Component.h"

class Exhibition : public Component
{
public:
    void OnStarted() override;
    void OnFrame() override;
    void Describe(Fields& f) override;

private:
    void BeginFight();
    void BeginAgain();
    void TakeOver();

    Connection m_audience;
    Connection m_end;
};
