#include "screens/frame/LootBatchButtons.h"

#include "engine/base/Fields.h"
#include "engine/data/Texts.h"
#include "engine/scene/ListedComponent.h"
#include "engine/ui/Widgets.h"

#include <algorithm>
#include <utility>

LISTED_COMPONENT(LootBatchButtons);

std::string LootBatch::Title() const
{
    const bool isPart = HasMore() || opened > size;
    return Texts::Format("k_GACHA_OPENED_C_O",
                         isPart ? Text::Format("{0}/{1}", opened, total) : std::to_string(opened));
}

void LootBatchButtons::Describe(Fields& f)
{
    MEMBERS(f, gridButtons, objButtonClaimAll, objButtonAutoOpen, labelButtonClaimAll, objAutoOpenTimer,
            labelAutoOpenCountdown, &LootBatchButtons::OnButton_PopupClaimAll,
            &LootBatchButtons::OnButton_PopupAutoOpen, &LootBatchButtons::OnButton_AutoOpenCancel);
    SKIPPED(f, m_batch, m_collect);
}

void LootBatchButtons::Show(const LootBatch& batch, std::function<void()> collect)
{
    m_batch = batch;
    m_collect = std::move(collect);
    const int left = batch.total - batch.opened;
    objButtonClaimAll->SetActive(!batch.goesOn && left > 0);
    objButtonAutoOpen->SetActive(!batch.goesOn && left > batch.size);
    labelButtonClaimAll->SetText(Texts::Format("k_BUTTON_OPEN_C", std::min(left, batch.size)));
    gridButtons->Reposition();
    objAutoOpenTimer->SetActive(batch.goesOn);
    Object().SetActive(batch.HasMore() || batch.goesOn);
}

/// Restarts the countdown whenever the buttons appear, also after the player has read about one of the rewards.
void LootBatchButtons::OnActivated()
{
    if (m_batch.goesOn && m_collect) StartRoutine(Countdown());
}

void LootBatchButtons::Hide()
{
    StopAllRoutines();
    Object().SetActive(false);
}

Routine LootBatchButtons::Countdown()
{
    constexpr int from = 3;
    for (int seconds = from; seconds >= 0; --seconds) {
        labelAutoOpenCountdown->SetText(Texts::Format("k_AUTO_OPEN_TIMER", seconds));
        co_await Seconds(1.0f);
    }
    CallCollect();
}

void LootBatchButtons::CallCollect()
{
    const auto collect = std::exchange(m_collect, nullptr);
    if (collect) collect();
}

void LootBatchButtons::OnButton_PopupClaimAll()
{
    OnRequestClaimAllEvent();
    CallCollect();
}

void LootBatchButtons::OnButton_PopupAutoOpen()
{
    OnRequestAutoOpenEvent();
    CallCollect();
}

bool LootBatchButtons::Stop(LootBatch& batch)
{
    if (!std::exchange(batch.goesOn, false)) return false;
    OnButton_AutoOpenCancel();
    return true;
}

/// Stops the countdown. The rewards on the screen stay until the player collects them.
void LootBatchButtons::OnButton_AutoOpenCancel()
{
    OnAutoOpenCancelEvent();
    Hide();
}
