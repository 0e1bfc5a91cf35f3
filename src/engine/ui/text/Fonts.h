// The families under content/ui/fonts, by name. Files are opened when first needed and kept until the program ends.
#pragma once

#include <string_view>

class FontFace;

/// A face for a style, and what it lacks.
struct FontChoice
{
    const FontFace* face = nullptr;
    bool needsBold = false;
    bool needsSlant = false;

    bool operator==(const FontChoice&) const = default;
};

namespace Fonts {

/// The family's face, or the first fallback that has the character: the game's own, then the system's. The family's own
/// when none does.
FontChoice Choose(std::string_view family, char32_t character, bool isBold, bool isItalic);
void CloseAll();

/// A line of text is this many ems high, from the highest accent to the lowest tail, the same for all families.
constexpr float LineEms = 1.14f;
constexpr float AscentEms = 0.92f;
constexpr float CapitalEms = 0.71f;

}
