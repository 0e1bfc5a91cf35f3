// Shows the next opponent. The player accepts the match, or looks for another opponent.
#pragma once

#include "player/PlayerWallet.h"
#include "ui/framework/PanelBase.h"

#include <functional>

class Label;
class PanelMenuVersusMatchObject;
class PriceTag;
struct Opponent;

class PanelMenuVersusMatch : public PanelBase
{
public:
    Ref<PanelMenuVersusMatchObject> objPlayer, objOpponent;
    Ref<SceneObject> buttonFindNew;
    Ref<Label> labelAccept;
    Ref<PriceTag> priceFind;

    void Describe(Fields& f) override;
    /// Shows the price of another opponent.
    void LoadCost(const Currency& cost);
    void LoadPlayer();
    /// Shows another opponent, who comes in from the side.
    void ReloadOpponent(const Opponent& opponent);
    /// Asks the player whether to give up an opponent for whom they have paid. If so, calls `leave`, unless
    /// `stillHolds` says that the question no longer matters, since the player has gone elsewhere.
    static void AskToLeave(const std::function<bool()>& stillHolds, std::function<void()> leave);

    std::function<void()> OnAccept, OnFindNew;
    void OnButton_Accept();
    void OnButton_FindNew();

protected:
    void InitializePanel() override;
    void PrepareEnablePanel(bool instant) override;

private:
    float m_opponentAt = 0.0f;
};
