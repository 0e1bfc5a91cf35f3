// Plays one fight after the other as a demonstration, the computer against itself. Once something is pressed, the
// player controls the first wrestler.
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
    void BeginAgain() const;
    void TakeOver();

    Connection m_end;
};
