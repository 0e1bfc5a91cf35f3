// Lists the rules of a fight, a node, a difficulty or an event about who may enter, and shows which of them the player
// meets. If there is a fee, the player can pay it here.
#pragma once

#include "roster/CharacterDetails.h"
#include "ui/framework/popups/PopUpBase.h"

#include <functional>
#include <memory>

class EventData;
class Grid;
class Label;
class PanelPopupEntryCriteriaObject;
class ScrollView;
class Sprite;
class Table;
enum class eEntryRule : int;
enum class eIngameOfferPlacement : int;
struct Currency;
struct EntryEligibilty;
struct ModeData;

class PanelPopupEntryCriteria : public PopUpBase
{
public:
    using Squad = CharacterDetails::Squad;

    Ref<Label> labelDesc;
    Ref<Sprite> spriteCriteria; // the frame behind the list
    Ref<ScrollView> scrollPanel;
    Ref<Table> tableCriteria;
    Ref<SceneObject> buttonSpend;

    void Describe(Fields& f) override;
    /// Shows which rules the player's wrestlers meet, whether they are in the team or not.
    void ShowPopup(const EntryEligibilty& entry);
    /// Shows which rules this team meets. If there is a fee, `onPaid` is called as soon as it is paid.
    void ShowPopup(const EntryEligibilty& entry, const Squad& team, std::function<void()> onPaid = nullptr);
    /// Shows which of an event's rules the player meets. Some of them are about the player's own progress.
    void ShowPopup(const EventData& event);
    void OnButton_SpendCurrency();
    /// Shows in the grid which wrestlers an event admits: an icon for each class, show and so on, and a portrait for
    /// each wrestler whom the rules name.
    static void ShowIcons(Grid& grid, const ModeData& rules);
    /// Tells a player who has no wrestler for the event: opens the store's offer of a suitable one or, if there is
    /// none, the event's rules. `placement` names the place in the game, since offers are made for certain places.
    static void Refuse(const EventData& event, eIngameOfferPlacement placement);
    /// Asks whether the player wants to pay the fee, and calls `onYes` if so. The question disappears as soon as
    /// `stillHolds` returns false, for example because the event has ended.
    static void AskForFee(const Currency& fee, const std::function<bool()>& stillHolds,
                          const std::function<void()>& onYes);

private:
    void Show(const EntryEligibilty& entry, const char* description, const std::function<bool(eEntryRule)>& judge);
    void AddOwnRule(const std::string& rule, bool isMet, const std::string& icon);
    void AddRule(eEntryRule rule, bool isMet);
    void ShowFee();
    Routine ScrollToCurrencyConditionNextFrame();
    void Pay();

    std::shared_ptr<EntryEligibilty> m_entry;
    std::function<void()> m_onPaid;
    Ref<PanelPopupEntryCriteriaObject> m_fee;
};

/// The line of a rule, which shows whether it is met.
class PanelPopupEntryCriteriaObject : public Component
{
public:
    Ref<Sprite> spriteMark;
    Ref<Label> labelRule;
    Ref<Grid> gridIcons;

    void Describe(Fields& f) override;
    void Show(const std::string& rule, bool isMet, const std::vector<std::string>& icons);
};

/// The line of a rule that names certain wrestlers, with their portraits.
class PanelPopupEntryCriteriaCharacterObject : public Component
{
public:
    Ref<Sprite> spriteMark;
    Ref<Label> labelRule;
    Ref<Grid> gridCharacters;

    void Describe(Fields& f) override;
    void Show(const std::string& rule, bool isMet, const std::vector<const CharacterDetails*>& characters);
};
