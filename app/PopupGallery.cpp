// Scenes that show screens: `play --scene Popups`, `Controls`, `Pieces`, `Cards` or `Filter`; any popup by its name,
// such as `play --scene PanelPopupItemInfo`; and any layout by its path with `play --layout Gallery/Controls`.
#include "engine/render/Camera.h"
#include "engine/scene/ComponentTypes.h"
#include "engine/scene/Scenes.h"
#include "engine/ui/UiRoot.h"
#include "engine/ui/layout/Template.h"
#include "engine/ui/widgets/Grid.h"
#include "engine/ui/widgets/Label.h"
#include "engine/ui/widgets/TextKey.h"
#include "fight/FightTypes.h"
#include "game/GameManager.h"
#include "roster/CharacterDetails.h"
#include "roster/Warehouse.h"
#include "screens/UiFramework.h"
#include "ui/framework/lists/UIGridWrap.h"
#include "ui/framework/popups/Popups.h"
#include "ui/shared/CountdownLabel.h"
#include "ui/shared/PanelMenuItemObject.h"
#include "ui/shared/PanelMenuRewardObject.h"
#include "ui/shared/PriceTag.h"
#include "ui/shared/cards/PanelMenuMgrListObject.h"
#include "ui/shared/cards/PanelMenuSquadCardObject.h"
#include "ui/shared/cards/PanelMenuSquadListObject.h"
#include "ui/shared/filter/PanelMenuFilterObject.h"

// The first step of the scenes here, before they make any template. They have no arena behind
// them, so the camera of the user interface must paint the background itself.
static void ClearScreen()
{
    UiFramework::Start();
    Camera& camera = UiRoot::Get().GetCamera();
    camera.clearsColor = true;
    camera.background = {0.08f, 0.1f, 0.2f, 1.0f};
    RegisterFightTypes(); // without these types, wrestlers couldn't have abilities
}

/// Shows all popups, one behind the other, with sample data.
static Routine BuildPopups(Scene&)
{
    ClearScreen();
    for (const Popups::Example& popup : Popups::All()) popup.show();
    co_return;
}

static Routine BuildControls(Scene&)
{
    ClearScreen();
    Templates::Make("Gallery/Controls", UiRoot::Get().Object());
    co_return;
}

// Makes one tile per item, in the order of the list. The last tile is set inactive as a sample of
// that state, so the list should end with an item that may look that way.
static void ShowItems(SceneObject& grid, std::initializer_list<ItemInfo> items)
{
    auto tiles = Templates::MakeMany<PanelMenuItemObject>("03_UI_Assets/Prefabs/Menu/PanelMenuItemObject", grid,
                                                          items.size(), "Item_{0}");
    for (size_t i = 0; i < tiles.size(); ++i) {
        tiles[i]->InitItem(false);
        // An initializer_list has no index operator, but its begin() is a pointer, which has one.
        tiles[i]->EnableItem(items.begin()[i], false);
    }
    if (!tiles.empty()) tiles.back()->SetInactive(true);
}

