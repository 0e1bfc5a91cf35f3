// The system's fonts, for letters that the game's own fonts lack: players write names and messages in many alphabets.
#pragma once

#include <optional>
#include <string>

namespace SystemFonts {

struct File
{
    std::string path;
    int face = 0; // index of the font in its file, which may hold several
};

/// The first font with that character, in the system's order of preference; absent if no font has it.
std::optional<File> With(char32_t character);

}
