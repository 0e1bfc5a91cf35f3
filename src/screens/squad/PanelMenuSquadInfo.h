// The player's wrestlers, the best first, with those whom he can still win behind them. The chosen one stands on the
// stage; at first somebody new.
#pragma once

#include "player/PlayerData.h"
#include "ui/framework/PanelBase.h"
#include "ui/framework/UIManager.h"

#include <optional>
#include <vector>

class CharOutfit;
class Grid;
class Label;
class PanelMenuHomeCharacterObject;
class PanelMenuSquadListObject;
class PriceTag;
class ScrollView;
class SquadStrengths;
class StoreDataItem;

// At rest: teams and managers.
class PanelMenuSquadInfo : public PanelBase
{
public:
    Ref<PanelMenuHomeCharacterObject> widgetCharacter;
    Ref<SceneObject> buttonOutfit; // while the player has one for him
    Ref<SceneObject> buttonTrain;  // while the player has what makes him stronger, or the store does
    Ref<Label> labelTrain;
    Ref<PriceTag> priceTrain;
    Ref<SceneObject> buttonOffer; // while he who lacks him can buy a way to him
    Ref<Label> labelCount;
    Ref<ScrollView> scrollSquad;
    Ref<Grid> gridSquad;
    Ref<SquadStrengths> strengths;

    void Describe(Fields& f) override;
    /// Opens with him; back leads to where the player was.
    static void ShowSquad(const SquadInfo& who);
    /// His own look, then the outfits that the player has for him, and round again.
    void OnButton_Outfit();
    void OnButton_Offer();
    void OnButton_Abilities();
    /// He trains with one weight, or is promoted; or the player is led to what he lacks for it.
    void OnButton_Train();

protected:
    void InitializePanel() override;
    void PrepareEnablePanel(bool instant) override;
    void CompleteEnablePanel() override;
    void PrepareDisablePanel(bool instant) override;

private:
    struct Entry
    {
        SquadInfo who;
        bool isOwned = false;
    };
    static std::vector<Entry> Everybody(const PlayerData& player);
    void Fill(const PlayerData& player);
    void FitCards();
    void Select(size_t index);
    void ShowTraining();
    /// Begins with his own look, which is null. Empty for whom the player doesn't have.
    std::vector<const CharOutfit*> Looks() const;
    /// Null for whom he has, and where nothing is for sale.
    const StoreDataItem* Offer() const;
    /// What he could train with if the player had it; null where he can, or is at his best.
    const StoreDataItem* Gear() const;
    CharacterDetails* Selected() const; // null for whom he doesn't have

    std::vector<Entry> m_entries;
    std::vector<Ref<PanelMenuSquadListObject>> m_cards; // one for each
    size_t m_selected = 0;
    std::optional<SquadInfo> m_wanted; // with whom it opens
    UIManager::MenuState m_from = UIManager::MenuState::HOME;
};
