/*
 * Draws a frame each time the loop raises its draw event, as long as the window can draw and is
 * seen. Cameras with a texture as target come first, one picture for each, and the window's
 * cameras follow together in one picture. Within a picture, the cameras up to the last one with
 * solid objects go through a smoothing target, the others straight into the framebuffer. DrawScene
 * fills the view and the batch list that DrawFlat reads, so the two must run in this order for
 * each camera. The cameras of a frame share one set of shadows, and the fade is laid over the
 * finished window.
 */
#include "engine/render/Renderer.h"

#include "engine/base/Event.h"
#include "engine/base/program/Log.h"
#include "engine/data/Resources.h"
#include "engine/render/Camera.h"
#include "engine/render/Canvas.h"
#include "engine/render/Drawable.h"
#include "engine/render/FramePace.h"
#include "engine/render/QuadPainter.h"
#include "engine/render/ScenePainter.h"
#include "engine/render/Screen.h"
#include "engine/render/ScreenFade.h"
#include "engine/render/Texture.h"
#include "engine/render/TextureUploads.h"
#include "engine/render/Window.h"
#include "engine/render/effects/Billboard.h"
#include "engine/render/effects/LightRing.h"
#include "engine/render/effects/Line.h"
#include "engine/render/effects/ParticleSystem.h"
#include "engine/render/effects/Trail.h"
#include "engine/render/lights/Atmosphere.h"
#include "engine/render/lights/ContactShadow.h"
#include "engine/render/lights/Light.h"
#include "engine/render/lights/LightBeam.h"
#include "engine/render/models/Crowd.h"
#include "engine/render/models/Material.h"
#include "engine/render/models/MeshRenderer.h"
#include "engine/render/models/Model.h"
#include "engine/render/models/Rope.h"
#include "engine/render/models/SkinnedMesh.h"
#include "engine/render/models/TautSheet.h"
#include "engine/render/post/EdgeSmoother.h"
#include "engine/render/post/PostProcessSettings.h"
#include "engine/render/post/PostProcessor.h"
#include "engine/render/post/SmoothTarget.h"
#include "engine/scene/ComponentTypes.h"
#include "engine/scene/Loop.h"
#include "engine/scene/Time.h"

#include <epoxy/gl.h>
#include <glm/gtc/matrix_transform.hpp>

#include <algorithm>
#include <memory>
#include <span>
#include <utility>

namespace Renderer {
namespace {

/// Draws one frame. Cameras that draw into textures come first, since the pictures of other cameras may show these
/// textures.
class FramePainter
{
public:
    void Draw();

private:
    void DrawPicture(const std::vector<Camera*>& cameras, unsigned framebuffer, int width, int height);
    void DrawShadows(const Camera& camera);
    void PrepareShadows();
    /// Whether shadows may be one frame late: that isn't visible on the ring, but would be on figures.
    bool CanShadowsBeLate() const { return Window::IsSoftwareDrawn() && !m_scene.ShadesFigures(); }
    void Draw(Camera& camera, float scale);
    void Clear(const Camera& camera);
    void DrawScene(const Camera& camera, const Mat4& viewProjection);
    void DrawFlat(const Mat4& viewProjection);
    void DrawEffects(std::span<const CanvasBatch* const> effects, const Mat4& viewProjection);
    void DrawFade();

