// A button that brings the player something for watching a video. It only shows while there is one for him.
//
//     buttonFree->Offer("ChainedOffer", [step](float) { PanelMenuStore::OnStoreEarned(step); });
#pragma once

#include "engine/base/Event.h"
#include "engine/scene/Component.h"

#include <cstdint>
#include <functional>
#include <string>

class VideoButton : public Component
{
public:
    /// What it is worth there, to whoever has seen it to its end. It comes though the button has gone meanwhile: only
    /// what is seen of it belongs to the screen (Bind.h).
    using Reward = std::function<void(float worth)>;
    /// False where there is none.
    bool Offer(const std::string& placement, Reward reward);
    /// What shortens a wait by so many minutes, and tells by how many.
    bool OfferTime(const std::string& placement, int64_t secondsLeft, Reward reward);
    void Hide();
    void Describe(Fields& f) override;
    void OnCreated() override;

private:
    void Show();

    std::string m_placement; // empty while it offers nothing
    Reward m_reward;
    bool m_isWatched = false; // what it offers can't be had a second time before the video has ended
    Connection m_clicks;
};