/// Shows the pieces that all screens share, with sample data.
static Routine BuildPieces(Scene&)
{
    using enum eItemCategory;
    ClearScreen();
    SceneObject& pieces = *Templates::Make("Gallery/Pieces", UiRoot::Get().Object());
    // The item is taken by value, so the quantities go into a copy that is returned. The rank-up
    // material below gets a quantity of 3 and a maximum of 5; where the maximum is left out, it is
    // 0.
    auto many = [](ItemInfo item, int count, int most = 0) {
        item.Quantity = count;
        item.QuantityMax = most;
        return item;
    };
    ShowItems(*pieces.FindDeep("items"),
              {many({CURRENCY, 0, 0, 250, 0}, 1), many({CHAR_LEVELUP_MATERIAL, 3, 4, 120, 0}, 12),
               many({CHAR_RANKUP_MATERIAL, 2, 3, 0, 0}, 3, 5), many({HEAL_REVIVE_KIT, 1, 0, 50, 0}, 2),
               many({CHARACTERS, 6, 2, 0, 0}, 1), many({GACHA, 0, 0, 0, 0}, 4), many({BOOSTS, 7, 0, 0, 0}, 1)});
    const auto& characters = Warehouse::Current().m_CharMasterCollection.CharacterDictionary();
    auto cards = Templates::MakeMany<PanelMenuSquadObject>("03_UI_Assets/Prefabs/Menu/PanelMenuSquadObject",
                                                           *pieces.FindDeep("cards"), 5, "Card_{0}");
    // One state for each of the five cards requested above; if more cards are made, this list must
    // grow too.
    constexpr eSquadState states[] = {eSquadState::ALL, eSquadState::SELECT, eSquadState::ALL, eSquadState::HIDDEN,
                                      eSquadState::INACTIVE};
    auto who = characters.begin();
    // Ends at the last card or the last character, whichever comes first, so a small collection
    // leaves some cards unfilled.
    for (size_t i = 0; i < cards.size() && who != characters.end(); ++i, ++who)
        cards[i]->EnableSquad(states[i], *who->second);
    if (cards.size() > 1) cards[1]->ToggleSelected(true);
    auto rewards = Templates::MakeMany<PanelMenuRewardObject>("03_UI_Assets/Prefabs/Menu/PanelMenuRewardObject",
                                                              *pieces.FindDeep("rewards"), 3, "Reward_{0}");
    for (size_t i = 0; i < rewards.size(); ++i) rewards[i]->EnableReward({CURRENCY, 1, 0, 500, 0}, i == 0);
    if (!rewards.empty()) rewards.back()->ToggleClaimed(false, true);
    pieces.FindDeep("cheap")->Get<PriceTag>()->Show(eCurrency::Cash, 1200);
    pieces.FindDeep("dear")->Get<PriceTag>()->Show(eCurrency::Gold, 99);
    // 4000 seconds from now, which is 1 hour, 6 minutes and 40 seconds.
    pieces.FindDeep("countdown")->Get<CountdownLabel>()->Show(GameManager::TimeInSeconds() + 4000);
    // Comes last, when the tiles and cards exist and can be given their places.
    for (Grid* grid : pieces.GetAllInChildren<Grid>()) grid->Reposition();
    co_return;
}

// The path of the template is derived from the name of the component's type, so a card can be made
// this way only if its template has the same name. The screen must contain an object called like
// the grid, since the result of the search is used unchecked.
template <class Card> static std::vector<Ref<Card>> MakeCards(SceneObject& screen, const char* grid, size_t count)
{
    return Templates::MakeMany<Card>("03_UI_Assets/Prefabs/Menu/" + ComponentTypes::NameOf(Card()),
                                     *screen.FindDeep(grid), count, "Card_{0}");
}

