// A fighter's figure for motion tables: the animator that plays the clips, and the bones whose positions the tables
// contain.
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
    std::shared_ptr<AnimatorController> controller; // the controller into which clips are put to be played
    std::vector<std::string> Paths; // paths of the bones in the model; a bone's index here is its column in every table
};
