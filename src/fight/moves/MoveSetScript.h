// The moves that one fighter has, and which of them an input starts. Sits on the fighter's model.
#pragma once

#include "engine/scene/Component.h"
#include "fight/moves/BasicMoves.h"

class AnimatorControl;

// At rest: choosing and playing moves.
class MoveSetScript : public Component
{
public:
    Ref<AnimatorControl> animatorControl;
    Ptr<BasicMoves> basicMoves;

    void Describe(Fields& f) override;
};
