/*
 * Turns talk and notices into single lines of chat and back, with fixed marks between the parts.
 * Talk and notices begin with different marks, so ReadTalk and ReadNotice each return nothing for
 * the other's lines. SplitLongText knows nothing of these marks: its limit applies to the bare
 * text, not to the finished line.
 */
#include "backend/chat/ChatLine.h"

#include "engine/base/Random.h"
#include "engine/data/Text.h"

#include <algorithm>
#include <string_view>

namespace ChatLine {

static constexpr std::string_view msgPrefix = "<>>-", msgSentPrefix = "<:|:>", msgPostPrefix = "-<<>",
                                  privateSuffix = "<~>", silentPrefix = "<<::>>";

// --- Talk

std::string Write(const Talk& talk)
{
    const std::string to =
        talk.toName.empty() ? "" : std::string(privateSuffix) + talk.toName + privateSuffix.data() + talk.toDisplayName;
    return Text::Format("{0}{1}{2}{3}{4}{5}", msgPrefix, talk.number, msgSentPrefix, talk.text, msgPostPrefix, to);
}

std::optional<Talk> ReadTalk(const std::string& line)
{
    // The end mark is searched from the back, so the text itself may contain it. A missing number
    // mark gives npos, which the comparison with the end rejects, too.
    const size_t numberEnd = line.find(msgSentPrefix), end = line.rfind(msgPostPrefix);
    if (!line.starts_with(msgPrefix) || end == std::string::npos || numberEnd >= end) return {};
    const std::optional<int64_t> number = Text::ToInt64(line.substr(msgPrefix.size(), numberEnd - msgPrefix.size()));
    if (!number) return {};
    const size_t begin = numberEnd + msgSentPrefix.size();
    const std::vector<std::string> to = Text::Split(line.substr(end + msgPostPrefix.size()), privateSuffix);
    if (begin > end || !to[0].empty()) return {};
    return Talk{*number, line.substr(begin, end - begin), to.size() > 1 ? to[1] : "", to.size() > 2 ? to[2] : ""};
}

std::vector<std::string> SplitLongText(std::string text, size_t mostBytes)
{
    std::vector<std::string> parts;
    while (text.size() > mostBytes) {
        size_t end = mostBytes;
        // an end within a character moves to that character's beginning
        while (end > 1 && (text[end] & 0xC0) == 0x80) --end;
        // A space is used only in the second half, which keeps parts from getting too short: with
        // a limit of 10, plain text is cut at a space at 6, but one at 5 is ignored and the cut
        // stays at 10.
        if (const size_t space = text.rfind(' ', end); space != std::string::npos && space > end / 2) end = space;
        parts.push_back(Text::Trim(text.substr(0, end)));
        text = Text::Trim(text.substr(end));
    }
    if (!text.empty()) parts.push_back(std::move(text));
    return parts;
}

// --- Notices

static constexpr const char* words[] = {"-<+>",  "-<->",  "-<+|->", "-<<>>",  "-<<->>", "-<<+>>",
                                        "-<-+>", "-<><>", "-<<1>>", "-<<2>>", "-<++>"};

const std::string& Told::operator[](size_t field) const
{
    static const std::string none;
    return field < fields.size() ? fields[field] : none;
}

/// Writes a notice as a line. A random number is added, since the chat server would take an equal line for a
/// repetition.
std::string Write(Notice notice, const std::vector<std::string>& fields)
{
    std::string line = std::string(silentPrefix) + words[static_cast<size_t>(notice)];
    for (const std::string& field : fields) line += dataSeparator + field;
    return line + dataSeparator + std::to_string(Random::Range(1, 200));
}

std::optional<Told> ReadNotice(const std::string& line)
{
    if (!line.starts_with(silentPrefix)) return {};
    std::vector<std::string> parts = Text::Split(line.substr(silentPrefix.size()), dataSeparator);
    const auto word = std::ranges::find(words, parts.front());
    if (word == std::end(words)) return {};
    // Of the parts word, a, b and 57, only the fields a and b are left: the word is already found,
    // and the last part is the random number.
    parts.erase(parts.begin());
    if (!parts.empty()) parts.pop_back();
    // The word's place in the table becomes the notice's value, so the table must keep the order
    // of Notice.
    return Told{static_cast<Notice>(word - std::begin(words)), std::move(parts)};
}

}
