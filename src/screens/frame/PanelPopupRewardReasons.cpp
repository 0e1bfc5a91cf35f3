/*
 * Shows rewards for several reasons on one page, with a row for each. Open sends a single reason
 * to the plain item popup and otherwise comes here. ShowPopup keeps the reasons in m_reasons and
 * passes all their items to Fill as one list; MakeTiles builds the rows from m_reasons and returns
 * their tiles as one list too. These two lists must have the same order, since the rows themselves
 * don't put items into tiles. FitPage finally arranges the names as each row's Show has decided.
 */
#include "screens/frame/PanelPopupRewardReasons.h"

#include "engine/base/Fields.h"
#include "engine/data/Texts.h"
#include "engine/scene/ListedComponent.h"
#include "engine/ui/Widgets.h"
#include "fight/presentation/LiveFigure.h"
#include "ui/framework/UIManager.h"
#include "ui/framework/popups/Popups.h"
#include "ui/shared/PanelMenuItemObject.h"

#include <algorithm>

LISTED_COMPONENT(PanelPopupRewardReasons);
LISTED_COMPONENT(PanelPopupRewardReasonsObject);

void PanelPopupRewardReasons::Describe(Fields& f)
{
    PanelPopupItemReward::Describe(f);
    MEMBERS(f, gridReasons);
    SKIPPED(f, m_reasons, m_rows);
}

void PanelPopupRewardReasons::Open(const std::vector<Reason>& reasons)
{
    if (reasons.size() == 1)
        Popups::Open<PanelPopupItemReward>(reasons.front().kind, Texts::Listed(reasons.front().what),
                                           reasons.front().items);
    else
        Popups::Open<PanelPopupRewardReasons>(reasons);
}

void PanelPopupRewardReasons::ShowPopup(const std::vector<Reason>& reasons)
{
    m_reasons = reasons;
    std::vector<ItemInfo> all;
    for (Reason& reason : m_reasons) {
        // Items are merged within a reason only, so the same item earned for two reasons appears
        // in both rows. The merged list is stored back, because MakeTiles creates as many tiles as
        // it has items.
        reason.items = Merged(reason.items);
        all.insert(all.end(), reason.items.begin(), reason.items.end());
    }
    Fill(Texts::Get("k_REWARDS"), "", std::move(all), ItemName::Use::Hidden);
}

/// Makes a row for each reason. The rows fill the room between the title and the button.
PanelPopupItemReward::Tiles PanelPopupRewardReasons::MakeTiles(size_t)
{
    constexpr float room = 770.0f, highest = 236.0f, width = 1700.0f;
    for (const Ref<LiveFigure>& figure : {first, second}) figure->Object().SetActive(false);
    // Three reasons would get 256 each and are held at 236; four get 192.5 and five 154.
    const float height = std::min(room / static_cast<float>(m_reasons.size()), highest);
    gridReasons->cellHeight = height;
    m_rows = Templates::MakeMany<PanelPopupRewardReasonsObject>(
        "03_UI_Assets/Prefabs/Popup/PanelPopupRewardReasonsObject", gridReasons->Object(), m_reasons.size(), "{0:D2}");
    Tiles tiles;
    // The rows are walked in the order of m_reasons, which keeps the tiles in step with the items
    // collected in ShowPopup.
    for (size_t i = 0; i < m_rows.size(); ++i)
        std::ranges::copy(m_rows[i]->Show(m_reasons[i], height), std::back_inserter(tiles));
    gridReasons->Reposition();
    gridReasons->Object().SetLocalScale(Vec3(UIManager::ScaleToFit(width)));
    return tiles;
}

void PanelPopupRewardReasons::FitPage()
{
    for (const auto& row : m_rows) row->FitNames();
}

void PanelPopupRewardReasonsObject::Describe(Fields& f)
{
    MEMBERS(f, labelKind, labelWhat, gridItems);
    SKIPPED(f, m_names);
}

