// Includes all widgets, for source files of screens. Headers include single classes.
#pragma once

#include "engine/ui/layout/Template.h"
#include "engine/ui/tweens/Tweens.h"
#include "engine/ui/widgets/Button.h"
#include "engine/ui/widgets/CenterOnChild.h"
#include "engine/ui/widgets/DropDown.h"
#include "engine/ui/widgets/Grid.h"
#include "engine/ui/widgets/Label.h"
#include "engine/ui/widgets/Picture.h"
#include "engine/ui/widgets/ProgressBar.h"
#include "engine/ui/widgets/ScrollView.h"
#include "engine/ui/widgets/Slider.h"
#include "engine/ui/widgets/Sprite.h"
#include "engine/ui/widgets/Table.h"
#include "engine/ui/widgets/TextInput.h"
#include "engine/ui/widgets/Toggle.h"
