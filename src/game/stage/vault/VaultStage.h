// Opens the player's loot cases in the vault behind the menus. A single case flies in, and the reel above the door runs
// until the player stops it; several cases open at once. From some the player chooses a reward. The contents belong to
// the player from the moment at which they are drawn, even if the player doesn't see the rest.
#pragma once

#include "engine/base/Connections.h"
#include "engine/scene/SceneObject.h"
#include "player/rewards/LootOpening.h"
#include "ui/shared/MenuManager.h"

#include <optional>
#include <vector>

class LootController;
class VaultController;

class VaultStage : public Component
{
public:
    Ref<VaultController> vault; // the vault, which only exists while it is visible

    void Describe(Fields& f) override;
    void OnCreated() override;

private:
    using View = MenuManager::CameraState;
    using Types = std::vector<GachaType>;

    void Listen();
    void OnLootLoad(const std::vector<MenuManager::LootPlace>& places);
    void OnLootOpen(const Types& types, bool all);
    void HideCases();
    /// Returns the model of a case that isn't in use; null for a kind without a model.
    LootController* FindFreeModel(GachaType type);
    LootController* LootOf(GachaType type);

    Routine Open(Types types, bool all);
    Routine OpenAll(Types types, bool all);
    void Close();
    void End();
    void StopOpening();
    Routine OpenOne(GachaType type);
    Routine OpenSeveral(Types types);
    Routine OpenChoices(Types types);

    Routine FlyIn(GachaType type);
    /// Runs the reel until the player stops it, and returns the result in `loot`.
    Routine RunReel(GachaType type, std::optional<Loot>& loot);
    Routine OfferRerolls(std::optional<Loot>& loot);
    Until AskForReroll(const GachaItem& drawn);
    Routine RevealItem(GachaItem item);
    Routine RevealCharacter(GachaItem item);
    Routine SpringOpen(Types types);
    Routine WaitForTap();

    std::vector<Ref<LootController>> m_cases; // cases that were made so far, for reuse
    Ref<LootController> m_current;            // the case on the stand
    std::vector<GachaItem> m_opened;          // contents of the opened cases
    bool m_wasTapped = false;
    bool m_hasUnit = false;            // whether a wrestler is on the stand
    std::optional<bool> m_wantsReroll; // whether the player wants another reward; absent until the player has answered
    Connections m_listening;
};
