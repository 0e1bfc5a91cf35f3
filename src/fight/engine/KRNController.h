// The input of one player in a fight, be it a person, a recording or the computer.
#pragma once

#include "engine/scene/Component.h"

// At rest: input; nobody plays.
class KRNController : public Component
{
public:
    Ref<Component> _cpuController; // none for a person
};
