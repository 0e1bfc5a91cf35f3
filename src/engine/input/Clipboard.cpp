/*
 * Uses the system's clipboard through SDL while the window can draw, and otherwise a string of its
 * own, which SetText fills in both cases.
 */
#include "engine/input/Clipboard.h"

#include "engine/render/Window.h"

#include <SDL.h>

static std::string& OwnText()
{
    static auto* text = new std::string;
    return *text;
}

std::string Clipboard::Text()
{
    if (!Window::CanDraw()) return OwnText();
    char* copied = SDL_GetClipboardText();
    std::string text = copied ? copied : "";
    SDL_free(copied);
    return text;
}

void Clipboard::SetText(std::string text)
{
    if (Window::CanDraw()) SDL_SetClipboardText(text.c_str());
    OwnText() = std::move(text);
}