    QuadPainter m_quads;
    ScenePainter m_scene;
    EdgeSmoother m_edges;
    PostProcessor m_looks;
    // The first serves the window's picture, the second the cameras that draw into textures.
    SmoothTarget m_smooth, m_smoothTexture;
    FramePace m_pace;
    // Filled anew by DrawShadows and by DrawScene, so it holds only the latest of these passes.
    // DrawFlat takes its effects from it.
    SceneView m_view;
    std::vector<Camera*> m_all, m_cameras;
    // Borrowed pointers, valid only while a camera or the fade is drawn. DrawScene empties the
    // list before it is read again.
    std::vector<const CanvasBatch*> m_batches;
    Camera* m_seenBy = nullptr; // the camera that has drawn a scene in this frame
    int m_shadowedFrame = -1;   // the last frame with shadows; all cameras of a frame share them
    bool m_isDimmed = false;    // whether a dark cover lies over the scenes, so that half the resolution is enough
};

struct State
{
    std::unique_ptr<FramePainter> painter; // created when the first frame is drawn
    bool isSeen = true;
    Connection draw;
};
State& Get()
{
    // Allocated once and not deleted, so no destructor touches graphics objects while the program
    // exits. End releases the painter instead.
    static State* state = new State;
    return *state;
}

// One solid object that the camera draws is enough. DrawPicture uses the answer to split its
// cameras into those that need smooth edges and those that don't.
bool HasScene(const Camera& camera)
{
    const std::vector<Drawable*>& all = Drawable::All();
    return std::any_of(all.begin(), all.end(),
                       [&](Drawable* drawable) { return drawable->IsSolid() && camera.Draws(drawable->Object()); });
}

void FramePainter::Draw()
{
    // TakeDimmed stands on the left so that it is called in every frame, even if the graphics card
    // draws and the result is dropped.
    m_isDimmed = Screen::TakeDimmed() && Window::IsSoftwareDrawn();
    m_pace.CountFrame();
    m_all = Camera::All(); // a copy, since listeners to a camera's drawing may switch cameras on or off
    for (Camera* camera : m_all) {
        if (!camera->target) continue;
        m_cameras.assign(1, camera);
        DrawPicture(m_cameras, camera->target->Framebuffer(), camera->target->Width(), camera->target->Height());
    }
    m_cameras.clear();
    for (Camera* camera : m_all)
        if (!camera->target) m_cameras.push_back(camera);
    // Framebuffer 0 is the window. DrawPicture leaves it bound, and DrawFade relies on that.
    DrawPicture(m_cameras, 0, Screen::Width(), Screen::Height());
    DrawFade();
    PrepareShadows();
    glFlush(); // the driver draws while the game goes on
}

/// Draws the picture of these cameras. Widgets in front of the last scene need no smooth edges, which would cost time,
/// so they are drawn straight into the framebuffer.
void FramePainter::DrawPicture(const std::vector<Camera*>& cameras, unsigned framebuffer, int width, int height)
{
    // Searches from the back, so base() points just behind the last camera with a scene. For the
    // cameras scene, widgets, scene, widgets, only the fourth is flat; the second must go through
    // the smoothing target too, as a scene follows it. Without any scene, base() is the beginning
    // and all cameras are flat.
    auto last = std::find_if(cameras.rbegin(), cameras.rend(), [](Camera* camera) { return HasScene(*camera); });
    auto flat = last.base();
    if (flat != cameras.begin()) {
        SmoothTarget& smooth = framebuffer ? m_smoothTexture : m_smooth;
        m_seenBy = *last;
        // Must come before the cameras are drawn, since they read the shadow maps. The figures are
        // picked by the view of the last camera with a scene.
        if (m_shadowedFrame < Time::FrameCount()) DrawShadows(**last);
        // The largest scale at which the longer side still fits into a texture. A dimmed window of
        // 1920 x 1080 with a scene scale of 1 is drawn at 960 x 540, if that limit allows it.
        // Textures keep their full size, which Draw needs when it turns their rectangle over.
        const float most = static_cast<float>(Texture::largestSide) / static_cast<float>(std::max(width, height));
        float scale = framebuffer ? 1.0f : std::min(Screen::SceneScale() * (m_isDimmed ? 0.5f : 1.0f), most);
        auto scaled = [scale](int size) { return std::max(ToInt(static_cast<float>(size) * scale), 1); };
        smooth.Begin(scaled(width), scaled(height), m_pace.AffordsSamples());
        // the part of the picture's width that the cameras show, as fractions: left and right end. It is empty first,
        // and each camera adds its part.
        Vec2 seen(1.0f, 0.0f);
        // The part is read after Draw, so changes made by listeners to beforeDraw count. A camera
        // with its viewport at 0.5, 0.5 wide and seen from 0.2 to 1, adds the range from 0.6 to 1.
        std::for_each(cameras.begin(), flat, [&](Camera* camera) {
            Draw(*camera, scale);
            const Rect& part = camera->viewport;
            seen = {std::min(seen.x, part.x + part.width * camera->seenLeft),
                    std::max(seen.y, part.x + part.width * camera->seenRight)};
        });
        // Looks and outlines apply only to the window, and the last camera with a scene decides
        // them for the whole picture.
        if (!framebuffer && ((*last)->look || (*last)->outline.a > 0.0f))
            m_looks.Copy(smooth, m_edges, **last, framebuffer, width, height);
        else
            smooth.CopyTo(framebuffer, width, height, m_edges, seen);
    }
    glBindFramebuffer(GL_FRAMEBUFFER, framebuffer);
    if (cameras.empty()) {
        // Clearing obeys the scissor rectangle, which an earlier camera may have left switched on.
        // Without this, only a part of the window would turn black.
        glDisable(GL_SCISSOR_TEST);
        glClearColor(0.0f, 0.0f, 0.0f, 1.0f);
        glClear(GL_COLOR_BUFFER_BIT);
    }
    std::for_each(flat, cameras.end(), [&](Camera* camera) { Draw(*camera, 1.0f); });
}

void FramePainter::DrawShadows(const Camera& camera)
{
    // Adds every drawable without asking whether the camera draws it, so an object on another
    // layer can still cast its shadow.
    m_view.Begin(camera);
    for (Drawable* drawable : Drawable::All()) drawable->AddTo(m_view);
    m_scene.DrawShadows(m_view);
    // With late shadows, the maps drawn in frame 10 also serve frame 11, so the number becomes 11.
    // At the end of frame 11, PrepareShadows finds its number equal to the frame and draws the
    // maps for frame 12.
    m_shadowedFrame = Time::FrameCount() + (CanShadowsBeLate() ? 1 : 0);
}

/// Prepares the next frame's shadows when the processor draws: this thread has time for the figures' many vertices
/// while the other threads draw the picture.
void FramePainter::PrepareShadows()
{
    // Emptied in every frame, so that no camera is remembered beyond the frame in which it drew.
    const Camera* seenBy = std::exchange(m_seenBy, nullptr);
    if (seenBy && CanShadowsBeLate() && m_shadowedFrame == Time::FrameCount()) DrawShadows(*seenBy);
}

void FramePainter::Draw(Camera& camera, float scale)
{
    camera.beforeDraw.Raise();
    // Asked after the event, since a listener may just have switched this camera off. Its
    // afterDraw isn't raised then.
    if (!camera.IsActive()) return;
    Rect pixels = camera.PixelRect();
    auto x = static_cast<GLint>(pixels.x * scale), y = static_cast<GLint>(pixels.y * scale);
    auto width = static_cast<GLsizei>(pixels.width * scale), height = static_cast<GLsizei>(pixels.height * scale);
    // The picture is upside down in a texture, so its rectangle must be turned over as well: in a
    // target 512 high, a part at 0 with height 256 moves to 256.
    if (camera.target) y = camera.target->Height() - y - height;
    glViewport(x, y, width, height);
    const auto at = [width](float part) { return static_cast<GLint>(static_cast<float>(width) * part); };
    // The viewport alone doesn't limit clearing, so the scissor rectangle also protects the
    // neighbours' parts. With a width of 1000, seen from 0.25 to 0.75, it starts 250 pixels in and
    // is 500 wide.
    glScissor(x + at(camera.seenLeft), y, at(camera.seenRight) - at(camera.seenLeft), height);
    glEnable(GL_SCISSOR_TEST);
    Clear(camera);

    Mat4 projection = camera.Projection();
    // Turns the picture upside down for textures, which have their first row at the top.
    if (camera.target) projection = glm::scale(Mat4(1.0f), Vec3(1.0f, -1.0f, 1.0f)) * projection;
    if (camera.isMirrored) projection = glm::scale(Mat4(1.0f), Vec3(-1.0f, 1.0f, 1.0f)) * projection;
    Mat4 viewProjection = projection * camera.View();
    DrawScene(camera, viewProjection);
    DrawFlat(viewProjection);
    camera.afterDraw.Raise();
}

void FramePainter::DrawScene(const Camera& camera, const Mat4& viewProjection)
{
    m_batches.clear();
    // Each batch belongs to the one camera that ForLayer names for its layer, so it is drawn once.
    for (const CanvasBatch& batch : Canvas::Batches())
        if (Camera::ForLayer(batch.layer) == &camera) m_batches.push_back(&batch);
    m_view.Begin(camera);
    for (Drawable* drawable : Drawable::All()) {
        if (!camera.Draws(drawable->Object())) continue;
        // The depth matters only for the order among widgets, so the lookup is spared if this
        // camera has none.
        m_view.depth = m_batches.empty() ? 0 : Canvas::DepthOf(drawable->Object());
        drawable->AddTo(m_view);
    }
    m_scene.Draw(m_view, viewProjection);
}

/// Draws widgets and their particles. A panel's particles lie over its widgets, and behind the panels in front of it.
void FramePainter::DrawFlat(const Mat4& viewProjection)
{
    std::span<const CanvasBatch* const> widgets = m_batches, effects = m_view.QuadBatches();
    // Cuts the batches up to the given depth off the front and returns them. The widgets must be
    // sorted by rising depth, since the search stops at the first deeper one.
    auto takeUpTo = [](std::span<const CanvasBatch* const>& batches, int depth) {
        auto behind = std::ranges::find_if(batches, [=](auto* batch) { return batch->depth > depth; });
        auto taken = batches.first(static_cast<size_t>(behind - batches.begin()));
        batches = batches.subspan(taken.size());
        return taken;
    };
    // With widgets at depths 1, 1, 3 and effects at 1, 2, the order is both widgets at 1, the
    // effect at 1, the effect at 2, then the widget at 3. Each round takes at least the front
    // effect, so the loop ends.
    while (!effects.empty()) {
        int depth = effects.front()->depth;
        m_quads.Draw(takeUpTo(widgets, depth), viewProjection);
        DrawEffects(takeUpTo(effects, depth), viewProjection);
    }
    m_quads.Draw(widgets, viewProjection);
}

void FramePainter::DrawEffects(std::span<const CanvasBatch* const> effects, const Mat4& viewProjection)
{
    glEnable(GL_DEPTH_TEST);
    // Effects are hidden by solid objects but don't hide each other. The mask must be switched on
    // again, or the next camera couldn't clear its depth.
    glDepthMask(GL_FALSE);
    m_quads.Draw(effects, viewProjection);
    glDepthMask(GL_TRUE);
    glDisable(GL_DEPTH_TEST);
}

void FramePainter::DrawFade()
{
    const Color fade = ScreenFade::Now(), below = ScreenFade::Covered();
    // The more opaque of the two covers wins; they aren't mixed.
    const Color color = fade.a >= below.a ? fade : below;
    if (color.a <= 0.0f) return;
    CanvasBatch cover;
    // With the identity matrix, corners from -1 to 1 cover the whole viewport, which is set to the
    // full window below.
    for (Vec2 corner : {Vec2(-1.0f, -1.0f), Vec2(1.0f, -1.0f), Vec2(1.0f, 1.0f), Vec2(-1.0f, 1.0f)})
        cover.vertices.push_back({Vec3(corner, 0.0f), Vec2(0.0f), color.Packed()});
    m_batches.assign(1, &cover);
    glDisable(GL_SCISSOR_TEST);
    glViewport(0, 0, Screen::Width(), Screen::Height());
    m_quads.Draw(m_batches, Mat4(1.0f));
}

void FramePainter::Clear(const Camera& camera)
{
    const Color& color = camera.background;
    // The colour is multiplied by its alpha: full red at alpha 0.5 clears to 0.5 red.
    glClearColor(color.r * color.a, color.g * color.a, color.b * color.a, color.a);
    GLbitfield parts =
        (camera.clearsColor ? GL_COLOR_BUFFER_BIT : 0u) | (camera.clearsDepth ? GL_DEPTH_BUFFER_BIT : 0u);
    if (parts) glClear(parts);
}

}
}

