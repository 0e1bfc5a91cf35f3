// Which folders may include which others, according to the table of folders in ARCHITECTURE.md: those in the row's last
// column, and whatever these may include. If that column is empty, the parent folder's rules apply.
#pragma once

#include "architecture/SourceTree.h"

#include <set>

class Floors
{
public:
    explicit Floors(const std::string& page) { Read(page, ""); }
    /// The rules in ARCHITECTURE.md and in the READMEs of single folders, which list the subfolders (rooms) there.
    static Floors OfProject();
    /// One line for each wrong include: "src/core/Table.cpp may not include player/Wallet.h".
    std::vector<std::string> WrongIncludes(const SourceTree& sources) const;

private:
    void Read(const std::string& page, const std::string& folder);
    /// The folder that a word in the last column of ARCHITECTURE.md's table names; empty if the word names none.
    std::string FolderCalled(const std::string& word, const std::string& row) const;
    std::set<std::string> MayInclude(const std::string& path) const;

    // for each folder, the words in the last column of its row in ARCHITECTURE.md
    std::map<std::string, std::vector<std::string>> m_rows;
};
