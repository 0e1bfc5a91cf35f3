// Marks the object that shows a fighter's health.
#pragma once

#include "engine/scene/Component.h"

class HealthHUD : public Component
{};
