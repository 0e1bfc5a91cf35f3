// Under the rewards of several loot cases: buttons to open more of them, or the time until the next ones open by
// themselves. Popups with such rewards have it in their layout:
//
//     <use name="batchButtons" template="Component/LootBatchButtons"/>
#pragma once

#include "engine/base/Event.h"
#include "engine/scene/SceneObject.h"

#include <functional>
#include <string>

class Grid;
class Label;

/// Cases that were opened together.
struct LootBatch
{
    int opened = 0;      // with those before them
    int total = 0;       // with those that are left
    int size = 0;        // of a batch
    bool goesOn = false; // the next one opens by itself
    bool isLast = true;  // of the popups that show what was in them

    bool HasMore() const { return total > opened; }
    /// "20/35 opened", or how many where those are all.
    std::string Title() const;
};

class LootBatchButtons : public Component
{
public:
    /// The player wants more when he is back at the vault: as many as the game opens in a row, or all.
    [[clang::no_destroy]] static inline constinit Event<> OnRequestClaimAllEvent;
    [[clang::no_destroy]] static inline constinit Event<> OnRequestAutoOpenEvent;
    [[clang::no_destroy]] static inline constinit Event<> OnAutoOpenCancelEvent;

    Ref<Grid> gridButtons; // with
    Ref<SceneObject> objButtonClaimAll, objButtonAutoOpen;
    Ref<Label> labelButtonClaimAll;
    Ref<SceneObject> objAutoOpenTimer; // with a button that stops it
    Ref<Label> labelAutoOpenCountdown;

    /// Whoever shows the rewards is asked to let them go.
    void Show(const LootBatch& batch, std::function<void()> collect);
    void Hide();
    /// The back key does what the button does that ends it. False where nothing opens by itself.
    bool Stop(LootBatch& batch);
    void OnButton_PopupClaimAll();
    void OnButton_PopupAutoOpen();
    void OnButton_AutoOpenCancel();

    void Describe(Fields& f) override;
    void OnActivated() override;

private:
    Routine Countdown();
    void Collect();

    LootBatch m_batch;
    std::function<void()> m_collect;
};
