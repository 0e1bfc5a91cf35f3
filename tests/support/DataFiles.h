// Files that a test provides in place of the game's packaged ones: tables, by the name of the data file, and others.
#pragma once

#include "engine/data/Files.h"
#include "engine/data/Resources.h"
#include "engine/data/TemporaryFolder.h"

class DataFiles
{
public:
    DataFiles() { Resources::AddRoot(m_folder.Path()); }

    void Package(const std::string& path, std::string_view text)
    {
        if (!Files::Write(m_folder / path, text)) std::abort();
    }
    void Deliver(const std::string& fileName, std::string_view text)
    {
        Package("QuovaneGamesData/game_variable_api_files/cdn_files/" + fileName, text);
    }

private:
    TemporaryFolder m_folder;
};
