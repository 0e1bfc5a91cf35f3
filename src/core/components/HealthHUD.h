// Marks the object that shows a fighter's health.
// At rest: a layout that uses this component; the fight has bars of its own.
#pragma once

#include "engine/scene/Component.h"

class HealthHUD : public Component
{};