/// Shows cards with all numbers of stars, and in all states.
static Routine BuildCards(Scene&)
{
    using enum eSquadState;
    ClearScreen();
    SceneObject& screen = *Templates::Make("Gallery/Cards", UiRoot::Get().Object());
    const auto& characters = Warehouse::Current().m_CharMasterCollection.CharacterDictionary();
    auto who = characters.begin();
    // Hands out the characters one after the other, each as a copy, so that changes of rank,
    // rarity or health don't reach the warehouse. It doesn't look for the end of the dictionary: a
    // row of cards needs as many characters as it has cards, eight at most.
    const auto next = [&](eRarity rarity) {
        auto details = std::make_shared<CharacterDetails>(*(who++)->second);
        details->InitCharacterDetailsForMaxRankAndLevel();
        details->m_characterRarity = rarity;
        return details;
    };
    constexpr eRarity rarities[] = {eRarity::STAR_2, eRarity::STAR_4, eRarity::STAR_5,
                                    eRarity::STAR_6, eRarity::STAR_7, eRarity::RISING_STAR};
    const auto large = MakeCards<PanelMenuSquadListObject>(screen, "large", std::size(rarities));
    for (size_t i = 0; i < large.size(); ++i) large[i]->EnableSquad(ALL, *next(rarities[i]));
    large[1]->ToggleSelected(true);
    constexpr eSquadState states[] = {ALL, INFO, INFO_TAG, SELECT, DEFENSE, HIDDEN, INACTIVE, INFO};
    const auto plain = MakeCards<PanelMenuSquadObject>(screen, "plain", std::size(states));
    // Each row begins again with the first character; otherwise the three rows together would need
    // 22 of them.
    who = characters.begin();
    for (size_t i = 0; i < plain.size(); ++i)
        plain[i]->EnableSquad(states[i], *next(i == 7 ? eRarity::HERO : eRarity::STAR_3));
    plain[1]->ToggleSelected(true);
    who = characters.begin();
    const auto fight = MakeCards<PanelMenuSquadCardObject>(screen, "fight", std::size(states));
    for (size_t i = 0; i < fight.size(); ++i) {
        const auto details = next(i == 4 ? eRarity::STAR_5 : eRarity::STAR_1);
        // Health rises from card to card: none at 0, three sevenths or about 43 percent at 3, and
        // full health at 7.
        details->SetCurrentHealth(details->m_Health * static_cast<float>(i) / 7.0f);
        fight[i]->EnableSquad(states[i], *details);
    }
    const auto& managers = Warehouse::Current().m_TeamManagerCollection.TeamManagerList();
    const auto small = MakeCards<PanelMenuMgrObject>(screen, "managers", managers.size());
    for (size_t i = 0; i < small.size(); ++i) small[i]->EnableSquadInfo(managers[i]);
    const auto tall = MakeCards<PanelMenuMgrListObject>(screen, "largeManagers", 3);
    for (size_t i = 0; i < tall.size(); ++i) {
        // A copy, so the rank stays out of the warehouse. The cards show the ranks 2, 3 and 4, and
        // the collection must have at least three managers.
        TeamManager manager = managers[i];
        manager.m_currentRank = static_cast<int>(i) + 2;
        tall[i]->EnableSquad(ALL, manager);
    }
    tall[0]->ToggleSelected(true);
    for (Grid* grid : screen.GetAllInChildren<Grid>()) grid->Reposition();
    co_return;
}

/// A hundred cards, only a few of which exist as objects, beside an open filter panel.
static Routine BuildFilter(Scene&)
{
    // The number of card objects, while the list pretends to have 100 entries. Scrolling gives the
    // same objects new contents.
    constexpr size_t most = 24;
    constexpr int whole = 100;
    // The panel gets pointers to these two maps and is still there when this routine has ended, so
    // they can't be ordinary local variables.
    static FilterSortMap sort{{eFilterSort::RATING, {.Active = true}}};
    static FilterTypeMap filter;
    ClearScreen();
    SceneObject& screen = *Templates::Make("Gallery/Filter", UiRoot::Get().Object());
    Ref<UIGridWrap> grid = screen.FindDeep("grid")->Get<UIGridWrap>();
    const auto cards = MakeCards<PanelMenuSquadListObject>(screen, "grid", most);
    const auto& characters = Warehouse::Current().m_CharMasterCollection.CharacterDictionary();
    // Fills one line of card objects, beginning with the object at first, with the entries of the
    // given row. At six per line, row 16 starts with entry 96: four cards show 96 to 99, and the
    // other two are disabled. Cards and grid are captured as copies because the grid calls this
    // after the routine has ended; characters refers to the warehouse's own dictionary.
    const auto fill = [=, &characters](int first, int row) {
        for (int i = 0; i < grid->maxPerLine && first + i < static_cast<int>(most); ++i) {
            const int who = row * grid->maxPerLine + i;
            if (who < whole)
                cards[static_cast<size_t>(first + i)]->EnableSquad(
                    eSquadState::ALL,
                    *std::next(characters.begin(), who % static_cast<int>(characters.size()))->second);
            else
                cards[static_cast<size_t>(first + i)]->DisableSquad();
        }
    };
    // Called with the choice made in the panel, which it ignores: it puts the first entries back
    // into all cards, at 0, 6, 12 and 18, without sorting or leaving out any.
    const auto refill = [=](const FilterSortMap&, const FilterTypeMap&) {
        for (int row = 0; row * grid->maxPerLine < static_cast<int>(most); ++row) fill(row * grid->maxPerLine, row);
    };
    // Both lambdas read this number when they are called, not when they are made, so it is enough
    // to set it before Init. At 0, the loop in refill would never end.
    grid->maxPerLine = 6;
    constexpr float window = 900.0f;
    // Four lines of six use exactly the 24 card objects.
    grid->Init(4, window, fill);
    auto panel = Templates::Make<PanelMenuFilterObject>("03_UI_Assets/Prefabs/Menu/PanelMenuFilterObject", screen);
    panel->InitFilters(
        {.mode = eFilterMode::SQUAD_SELECT, .sort = &sort, .filter = &filter, .grid = grid, .choice = refill});
    panel->FilterTotal(whole, 0, 0);
    panel->FilterToggle(true);
    co_return;
}

