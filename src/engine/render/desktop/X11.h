// X11's and SDL's headers. X11 has types named Time and Window, as the engine has, so they get other names. Since it
// has many more names, only this folder's source files and their tests include this header.
#pragma once

#define Time X11Time
#define Window X11Window
#include <SDL.h>
#include <SDL_syswm.h>
#undef Time
#undef Window
