/*
 * Turns attribute text into typed values by following the field's description. Lists and records
 * split their text and call Read again for each part, until an asset or a plain value is left. The
 * first part that fails ends the reading, and parts written before it stay changed.
 */
#include "engine/ui/layout/LayoutValues.h"

#include "engine/base/Fields.h"
#include "engine/data/Resources.h"
#include "engine/data/Text.h"

#include <charconv>

bool LayoutValues::ReadNumber(std::string_view text, float& value)
{
    auto [end, error] = std::from_chars(text.data(), text.data() + text.size(), value);
    // Text must be used up to its end: "12px" stops at the "p" and fails.
    return error == std::errc() && end == text.data() + text.size();
}

bool LayoutValues::ReadSize(const std::string& text, Vec2& size)
{
    size_t cross = text.find('x');
    return cross != std::string::npos && ReadNumber(std::string_view(text).substr(0, cross), size.x) &&
           ReadNumber(std::string_view(text).substr(cross + 1), size.y);
}

bool LayoutValues::Read(const FieldType& type, void* value, const std::string& text)
{
    if (type.kind == FieldKind::List) {
        const FieldType& element = type.element();
        std::vector<std::string> parts;
        // Records in a list are split at spaces, since commas separate their members. Empty text
        // gives an empty list.
        if (!text.empty()) parts = Text::Split(text, element.kind == FieldKind::Record ? " " : "|");
        if (!type.resize(value, parts.size())) return false;
        for (size_t i = 0; i < parts.size(); ++i)
            if (!Read(element, type.at(value, i), parts[i])) return false;
        return true;
    }
    if (type.kind == FieldKind::Record) {
        const auto& members = type.record().All();
        // A record with one member takes the whole text, commas included.
        if (members.size() == 1) return Read(*members[0].type, members[0].In(value), text);
        std::vector<std::string> parts = Text::Split(text, ",");
        // Fewer parts are allowed: "1,2" for three members leaves the third as it was.
        if (parts.size() > members.size()) return false;
        for (size_t i = 0; i < parts.size(); ++i)
            if (!Read(*members[i].type, members[i].In(value), parts[i])) return false;
        return true;
    }
    if (type.kind == FieldKind::Shared) {
        std::shared_ptr<void> asset = text.empty() ? nullptr : Resources::LoadForPointer(type.typeName, text);
        type.take(value, asset);
        // An empty path clears the pointer and succeeds; an asset that can't be loaded also leaves
        // it null, but fails.
        return asset || text.empty();
    }
    return SetFromText(type, value, text);
}