/// Shares the row's height between the two texts, so that neither reaches into the next row.
void PanelPopupRewardReasonsObject::PlaceTexts(float height, bool areTwo)
{
    constexpr float edges = 28.0f, highestTitle = 56.0f, shareOfTitle = 0.44f;
    // For a height of 224 and two texts, the room is 196. The title would get 86 and is held at
    // 56, which leaves 140 for the text below. Their middles lie at 70 and -28, so they meet at 42
    // without overlapping. A title alone is centred.
    const float room = height - edges, title = std::min(areTwo ? shareOfTitle * room : room, highestTitle);
    labelKind->SetHeight(ToInt(title));
    labelKind->Object().SetLocalY(areTwo ? 0.5f * (room - title) : 0.0f);
    labelWhat->SetHeight(ToInt(room - title));
    labelWhat->Object().SetLocalY(-0.5f * title);
}

std::vector<Ref<PanelMenuItemObject>> PanelPopupRewardReasonsObject::Show(const PanelPopupRewardReasons::Reason& reason,
                                                                          float height)
{
    constexpr float gap = 12.0f, tile = 180.0f, name = 74.0f, forNames = 230.0f, room = 1060.0f;
    constexpr float wide = 410.0f; // a tile with its name beside it
    constexpr size_t most = 4;     // more deeds aren't listed
    Object().Get<Widget>()->SetHeight(ToInt(height - gap));
    labelKind->SetText(reason.kind);
    std::vector<std::string> what(reason.what.begin(), reason.what.begin() + std::min(reason.what.size(), most));
    // Of six deeds, the first four are listed and then the dots.
    if (what.size() < reason.what.size()) what.emplace_back("...");
    labelWhat->SetText(Text::Join(what, " · "));
    PlaceTexts(height - gap, !what.empty());
    // Rows from MakeTiles reach this height only if there are at most three, as four already get
    // just 192.5.
    const bool isHigh = height >= forNames;
    // The scale at which a tile, with its name if that goes below, fits the row's height: about
    // 0.83 for a row of 236 and 0.94 for one of 192.5.
    const float fits = (height - 2.0f * gap) / (isHigh ? tile + name : tile);
    // At 192.5 a tile with its name beside it takes about 384, so two items have room for their
    // names and three don't.
    const bool hasRoom = wide * fits * static_cast<float>(reason.items.size()) <= room;
    m_names = isHigh ? Names::Below : hasRoom ? Names::Beside : Names::None;
    if (m_names == Names::Beside) gridItems->cellWidth = wide;
    // The scale at which all items fit side by side. It must follow the change of the cell's width
    // above; the maximum avoids a division by zero for a reason without items.
    const float line = room / (gridItems->cellWidth * static_cast<float>(std::max<size_t>(reason.items.size(), 1)));
    gridItems->Object().SetLocalScale(Vec3(std::min({fits, line, 1.0f})));
    // Moves the tiles up by half a name's height, so that tile and name together are centred in
    // the row.
    if (isHigh) gridItems->Object().SetLocalY(0.5f * name * gridItems->Object().LocalScale().x);
    auto tiles = Templates::MakeMany<PanelMenuItemObject>("03_UI_Assets/Prefabs/Menu/PanelMenuItemObject",
                                                          gridItems->Object(), reason.items.size(), "{0:D2}_Reward");
    gridItems->Reposition();
    return tiles;
}

void PanelPopupRewardReasonsObject::FitNames()
{
    constexpr float beside = 206.0f; // the middle of the name, to the right of the tile's
    constexpr int width = 210, height = 110;
    for (SceneObject* tile : gridItems->Children()) {
        SceneObject* name = tile->Find("ItemName");
        // Names below the tiles already stand where the tile's prefab puts them, so only low rows
        // need changes.
        if (!name || m_names == Names::Below) continue;
        name->SetActive(m_names == Names::Beside);
        Label& label = *name->Get<Label>();
        label.SetPivot(Pivot::Center);
        label.SetSize(width, height);
        label.SetFontSize(48); // the whole row is drawn smaller
        label.SetAlign(TextAlign::Left);
        name->SetLocalPosition({beside, 0.0f, 0.0f});
    }
}
