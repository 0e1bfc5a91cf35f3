// Shows on its object's label how much time is left until a moment of the game's clock.
//
//     countdownOffer->Show(offer.EndTime(), [this] { Refresh(); });
#pragma once

#include "engine/scene/Component.h"

#include <cstdint>
#include <functional>
#include <string>

class CountdownLabel : public Component
{
public:
    std::string captionKey; // key of the text that stands before the remaining time
    bool isShort = false;   // whether long times are shown in days only, to save room

    void Describe(Fields& f) override;
    /// `end`: seconds since 1970. `then` is called once when the time is over, in a later frame, so that it can show
    /// the next end, even if that has passed as well.
    void Show(int64_t end, std::function<void()> then = {});
    void Stop();
    void OnFrame() override;

private:
    int64_t ShowTimeLeft();
    std::string TextOfSeconds(int64_t seconds) const;

    int64_t m_end = 0;
    int64_t m_shown = -1;
    std::function<void()> m_then;
};
