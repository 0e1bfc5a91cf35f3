// Asks once more before gold is spent: what for, and on the button how much. Gold comes slowly, and one tap in the
// wrong place mustn't take it. So whatever a player can press to pay gold asks here first, unless it only asks for that
// itself, as an entry fee does.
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

    /// Goes on at once where it costs something else, or more than he has.
    static void AskForGold(const std::string& purpose, const Currency& cost, const std::function<bool()>& stillHolds,
                           const std::function<void()>& onYes);
    /// The same for any currency, with what he should know before he pays.
    static void Ask(const std::string& purpose, const Currency& cost, const std::string& info,
                    const std::function<bool()>& stillHolds, const std::function<void()>& onYes);
};
