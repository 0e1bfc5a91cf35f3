// Plays one fight after the other for show: both wrestlers do something every now and then, and pins are counted. Once a key is pressed,
// the first one does what the player wants:
//
//     A D walk, W S dash, Space blocks, J taps, K swipes, U I O specials, T taunts
#pragma once

#include "engine/base/Event.h"
#include "engine/scene/Component.h"
#include "fight/hud/PanelGameQTE.h"

#include <array>

enum class eButton : int;

class Exhibition : public Component
{
public:
    void OnStarted() override;
    void OnFrame() override;
    void Describe(Fields& f) override;

private:
    void BeginFight();
    void BeginAgain();
    void ReadKeys();
    void LetPlay(int player);
    void Count();

    std::array<float, 2> m_secondsToNext{1.0f, 1.5f}; // of each wrestler's idea of his own
    bool m_isPlayed = false;                          // by somebody at the keys
    Connection m_audience;
    Connection m_pin;
    Connection m_end;
    QTEInfo::EventType m_counted = QTEInfo::EventType::NULL_;
    float m_countedHealth = 0.0f;
    float m_countSeconds = 0.0f;
    int m_count = 0;
};
