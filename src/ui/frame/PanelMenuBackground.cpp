#include "ui/frame/PanelMenuBackground.h"

#include "engine/scene/ListedComponent.h"

LISTED_COMPONENT(PanelMenuBackground);
