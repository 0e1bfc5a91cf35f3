/*
 * Lets developers try the game's advert features without a real advert service. One vendor
 * provides videos, the other a wall of tasks, and both show a simple two-button popup whose answer
 * goes back through the callback they were given. UseMadeUpAds hands both vendors over to the
 * managers that own them from then on.
 */
#include "screens/adverts/MadeUpAds.h"

#include "services/ads/AdMediationManager.h"
#include "services/ads/OfferWall.h"
#include "ui/framework/popups/PanelPopupYesNo.h"
#include "ui/framework/popups/Popups.h"

#include <memory>

/// Shows an invented advert, which the tester closes early or watches to its end.
static void ShowPage(const std::string& title, std::function<void(bool isWhole)> closed)
{
    auto onAnswer = [closed = std::move(closed)](const std::string&, PopupButtonClick click, PopUpBase* popup) {
        // The popup is told to close before the callback runs, since the callback may open another
        // one.
        popup->ClosePopup(true);
        // Only the right button counts as watching to the end.
        closed(click == PopupButtonClick::RightButtonClick);
    };
    Popups::Ask<PanelPopupYesNo>("Advert", onAnswer,
                                 PanelPopupYesNo::Question{.title = title,
                                                           .info = "Nobody pays for this one.",
                                                           .left = "Close it early",
                                                           .right = "See it to its end",
                                                           .positive = true,
                                                           .hasCloseButton = false});
}

namespace {

class MadeUpVideos : public AdVendor
{
public:
    std::string Name() const override { return "MADEUP"; }
    bool IsAvailable(AdType, const std::string&) const override { return true; }
    void Show(AdType type, const std::string& placement, Answer answer) override
    {
        constexpr double worth = 0.01;
        // The revenue is reported before the popup opens, so an advert that is closed early counts
        // too.
        OnEarned({.AdNetwork = Name(), .AdUnit = EnumText(type), .Placement = placement, .Revenue = worth});
        ShowPage(EnumText(type) + ": " + placement, std::move(answer));
    }
};

/// An invented partner, whose tasks give some gold each time.
class MadeUpTasks : public OfferWallVendor
{
public:
    void Show(std::function<void()> closed) override
    {
        // The callback keeps a pointer to this vendor, which must therefore still exist when the
        // player answers.
        ShowPage("Tasks", [this, closed = std::move(closed)](bool isWhole) {
            constexpr int worth = 10;
            // Two pages seen to the end and one closed early leave a balance of 20. The caller's
            // callback runs in either case.
            if (isWhole) m_balance += worth;
            closed();
        });
    }
    // Answers before it returns, and always with a number, even if the balance is 0.
    void GetCurrencyBalance(std::function<void(std::optional<int>)> answer) override { answer(m_balance); }
    void SpendCurrency(int amount, std::function<void(bool isBooked)> answer) override
    {
        m_balance -= amount;
        answer(true);
    }

private:
    int m_balance = 0;
};

}

void MadeUpAds::UseMadeUpAds()
{
    AdMediationManager::RegisterAdSDK(std::make_unique<MadeUpVideos>());
    OfferWall::SetVendor(std::make_unique<MadeUpTasks>());
}
