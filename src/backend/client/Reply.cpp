/*
 * Turns parsed JSON values into the strings, lists and dates the game works with, and rewrites
 * JSON text for sending. Need and NeedList throw Unreadable with the key in the message, whereas
 * Date reports failure by an empty optional. No state is kept between calls.
 */
#include "backend/client/Reply.h"

#include "backend/client/VXManager.h"
#include "engine/data/Text.h"

const Json& Reply::Need(const Json& object, std::string_view key)
{
    const Json& value = object[key];
    if (value.IsNull()) throw Unreadable("no " + std::string(key));
    return value;
}

const Json::Items& Reply::NeedList(const Json& object, std::string_view key)
{
    const Json& list = Need(object, key);
    if (!list.IsList()) throw Unreadable(std::string(key) + " is no list");
    return list.AllItems();
}

std::string Reply::Id(std::string text)
{
    // Neither length nor digits are checked.
    std::erase_if(text, [](char c) { return c == '-' || c == '{' || c == '}'; });
    return ::Text::ToLower(text);
}

std::string Reply::DashedId(std::string id)
{
    // Inserting from the back keeps the smaller places valid; 32 digits get dashes at 8, 13, 18
    // and 23.
    for (const size_t place : {20, 16, 12, 8})
        if (place < id.size()) id.insert(place, "-");
    return id;
}

std::optional<DateTime> Reply::Date(const Json& text)
{
    return DateTime::Parse(text.Text(), VXManager::DEFAULT_DATE_FORMAT);
}

std::string Reply::Text(const Json& value)
{
    if (value.IsNull()) return {};
    if (value.IsBool()) return value.Bool() ? "True" : "False";
    return value.IsText() ? value.Text() : value.Write();
}

std::string Reply::InAscii(std::string_view json)
{
    std::string text;
    text.reserve(json.size());
    for (size_t i = 0; i < json.size();) {
        const size_t plain = std::find_if(json.begin() + static_cast<ptrdiff_t>(i), json.end(),
                                          [](char c) { return c == '\\' || c < ' ' || c > '~'; }) -
                             json.begin();
        text += json.substr(i, plain - i);
        i = plain;
        if (i == json.size()) break;
        if (json[i] == '\\') {
            const bool isNumber = json[i + 1] == 'u';
            text += isNumber ? ::Text::ToLower(json.substr(i, 6)) : std::string(json.substr(i, 2));
            i += isNumber ? 6 : 2;
            continue;
        }
        const size_t end = std::find_if(json.begin() + static_cast<ptrdiff_t>(i), json.end(),
                                        [](char c) { return c >= ' ' && c <= '~'; }) -
                           json.begin();
        for (char16_t unit : ::Text::ToUtf16(json.substr(i, end - i)))
            text += ::Text::Format("\\u{0:x4}", static_cast<unsigned>(unit));
        i = end;
    }
    return text;
}
