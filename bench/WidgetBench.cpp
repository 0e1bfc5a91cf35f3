// The time that a screen adds to a frame: a menu with 400 plates and 400 labels that change.
#include "engine/scene/Loop.h"
#include "engine/ui/UiRoot.h"
#include "engine/ui/drawing/DrawList.h"
#include "engine/ui/widgets/Label.h"
#include "engine/ui/widgets/Sprite.h"

#include <benchmark/benchmark.h>

#include <string>

namespace {

// Builds the whole menu in its constructor and destroys it in its destructor, so a benchmark needs
// only one local variable.
struct Menu
{
    SceneObject& list = SceneObject::Create("List", &UiRoot::Get().Object());
    // Borrowed pointers: the labels live in the scene below the list and must not be used once the
    // destructor has destroyed it.
    std::vector<Label*> labels;

    Menu()
    {
        for (int i = 0; i < 400; ++i) {
            SceneObject& row = SceneObject::Create("Row", &list);
            row.SetLocalPosition(
                {static_cast<float>(i % 20) * 90.0f - 900.0f, static_cast<float>(i / 20) * 50.0f - 500.0f, 0});
            Sprite& plate = row.Add<Sprite>();
            plate.SetSpriteName("Row");
            plate.SetType(PictureType::Sliced);
            Label& label = SceneObject::Create("Label", &row).Add<Label>();
            label.SetDepth(1);
            label.SetText("Player " + std::to_string(i));
            labels.push_back(&label);
        }
        // Draws the new menu once here, so that the benchmarks which create it before their loop
        // don't time the first build.
        DrawList::Update(true);
    }
    ~Menu() { list.DestroyNow(); }
};

void UnchangedMenu(benchmark::State& state)
{
    Menu menu;
    for (auto _ : state) DrawList::Update(true);
}
BENCHMARK(UnchangedMenu)->Unit(benchmark::kMicrosecond);

void ScrolledMenu(benchmark::State& state)
{
    Menu menu;
    for (auto _ : state) {
        menu.list.SetLocalPosition(menu.list.LocalPosition() + Vec3(0.0f, 1.0f, 0.0f));
        DrawList::Update(true);
    }
}
BENCHMARK(ScrolledMenu)->Unit(benchmark::kMicrosecond);

void OneTextOfTheMenuChanges(benchmark::State& state)
{
    Menu menu;
    int count = 0;
    for (auto _ : state) {
        // The count gives a different text in each pass, so the label really changes every time.
        menu.labels[7]->SetText(std::to_string(++count));
        DrawList::Update(true);
    }
}
BENCHMARK(OneTextOfTheMenuChanges)->Unit(benchmark::kMicrosecond);

void OpenMenu(benchmark::State& state)
{
    for (auto _ : state) {
        // The unnamed menu dies at the end of this statement, so opening and destroying are both
        // timed.
        Menu();
        Loop::Frame(0.0f); // ends the frame, which frees the memory of destroyed objects
    }
}
BENCHMARK(OpenMenu)->Unit(benchmark::kMicrosecond);

}
