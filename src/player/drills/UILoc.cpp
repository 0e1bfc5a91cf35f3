/*
 * Chooses between the text of a key and the fallback, fills in the arguments, and only then fixes
 * right-to-left text, so that the filled-in words are included.
 */
#include "player/drills/UILoc.h"

#include "engine/data/Texts.h"

std::string UILoc::Get(const std::string& key, const std::string& fallback) { return Get(key, fallback, {}); }

std::string UILoc::Get(const std::string& key, const std::string& fallback, std::span<const Text::Argument> arguments)
{
    const std::string text = !key.empty() && Texts::Has(key) ? Texts::GetPlain(key) : fallback;
    return Texts::FixRightToLeft(arguments.empty() ? text : Texts::FillAll(text, arguments));
}
