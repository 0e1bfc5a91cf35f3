// Whom a fight, a node of a map, a whole difficulty or an event lets in: its rules, and which of them the player can
// meet. Where it takes money, he may pay here.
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

class PanelPopupEntryCriteria : public PopUpBase
{
public:
    using Squad = CharacterDetails::Squad;

    Ref<Label> labelDesc;
    Ref<ScrollView> scrollPanel;
    Ref<Table> tableCriteria;
    Ref<SceneObject> buttonSpend;

    void Describe(Fields& f) override;
    /// Judges each of the player's wrestlers.
    void ShowPopup(const EntryEligibilty& entry);
    /// Judges them together, as the way does. Where it takes money, whoever has paid goes on at once.
    void ShowPopup(const EntryEligibilty& entry, const Squad& team, std::function<void()> onPaid = nullptr);
    /// Of an event: some rules are about the player himself.
    void ShowPopup(const EventData& event);
    void OnButton_SpendCurrency();
    /// Pictures of whom it admits, on as many of the grid's sprites as it takes.
    static void ShowIcons(Grid& grid, const EntryEligibilty& entry);
    /// To whoever has nobody for the event: somebody may be for sale, or else its rules are told.
    static void Refuse(const EventData& event, eIngameOfferPlacement placement);
    /// Before he pays to get in.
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

/// A rule, and whether it's met.
class PanelPopupEntryCriteriaObject : public Component
{
public:
    Ref<Sprite> spriteMark;
    Ref<Label> labelRule;
    Ref<Grid> gridIcons;

    void Describe(Fields& f) override;
    void Show(const std::string& rule, bool isMet, const std::vector<std::string>& icons);
};

/// A row that names wrestlers.
class PanelPopupEntryCriteriaCharacterObject : public Component
{
public:
    Ref<Sprite> spriteMark;
    Ref<Label> labelRule;
    Ref<Grid> gridCharacters;

    void Describe(Fields& f) override;
    void Show(const std::string& rule, bool isMet, const std::vector<const CharacterDetails*>& characters);
};
