#include "architecture/ClassNames.h"

#include "engine/data/Text.h"

#include <algorithm>
#include <fmt/ranges.h>
#include <re2/re2.h>
#include <set>

/// The classes of a file with their namespaces, except those in unnamed namespaces, which can't collide. Relies on the
/// project's format: the contents of a namespace aren't indented, and everything else is.
static std::set<std::string> ClassesIn(std::string text)
{
    static const RE2 literal("(?s)R\"\\(.*?\\)\""), named("NAMED_ENUM\\((\\w+),.*"),
        opening("namespace ?([\\w:]*) \\{"),
        definition("(?:template <.*> )?(?:class|struct|union|enum|enum class) (?:\\[\\[\\w+\\]\\] )?([\\w:]+)"
                   "(?: final)?(?: :[^;]*)?(?: ?\\{.*)?");
    RE2::GlobalReplace(&text, literal, "");
    std::set<std::string> found;
    std::vector<std::string> spaces;
    bool isInBody = false;
    for (const std::string& line : Text::Split(text, "\n")) {
        std::string name;
        if (RE2::FullMatch(line, opening, &name)) {
            spaces.push_back(name);
        } else if (RE2::FullMatch(line, definition, &name) || RE2::FullMatch(line, named, &name)) {
            spaces.push_back(name);
            if (std::ranges::count(spaces, "") == 0) found.insert(fmt::format("{}", fmt::join(spaces, "::")));
            spaces.pop_back();
        } else if (line == "{") {
            isInBody = true;
        } else if (line == "}" && !isInBody) {
            if (!spaces.empty()) spaces.pop_back();
        } else if (line.starts_with("}")) {
            isInBody = false;
        }
    }
    return found;
}

/// The program that the file belongs to, such as "tests/core"; empty for files that any program may link.
static std::string ProgramOf(const std::string& path)
{
    if (LiesIn(path, "src") || LiesIn(path, "tests/support")) return {};
    return path.substr(0, path.find('/', path.starts_with("tests/") ? 6 : 0));
}

std::vector<std::string> NamesDefinedTwice(const SourceTree& sources)
{
    std::map<std::string, std::vector<std::string>> places;
    std::vector<std::string> twice;
    for (const auto& [path, text] : sources)
        for (const std::string& name : ClassesIn(text)) {
            for (const std::string& other : places[name])
                if (ProgramOf(path).empty() || ProgramOf(other).empty() || ProgramOf(path) == ProgramOf(other))
                    twice.push_back(name + ": " + other + ", " + path);
            places[name].push_back(path);
        }
    return twice;
}

/// The main folder that contains the file: "src/roster" also for files in the subfolders of `src/roster`.
static std::string FolderOf(const std::string& path) { return path.substr(0, path.find('/', path.find('/') + 1)); }

std::vector<std::string> MethodsDefinedElsewhere(const SourceTree& sources)
{
    static const RE2 method("(?m)^(?:[\\w\\[][\\w:<>,*& \\[\\]]*[ *&])?(\\w+)(?:::\\w+)*::~?(\\w+)\\(");
    // headers by class, except for names that occur in several folders
    std::map<std::string, std::string> headers;
    // names of classes, each with a folder that defines such a class, perhaps within another class
    std::set<std::pair<std::string, std::string>> folders;
    for (const auto& [path, text] : sources) {
        if (!path.starts_with("src/")) continue;
        static const RE2 anyClass("(?:class|struct) (\\w+)");
        re2::StringPiece rest(text);
        for (std::string name; RE2::FindAndConsume(&rest, anyClass, &name);) folders.emplace(FolderOf(path), name);
        if (path.ends_with(".h"))
            for (const std::string& name : ClassesIn(text)) headers.try_emplace(name, path);
    }
    std::vector<std::string> found;
    for (const auto& [path, text] : sources) {
        if (!path.starts_with("src/") || !path.ends_with(".cpp")) continue;
        re2::StringPiece rest(text);
        for (std::string name, function; RE2::FindAndConsume(&rest, method, &name, &function);) {
            const auto header = headers.find(name);
            if (header == headers.end() || FolderOf(header->second) == FolderOf(path)) continue;
            if (!folders.contains({FolderOf(path), name}))
                found.push_back(path + " defines " + name + "::" + function + " of " + header->second);
        }
    }
    return found;
}
