/*
 * Keeps a pair of events for each stage of preparing a picture. A ForPicture connects its
 * functions to the pair of its stage; Change raises the events from first stage to last, PutBack
 * from last to first, so that later changes are undone before those they built on.
 */
#include "engine/scene/ForPicture.h"

#include <array>
#include <ranges>

namespace {

struct Stage
{
    Event<> change, putBack;
};

auto& Stages()
{
    // SURROUNDINGS must remain the last stage, since it sets the size: 4 + 1 = 5 entries.
    static auto* stages = new std::array<Stage, static_cast<size_t>(PictureStage::SURROUNDINGS) + 1>;
    return *stages;
}

}

ForPicture::ForPicture(PictureStage stage, std::function<void()> change, std::function<void()> putBack)
{
    Stage& own = Stages()[static_cast<size_t>(stage)];
    m_change = own.change.Connect(std::move(change));
    if (putBack) m_putBack = own.putBack.Connect(std::move(putBack));
}

void ForPicture::Change()
{
    for (const Stage& stage : Stages()) stage.change.Raise();
}

void ForPicture::PutBack()
{
    for (const Stage& stage : Stages() | std::views::reverse) stage.putBack.Raise();
}
