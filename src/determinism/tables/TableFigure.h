// A fighter's figure as motion tables need it: what they are baked on, and the bones whose places they hold.
#pragma once

#include "engine/base/Ref.h"

#include <memory>
#include <string>
#include <vector>

class Animator;
class AnimatorController;

struct TableFigure
{
    Ref<Animator> animator;
    std::shared_ptr<AnimatorController> controller; // that clips are put into to be played
    std::vector<std::string> Paths; // of the bones, from the model: a bone's place here is its column in every table
};
