#include "engine/render/Renderer.h"

#include "engine/base/Event.h"
#include "engine/data/Resources.h"
#include "engine/render/Camera.h"
#include "engine/render/Canvas.h"
#include "engine/render/QuadPainter.h"
#include "engine/render/Screen.h"
#include "engine/render/Texture.h"
#include "engine/render/Window.h"
#include "engine/scene/ComponentTypes.h"
#include "engine/scene/Loop.h"

#include <epoxy/gl.h>
#include <glm/gtc/matrix_transform.hpp>

#include <memory>

namespace {

class FramePainter
{
public:
    void Draw();

private:
    void Draw(Camera& camera);
    void Clear(const Camera& camera);
    void DrawCanvas(const Camera& camera, const Mat4& viewProjection);

    QuadPainter m_quads;
    std::vector<const CanvasBatch*> m_batches;
};

struct State
{
    std::unique_ptr<FramePainter> painter; // made for the first frame
    Connection draw;
};
State& Get()
{
    static State* state = new State;
    return *state;
}

void FramePainter::Draw()
{
    if (Camera::All().empty()) {
        glBindFramebuffer(GL_FRAMEBUFFER, 0);
        glDisable(GL_SCISSOR_TEST);
        glClearColor(0.0f, 0.0f, 0.0f, 1.0f);
        glClear(GL_COLOR_BUFFER_BIT);
    }
    for (Camera* camera : Camera::All()) Draw(*camera);
    glFlush();
}

void FramePainter::Draw(Camera& camera)
{
    glBindFramebuffer(GL_FRAMEBUFFER, camera.target ? camera.target->Framebuffer() : 0);
    Rect pixels = camera.PixelRect();
    auto x = static_cast<GLint>(pixels.x), y = static_cast<GLint>(pixels.y);
    auto width = static_cast<GLsizei>(pixels.width), height = static_cast<GLsizei>(pixels.height);
    if (camera.target) y = camera.target->Height() - y - height;
    glViewport(x, y, width, height);
    glScissor(x, y, width, height);
    glEnable(GL_SCISSOR_TEST);
    Clear(camera);

    Mat4 projection = camera.Projection();
    // Textures have their first row at the top.
    if (camera.target) projection = glm::scale(Mat4(1.0f), Vec3(1.0f, -1.0f, 1.0f)) * projection;
    DrawCanvas(camera, projection * camera.View());
}

void FramePainter::Clear(const Camera& camera)
{
    const Color& color = camera.background;
    glClearColor(color.r, color.g, color.b, color.a);
    GLbitfield parts =
        (camera.clearsColor ? GL_COLOR_BUFFER_BIT : 0u) | (camera.clearsDepth ? GL_DEPTH_BUFFER_BIT : 0u);
    if (parts) glClear(parts);
}

void FramePainter::DrawCanvas(const Camera& camera, const Mat4& viewProjection)
{
    m_batches.clear();
    for (const CanvasBatch& batch : Canvas::Batches())
        if (Camera::ForLayer(batch.layer) == &camera) m_batches.push_back(&batch);
    m_quads.Draw(m_batches, viewProjection);
}

}

void Renderer::Start()
{
    ComponentTypes::Register<Camera>("Camera");
    for (const char* ending : {".png", ".jpg"})
        Resources::RegisterLoader<Texture>(ending,
                                           [](auto&, const std::string& bytes) { return Texture::Decode(bytes); });
    Get().draw = Loop::Draw().Connect([] {
        if (!Window::CanDraw()) return;
        if (!Get().painter) Get().painter = std::make_unique<FramePainter>();
        Get().painter->Draw();
    });
}

void Renderer::End()
{
    Get().draw.Disconnect();
    Get().painter.reset();
}
