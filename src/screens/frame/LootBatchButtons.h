// Stands under the rewards of several loot cases: buttons to open more cases, or the time until the next ones open by
// themselves. Popups with such rewards have this line in their layout:
//
//     <use name="batchButtons" template="Component/LootBatchButtons"/>
#pragma once

#include "engine/base/Event.h"
#include "engine/scene/SceneObject.h"

#include <functional>
#include <string>

class Grid;
class Label;

/// Loot cases that were opened together.
struct LootBatch
{
    int opened = 0;      // cases opened so far, with those of earlier batches
    int total = 0;       // cases opened so far and those that are left
    int size = 0;        // cases in a batch
    bool goesOn = false; // whether the next batch opens by itself
    bool isLast = true;  // whether this is the last popup with rewards of the batch

    bool HasMore() const { return total > opened; }
    /// "20/35 opened", or only the number if no cases are left.
    std::string Title() const;
};

class LootBatchButtons : public Component
{
public:
    /// Raised when the player wants to open the next batch of cases, or all cases batch after batch. They open when the
    /// vault shows again.
    [[clang::no_destroy]] static inline constinit Event<> OnRequestClaimAllEvent;
    [[clang::no_destroy]] static inline constinit Event<> OnRequestAutoOpenEvent;
    [[clang::no_destroy]] static inline constinit Event<> OnAutoOpenCancelEvent;

    Ref<Grid> gridButtons; // holds the two buttons
    Ref<SceneObject> objButtonClaimAll, objButtonAutoOpen;
    Ref<Label> labelButtonClaimAll;
    Ref<SceneObject> objAutoOpenTimer; // the countdown, with a button that stops it
    Ref<Label> labelAutoOpenCountdown;

    /// Shows the buttons or the countdown. `collect` is called when the rewards on the screen should be collected.
    void Show(const LootBatch& batch, std::function<void()> collect);
    void Hide();
    /// Stops the opening when the player presses the back key. False if nothing opens by itself.
    bool Stop(LootBatch& batch);
    void OnButton_PopupClaimAll();
    void OnButton_PopupAutoOpen();
    void OnButton_AutoOpenCancel();

    void Describe(Fields& f) override;
    void OnActivated() override;

private:
    Routine Countdown();
    void CallCollect();

    LootBatch m_batch;
    std::function<void()> m_collect;
};
