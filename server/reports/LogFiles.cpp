/*
 * Collects the log lines that name given players and, on request, takes them out of the logs.
 * LinesAbout reads each log beside the servers' folder, unpacks it if needed, and lets IsAbout
 * sort its lines into those returned and a rest that is kept. A packed log is then written anew
 * from the rest, while a plain one goes through ReplaceBegin, since more lines may have been
 * appended after it was read.
 */
#include "server/reports/LogFiles.h"

#include "engine/base/Contains.h"
#include "engine/base/program/Log.h"
#include "engine/data/Files.h"
#include "engine/data/Text.h"
#include "engine/data/bytes/Compression.h"

#include <algorithm>
#include <fcntl.h>
#include <filesystem>
#include <unistd.h>

namespace Servers {

std::string LogFiles::Written(std::string name)
{
    std::ranges::replace_if(name, [](char letter) { return letter == ' ' || letter == '/'; }, '-');
    return name;
}

/// Returns the user name of a player whom a report names "Zoe" or "Zoe(kim_42)".
static std::string UserNameIn(const std::string& name)
{
    // Without a "(", rfind gives npos, and adding 1 wraps to 0, so the name is taken from its
    // start. For "Zoe(kim_42)", begin is 4 and the length 11 - 4 - 1 = 6, which gives "kim_42".
    const size_t begin = name.rfind('(') + 1;
    return name.ends_with(")") ? name.substr(begin, name.size() - begin - 1) : name;
}

/// Whether the line is a report, "2026-12-24 12:00:00 Ann/Ben  Wallet ...", of a player with one of the user names.
static bool IsAbout(std::string_view line, const std::vector<std::string>& names)
{
    constexpr size_t beforeNames = std::string_view("2026-12-24 12:00:00 ").size();
    if (line.size() <= beforeNames) return false;
    // The names end at the next space, which works because Written leaves none inside a name. If
    // no space follows, the length is huge and substr stops at the end of the line.
    const std::string who(line.substr(beforeNames, line.find(' ', beforeNames) - beforeNames));
    return std::ranges::any_of(Text::Split(who, "/"),
                               [&](const std::string& each) { return Contains(names, UserNameIn(each)); });
}

/// Replaces the first `size` bytes of a file into which the servers may be writing at this moment.
static bool ReplaceBegin(const std::string& path, size_t size, const std::string& by)
{
    // Opens the existing file instead of putting a new one in its place, because a process that
    // holds it open would go on writing to the old one.
    const int file = open(path.c_str(), O_RDWR | O_CLOEXEC);
    if (file < 0) return false;
    const off_t end = lseek(file, 0, SEEK_END);
    // Leaves room behind the new beginning for what was appended meanwhile. If 100 bytes were
    // read, 70 are kept and the file has grown to 130, the 30 bytes from offset 100 move to offset
    // 70, and the file is cut to 100. The file must not be shorter than `size`.
    std::string text = by + std::string(static_cast<size_t>(end) - size, '\0');
    // The order matters: the file is cut only after the whole text has been written, and a failed
    // step stops those after it.
    const bool isDone = pread(file, text.data() + by.size(), text.size() - by.size(), static_cast<off_t>(size)) >= 0 &&
                        pwrite(file, text.data(), text.size(), 0) == static_cast<ssize_t>(text.size()) &&
                        ftruncate(file, static_cast<off_t>(text.size())) == 0;
    close(file);
    return isDone;
}

std::vector<std::string> LogFiles::LinesAbout(const std::string& serversFolder, const std::vector<std::string>& names,
                                              bool removes)
{
    std::vector<std::string> lines;
    const std::string folder = std::filesystem::absolute(serversFolder + "/..").lexically_normal().string();
    for (const std::string& name : Files::List(folder)) {
        if (!name.starts_with("server.log")) continue;
        const std::string path = folder + "/" + name;
        const bool isPacked = name.ends_with(".gz");
        // A log that can't be read or unpacked counts as empty, so it yields no lines and is never
        // rewritten.
        const std::string bytes = Files::Read(path).ValueOr("");
        const std::string text =
            isPacked ? Compression::Inflate(bytes, Compression::Wrapper::Gzip, Files::largestRead).ValueOr("") : bytes;
        std::string rest;
        const size_t before = lines.size();
        for (size_t begin = 0, end; begin < text.size(); begin = end) {
            // The end lies behind the line break, so that `rest` keeps its breaks. A last line
            // without one ends with the text: for "a\nb", the ends are 2 and 3.
            end = std::min(text.find('\n', begin), text.size() - 1) + 1;
            const std::string line = text.substr(begin, end - begin);
            IsAbout(line, names) ? lines.push_back(Text::Trim(line)) : (void)(rest += line);
        }
        if (!removes || lines.size() == before) continue;
        const bool isDone = isPacked ? Files::Write(path, Compression::Deflate(rest, Compression::Wrapper::Gzip))
                                     : ReplaceBegin(path, text.size(), rest);
        // The lines found are returned even if their removal failed; only the log tells of it.
        if (!isDone) Log::Error(path + " can't be changed");
    }
    return lines;
}

}
