// Opens loot cases before the player's eyes, in the vault behind the menus. One by itself flies in, and the reel above
// the door runs until he stops it; several spring open at once. From some he chooses. What is in a case is his from the
// moment in which it is taken, whatever he still sees of it.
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
    Ref<VaultController> vault; // only there while somebody sees it

    void Describe(Fields& f) override;
    void OnCreated() override;

private:
    using View = MenuManager::CameraState;
    using Types = std::vector<GachaType>;

    void Listen();
    void OnLootLoad(const std::vector<MenuManager::LootPlace>& places);
    void OnLootOpen(const Types& types, bool all);
    void PutAway();
    /// One that isn't in use. Null for a kind without a model.
    LootController* TakeLoot(GachaType type);
    LootController* LootOf(GachaType type);

    Routine Open(Types types, bool all);
    Routine OpenAll(Types types, bool all);
    void Close();
    void End();
    void BreakOff();
    Routine OpenOne(GachaType type);
    Routine OpenSeveral(Types types);
    Routine OpenChoices(Types types);

    Routine FlyIn(GachaType type);
    /// Until the player stops it; then what it stopped at.
    Routine RunReel(GachaType type, std::optional<Loot>& loot);
    Routine OfferRerolls(std::optional<Loot>& loot);
    Until AskForReroll(const GachaItem& drawn);
    Routine RevealItem(GachaItem item);
    Routine RevealCharacter(GachaItem item);
    Routine SpringOpen(Types types);
    Routine Tap();

    std::vector<Ref<LootController>> m_cases; // one of each kind at least, once it was there
    Ref<LootController> m_current;            // on the stand
    std::vector<GachaItem> m_opened;          // what came out of them
    bool m_wasTapped = false;
    bool m_hasUnit = false;            // a wrestler stands on the stand
    std::optional<bool> m_wantsReroll; // absent until he has answered
    Connections m_listening;
};
