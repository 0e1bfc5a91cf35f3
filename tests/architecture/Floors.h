// Which folder may include which, as ARCHITECTURE.md's table of folders says: those that its last column names, and
// what these may include themselves. Where that column is empty, a folder is like the one around it.
#pragma once

#include "architecture/SourceTree.h"

#include <set>

class Floors
{
public:
    explicit Floors(const std::string& page) { Read(page, ""); }
    /// ARCHITECTURE.md with the pages of single folders, which speak of their rooms.
    static Floors OfProject();
    /// "src/core/Table.cpp may not include player/Wallet.h", for every such line.
    std::vector<std::string> WrongIncludes(const SourceTree& sources) const;

private:
    void Read(const std::string& page, const std::string& folder);
    /// The folder that a word of a row's last column means; empty for any other word.
    std::string FolderCalled(const std::string& word, const std::string& row) const;
    std::set<std::string> MayInclude(const std::string& path) const;

    std::map<std::string, std::vector<std::string>> m_rows; // the words of the last column by folder
};
