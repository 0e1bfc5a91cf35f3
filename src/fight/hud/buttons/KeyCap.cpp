/*
 * Draws one label or sign, with a plate behind it if it is a key, and returns the width that
 * KeyRow and FightButtonHint need to place it.
 */
#include "fight/hud/buttons/KeyCap.h"

#include "engine/base/Fields.h"
#include "engine/data/Text.h"
#include "engine/ui/Widgets.h"

#include <algorithm>

void KeyCap::Describe(Fields& f) { MEMBERS(f, plate, sign, text); }

/// How much a key's label is stretched. Letters are wider than digits, so that O and zero can be told apart.
static float StretchOf(const std::string& print)
{
    constexpr float wide = 1.3f;
    const std::u32string signs = Text::ToCharacters(print);
    // Only single characters are stretched: "A" gets 1.3, while "7" and "Esc" keep 1.0.
    const bool isLetter = signs.size() == 1 && Text::IsLetterOrDigit(signs[0]) && (signs[0] < U'0' || signs[0] > U'9');
    return isLetter ? wide : 1.0f;
}

float KeyCap::Show(const ButtonFace& face)
{
    constexpr float edges = 18.0f;
    const float stretch = StretchOf(face.text);
    text->SetText(face.text);
    text->Object().SetLocalScale({stretch, 1.0f, 1.0f});
    text->SetColor(face.color);
    plate->SetEnabled(face.isKey);
    sign->SetSpriteName(face.sign);
    sign->SetColor(face.color);
    if (!face.isKey) return text->PrintedSize().x;
    // A printed width of 20 at stretch 1.3 gives 44 with the edges. The height is the minimum, so
    // short labels get a square plate.
    const float width = std::max(stretch * text->PrintedSize().x + edges, static_cast<float>(plate->Height()));
    plate->SetWidth(static_cast<int>(width));
    return width;
}
