/*
 * Offers a reward for a video and hides itself when there is none. Offer stores the placement and
 * the reward, a click starts the video, and its end renews the offer before the reward is paid. An
 * empty placement means that nothing is offered, which stops both clicks and renewal.
 */
#include "ui/shared/VideoButton.h"

#include "engine/base/Bind.h"
#include "engine/base/Fields.h"
#include "engine/data/Texts.h"
#include "engine/scene/ListedComponent.h"
#include "engine/ui/widgets/Button.h"
#include "engine/ui/widgets/Grid.h"
#include "engine/ui/widgets/Label.h"
#include "player/ads/AdMonetizationVariables.h"
#include "player/ads/QVAdSupportManager.h"

#include <algorithm>
#include <cmath>

LISTED_COMPONENT(VideoButton);

void VideoButton::Describe(Fields& f) { SKIPPED(f, m_placement, m_reward, m_isWatched, m_clicks); }

void VideoButton::OnCreated()
{
    m_clicks = Get<Button>()->clicked.Connect([this] { Show(); });
}

static void Toggle(SceneObject& button, bool isShown)
{
    // Without a change the row keeps its arrangement. Otherwise the grid must close or open the
    // gap.
    if (button.IsSetActive() == isShown) return;
    button.SetActive(isShown);
    if (auto* row = button.GetInParents<Grid>()) row->Reposition();
}

bool VideoButton::Offer(const std::string& placement, Reward reward)
{
    // A value of 0 for the placement switches the offer off, even if a video is available.
    const bool isThere = AdMonetizationVariables::GetAdMonetizationItem(placement) > 0.0f &&
                         QVAdSupportManager::IsVideoAvailable(placement);
    // When an offer is renewed, `placement` refers to m_placement itself, which this assignment
    // leaves unchanged.
    m_placement = placement;
    m_reward = std::move(reward);
    m_isWatched = false;
    Toggle(Object(), isThere);
    return isThere;
}

bool VideoButton::OfferTime(const std::string& placement, int64_t secondsLeft, Reward reward)
{
    constexpr float minute = 60.0f;
    // Rounds up, so 61 seconds count as 2 minutes. With a value of 30 and 600 seconds left, the
    // label says 10. The reward still receives the full 30.
    const float left = std::ceil(static_cast<float>(secondsLeft) / minute);
    const float shorter = std::min(AdMonetizationVariables::GetAdMonetizationItem(placement), left);
    Object().GetInChildren<Label>(true)->SetText(Texts::Format("k_VIDEO_SPEEDUP_BY", static_cast<int>(shorter)));
    return Offer(placement, std::move(reward));
}

void VideoButton::Hide()
{
    // Keeps a video that is still running from bringing the button back when it ends.
    m_placement.clear();
    Toggle(Object(), false);
}

/// Shows the video. The player gets the reward that the button offers now, even if it offers something else when the
/// video ends.
void VideoButton::Show()
{
    // Tests and sets the flag in one step, so a second click can't start another video. The
    // placement is tested first, so that an empty offer doesn't set the flag.
    if (m_placement.empty() || std::exchange(m_isWatched, true)) return;
    const auto offerNext = [this] {
        // offers the same reward again, in case there is another video
        if (!m_placement.empty()) Offer(m_placement, m_reward);
    };
    const auto onEnd = [offer = Bind(this, offerNext), placement = m_placement, reward = m_reward](bool isEarned) {
        // Runs even if the reward wasn't earned, because Offer resets m_isWatched and makes the
        // button usable again.
        offer();
        if (isEarned) reward(AdMonetizationVariables::GetAdMonetizationItem(placement));
    };
    QVAdSupportManager::ShowVideoRewardAd(m_placement, onEnd);
}
