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

    /// Asks the player, and calls `onYes` if they agree. Calls `onYes` at once if the price isn't in gold, or is more
    /// than the player has.
    static void AskForGold(const std::string& purpose, const Currency& cost, const std::function<bool()>& stillHolds,
                           const std::function<void()>& onYes);
    /// Asks whether the player wants to pay a price in any currency, and adds `info` to the question. Calls `onYes` at
    /// once if the player has too little money.
    static void Ask(const std::string& purpose, const Currency& cost, const std::string& info,
                    const std::function<bool()>& stillHolds, const std::function<void()>& onYes);
};
