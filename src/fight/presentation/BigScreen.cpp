#include "fight/presentation/BigScreen.h"

#include "engine/base/Fields.h"
#include "engine/render/Camera.h"
#include "engine/render/effects/ParticleSystem.h"
#include "engine/render/models/Material.h"
#include "engine/render/models/MeshRenderer.h"
#include "engine/scene/SceneObject.h"
#include "engine/scene/Time.h"
#include "engine/ui/WidgetScreen.h"
#include "engine/ui/tweens/Tweens.h"
#include "engine/ui/widgets/Label.h"
#include "engine/ui/widgets/Picture.h"
#include "fight/presentation/BrokenGlass.h"

#include <algorithm>
#include <array>

constexpr int margin = 40; // units

void BigScreen::OnCreated()
{
    constexpr int letters = 340; // units
    SceneObject& words = SceneObject::Create("Words", &Object());
    words.SetActive(false); // inactive until its size is set
    m_screen = words.Add<WidgetScreen>();
    m_screen->metres = size;
    m_screen->isStill = true;
    words.SetActive(true);
    const int width = static_cast<int>(m_screen->units.x), height = static_cast<int>(m_screen->units.y);
    m_picture = SceneObject::Create("Picture", &m_screen->Widgets()).Add<Picture>();
    m_picture->SetSize(width, height);
    m_face = SceneObject::Create("Face", &m_screen->Widgets()).Add<Picture>();
    m_face->SetSize(height, height);
    m_words = SceneObject::Create("Text", &m_screen->Widgets()).Add<Label>();
    m_words->SetFontName("title");
    m_words->SetFontSize(letters);
    m_words->SetSize(width - margin, height - 3 * margin); // leaves space for the dots below Arabic letters
    m_face->Object().SetActive(false);
    Clear();
}

void BigScreen::Show(const std::string& text, Color color, Color background)
{
    constexpr float springSeconds = 0.4f;
    if (!m_screen || !m_words) return;
    m_words->SetText(text);
    m_words->SetColor(color);
    CancelCalls("LeaveFaceAlone");
    Place(0.0f, 0.0f, 1.0f);
    m_words->Object().SetActive(true);
    m_face->Object().SetActive(false);
    m_picture->Object().SetActive(false);
    m_screen->Viewer().background = background;
    m_screen->SetOn(true);
    m_screen->Surface().SetLocalScale(Vec3(0.6f, 0.6f, 1.0f));
    TweenScale::Begin(m_screen->Surface(), springSeconds, Vec3(1.0f), {.ease = Ease::BounceOut});
    m_secondsLeft = -1.0f;
}

void BigScreen::ShowPinCount(int count, const SceneObject* pinning, Color color, Color background)
{
    constexpr float edge = 0.82f, width = 0.3f;
    const Camera* camera = pinning ? Camera::Main() : nullptr;
    const bool isRight =
        camera && camera->WorldToScreen(pinning->Position()).x > camera->WorldToScreen(Object().Position()).x;
    Show(std::to_string(count), color, background);
    Place(0.0f, isRight ? -edge : edge, width);
}

void BigScreen::ShowFighter(const std::string& name, std::shared_ptr<Texture> face, Color background)
{
    constexpr float nameSeconds = 1.2f;
    Show(name, Color(1.0f, 1.0f, 1.0f), background);
    if (!face || !m_face) return;
    m_face->SetTexture(std::move(face));
    m_face->Object().SetActive(true);
    Place(-0.58f, 0.36f, 0.6f);
    CallLater("LeaveFaceAlone", nameSeconds);
}

void BigScreen::LeaveFaceAlone()
{
    m_words->Object().SetActive(false);
    Place(0.0f, 0.0f, 1.0f);
    m_screen->SetOn(true); // draws its picture again
}

void BigScreen::Place(float face, float words, float wordsWidth)
{
    const float side = m_screen->units.x / 2.0f;
    m_face->Object().SetLocalX(face * side);
    m_words->Object().SetLocalX(words * side);
    m_words->SetWidth(static_cast<int>(wordsWidth * (m_screen->units.x - margin)));
}

void BigScreen::Clear(float seconds)
{
    m_secondsLeft = seconds;
    if (seconds > 0.0f || !m_screen) return;
    CancelCalls("LeaveFaceAlone");
    m_words->Object().SetActive(false);
    m_face->Object().SetActive(false);
    m_picture->Object().SetActive(true);
    m_screen->SetOn(m_picture->GetTexture() != nullptr);
}

void BigScreen::SetPicture(std::shared_ptr<Texture> picture)
{
    if (!m_screen) return;
    m_picture->SetTexture(std::move(picture));
    Clear();
}

bool BigScreen::IsInSight() const
{
    constexpr float half = 1.0f; // metres above and below the middle
    const Camera* camera = Camera::Main();
    return camera && std::ranges::all_of(std::array{-half, half}, [&](float y) {
               const Vec3 at = camera->WorldToScreen(Object().ToWorld({0.0f, y, 0.0f}));
               return at.z > 0.0f && camera->PixelRect().Contains(Vec2(at));
           });
}

bool BigScreen::Shatter()
{
    if (!m_screen || std::exchange(m_isBroken, true)) return false;
    if (!m_picture->GetTexture() && sign) {
        m_picture->SetTexture(sign->materials.front()->texture);
        m_picture->SetTextureRect({0.0f, 0.51f, 1.0f, 0.99f});
        if (m_picture->Object().IsSetActive()) Clear();
    }
    BrokenGlass::Break(*m_screen->Surface().Get<MeshRenderer>(), size);
    ParticleSystem& splinters = SceneObject::Create("Splinters", &Object()).Add<ParticleSystem>();
    splinters.bursts = {{0.0f, 90}};
    splinters.radius = size.y * 0.45f;
    splinters.coneAngle = 110.0f;
    splinters.startSpeed = {1.0f, 5.0f};
    splinters.life = {0.7f, 1.5f};
    splinters.size = {0.06f, 0.2f};
    splinters.stretch = 0.03f;
    splinters.startColor = {0.75f, 0.88f, 1.0f, 1.0f};
    splinters.endColor = {0.4f, 0.6f, 1.0f, 0.0f};
    return true;
}

void BigScreen::OnFrame()
{
    if (m_secondsLeft > 0.0f && (m_secondsLeft -= Time::Delta()) <= 0.0f) Clear();
}

void BigScreen::Describe(Fields& f)
{
    MEMBERS(f, size, sign);
    MEMBERS(f, &BigScreen::LeaveFaceAlone);
    SKIPPED(f, m_screen, m_words, m_picture, m_face, m_secondsLeft, m_isBroken);
}
