// The families under content/ui/fonts, by name. Files are opened when first needed and kept until the program ends.
#pragma once

#include <string_view>

class FontFace;

/// The font file for a style, and whether bold or slanted letters must be imitated, because the file has none.
struct FontChoice
{
    const FontFace* face = nullptr;
    bool needsBold = false;
    bool needsSlant = false;

    bool operator==(const FontChoice&) const = default;
};

namespace Fonts {

/// Returns the family's font. If it lacks the character, returns the first other font that has it: one of the game's,
/// or else one of the system's. If no font has the character, returns the family's all the same.
FontChoice Choose(std::string_view family, char32_t character, bool isBold, bool isItalic);
void CloseAll();

/// Height of a line of text in ems, from the highest accent to the lowest tail, for all families.
constexpr float LineEms = 1.14f;
constexpr float AscentEms = 0.92f;
constexpr float CapitalEms = 0.71f;

}
