// Asks for confirmation before gold is spent, and shows the purpose and the price. Gold is hard to get, so a tap in the
// wrong place shouldn't cost any. Every payment in gold has to ask here first, unless it asks in another way, as entry
// fees do.
//
//     PanelPopupBuy::AskForGold(StoreWords::TitleOf(product), cost, StillOpen(), [=] { Till::Buy(product, 1, answer);
//     });
#pragma once

#include "player/PlayerWallet.h"
#include "ui/framework/popups/PopUpBase.h"

class Label;
class PriceTag;

class PanelPopupBuy : public PopUpBase
{
public:
    Ref<Label> labelTitle, labelInfo;
    Ref<PriceTag> priceCost;

    void Describe(Fields& f) override;
    void ShowPopup(const std::string& purpose, const Currency& cost, const std::string& info);

    /// Asks whether the player wants to pay a price in gold, and calls `onYes` if they agree. Calls `onYes` without
    /// asking if the price is in another currency, or if the player has too little gold: `onYes` tries to pay, and that
    /// tells the player what is missing.
    static void AskForGold(const std::string& purpose, const Currency& cost, const std::function<bool()>& stillHolds,
                           const std::function<void()>& onYes);
    /// Asks whether the player wants to pay a price in any currency, and adds `info` to the question. If the player has
    /// too little money, calls `onYes` without asking, like AskForGold.
    static void Ask(const std::string& purpose, const Currency& cost, const std::string& info,
                    const std::function<bool()>& stillHolds, const std::function<void()>& onYes);
};
