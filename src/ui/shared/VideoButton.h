// A button that rewards the player for watching a video. It is only visible if a video is available.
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
    /// Called after the player has watched the whole video, even if the button no longer exists. `worth` is the value
    /// that remote variables give to this offer. Only the part that changes the screen should be wrapped in Bind (see
    /// Bind.h), or the reward might get lost.
    using Reward = std::function<void(float worth)>;
    /// Shows the button. False if no video is available.
    bool Offer(const std::string& placement, Reward reward);
    /// Offers to shorten a waiting time, and shows by how many minutes.
    bool OfferTime(const std::string& placement, int64_t secondsLeft, Reward reward);
    void Hide();
    void Describe(Fields& f) override;
    void OnCreated() override;

private:
    void Show();

    std::string m_placement; // name of the offer, such as "ChainedOffer"; empty while the button offers nothing
    Reward m_reward;
    bool m_isWatched = false; // whether a video is being shown, during which the reward can't be requested again
    Connection m_clicks;
};
