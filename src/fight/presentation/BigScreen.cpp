#include "fight/presentation/BigScreen.h"

#include "engine/base/Contains.h"
#include "engine/base/Fields.h"
#include "engine/render/Camera.h"
#include "engine/render/effects/ParticleSystem.h"
#include "engine/render/models/Material.h"
#include "engine/render/models/MeshRenderer.h"
#include "engine/render/models/Rope.h"
#include "engine/scene/SceneObject.h"
#include "engine/scene/Time.h"
#include "engine/ui/WidgetScreen.h"
#include "engine/ui/tweens/Tweens.h"
#include "engine/ui/widgets/Label.h"
#include "engine/ui/widgets/Picture.h"
#include "fight/camera/ViewKeeper.h"
#include "fight/controller/ControlsScript.h"
#include "fight/engine/KRN.h"
#include "fight/physics/HitBoxesScript.h"

#include <algorithm>
#include <utility>

namespace {

// units; there is more room below the letters, since Arabic ones have dots there
constexpr int margin = 40, belowLetters = 3 * margin;
// Pictures are drawn in these colours, darker than they are, so that the fighters stand out against them.
constexpr Color quiet{0.5f, 0.5f, 0.5f, 1.0f}, quietRays{0.8f, 0.8f, 0.8f, 1.0f}, quietFace{0.85f, 0.85f, 0.85f, 1.0f};
constexpr float springSeconds = 0.4f; // how long new contents spring up

/// The fighters whom the player can see in front of the screen. After a fight, this is the winner alone.
std::vector<const ControlsScript*> InSight()
{
    if (const ControlsScript* winner = KRN::GetWinner()) return {winner};
    std::vector<const ControlsScript*> fighters{KRN::p1ControlsScript.Get(), KRN::p2ControlsScript.Get()};
    std::erase_if(fighters, [](const ControlsScript* fighter) { return !fighter || !fighter->myHitBoxesScript; });
    return fighters;
}

/// What the fighters hide of the picture above this height, in pixels: the left and right end of each part.
std::vector<Vec2> HiddenAbove(float lowest, const Camera& camera)
{
    using enum BodyPart;
    constexpr float halfLimb = 0.2f; // metres from the middle of a part of the body to its edge
    std::vector<Vec2> hidden;
    for (const ControlsScript* fighter : InSight()) {
        for (BodyPart part : {head, upperTorso, lowerTorso, leftForearm, rightForearm, leftHand, rightHand, leftCalf,
                              rightCalf, leftFoot, rightFoot}) {
            const Vec3 place = fighter->myHitBoxesScript->GetPosition(part), seen = camera.WorldToScreen(place);
            const Vec3 edge = camera.WorldToScreen(place + camera.Object().Rotation() * Vec3(halfLimb, 0.0f, 0.0f));
            const float half = std::abs(edge.x - seen.x);
            if (seen.z > 0.0f && seen.y > lowest) hidden.emplace_back(seen.x - half, seen.x + half);
        }
    }
    return hidden;
}

}

void BigScreen::OnCreated()
{
    constexpr int letters = 340; // height of the letters, in units of the screen's widgets
    SceneObject& words = SceneObject::Create("Words", &Object());
    words.SetActive(false); // inactive until its size is set
    m_screen = words.Add<WidgetScreen>();
    m_screen->metres = size;
    m_screen->isStill = true;
    words.SetActive(true);
    const int width = static_cast<int>(m_screen->units.x), height = static_cast<int>(m_screen->units.y);
    m_picture = SceneObject::Create("Picture", &m_screen->Widgets()).Add<Picture>();
    m_picture->SetSize(width, height);
    m_picture->SetColor(quiet);
    m_backdrop = SceneObject::Create("Backdrop", &m_screen->Widgets()).Add<Picture>();
    m_backdrop->SetSize(width, height);
    m_backdrop->SetColor(quietRays);
    m_face = SceneObject::Create("Face", &m_screen->Widgets()).Add<Picture>();
    m_face->SetSize(height, height);
    m_face->SetColor(quietFace);
    m_words = SceneObject::Create("Text", &m_screen->Widgets()).Add<Label>();
    m_words->SetFontName("title");
    m_words->SetFontSize(letters);
    m_words->SetSize(width - margin, height - belowLetters);
    m_name = SceneObject::Create("Name", &m_screen->Widgets()).Add<Label>();
    m_name->SetFontName("title");
    m_name->SetFontSize(letters / 3);
    Clear();
}

