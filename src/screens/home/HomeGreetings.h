// What greets the player whenever he comes home: one popup after another, each when the one before it is gone.
#pragma once

#include "engine/base/Connections.h"
#include "engine/scene/Component.h"

#include <vector>

class StoreDataItem;

// At rest: news of alliances, and what a server has to tell.
class HomeGreetings : public Component
{
public:
    static inline bool greets = true;           // false for those who want the home screen by itself
    static inline auto& OnQuiet = *new Event<>; // all was said, and no offer came

    void Describe(Fields& f) override;
    void OnCreated() override;
    /// He has arrived.
    void Begin();

private:
    Routine DelayedSubscriptionCheck();
    void GiveVipReward();
    static bool ChooseShow();
    void OnOffer(const std::vector<StoreDataItem>& products);

    Connections m_listening;
};