static void RegisterTypes()
{
    ComponentTypes::Register<Camera>("Camera");
    ComponentTypes::Register<Light>("Light");
    ComponentTypes::Register<Atmosphere>("Atmosphere");
    ComponentTypes::Register<MeshRenderer>("MeshRenderer");
    ComponentTypes::Register<SkinnedMesh>("SkinnedMesh");
    ComponentTypes::Register<Billboard>("Billboard");
    ComponentTypes::Register<ContactShadow>("ContactShadow");
    ComponentTypes::Register<Crowd>("Crowd");
    ComponentTypes::Register<LightBeam>("LightBeam");
    ComponentTypes::Register<LightRing>("LightRing");
    ComponentTypes::Register<Line>("Line");
    ComponentTypes::Register<ParticleSystem>("ParticleSystem");
    ComponentTypes::Register<Rope>("Rope");
    ComponentTypes::Register<TautSheet>("TautSheet");
    ComponentTypes::Register<Trail>("Trail");
    for (const char* ending : {".png", ".jpg"})
        Resources::RegisterLoader<Texture>(ending,
                                           [](auto&, const std::string& bytes) { return Texture::Decode(bytes); });
    Resources::RegisterLoader<Model>(".glb", [](const std::string& path, const std::string& bytes) {
        Result<std::shared_ptr<Model>> model = Model::Read(bytes);
        // A broken model is logged and becomes null. The path comes without its ending, which is
        // added here for the message.
        if (!model) Log::Error(path + ".glb: " + model.Error());
        return std::move(model).ValueOr(nullptr);
    });
    DataAsset::Register<Material, PostProcessSettings>();
}

void Renderer::Start()
{
    RegisterTypes();
    Get().draw = Loop::Draw().Connect([] {
        if (!Window::CanDraw()) return;
        // Uploads go on while the frames are unseen, as this stands before that check.
        if (!Canvas::Batches().empty() || !Drawable::All().empty()) TextureUploads::Finish();
        if (!Get().isSeen) return;
        // Made only here, after CanDraw has agreed, because its members create graphics objects.
        if (!Get().painter) Get().painter = std::make_unique<FramePainter>();
        Get().painter->Draw();
    });
}

void Renderer::SetSeen(bool isSeen) { Get().isSeen = isSeen; }

void Renderer::End()
{
    // Disconnected first, so that no further frame can create a new painter after the reset.
    Get().draw.Disconnect();
    Get().painter.reset();
}
