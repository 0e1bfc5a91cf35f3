// The bar above the menus: the player's name, level, energy and money. It counts up what has come in since the player
// last saw it.
//
// Screens that show rewards of their own first hold back the counting, and let each amount in when it arrives:
//
//     PanelMenuPlayer::OnToggleTallyEvent(false);
//     PanelMenuPlayer::OnCurrencyToggleEvent(eCurrency::Gold, 20);
//     PanelMenuPlayer::OnToggleTallyEvent(true);
#pragma once

#include "core/audio/CountingSound.h"
#include "items/kinds/eCurrency.h"
#include "player/PlayerWallet.h"
#include "ui/framework/EdgeMargin.h"
#include "ui/framework/PanelBase.h"
#include "ui/framework/UIManager.h"

#include <array>
#include <map>
#include <optional>

class Badge;
class Label;
class Picture;
class ProgressBar;
class Sprite;
class Widget;
struct ClickData;
enum class eEnergyMode : int;

class PanelMenuPlayer : public PanelBase
{
public:
    [[clang::no_destroy]] static inline constinit Event<eCurrency, int> OnCurrencyToggleEvent;
    // raised when a reward of experience has flown to the bar
    [[clang::no_destroy]] static inline constinit Event<> OnExperienceToggleEvent;
    [[clang::no_destroy]] static inline constinit Event<bool> OnToggleTallyEvent;
    [[clang::no_destroy]] static inline constinit Event<bool>
        OnStoreOfferEvent; // true: the store has an offer to show; false: the player has left the screen
    [[clang::no_destroy]] static inline constinit Event<int, eEnergyMode>
        OnEnergyConsumeEvent; // raised with the energy that a fight has cost
    // Raised when the player has refilled the energy.
    [[clang::no_destroy]] static inline constinit Event<eEnergyMode> OnEnergyEffectEvent;

    Ref<SceneObject> buttonsLeft, objPlayer, objWallet;
    Ref<SceneObject> backButton, settingButton; // only one of them is shown
    Ref<SceneObject> objSettingsExclamation;    // shown if a newer version of the game is available
    Ref<Sprite> spriteCharacterFrame;
    Ref<Picture> textureCharacter;
    Ref<Sprite> objSeasonPass; // takes turns with the player's picture, if there is a season pass
    Ref<Label> labelName, labelLevel, labelTitle, labelXp;
    Ref<ProgressBar> barExperience;
    Ref<SceneObject> widgetCurrencyHard, widgetCurrencySoft, widgetEnergy;
    Ref<Sprite> spriteCurrencyHard, spriteCurrencySoft;
    Ref<Label> labelCurrencyHard, labelCurrencySoft;
    Ref<Sprite> spriteEnergy;
    Ref<Label> labelEnergy, labelEnergyTimer;
    Ref<ProgressBar> barEnergy;
    // the amount of energy that was spent, rising from the bar
    Ref<Label> labelEnergyTween;
    // how much is waiting in the inbox, among tasks and collections, and in the store
    Ref<Badge> objInbox, objQuests, objCollections, objStoreBadge;
    Ref<Widget> widgetOffer; // the offer's tag, which hangs below the button to the store
    Ref<Sprite> spriteOffer;
    Ref<Badge> objCurrencyBadge; // shown if the player has boosts for currencies

    void Describe(Fields& f) override;
    void OnFrame() override;
    void OnButton_Back();
    void OnButton_Settings();
    void OnButton_PlayerProfile();
    void OnButton_Energy();
    void OnButton_CurrencyHard();
    void OnButton_CurrencySoft();
    void OnButton_Inbox();
    void OnButton_Quests();
    void OnButton_Collections();
    void OnButton_Store();
    void OnButton_Offer();

    /// The kind of energy that the current screen needs: events of alliances have their own.
    static eEnergyMode ShownEnergy();
    /// The widget to which a reward of that currency flies.
    SceneObject& PlaceOf(eCurrency currency) const;

protected:
    void InitializePanel() override;
    void PrepareEnablePanel(bool instant) override;
    void CompleteEnablePanel() override;
    void PrepareDisablePanel(bool instant) override;

private:
    void FitWindow();
    /// A balance whose shown amount is still being counted up or down to the true one.
    struct Tally
    {
        double shown = 0.0;
        int64_t total = 0;
        double perSecond = 0.0;
    };

    void ShowPlayer();
    void ShowPicture();
    void AlternatePassAndPicture(float seconds);
    void ShowExperience();
    void OnServerAnswered(bool hasFailed);
    void ShowBadges();
    void OnCurrencyBadge();
    void GoTo(UIManager::MenuState screen, int ClickData::* way) const;
    void OnStoreOffer(bool offer);
    Routine DelayedStoreOffer(bool offer);
    void OnExperienceToggle();
    void OnMenuSubstateChange(int state);

    void InitTallies();
    void Count(eCurrency currency, int64_t total);
    void Advance(float seconds);
    void ShowAmount(eCurrency currency);
    void ToggleDisplay(eCurrency currency, bool instant);
    void ShowSoftCurrency();
    void ShowNextCurrency(float seconds);
    bool IsWorthShowing(eCurrency currency) const;
    void OnCurrencyChange(eCurrency currency, int64_t balance, int64_t by);
    void OnCurrencyToggle(eCurrency currency, int amount);
    void OnToggleTally(bool tally);
    void PulseObject(SceneObject& object) const;
    void LowCurrencyConverter(eCurrency currency, int price, int64_t missing, const PlayerWallet::Answer& answer,
                              const PlayerWallet::Condition& stillHolds);

    void UpdateEnergy();
    void OnEnergyChange(eEnergyMode mode, int energy, int max);
    void OnEnergyConsume(int cost, eEnergyMode mode);
    void OnEnergyEffect(eEnergyMode mode);

    std::map<eCurrency, Tally> m_tallies;
    static inline bool _offerTapped = false; // whether the player has looked at the offer since the game started
    bool offerActive = false;
    RoutineHandle m_offering;
    EdgeMargin m_margin;
    bool displayTally = true;                // whether the amounts follow the player's balances
    std::optional<CountingSound> m_counting; // the sound while a balance is counted up or down
    eCurrency toggleDisplay = eCurrency::Cash;
    // the energy on the bar: its kind, amount, maximum, and the seconds until the next unit
    std::array<int, 4> m_shownEnergy{};
    float m_passShare = 0.0f; // how far the season pass has faded in over the player's picture
    bool m_serverFailed = false;
    float m_untilNext = 0.0f; // seconds until the bar shows another currency
};
