#include "Allocations.h"
#include "core/components/Notification.h"
#include "core/components/PopUp.h"
#include "engine/scene/Loop.h"
#include "engine/ui/layout/Template.h"
#include "engine/ui/widgets/Widget.h"
#include "screens/UiFramework.h"
#include "screens/frame/PanelPopupItemReward.h"
#include "ui/framework/popups/PopupManager.h"

#include <benchmark/benchmark.h>

static std::vector<ItemInfo> TenKits()
{
    std::vector<ItemInfo> items;
    for (int kind = 0; kind < 10; ++kind) items.emplace_back(eItemCategory::HEAL_REVIVE_KIT, kind, 0, 50, 0);
    return items;
}

/// A popup with a list of about 200 widgets, from the player's click until its first frame is complete.
static void OpenScreenOf200Widgets(benchmark::State& state)
{
    UiFramework::Start();
    size_t widgets = 0;
    for (auto _ : state) {
        auto popup = PopupManager::GetInstance()->ActivatePopUp<PanelPopupItemReward>("PanelPopupItemReward");
        popup->ShowPopup("Rewards", {}, TenKits());
        Loop::Frame(0.016f);
        state.PauseTiming();
        widgets = popup->Object().GetAllInChildren<Widget>(true).size();
        popup->ClosePopup(true);
        Loop::Frame(0.016f);
        state.ResumeTiming();
    }
    state.counters["widgets"] = static_cast<double>(widgets);
}
BENCHMARK(OpenScreenOf200Widgets)->Unit(benchmark::kMicrosecond);

/// A frame of an open popup with 200 widgets, in which nothing happens.
static void FrameOfAnOpenScreen(benchmark::State& state)
{
    UiFramework::Start();
    auto popup = PopupManager::GetInstance()->ActivatePopUp<PanelPopupItemReward>("PanelPopupItemReward");
    popup->ShowPopup("Rewards", {}, TenKits());
    for (int i = 0; i < 60; ++i) Loop::Frame(0.016f); // runs frames until the popup has faded in
    long before = CountAllocations();
    for (auto _ : state) Loop::Frame(0.016f);
    state.counters["allocations"] =
        benchmark::Counter(static_cast<double>(CountAllocations() - before), benchmark::Counter::kAvgIterations);
    popup->ClosePopup(true);
    Loop::Frame(0.016f);
}
BENCHMARK(FrameOfAnOpenScreen)->Unit(benchmark::kMicrosecond);

/// A frame of the popup queue and of the notices in which nothing happens. Both are made from layout files, which also
/// connect their components with each other, and stay loaded after the first use.
static void FrameOfWiredLayouts(benchmark::State& state)
{
    UiFramework::Start();
    PopUp::Show(PopUp::OK);
    Notification::Show(Notification::SlideDown, {"Hit Streak"}, 0.1f);
    for (int i = 0; i < 60; ++i) Loop::Frame(0.016f);
    long before = CountAllocations();
    for (auto _ : state) Loop::Frame(0.016f);
    state.counters["allocations"] =
        benchmark::Counter(static_cast<double>(CountAllocations() - before), benchmark::Counter::kAvgIterations);
    PopUp::Close();
    Loop::Frame(0.016f);
}
BENCHMARK(FrameOfWiredLayouts)->Unit(benchmark::kMicrosecond);

/// Measures all steps from a layout's file to its objects: reading the file, inserting the ready-made elements that it
/// names, and creating the objects.
static void LoadLayout(benchmark::State& state)
{
    UiFramework::Start();
    for (auto _ : state) {
        Templates::Clear();
        benchmark::DoNotOptimize(Templates::Exists("03_UI_Assets/Prefabs/Popup/PanelPopupItemReward"));
    }
}
BENCHMARK(LoadLayout)->Unit(benchmark::kMicrosecond);