/// Hides all that the screen shows, except the given parts.
void BigScreen::ShowOnly(std::initializer_list<const Widget*> parts)
{
    for (Widget* part :
         std::initializer_list<Widget*>{m_picture.Get(), m_backdrop.Get(), m_face.Get(), m_words.Get(), m_name.Get()})
        part->Object().SetActive(Contains(parts, part));
    m_secondsLeft = -1.0f;
    m_secondsNew = springSeconds;
    m_places = {};
    DrawAgain();
}

void BigScreen::Show(const std::string& text, Color color, Color background)
{
    if (!m_screen) return;
    m_words->SetText(text);
    m_words->SetColor(color);
    m_screen->Viewer().background = background;
    Place(0.0f, {}, {1.0f, 1.0f});
    ShowOnly({m_words.Get()});
    SpringUp();
}

void BigScreen::ShowPicture(std::shared_ptr<Texture> picture, std::shared_ptr<Texture> face)
{
    if (!m_screen) return;
    m_backdrop->SetTexture(std::move(picture));
    m_face->SetTexture(std::move(face));
    ShowOnly({m_backdrop.Get(), m_face->GetTexture() ? m_face.Get() : nullptr});
    SpringUp();
}

void BigScreen::ShowFighter(const std::string& name, std::shared_ptr<Texture> face, std::shared_ptr<Texture> backdrop)
{
    constexpr Color white{1.0f, 1.0f, 1.0f, 1.0f};
    if (!m_screen) return;
    ShowPicture(std::move(backdrop), std::move(face));
    m_words->SetText(name);
    m_words->SetColor(white);
    m_words->Object().SetActive(true);
    DrawAgain();
}

void BigScreen::ShowWinner(const std::string& name, const std::string& words, Color color,
                           std::shared_ptr<Texture> face, std::shared_ptr<Texture> backdrop)
{
    if (!m_screen) return;
    ShowFighter(words, std::move(face), std::move(backdrop));
    m_words->SetColor(color);
    m_name->SetText(name);
    m_name->Object().SetActive(true);
    DrawAgain();
}

void BigScreen::SpringUp()
{
    m_screen->Surface().SetLocalScale(Vec3(0.6f, 0.6f, 1.0f));
    TweenScale::Begin(m_screen->Surface(), springSeconds, Vec3(1.0f), {.ease = Ease::BounceOut});
}

void BigScreen::Place(float face, Vec2 words, Vec2 wordsSize)
{
    const Vec2 half = m_screen->units / 2.0f;
    m_face->Object().SetLocalX(face * half.x);
    const Vec2 room = wordsSize * Vec2(m_screen->units.x - margin, m_screen->units.y - belowLetters);
    const float forName = m_name->Object().IsSetActive() ? 0.28f : 0.0f; // the part of the height above the words
    const auto put = [&](Label& label, float middle, float height) {
        label.Object().SetLocalPosition({words.x * half.x, words.y * half.y + middle * room.y, 0.0f});
        label.SetSize(static_cast<int>(room.x), static_cast<int>(height * room.y));
    };
    put(*m_words, -0.5f * forName, 1.0f - forName);
    put(*m_name, 0.5f - 0.5f * forName, forName);
}