// An empty label called labelTitle then shows "labelTitle". Labels with a TextKey keep their
// state, as do those that already have a text or whose name begins differently.
static void NameEmptyLabels(const SceneObject& object)
{
    for (Label* label : object.GetAllInChildren<Label>(true))
        if (label->Text().empty() && !label->Get<TextKey>() && label->Name().starts_with("label"))
            label->SetText(label->Name());
}

/// Fills the screen's empty lists with twelve rows each, if the screen has a template for rows:
/// PanelPopupProfileIconSelect has "PanelPopupProfileIconSelectObject".
static void FillLists(const SceneObject& object, const std::string& path)
{
    if (!Templates::Exists(path + "Object")) return;
    for (Grid* grid : object.GetAllInChildren<Grid>(true)) {
        // Lists that the layout itself has filled stay as they are.
        if (grid->Object().ChildCount() > 0) continue;
        for (int i = 0; i < 12; ++i) Templates::Make(path + "Object", grid->Object());
        grid->Reposition();
    }
}

/// The layout before any code fills it: its labels show their names.
static Routine BuildLayout(std::string path)
{
    ClearScreen();
    Ref<SceneObject> layout = Templates::Make(path, UiRoot::Get().Object());
    // If no layout could be made from the path, the scene stays empty.
    if (!layout) co_return;
    // The rows must be there before the labels are named, so that the empty labels inside them get
    // their names too.
    FillLists(*layout, path);
    NameEmptyLabels(*layout);
    // Layouts without a PanelBase are complete at this point; a panel has to be initialized before
    // it is enabled.
    if (auto* panel = layout->Get<PanelBase>()) {
        panel->Initialize(true);
        panel->Enable(true);
    }
}

void RegisterLayoutScene(const std::string& name, const std::string& path)
{
    // The path is copied into the lambda and again into the routine, so neither depends on the
    // caller's string, which may be gone when the scene is opened.
    Scenes::Register(name, [path](Scene&) { return BuildLayout(path); });
}

void RegisterPopupGallery()
{
    Scenes::Register("Popups", BuildPopups);
    // Apart from the scene with all popups, each one gets a scene under its own name. The routine
    // reads show from the lambda, not from a copy of its own, so the lambda must exist as long as
    // the routine runs.
    for (const Popups::Example& popup : Popups::All())
        Scenes::Register(popup.name, [show = popup.show](Scene&) -> Routine {
            ClearScreen();
            show();
            co_return;
        });
    Scenes::Register("Controls", BuildControls);
    Scenes::Register("Pieces", BuildPieces);
    Scenes::Register("Cards", BuildCards);
    Scenes::Register("Filter", BuildFilter);
}
