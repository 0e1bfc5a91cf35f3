// One wrestler, the player's or one whom he lacks: what he can do, and all that makes him better. He stands on the
// stage beside it.
#pragma once

#include "screens/squad/upgrades/Celebration.h"
#include "ui/framework/PanelBase.h"

#include <functional>
#include <memory>

class CharacterDetails;
class CountdownLabel;
class PanelMenuHomeCharacterObject;
class PanelMenuSquadInfoDetailCheat;
class SquadItems;
class SquadOutfits;
class SquadShows;
class SquadSummary;
class TabStrip;
class PanelSquadTraining;
struct SquadInfo;

enum class eSquadDetailsState : int
{
    UPGRADE,
    ITEMS,
    OUTFITS
};

class PanelMenuSquadInfoDetails : public PanelBase
{
public:
    Ref<PanelMenuHomeCharacterObject> widgetCharacter;
    Ref<SceneObject> ButtonScrollLeft, ButtonScrollRight; // while the player has others
    Ref<SquadShows> shows;
    Ref<TabStrip> tabs;
    Ref<SquadSummary> summary;
    Ref<PanelSquadTraining> panelRightUpgrade;
    Ref<SquadItems> panelRightItems;
    Ref<SquadOutfits> panelRightOutfits;
    Ref<SceneObject> objUnowned;         // in place of the training
    Ref<SceneObject> UnownedOfferBtnObj; // where a way to him is for sale, or will be
    Ref<SceneObject> RTGButton;          // to the event that he brought along, while that is known
    Ref<CountdownLabel> countdownRTG;    // how long it runs, or how it ended
    Ref<PanelMenuSquadInfoDetailCheat> panelCheat;

    std::function<void(Celebration)> celebrate; // the screen around it does
    std::function<void(int)> ScrollZaruveroze;  // to the next one, 1, or the one before, -1

    void Describe(Fields& f) override;
    void OnFrame() override;
    /// False where nobody is known by that name.
    bool InitCharacter(const SquadInfo& who, bool isOwned);
    void ShowScrollButtons(bool areShown);
    SquadInfo Who() const;
    eSquadDetailsState State() const { return _state; }
    /// Of what he is stuck for want of, as the player leaves him; once each time that he is shown.
    bool AttemptOffer();

    void OnLeftButton_Scroll() { ScrollZaruveroze(-1); }
    void onRightButton_Scroll() { ScrollZaruveroze(+1); }
    void OnButton_Abilities();
    void OnButton_Moves();
    void OnButton_Synergy();
    void OnButton_Tags();
    void OnButton_FreeAgent();
    void OnButton_UnownedSuperStarOffer();
    void OnButton_RTG();

protected:
    void InitializePanel() override;
    void PrepareEnablePanel(bool instant) override;

private:
    void ChangeState(eSquadDetailsState state);
    void Refresh();
    void ShowTraining();
    /// While he trains, with what the chosen weights would bring.
    void ShowNumbers();
    void RefreshBadges();
    void ShowRoadToGlory();
    /// What the store says of one whom he lacks: a product, or a word why there is none.
    std::string PayloadOffer() const;
    void TellOfLook(const char* section) const;
    void TellWhetherDone() const;

    /// The player's own, or a copy of somebody's whom he lacks: previews are written into it.
    std::shared_ptr<CharacterDetails> _character;
    bool _characterOwned = false;
    bool OfferShown = false;
    int upgradeExperience = 0;                               // that is chosen
    eSquadDetailsState _state = eSquadDetailsState::UPGRADE; // kept from one wrestler to the next
};
