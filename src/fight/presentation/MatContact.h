// Effects of a fighter's contact with the mat: steps boom, and falls raise dust. Sits beside the
// fighter's animator, whose clips have events for both.
#pragma once

#include "engine/scene/Component.h"

class MatContact : public Component
{
public:
    int playerNum = 1;

    void OnFootstep();
    void OnBodyFall();
    void Describe(Fields& f) override;

private:
    void MakeHeard(const char* sound) const;
};
