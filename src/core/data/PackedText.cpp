/*
 * Cuts a text into fields or joins fields into one, with m_parts as the list for both directions.
 * Reading moves m_next through the parts, while writing appends to them until Text joins the
 * result.
 */
#include "core/data/PackedText.h"

#include "engine/data/Text.h"

#include <algorithm>

PackedText::PackedText(std::string_view text, std::string_view separator)
    : m_separator(separator), m_parts(Text::Split(text, separator)), m_isReading(true)
{}

std::string PackedText::Rest(std::string_view text, std::string_view separator, size_t known)
{
    // Each step drops one part and its separator: "a#b#c#" with 2 known parts leaves "c#". If the
    // text has fewer parts, the result is empty.
    for (; known > 0 && !text.empty(); --known) {
        const size_t end = text.find(separator);
        text = end == text.npos ? std::string_view() : text.substr(end + separator.size());
    }
    return std::string(text);
}

std::string PackedText::Unread() const
{
    std::vector<std::string> unread(m_parts.begin() + static_cast<std::ptrdiff_t>(std::min(m_next, m_parts.size())),
                                    m_parts.end());
    while (!unread.empty() && unread.back().empty()) unread.pop_back();
    // If only empty fields were left, the result is empty, and Write then adds nothing for them.
    return Text::Join(unread, m_separator);
}

// Removing a separator can form a new one from the text around it, hence the loop: with "<>", the
// field "<<>>" first becomes "<>" and then empty.
void PackedText::Add(std::string field)
{
    while (Text::Contains(field, m_separator)) field = Text::Replace(field, m_separator, "");
    m_parts.push_back(std::move(field));
}

void PackedText::SkipField(std::string_view text)
{
    if (!m_isReading)
        Add(std::string(text));
    else if (HasMore())
        Next();
}

std::string PackedText::Text() const { return Text::Join(m_parts, m_separator); }

std::string PackedText::ToText(int64_t value) { return std::to_string(value); }
std::string PackedText::ToText(float value) { return Text::Exact(value); }
std::string PackedText::ToText(double value) { return Text::Exact(value); }

// Changes the value only if the text could be read, so a malformed field keeps what it had.
template <class T> static bool Take(const std::optional<T>& read, T& value)
{
    if (read) value = *read;
    return read.has_value();
}

bool PackedText::FromText(const std::string& text, std::string& value)
{
    value = text;
    return true;
}
bool PackedText::FromText(const std::string& text, bool& value) { return Take(Text::ToBool(text), value); }
bool PackedText::FromText(const std::string& text, int& value) { return Take(Text::ToInt(text), value); }
bool PackedText::FromText(const std::string& text, int64_t& value) { return Take(Text::ToInt64(text), value); }
bool PackedText::FromText(const std::string& text, float& value) { return Take(Text::ToFloat(text), value); }
bool PackedText::FromText(const std::string& text, double& value) { return Take(Text::ToDouble(text), value); }
