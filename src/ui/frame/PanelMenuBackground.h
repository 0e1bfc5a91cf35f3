// Lies between the stage and the screens that aren't played on it.
#pragma once

#include "ui/framework/PanelBase.h"

class PanelMenuBackground : public PanelBase
{};