/// Chooses where face and words are, and how large the words are. This is done while a new text springs up, and at each
/// cut of the picture. After that, nothing moves, since words that move can't be read. The words come to the end of the
/// screen that is farther from the fighters, who also move. Where nobody could read them, there are no words.
void BigScreen::Arrange()
{
    constexpr float narrowest = 0.2f, lowest = 0.3f, aside = 0.58f, besideShoulders = 0.24f;
    const Vec2 height = HeightInSight();
    Vec2 free = FreePart();
    const float middle = (free.x + free.y) * 0.5f;
    const bool hasFace = m_face->Object().IsSetActive();
    float face = std::clamp(middle, -aside, aside);
    if (hasFace && ShowsWords()) {
        const bool isFaceRight = IsFighterRight();
        face = isFaceRight ? aside : -aside;
        free = isFaceRight ? Vec2(free.x, std::min(free.y, besideShoulders))
                           : Vec2(std::max(free.x, -besideShoulders), free.y);
    }
    const Vec2 words((free.x + free.y) * 0.5f, (height.x + height.y) * 0.5f);
    const Vec2 room = Vec2(free.y - free.x, height.y - height.x) * 0.5f;
    m_hasRoom = room.x >= narrowest && room.y >= lowest;
    const std::array places{face, words.x, words.y, room.x, room.y};
    if (std::exchange(m_places, places) == places) return;
    Place(face, words, room);
    DrawAgain();
}

/// Whether the player sees the fighter in front of the screen to the right of its middle. If there are two, the one who
/// is closer to the camera counts.
bool BigScreen::IsFighterRight() const
{
    const Camera* camera = Camera::Main();
    if (!camera) return false;
    Vec3 nearest(0.0f);
    for (const ControlsScript* fighter : InSight()) {
        const Vec3 head = camera->WorldToScreen(fighter->myHitBoxesScript->GetPosition(BodyPart::head));
        const bool isSeen = head.z > 0.0f && camera->PixelRect().Contains(Vec2(head));
        if (isSeen && (nearest.z == 0.0f || head.z < nearest.z)) nearest = head;
    }
    const bool isRight = nearest.x > camera->WorldToScreen(Object().Position()).x;
    return nearest.z > 0.0f && isRight != camera->isMirrored;
}

/// The widest part of the screen that the player sees beside the fighters: its left and right end, from -1 to 1.
Vec2 BigScreen::FreePart() const
{
    constexpr int columns = 32;
    const Camera* camera = Camera::Main();
    if (!camera) return {-1.0f, 1.0f};
    const Rect picture = camera->PixelRect();
    // the object's x, in metres, at which the player sees the screen's right edge
    const float toRight = (camera->isMirrored ? 0.5f : -0.5f) * size.x;
    const std::vector<Vec2> hidden =
        HiddenAbove(camera->WorldToScreen(Object().ToWorld({0.0f, -0.5f * size.y, 0.0f})).y, *camera);
    Vec2 widest(0.0f), run(-1.0f);
    for (int i = 0; i < columns; ++i) {
        const float end = -1.0f + 2.0f * static_cast<float>(i + 1) / columns;
        const float x = camera->WorldToScreen(Object().ToWorld({(end - 1.0f / columns) * toRight, 0.0f, 0.0f})).x;
        const bool isFree = x > picture.x && x < picture.x + picture.width &&
                            std::ranges::none_of(hidden, [x](Vec2 part) { return x > part.x && x < part.y; });
        run = {isFree ? run.x : end, end};
        if (run.y - run.x > widest.y - widest.x) widest = run;
    }
    return widest;
}

void BigScreen::ShowIf(Widget& part, bool isInSight)
{
    if (part.IsEnabled() == isInSight) return;
    part.SetEnabled(isInSight);
    DrawAgain();
}

