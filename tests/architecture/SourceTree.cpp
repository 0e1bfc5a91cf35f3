/*
 * Reads the source files once, on the first call, and keeps them for the whole run; unreadable
 * ones count as empty.
 */
#include "architecture/SourceTree.h"

#include "engine/data/Files.h"

const SourceTree& ProjectSources()
{
    static const SourceTree sources = [] {
        SourceTree all;
        for (const char* folder : {"app", "bench", "src", "tests"})
            for (const std::string& name : Files::ListDeep(folder))
                if (name.ends_with(".h") || name.ends_with(".cpp"))
                    all[std::string(folder) + "/" + name] = Files::Read(std::string(folder) + "/" + name).ValueOr("");
        return all;
    }();
    return sources;
}

bool LiesIn(const std::string& path, const std::string& folder)
{
    // The slash keeps src/gameplay out of src/game.
    return path.starts_with(folder) && (path.size() == folder.size() || path[folder.size()] == '/');
}
