// A scene for looking at labels, sprites and pictures: `play --scene Widgets`.
#include "engine/render/Camera.h"
#include "engine/scene/Scenes.h"
#include "engine/ui/Label.h"
#include "engine/ui/Sprite.h"
#include "engine/ui/UiRoot.h"

namespace {

SceneObject& Place(const char* name, float x, float y)
{
    SceneObject& object = SceneObject::Create(name, &UiRoot::Get().Object());
    object.SetLocalPosition({x, y, 0.0f});
    return object;
}

Label& Write(float x, float y, int fontSize, std::string_view text, const char* font = "text")
{
    Label& label = Place("Label", x, y).Add<Label>();
    label.SetPivot(Pivot::TopLeft);
    label.SetOverflow(Overflow::Grow);
    label.SetFontName(font);
    label.SetFontSize(fontSize);
    label.SetText(text);
    return label;
}

Routine BuildWidgets(Scene&)
{
    UiRoot::Get().GetCamera().clearsColor = true;
    UiRoot::Get().GetCamera().background = {0.05f, 0.08f, 0.17f, 1.0f};
    Label& title = Write(-900, 500, 96, "MAIN EVENT", "title");
    title.SetGradient({1.0f, 0.95f, 0.6f, 1.0f}, {0.95f, 0.6f, 0.1f, 1.0f});
    title.SetEffect(TextEffect::Outline);
    title.SetEffectDistance(Vec2(4.0f));
    Label& italic = Write(-400, 500, 96, "[i]Round 3[/i]", "title");
    italic.SetEffect(TextEffect::Shadow);
    italic.SetEffectDistance({4, -4});
    float y = 380;
    for (int size : {16, 20, 24, 28, 32, 40, 56}) {
        Write(-900, y, size,
              std::to_string(size) + " Win three matches in a row to earn the crimson loot case. 0123456789");
        Write(100, y, size, std::to_string(size) + " TAG TEAM CHAMPIONS 12,500", "title");
        y -= static_cast<float>(size) + 6;
    }
    Write(-900, y, 32,
          "[FFCC00]gold[-] [b]bold[/b] [i]italic[/i] [u]underlined[/u] [s]struck[/s] [51C1FF][u][url=x]a "
          "link[/url][/u][-] [[b] plain [CPU]");
    Write(-900, y - 40, 32,
          "\u0645\u0631\u062d\u0628\u0627 \u0628\u0643\u0645 \u0641\u064a 2 \u0627\u0644\u062d\u0644\u0628\u0629 (WWW) "
          "\u041f\u0440\u0438\u0432\u0435\u0442 \u00c9\u0150\u015e");
    co_return;
}

}

void RegisterWidgetGallery() { Scenes::Register("Widgets", BuildWidgets); }
