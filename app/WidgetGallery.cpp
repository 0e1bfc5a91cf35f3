// A scene that shows labels, sprites and pictures: `play --scene Widgets`.
#include "engine/render/Camera.h"
#include "engine/scene/Scenes.h"
#include "engine/ui/UiRoot.h"
#include "engine/ui/widgets/Label.h"
#include "engine/ui/widgets/Sprite.h"

#include <string>

namespace {

// Fills the UI root once with labels and sprites at fixed coordinates; nothing here updates them
// afterwards. Write and Draw put a widget on an object from Place, while WriteIn hangs a label on
// an existing sprite. BuildWidgets calls the three Show functions, which cover texts, a popup and
// controls. Larger y is higher on the screen, and overlapping sprites are created from back to
// front without setting a depth.
SceneObject& Place(const char* name, float x, float y)
{
    SceneObject& object = SceneObject::Create(name, &UiRoot::Get().Object());
    object.SetLocalPosition({x, y, 0.0f});
    return object;
}

// With the top left pivot, x and y are the corner where the text starts, and the box grows with
// the text, so no size is needed. The label is returned so that callers can add effects or colors.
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

// Sliced suits plates that are stretched to many sizes; callers that draw an icon pass Simple
// instead.
Sprite& Draw(float x, float y, int width, int height, std::string_view name, PictureType type = PictureType::Sliced)
{
    Sprite& sprite = Place("Sprite", x, y).Add<Sprite>();
    sprite.SetSpriteName(name);
    sprite.SetType(type);
    sprite.SetSize(width, height);
    return sprite;
}

// The text box is derived from the plate, which must already have its size: a plate of 300 by 76
// gives a box of 260 by 66. As a child of the plate, the label moves with it, and depth 1 puts it
// in front.
Label& WriteIn(Sprite& plate, int fontSize, std::string_view text, Color color = {})
{
    Label& label = SceneObject::Create("Label", &plate.Object()).Add<Label>();
    label.SetFontName("title");
    label.SetFontSize(fontSize);
    label.SetSize(plate.Width() - 40, plate.Height() - 10);
    label.SetDepth(1);
    label.SetMaxLines(1);
    label.SetColor(color);
    label.SetText(text);
    return label;
}

void ShowTexts()
{
    Label& title = Write(-920, 510, 110, "MAIN EVENT", "title");
    title.SetGradient({1.0f, 0.95f, 0.6f, 1.0f}, {0.95f, 0.6f, 0.1f, 1.0f});
    title.SetEffect(TextEffect::Outline);
    title.SetEffectDistance(Vec2(4.0f));
    Write(-420, 510, 110, "[i]Round 3[/i]", "title").SetEffect(TextEffect::Shadow);
    // Each line moves y down by its font size and 6 more: 380, 356, 328, 296, 258. The loop leaves
    // y at 212, where the line with markup goes, and the last line follows at 172.
    float y = 380.0f;
    for (int size : {18, 22, 26, 32, 40}) {
        Write(-920, y, size, std::to_string(size) + " Win three matches in a row to earn a loot case. 0123456789");
        y -= static_cast<float>(size) + 6;
    }
    // The link is nested in an underline and a color, and the tags are closed in reverse order.
    Write(-920, y, 32,
          "[FFCC00]gold[-] [b]bold[/b] [i]italic[/i] [u]underlined[/u] [s]struck[/s] [51C1FF][u][url=x]a "
          "link[/url][/u][-]");
    // Mixes right-to-left Arabic with a digit, brackets and Latin letters, followed by Cyrillic
    // and accented capitals, so one label has to handle both directions and several scripts.
    Write(-920, y - 40, 32,
          "\u0645\u0631\u062d\u0628\u0627 \u0628\u0643\u0645 \u0641\u064a 2 (WWW) \u041f\u0440\u0438\u0432\u0435\u0442 "
          "\u00c9\u0150\u015e");
}

void ShowPopup()
{
    // Has the panel's position but is 60 units wider and taller, so it shows beyond the panel's
    // edge.
    Draw(480, 180, 860, 660, "Shadow");
    Draw(480, 180, 800, 600, "Panel");
    Sprite& header = Draw(310, 440, 440, 64, "Banner");
    WriteIn(header, 46, "RIVALS").SetAlign(TextAlign::Left);
    Draw(840, 440, 44, 44, "IconClose", PictureType::Simple);
    for (int i = 0; i < 3; ++i) {
        // The rows are 104 apart and 94 high, which leaves a gap of 10: y is 340, 236 and 132.
        float y = 340.0f - static_cast<float>(i) * 104.0f;
        Draw(470, y, 700, 94, i == 1 ? "RowSelected" : "Row");
        Draw(170, y, 64, 64, i == 0 ? "CoinGold" : i == 1 ? "Gem" : "CoinSilver", PictureType::Simple);
        Label& name = Write(230, y + 36, 40, i == 1 ? "The Crimson Comet" : "Iron Duchess", "title");
        name.SetColor({1.0f, 0.86f, 0.42f, 1.0f});
        Write(230, y - 2, 28, "Level 24  [7FD0FF]+350[-] points");
        // The number of full stars grows with the row: 3, 4 and then all 5.
        for (int star = 0; star < 5; ++star)
            Draw(600.0f + static_cast<float>(star) * 44.0f, y, 44, 44, star < 3 + i ? "Star" : "StarEmpty",
                 PictureType::Simple);
    }
    Draw(848, 236, 14, 300, "ScrollTrack");
    Draw(848, 300, 14, 120, "ScrollThumb");
    WriteIn(Draw(290, -70, 300, 76, "ButtonBlue"), 40, "LATER");
    WriteIn(Draw(640, -70, 340, 76, "ButtonYellow"), 40, "FIGHT NOW", {0.2f, 0.1f, 0.0f, 1.0f});
}

void ShowControls()
{
    float x = -800.0f;
    for (const char* name :
         {"ButtonBlue", "ButtonYellow", "ButtonRed", "ButtonGreen", "ButtonSilver", "ButtonDisabled"}) {
        WriteIn(Draw(x, -200, 230, 72, name), 36, "BUTTON");
        // Compared as a string_view, because == on two plain char pointers would compare
        // addresses. The disabled button gets no pressed state, so the lower row has one button
        // fewer.
        if (std::string_view(name) != "ButtonDisabled")
            WriteIn(Draw(x, -290, 230, 72, std::string(name) + "Pressed"), 36, "PRESSED");
        x += 250.0f;
    }
    Draw(-700, -380, 420, 30, "BarBack");
    // Same place and size as the back, so the bar looks full.
    Draw(-700, -380, 420, 30, "BarFill").SetColor({0.2f, 0.85f, 0.4f, 1.0f});
    Draw(-700, -430, 420, 56, "InputField");
    Draw(-440, -430, 52, 52, "CheckBox");
    Draw(-440, -430, 44, 44, "IconTick", PictureType::Simple).SetColor({0.96f, 0.72f, 0.2f, 1.0f});
    Draw(-340, -430, 104, 52, "SwitchOn");
    Draw(-314, -430, 48, 48, "Knob", PictureType::Simple);
    x = -220.0f;
    for (const char* name : {"IconLock", "IconGear", "IconInfo", "IconWarning", "IconSearch", "IconClock", "IconArrow",
                             "IconBack", "IconMenu", "IconPlus", "Badge", "Shield"}) {
        Draw(x, -430, 56, 56, name, PictureType::Simple);
        x += 72.0f;
    }
    // A name without a picture, to show what the widget does with it.
    Draw(760, -430, 90, 90, "no such sprite");
    FillDirection directions[] = {FillDirection::Radial90, FillDirection::Radial180, FillDirection::Radial360,
                                  FillDirection::Horizontal, FillDirection::Vertical};
    x = -220.0f;
    for (FillDirection direction : directions) {
        Sprite& pie = Draw(x, -360, 64, 64, "Circle", PictureType::Filled);
        pie.SetFillDirection(direction);
        // The same share is cut from a different whole each time: 0.7 is 63 degrees of a quarter
        // circle, 126 of a half and 252 of a full one.
        pie.SetFillAmount(0.7f);
        x += 72.0f;
    }
    Draw(400, -360, 400, 40, "Stripes", PictureType::Tiled).SetAlpha(0.3f);
    Draw(700, -360, 90, 60, "GlowFrame");
    Draw(860, -300, 200, 200, "Glow", PictureType::Simple).SetColor({0.9f, 0.2f, 0.3f, 1.0f});
}

Routine BuildWidgets(Scene&)
{
    Camera& camera = UiRoot::Get().GetCamera();
    camera.clearsColor = true;
    camera.background = {0.05f, 0.08f, 0.17f, 1.0f};
    ShowTexts();
    ShowPopup();
    ShowControls();
    co_return;
}

}

// The name given here is the one that --scene accepts.
void RegisterWidgetGallery() { Scenes::Register("Widgets", BuildWidgets); }
