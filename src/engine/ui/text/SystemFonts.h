// Fonts of the player's system, for letters that the game's own lack: names and messages come from all over the world.
#pragma once

#include <optional>
#include <string>

namespace SystemFonts {

struct File
{
    std::string path;
    int face = 0; // a file may hold several
};

/// The first one with that letter, in the order that the system prefers; none where no font has it.
std::optional<File> With(char32_t character);

}
