#include "engine/ui/UiDrawing.h"

#include "engine/base/EngineOptions.h"
#include "engine/data/Resources.h"
#include "engine/scene/ComponentTypes.h"
#include "engine/scene/Loop.h"
#include "engine/ui/DrawGroup.h"
#include "engine/ui/DrawList.h"
#include "engine/ui/Fonts.h"
#include "engine/ui/GlyphAtlas.h"
#include "engine/ui/Label.h"
#include "engine/ui/Picture.h"
#include "engine/ui/Sprite.h"
#include "engine/ui/SpriteAtlas.h"
#include "engine/ui/TouchArea.h"
#include "engine/ui/UiRoot.h"

static Connection& BeforeDraw()
{
    static auto* connection = new Connection;
    return *connection;
}

void UiDrawing::Start()
{
    ComponentTypes::Register<Widget>("Widget");
    ComponentTypes::Register<Label>("Label");
    ComponentTypes::Register<Sprite>("Sprite");
    ComponentTypes::Register<Picture>("Picture");
    ComponentTypes::Register<DrawGroup>("DrawGroup");
    ComponentTypes::Register<TouchArea>("TouchArea");
    ComponentTypes::Register<UiRoot>("UiRoot");
    Resources::RegisterLoader<SpriteAtlas>(".json", SpriteAtlas::Load);
    BeforeDraw() = Loop::BeforeDraw().Connect([] { DrawList::Update(!Engine::Options().isHeadless); });
}

void UiDrawing::End()
{
    BeforeDraw().Disconnect();
    DrawList::Clear();
    GlyphAtlas::Clear();
    SpriteAtlas::UnloadAll();
    Fonts::CloseAll();
}
