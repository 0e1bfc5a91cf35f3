// The families under content/ui/fonts, by name. Files are opened when first needed and kept until the program ends.
#pragma once

#include <string_view>

class FontFace;

/// The face for a style, and which parts of the style it lacks.
struct FontChoice
{
    const FontFace* face = nullptr;
    bool needsBold = false;
    bool needsSlant = false;

    bool operator==(const FontChoice&) const = default;
};

namespace Fonts {

/// The family's face, or the first fallback with that character: the game's own fonts, then the system's. The family's
/// own if no font has it.
FontChoice Choose(std::string_view family, char32_t character, bool isBold, bool isItalic);
void CloseAll();

/// Height of a line of text in ems, from the highest accent to the lowest tail, for all families.
constexpr float LineEms = 1.14f;
constexpr float AscentEms = 0.92f;
constexpr float CapitalEms = 0.71f;

}
