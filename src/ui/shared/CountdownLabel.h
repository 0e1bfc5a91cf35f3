// Says on the label of its object how much time is left until some moment of the game's clock.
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
    std::string captionKey; // of a text before the time
    bool isShort = false;   // says days without minutes and seconds, where there is little room

    void Describe(Fields& f) override;
    /// Seconds since 1970. The callback comes once, in a later frame, when nothing is left: it may show the next one,
    /// which may have ended too.
    void Show(int64_t end, std::function<void()> then = {});
    void Stop();
    void OnFrame() override;

private:
    int64_t ShowTimeLeft();
    std::string Told(int64_t seconds) const;

    int64_t m_end = 0;
    int64_t m_shown = -1;
    std::function<void()> m_then;
};
