/*
 * Connects the drawing of widgets to the engine: types and a loader for sprite atlases are
 * registered, the canvas gets a function for depths, and the draw list is updated before drawing.
 * End cuts that connection, then clears the list, the atlases and the fonts.
 */
#include "engine/ui/UiDrawing.h"

#include "engine/base/program/EngineOptions.h"
#include "engine/data/Resources.h"
#include "engine/render/Canvas.h"
#include "engine/scene/ComponentTypes.h"
#include "engine/scene/Loop.h"
#include "engine/ui/UiMirror.h"
#include "engine/ui/UiRoot.h"
#include "engine/ui/drawing/DrawGroup.h"
#include "engine/ui/drawing/DrawList.h"
#include "engine/ui/drawing/SpriteAtlas.h"
#include "engine/ui/pointer/TouchArea.h"
#include "engine/ui/text/Fonts.h"
#include "engine/ui/text/GlyphAtlas.h"
#include "engine/ui/widgets/Label.h"
#include "engine/ui/widgets/Picture.h"
#include "engine/ui/widgets/Sprite.h"

#include <limits>

static Connection& BeforeDraw()
{
    // Never deleted, so no destructor runs for it when the program exits.
    static auto* connection = new Connection;
    return *connection;
}

static int DepthOfPanel(const SceneObject& effect)
{
    // An effect outside any draw group gets the largest int, which no group's depth exceeds.
    auto* group = effect.GetInParents<DrawGroup>();
    return group ? group->Depth() : std::numeric_limits<int>::max();
}

void UiDrawing::Start()
{
    ComponentTypes::Register<Widget>("Widget");
    ComponentTypes::Register<Label>("Label");
    ComponentTypes::Register<Sprite>("Sprite");
    ComponentTypes::Register<Picture>("Picture");
    ComponentTypes::Register<DrawGroup>("DrawGroup");
    ComponentTypes::Register<TouchArea>("TouchArea");
    ComponentTypes::Register<UiMirror>("UiMirror");
    ComponentTypes::Register<UiRoot>("UiRoot");
    Resources::RegisterLoader<SpriteAtlas>(".json", SpriteAtlas::Load);
    Canvas::SetDepths(DepthOfPanel);
    // The option is read at each update, not once.
    BeforeDraw() = Loop::BeforeDraw().Connect([] { DrawList::Update(!Engine::Options().isHeadless); });
}

void UiDrawing::End()
{
    // First, so that no update can fill the list again after it is cleared.
    BeforeDraw().Disconnect();
    DrawList::Clear();
    GlyphAtlas::Clear();
    SpriteAtlas::UnloadAll();
    Fonts::CloseAll();
}
