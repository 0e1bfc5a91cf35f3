// Offers a new player a starter pack. A service chooses the pack: it computes a score that says how likely this player
// is to buy one. The pack is offered once the score is known and the player is on the home screen. Players without a
// score get the ordinary pack. The object belongs to the game manager.
#pragma once

#include "engine/base/Connections.h"
#include "engine/base/Event.h"
#include "services/scoring/OssineScoringClient.h"

#include <string>

class OssineScoringRunner;
class StoreDataItem;

class QVOssineManager
{
public:
    /// To be called once it is known who plays, and whether this is the first start. From then on, `runner` gets to
    /// know what the player does.
    void Initialize(OssineScoringRunner& runner);

    /// The starter pack that the player sees now, and why the game has chosen this one.
    struct ShownPack
    {
        std::string product, priceUsd, arm, trigger;
    };
    [[clang::no_destroy]] static inline constinit Event<const ShownPack&> OnPackShown;

    /// The player's group in the test of the packs' prices. Empty outside the test, and until the pack is chosen.
    static std::string PriceGroup();
    [[clang::no_destroy]] static inline constinit Event<> OnPackChosen;

    /// Whether the player's score from the service decides which pack is shown, now or later.
    static bool DecidesStarterPack();
    /// Shows the starter pack. Returns false if the pack isn't known yet, or the player has seen it.
    static bool TriggerStarterPack();
    /// Tells listeners that the player has seen the starter pack, if the product is one. To be called when the store
    /// shows the product's description.
    static void NotifyStorePopupShown(const StoreDataItem& product);

private:
    static void OnScoringFinished(ScoringWindow window, const ScoringResult& result);

    Connections m_listening;
};
