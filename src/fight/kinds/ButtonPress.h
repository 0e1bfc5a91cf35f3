// The buttons of the fight engine. Each fighter's move map says which move a button has.
#pragma once

#include "engine/base/NamedEnum.h"

// ButtonPress.cpp repeats the places in this list as literals. A button added after Button69 would
// move Start from 73 to 74 and NONE from 74 to 75, so the rows there would need the same change,
// and a number saved before it would then stand for another button.
NAMED_ENUM(ButtonPress, Foward, Back, Up, Down, Button1, Button2, Button3, Button4, Button5, Button6, Button7, Button8,
           Button9, Button10, Button11, Button12, Button13, Button14, Button15, Button16, Button17, Button18, Button19,
           Button20, Button21, Button22, Button23, Button24, Button25, Button26, Button27, Button28, Button29, Button30,
           Button31, Button32, Button33, Button34, Button35, Button36, Button37, Button38, Button39, Button40, Button41,
           Button42, Button43, Button44, Button45, Button46, Button47, Button48, Button49, Button50, Button51, Button52,
           Button53, Button54, Button55, Button56, Button57, Button58, Button59, Button60, Button61, Button62, Button63,
           Button64, Button65, Button66, Button67, Button68, Button69, Start, NONE)
