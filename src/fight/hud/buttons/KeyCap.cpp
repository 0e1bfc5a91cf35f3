#include "fight/hud/buttons/KeyCap.h"

#include "engine/base/Fields.h"
#include "engine/ui/Widgets.h"

#include <algorithm>

void KeyCap::Describe(Fields& f) { MEMBERS(f, plate, sign, text); }

float KeyCap::Show(const ButtonFace& face)
{
    constexpr float edges = 18.0f;
    text->SetText(face.text);
    text->SetColor(face.color);
    plate->SetEnabled(face.isKey);
    sign->SetSpriteName(face.sign);
    sign->SetColor(face.color);
    if (!face.isKey) return text->PrintedSize().x;
    const float width = std::max(text->PrintedSize().x + edges, static_cast<float>(plate->Height()));
    plate->SetWidth(static_cast<int>(width));
    return width;
}
