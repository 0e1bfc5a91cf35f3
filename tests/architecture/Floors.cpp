/*
 * Turns tables in Markdown pages into rules about includes, and lists the includes that break
 * them. Reading fills one map, from a folder's path to the words in its row's last column. The
 * check asks for each folder with sources what these words permit, follows them from row to row,
 * and compares the result with the quoted includes. The pages have to be read before the check,
 * because a word is looked up among the rows known by then.
 */
#include "architecture/Floors.h"

#include "engine/data/Files.h"
#include "engine/data/Text.h"

#include <re2/re2.h>

// The pattern needs one group and mustn't match empty text, or the loop would never advance.
static std::vector<std::string> Find(std::string_view text, const RE2& pattern)
{
    std::vector<std::string> found;
    re2::StringPiece rest(text.data(), text.size());
    for (std::string one; RE2::FindAndConsume(&rest, pattern, &one);) found.push_back(one);
    return found;
}

// A path without a slash comes back unchanged.
static std::string FolderAround(const std::string& path) { return path.substr(0, path.rfind('/')); }

Floors Floors::OfProject()
{
    Floors floors(Files::Read("ARCHITECTURE.md").ValueOr(""));
    for (const std::string& name : Files::ListDeep("src"))
        if (name.ends_with("/README.md"))
            floors.Read(Files::Read("src/" + name).ValueOr(""), "src/" + FolderAround(name) + "/");
    return floors;
}

void Floors::Read(const std::string& page, const std::string& folder)
{
    static const RE2 quoted("`([^`]+)`"), word("([\\w./]+)");
    for (const std::string& line : Text::Split(page, "\n")) {
        // A row of four columns gives six cells, because there is an empty one outside each outer
        // bar.
        std::vector<std::string> cells = Text::Split(line, "|");
        if (cells.size() != 6 || !cells[1].starts_with(" `")) continue;
        // the folder of the row's first entry, such as `src/game`; the row's other entries lie there, too
        std::string around;
        for (std::string room : Find(cells[1], quoted)) {
            if (room.ends_with('/')) room.pop_back();
            const std::string path = (around.empty() ? folder : around) + room;
            m_rows[path] = Find(cells[4], word);
            if (around.empty()) around = FolderAround(path) + "/";
        }
    }
}

std::string Floors::FolderCalled(const std::string& word, const std::string& row) const
{
    // For the word "ui" in the row src/game/board, src/game/ui is tried before src/ui.
    for (const std::string& folder : {FolderAround(row) + "/" + word, "src/" + word})
        for (const auto& [known, words] : m_rows)
            if (LiesIn(known, folder)) return folder;
    return {};
}

std::set<std::string> Floors::MayInclude(const std::string& path) const
{
    std::string own = path;
    while (!m_rows.contains(own) || m_rows.at(own).empty()) {
        // a main folder that the table doesn't list may include only itself
        if (own.find('/') == std::string::npos) return {path};
        own = FolderAround(own);
    }
    std::set<std::string> allowed;
    std::vector<std::string> open{own};
    while (!open.empty()) {
        std::string folder = open.back();
        open.pop_back();
        // Rows may name each other in a circle; a folder that is already allowed isn't followed
        // again.
        if (folder.empty() || !allowed.insert(folder).second) continue;
        for (const auto& [row, words] : m_rows)
            if (LiesIn(row, folder))
                for (const std::string& word : words) open.push_back(FolderCalled(word, row));
    }
    return allowed;
}

std::vector<std::string> Floors::WrongIncludes(const SourceTree& sources) const
{
    static const RE2 include("(?m)^#include \"([^\"]+)\"");
    std::vector<std::string> wrong;
    std::map<std::string, std::set<std::string>> allowed;
    for (const auto& [path, text] : sources) {
        if (!LiesIn(path, "src") && !LiesIn(path, "app")) continue;
        // A row may be for a single file, whose own rules then replace those of its folder.
        std::string folder = m_rows.contains(path) ? path : FolderAround(path);
        if (!allowed.contains(folder)) allowed[folder] = MayInclude(folder);
        for (const std::string& header : Find(text, include)) {
            // programs may include headers of their own folder
            const bool liesBeside = sources.contains(FolderAround(path) + "/" + header);
            if (!liesBeside &&
                std::ranges::none_of(allowed[folder], [&](auto& may) { return LiesIn("src/" + header, may); }))
                wrong.push_back(path + " may not include " + header);
        }
    }
    return wrong;
}
