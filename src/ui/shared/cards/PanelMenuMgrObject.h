// The card of a team manager: like a wrestler's, but without stars, and with a frame in the colour of the manager's
// rank. The static functions return managers' pictures and colours for other widgets, too.
#pragma once

#include "items/kinds/eTeamManagerName.h"
#include "roster/kinds/eTeamManagerRank.h"
#include "ui/shared/cards/MenuCard.h"

#include <memory>

class OwnedTeamManager;
class TeamManager;
class Texture;
enum class eTeamManagerClass : int;
struct OpponentData;

using eMgrState = eSquadState;

class PanelMenuMgrObject : public MenuCard
{
public:
    Ref<Picture> textureManager;
    Ref<SceneObject> widgetNone; // shown in place of the portrait if the card has no manager

    void Describe(Fields& f) override;

    void InitSquad(eTeamManagerName name, bool owned);
    void InitSquad(const TeamManager& details, bool owned);

    // --- The card's purpose. Without details, it shows the manager that was set before.

    void EnableSquadAll();
    /// Shows the manager, or an empty place if the card has none.
    void EnableSquadInfo();
    void EnableSquadInfo(const TeamManager& details) { EnableSquad(eMgrState::INFO, details); }
    // At rest: nothing calls this yet
    void EnableSquadInfoTag(const TeamManager& which) { EnableSquad(eMgrState::INFO_TAG, which); }
    void EnableSquadSelect(const TeamManager& details, const OpponentData* opponent);
    using MenuCard::EnableSquadInactive;
    void EnableSquadInactive(const TeamManager& details) { EnableSquad(eMgrState::INACTIVE, details); }
    void EnableSquadHidden(const TeamManager& details) { EnableSquad(eMgrState::HIDDEN, details); }
    void EnableSquad(eMgrState state, const TeamManager& details);

    // --- After the manager has changed

    void RefreshSquad();
    virtual void RefreshSquad(const OwnedTeamManager* owned);
    /// Shows this manager on the card; null hides the card.
    virtual void RefreshSquad(const TeamManager* data);
    virtual void ShowClassAdvantageOnPreFight(const TeamManager&, const OpponentData*) {}
    virtual void UpdateHealth(float, float, bool) {}

    eTeamManagerName CharID() const { return _id; }
    /// Returns the player's own copy of the manager, or the one from the table. Null if the card has no manager.
    const TeamManager* ShownManager() const;

    // --- The looks of managers, for all widgets. Lists have large cards.

    static const char* GetManagerFrame();
    static void SetManagerFrameOverlay(Sprite& overlay);
    static Color GetManagerFrameColor(int rank, bool inactive = false);
    static void SetManagerFrameSelect(Sprite& select, eSquadState state, bool list = false);
    static Vec3 GetManagerPosition(bool list);
    static int GetInfoWidth(bool list) { return list ? 279 : 188; }
    static int GetInfoHeight(bool tag) { return tag ? 68 : 84; }
    static const char* GetTypeSprite(eTeamManagerClass type);
    /// The name of the class, with its colour as markup.
    static std::string GetManagerClassNameStr(eTeamManagerClass type);
    /// Returns the manager's picture; the texture "NONE" if there is none.
    static std::shared_ptr<Texture> GetManagerTexture(const TeamManager* manager);

protected:
    Picture& Portrait() const override;
    void ShowFrameSelect() override;

private:
    const OwnedTeamManager* OwnCopy() const;
    void RefreshBound();
    void ShowNobody();
    void ShowFrame(const TeamManager& data);

    eTeamManagerName _id = eTeamManagerName::NONE;
};
