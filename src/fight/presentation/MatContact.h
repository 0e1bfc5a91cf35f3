// What the mat makes of a fighter: it booms under his boots, and where he falls by himself, dust rises and the picture
// shakes. Sits beside his animator, whose clips tell of both.
#pragma once

#include "engine/scene/Component.h"

class MatContact : public Component
{
public:
    int playerNum = 1;

    void OnFootstep();
    void OnBodyFall(float strength);
    void Describe(Fields& f) override;

private:
    void MakeHeard(const char* sound) const;
};
