#include "fight/presentation/BigScreen.h"

#include "engine/base/Fields.h"
#include "engine/render/Camera.h"
#include "engine/scene/SceneObject.h"
#include "engine/scene/Time.h"
#include "engine/ui/WidgetScreen.h"
#include "engine/ui/tweens/Tweens.h"
#include "engine/ui/widgets/Label.h"

void BigScreen::OnCreated()
{
    constexpr int margin = 40, letters = 340; // units
    SceneObject& words = SceneObject::Create("Words", &Object());
    words.SetActive(false); // until it knows how large it is
    m_screen = words.Add<WidgetScreen>();
    m_screen->metres = size;
    words.SetActive(true);
    SceneObject& text = SceneObject::Create("Text", &m_screen->Widgets());
    m_words = text.Add<Label>();
    m_words->SetFontName("title");
    m_words->SetFontSize(letters);
    m_words->SetSize(static_cast<int>(m_screen->units.x) - margin, static_cast<int>(m_screen->units.y) - margin);
    Clear();
}

void BigScreen::Show(const std::string& text, Color color, Color background)
{
    constexpr float springSeconds = 0.4f;
    if (!m_screen || !m_words) return;
    m_words->SetText(text);
    m_words->SetColor(color);
    m_screen->Viewer().background = background;
    m_screen->SetOn(true);
    m_screen->Surface().SetLocalScale(Vec3(0.6f, 0.6f, 1.0f));
    TweenScale::Begin(m_screen->Surface(), springSeconds, Vec3(1.0f), {.ease = Ease::BounceOut});
    m_secondsLeft = -1.0f;
}

void BigScreen::Clear(float seconds)
{
    m_secondsLeft = seconds;
    if (seconds <= 0.0f && m_screen) m_screen->SetOn(false);
}

void BigScreen::OnFrame()
{
    if (m_secondsLeft > 0.0f && (m_secondsLeft -= Time::Delta()) <= 0.0f) Clear();
}

void BigScreen::Describe(Fields& f)
{
    MEMBERS(f, size);
    SKIPPED(f, m_screen, m_words, m_secondsLeft);
}
