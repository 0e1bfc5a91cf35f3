// Shows the playing clips to developers, in a box in the top right corner of the screen.
#include "engine/data/Text.h"
#include "engine/render/Texture.h"
#include "engine/ui/UiRoot.h"
#include "engine/ui/widgets/Label.h"
#include "engine/ui/widgets/Picture.h"
#include "fight/moves/LegacyControl.h"

static constexpr int boxWidth = 340, boxHeight = 300;

static Label& Write(SceneObject& box, std::string_view text, Vec2 place, int fontSize)
{
    Label& label = SceneObject::Create("Label", &box).Add<Label>();
    label.Object().SetLocalPosition(Vec3(place, 0.0f));
    label.SetPivot(Pivot::TopLeft);
    label.SetOverflow(Overflow::Grow);
    label.SetFontSize(fontSize);
    label.SetDepth(1);
    label.SetText(text);
    return label;
}

static SceneObject& MakeBox()
{
    SceneObject& box = SceneObject::Create("Animation Data", &UiRoot::Get().Object());
    constexpr uint8_t white[] = {255, 255, 255, 255};
    Picture& plate = box.Add<Picture>();
    plate.SetTexture(Texture::Create(1, 1, TextureFormat::Rgba, white));
    plate.SetColor({0.0f, 0.0f, 0.0f, 0.6f});
    plate.SetPivot(Pivot::TopLeft);
    plate.SetSize(boxWidth, boxHeight);
    Write(box, "Animation Data", {95.0f, 0.0f}, 20);
    Write(box, "", {10.0f, -20.0f}, 22).SetMarkup(false);
    return box;
}

void LegacyControl::ShowOverlay()
{
    if (!debugMode) {
        m_overlay->Destroy();
        m_overlay = nullptr;
        return;
    }
    if (!m_overlay) m_overlay = MakeBox();
    m_overlay->SetLocalPosition({UiRoot::Width() / 2.0f - boxWidth, UiRoot::Height / 2.0f - 40.0f, 0.0f});
    m_overlay->Child(1).Get<Label>()->SetText(OverlayText());
}

std::string LegacyControl::OverlayText() const
{
    std::string text = Text::Format("Global Speed: {0}\n", globalSpeed);
    if (currentAnimationData)
        text += Text::Format("Current Animation Data\n-Clip Name: {0}\n-Speed: {1}\n-Normalized Speed: {2}\n",
                             currentAnimationData->clipName, currentAnimationData->speed,
                             currentAnimationData->normalizedSpeed);
    if (const LegacyState* state = AnimState(currentAnimationData))
        text += Text::Format("Animation State\n-Time: {0}\n-Normalized Time: {1}\n-Lengh: {2}\n-Speed: {3}",
                             state->time, state->NormalizedTime(), state->Length(), state->speed);
    return text;
}
