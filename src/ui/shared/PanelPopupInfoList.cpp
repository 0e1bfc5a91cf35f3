#include "ui/shared/PanelPopupInfoList.h"

#include "engine/base/Fields.h"
#include "engine/data/Resources.h"
#include "engine/data/Texts.h"
#include "engine/render/Texture.h"
#include "engine/scene/ListedComponent.h"
#include "engine/ui/Widgets.h"
#include "services/analytics/Reports.h"
#include "services/logging/GameLog.h"
#include "ui/framework/popups/Popups.h"

#include <algorithm>

LISTED_COMPONENT(PanelPopupInfoList);

void PanelPopupInfoList::Describe(Fields& f)
{
    PopUpBase::Describe(f);
    MEMBERS(f, labelTitle, labelInfo, textureInfo, buttonClose, buttonPrev, buttonNext, gridDots, objDotBase,
            &PanelPopupInfoList::OnButton_Prev, &PanelPopupInfoList::OnButton_Next);
    SKIPPED(f, m_pages, infoIndex, dotObjects);
}

PanelPopupInfoList::Pages PanelPopupInfoList::OfManagers()
{
    return {{"k_POP_OBJ_MANAGER_1", "k_POP_OBJ_MANAGER_2"}, {"Managers", "ManagersCorner"}};
}

void PanelPopupInfoList::OpenForSeasonPass()
{
    Reports::Record("SeasonPassIcon", {{"section", "Info_Pass"}});
    Popups::Open<PanelPopupInfoList>(
        Texts::Get("k_ITEM_SEASON_PASS"),
        Pages{{"k_OBJ_SEASON_PASS_INFO", "k_OBJ_SEASON_PASS_INFO_2"}, {"BrandInfoDaily", "BrandInfoReward"}});
}

void PanelPopupInfoList::ShowPopup(const std::string& title, Pages pages)
{
    if (pages.keys.empty() || pages.keys.size() != pages.textures.size()) return ClosePopup(true);
    labelTitle->SetText(title);
    m_pages = std::move(pages);
    dotObjects.assign(1, objDotBase);
    while (static_cast<int>(dotObjects.size()) <= LastPage())
        dotObjects.emplace_back(SceneObject::Copy(*objDotBase, &gridDots->Object()));
    gridDots->Reposition();
    for (int page = 0; page <= LastPage(); ++page)
        untilDestroyed.Add(dotObjects[static_cast<size_t>(page)]->Get<Button>()->clicked, this,
                           [this, page] { ChangeInfo(page); });
    ChangeInfo(0);
}

void PanelPopupInfoList::ChangeInfo(int newIndex)
{
    if (newIndex == infoIndex || newIndex < 0 || newIndex > LastPage()) return;
    infoIndex = newIndex;
    ShowPage(newIndex);
    buttonPrev->SetActive(newIndex > 0);
    buttonNext->SetActive(newIndex < LastPage());
    ChangeDots();
}

void PanelPopupInfoList::ShowPage(int page)
{
    const std::string& texture = m_pages.textures[static_cast<size_t>(page)];
    textureInfo->SetTexture(Resources::Load<Texture>("03_UI_Assets/Textures/Popup/" + texture));
    labelInfo->SetText(TextOf(page));
}

void PanelPopupInfoList::ChangeDots()
{
    constexpr float dim = 0.25f, large = 1.25f;
    for (size_t i = 0; i < dotObjects.size(); ++i) {
        const bool isThis = static_cast<int>(i) == infoIndex;
        dotObjects[i]->Get<Widget>()->SetAlpha(isThis ? 1.0f : dim);
        dotObjects[i]->Get<Button>()->SetEnabled(!isThis);
        dotObjects[i]->SetLocalScale(Vec3(isThis ? large : 1.0f));
    }
}

/// Returns the text of a page with its values filled in. If there are too few or too many values, the text is returned
/// unchanged.
std::string PanelPopupInfoList::TextOf(int page) const
{
    std::string text = Texts::Get(m_pages.keys[static_cast<size_t>(page)]);
    const auto given = m_pages.parameter.find(page);
    const auto opened = std::ranges::count(text, '{'), closed = std::ranges::count(text, '}');
    if (given == m_pages.parameter.end() || opened == 0 || closed == 0) return text;
    if (opened != closed || opened != std::ssize(given->second)) {
        GameLog::Error("Text not formatted correctly: " + text);
        return text;
    }
    for (size_t i = 0; i < given->second.size(); ++i)
        text = Text::Replace(text, "{" + std::to_string(i) + "}", given->second[i]);
    return text;
}

void PanelPopupInfoList::OnButtonPressed(const char* button) const
{
    if (m_pages.onButton) m_pages.onButton(button);
}

void PanelPopupInfoList::OnButton_Prev()
{
    OnButtonPressed("Back");
    ChangeInfo(infoIndex - 1);
}

void PanelPopupInfoList::OnButton_Next()
{
    OnButtonPressed("Next");
    ChangeInfo(infoIndex + 1);
}

bool PanelPopupInfoList::TurnPagesBy(int by)
{
    if (infoIndex + by < 0 || infoIndex + by > LastPage()) return false;
    by > 0 ? OnButton_Next() : OnButton_Prev();
    return true;
}

void PanelPopupInfoList::OnButton_Close()
{
    OnButtonPressed("Close");
    PopUpBase::OnButton_Close();
}
