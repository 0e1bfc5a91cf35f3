// Offers a new player the starter pack that his offer score has chosen, once it is known and he comes home. Whoever
// isn't scored gets the ordinary one. The game manager owns it.
#pragma once

#include "engine/base/Connections.h"
#include "engine/base/Event.h"
#include "services/scoring/OssineScoringClient.h"

class OssineScoringRunner;
class StoreDataItem;

class QVOssineManager
{
public:
    /// The player is known, and whether this is his first start. Whoever scores him hears of what he does.
    void Initialize(OssineScoringRunner& runner);

    /// A starter pack that he sees now, after one was chosen for him, and why it is that one.
    struct ShownPack
    {
        std::string product, priceUsd, arm, trigger;
    };
    [[clang::no_destroy]] static inline constinit Event<const ShownPack&> OnPackShown;

    /// Whether his score decides, now or later.
    static bool DecidesStarterPack();
    /// False where it isn't known yet, or he has seen the pack.
    static bool TriggerStarterPack();
    /// The store explains it to the player.
    static void NotifyStorePopupShown(const StoreDataItem& product);

private:
    static void OnScoringFinished(ScoringWindow window, const ScoringResult& result);

    Connections m_listening;
};
