// Plays one fight after the other for show, the computer against itself. Once something is pressed, the first wrestler
// does what the player wants.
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
