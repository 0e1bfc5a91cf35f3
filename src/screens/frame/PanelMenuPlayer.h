// The bar above the menus: who the player is, how far he has come, his energy and his money. It counts up what has come
// in since he last saw it.
//
// Whoever shows rewards of his own first holds back the counting, and lets each amount in when it arrives:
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
    [[clang::no_destroy]] static inline constinit Event<> OnExperienceToggleEvent; // a reward of experience has arrived
    [[clang::no_destroy]] static inline constinit Event<bool> OnToggleTallyEvent;
    [[clang::no_destroy]] static inline constinit Event<bool>
        OnStoreOfferEvent; // the store has one that he may see, until he goes on
    [[clang::no_destroy]] static inline constinit Event<int, eEnergyMode>
        OnEnergyConsumeEvent;                                                             // a fight has cost so much
    [[clang::no_destroy]] static inline constinit Event<eEnergyMode> OnEnergyEffectEvent; // the player has filled it up

    Ref<SceneObject> buttonsLeft, objPlayer, objWallet;
    Ref<SceneObject> backButton, settingButton; // one at a time
    Ref<SceneObject> objSettingsExclamation;    // a newer version is to be had there
    Ref<Sprite> spriteCharacterFrame;
    Ref<Picture> textureCharacter;
    Ref<Sprite> objSeasonPass; // takes turns with it, where he has one
    Ref<Label> labelName, labelLevel, labelTitle, labelXp;
    Ref<ProgressBar> barExperience;
    Ref<SceneObject> widgetCurrencyHard, widgetCurrencySoft, widgetEnergy;
    Ref<Sprite> spriteCurrencyHard, spriteCurrencySoft;
    Ref<Label> labelCurrencyHard, labelCurrencySoft;
    Ref<Sprite> spriteEnergy;
    Ref<Label> labelEnergy, labelEnergyTimer;
    Ref<ProgressBar> barEnergy;
    Ref<Label> labelEnergyTween;                                   // rises from the energy that was spent
    Ref<Badge> objInbox, objQuests, objCollections, objStoreBadge; // what waits for him there
    Ref<Widget> widgetOffer;                                       // hangs below the way into the store
    Ref<Sprite> spriteOffer;
    Ref<Badge> objCurrencyBadge; // he has boosts of his winnings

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

    /// Of whatever he looks at: events of alliances have their own.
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
    /// What the player sees of a balance, on its way to what it is.
    struct Tally
    {
        double shown = 0.0;
        int64_t total = 0;
        double perSecond = 0.0;
    };

    void ShowPlayer();
    void ShowPicture();
    void TakeTurns(float seconds);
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
    void Rotate(float seconds);
    bool IsWorthShowing(eCurrency currency) const;
    void OnCurrencyChange(eCurrency currency, int64_t balance, int64_t by);
    void OnCurrencyToggle(eCurrency currency, int amount);
    void OnToggleTally(bool tally);
    void Pop(SceneObject& object) const;
    void LowCurrencyConverter(eCurrency currency, int price, int64_t missing, const PlayerWallet::Answer& answer,
                              const PlayerWallet::Condition& stillHolds);

    void UpdateEnergy();
    void OnEnergyChange(eEnergyMode mode, int energy, int max);
    void OnEnergyConsume(int cost, eEnergyMode mode);
    void OnEnergyEffect(eEnergyMode mode);

    std::map<eCurrency, Tally> m_tallies;
    static inline bool _offerTapped = false; // since the game began: he knows it
    bool offerActive = false;
    RoutineHandle m_offering;
    EdgeMargin m_margin;
    bool displayTally = true;                // follows what he has
    std::optional<CountingSound> m_counting; // while a balance is on its way
    eCurrency toggleDisplay = eCurrency::Cash;
    std::array<int, 4> m_shownEnergy{}; // which, how much, at most, and the seconds until there is more
    float m_passShare = 0.0f;           // of the season pass in his picture's place
    bool m_serverFailed = false;
    float m_untilNext = 0.0f; // seconds until another currency has its turn
};