/// The part of the screen's height that the player sees between the ring's upper rope and the health bars: its lower
/// and upper end, from -1 to 1.
Vec2 BigScreen::HeightInSight() const
{
    constexpr int rows = 16;
    // parts of the picture's height: the lower edge of the health bars, and the space that words keep from the rope
    constexpr float belowBars = 0.89f, aboveRope = 0.02f;
    const Camera* camera = Camera::Main();
    if (!camera) return {-1.0f, 1.0f};
    const Rect picture = camera->PixelRect();
    float lowest = picture.y;
    if (ropeInFront) {
        const Vec3 middle = ropeInFront->Object().ToWorld((ropeInFront->start + ropeInFront->end) * 0.5f);
        const Vec3 at = camera->WorldToScreen(middle);
        if (at.z > 0.0f) lowest = std::max(lowest, at.y + aboveRope * picture.height);
    }
    const auto isSeen = [&](float y) {
        const Vec3 at = camera->WorldToScreen(Object().ToWorld({0.0f, y * 0.5f * size.y, 0.0f}));
        return at.z > 0.0f && at.y > lowest && at.y < picture.y + belowBars * picture.height;
    };
    Vec2 seen(-1.0f, 1.0f);
    while (seen.x < seen.y && !isSeen(seen.y)) seen.y -= 2.0f / rows;
    while (seen.x < seen.y && !isSeen(seen.x)) seen.x += 2.0f / rows;
    return seen;
}

/// Updates the screen after its content has changed. If the screen is broken, words are drawn on pieces that lie flat,
/// so that they can be read. Without words or a picture, the screen is off, and the arena's sign is seen.
void BigScreen::DrawAgain()
{
    const bool hasWords = ShowsWords();
    const BrokenGlass::Pieces& pieces = m_pieces[hasWords ? 1 : 0];
    if (pieces.mesh) pieces.PutInto(*m_screen->Surface().Get<MeshRenderer>());
    m_screen->SetOn(hasWords || m_backdrop->Object().IsSetActive() || m_picture->GetTexture());
}

void BigScreen::Clear(float seconds)
{
    m_secondsLeft = seconds;
    if (seconds <= 0.0f && m_screen) ShowOnly({m_picture.Get()});
}

void BigScreen::SetPicture(std::shared_ptr<Texture> picture)
{
    if (!m_screen) return;
    m_picture->SetTexture(std::move(picture));
    Clear();
}

bool BigScreen::ShowsWords() const { return m_words && m_words->Object().IsSetActive(); }

bool BigScreen::Shatter()
{
    if (!m_screen || m_pieces[0].mesh) return false;
    if (!m_picture->GetTexture() && sign) {
        m_picture->SetTexture(sign->materials.front()->texture);
        m_picture->SetTextureRect({0.0f, 0.51f, 1.0f, 0.99f});
    }
    const auto& whole = *m_screen->Surface().Get<MeshRenderer>();
    m_pieces = {BrokenGlass::Break(whole, size, false), BrokenGlass::Break(whole, size, true)};
    DrawAgain();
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
    // How high the neck of a displayed face is on the screen: -1 is the lower edge, 1 the upper one. If the player only
    // sees what is below the neck, the face is hidden.
    constexpr float neck = 0.5f;
    constexpr float coarse = 0.15f; // HeightInSight is exact to this part
    if (m_secondsLeft > 0.0f && (m_secondsLeft -= Time::Delta()) <= 0.0f) Clear();
    if (!ShowsWords() && !m_face->Object().IsSetActive()) return;
    const ViewKeeper::AsDrawn view;
    if (m_secondsNew > 0.0f || (ShowsWords() && !m_hasRoom) || ViewKeeper::HasCut()) Arrange();
    m_secondsNew -= Time::Delta();
    const float highest = HeightInSight().y;
    const Vec2 half = m_screen->units / 2.0f;
    const float top = (m_words->Object().LocalPosition().y + m_words->PrintedSize().y * 0.5f) / half.y;
    for (const auto& text : {m_words, m_name}) ShowIf(*text, m_hasRoom && top < highest + coarse);
    ShowIf(*m_face, highest > neck);
}

void BigScreen::Describe(Fields& f)
{
    MEMBERS(f, size, sign, ropeInFront);
    SKIPPED(f, m_screen, m_words, m_name, m_picture, m_backdrop, m_face, m_secondsLeft, m_secondsNew, m_hasRoom,
            m_places, m_pieces);
}
