#include "engine/data/Storage.h"

#include "engine/Engine.h"
#include "engine/base/Log.h"
#include "engine/data/Files.h"

#include <cstdlib>
#include <filesystem>

static std::string UserDataFolder()
{
    if (const char* data = std::getenv("XDG_DATA_HOME"); data && *data) return std::string(data) + "/kravix";
    if (const char* home = std::getenv("HOME"); home && *home) return std::string(home) + "/.local/share/kravix";
    std::error_code error;
    return std::filesystem::temp_directory_path(error).string() + "/kravix";
}

std::string Storage::Folder()
{
    const std::string& chosen = Engine::Options().dataFolder;
    return chosen.empty() ? UserDataFolder() : chosen;
}

std::string Storage::PathOf(std::string_view path)
{
    ASSERT(Files::IsInside(path), "a path in the data folder must stay inside: " + std::string(path));
    return Folder() + "/" + std::string(path);
}

Result<std::string> Storage::Read(std::string_view path) { return Files::Read(PathOf(path)); }
bool Storage::Write(std::string_view path, std::string_view bytes) { return Files::Write(PathOf(path), bytes); }
bool Storage::Exists(std::string_view path) { return Files::Exists(PathOf(path)); }
bool Storage::Delete(std::string_view path) { return Files::Delete(PathOf(path)); }
std::vector<std::string> Storage::List(std::string_view folder) { return Files::List(PathOf(folder)); }
