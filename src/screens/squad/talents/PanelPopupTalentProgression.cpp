/*
 * Lets the player choose a number of levels of one talent and buy them with talent points.
 * ShowPopup makes the level panels, ShowLevels fills in what depends on the level owned, and
 * ShowAmount what depends on upgradeAmt. The plus and minus buttons and a tap on a level meet in
 * ChangeAmount, which limits the amount and redraws. A purchase goes through a question, and its
 * success leads back to ShowLevels, which sets the amount afresh.
 */
#include "screens/squad/talents/PanelPopupTalentProgression.h"

#include "core/helpers/OfPlayer.h"
#include "engine/base/Fields.h"
#include "engine/data/Texts.h"
#include "engine/scene/ListedComponent.h"
#include "engine/ui/Widgets.h"
#include "roster/Warehouse.h"
#include "roster/talents/TalentTreeManager.h"
#include "screens/squad/talents/PanelPopTalentStats.h"
#include "ui/framework/MainButton.h"
#include "ui/framework/popups/PanelPopupOk.h"
#include "ui/framework/popups/PanelPopupYesNo.h"
#include "ui/framework/popups/Popups.h"
#include "ui/shared/effects/StarBurst.h"

#include <algorithm>
#include <set>

LISTED_COMPONENT(PanelPopupTalentProgression);

void PanelPopupTalentProgression::Describe(Fields& f)
{
    PopUpBase::Describe(f);
    MEMBERS(f, labelTitle, labelTalentDescription, labelTalentProgression, gridLevels, talentdescription, TrainedLabel,
            labelClosed, vfxTalentComplete, objAmount, widgetAmountSubtract, widgetAmountAdd, labelAmount, labelCost,
            buttonCost, updragefill, tempfill);
    MEMBERS(f, &PanelPopupTalentProgression::OnButton_Add, &PanelPopupTalentProgression::OnButton_Subtract,
            &PanelPopupTalentProgression::OnButton_Upgrade);
    SKIPPED(f, m_place, talentStatsPanels, upgradeAmt);
}

void PanelPopupTalentProgression::ShowPopup(const TalentPlace& place)
{
    m_place = place;
    // The panels must exist before ShowLevels, which reaches them by index: level 1 is at index 0.
    talentStatsPanels =
        Templates::MakeMany<PanelPopTalentStats>("03_UI_Assets/Prefabs/Menu/PanelPopTalentStats", gridLevels->Object(),
                                                 static_cast<size_t>(place.MaxLevel()), "Level_{0}");
    for (int level = 1; level <= place.MaxLevel(); ++level)
        talentStatsPanels[static_cast<size_t>(level - 1)]->OnSelect = [this, level] {
            // ChangeAmount takes a difference, so the tapped level is turned into one. With level
            // 2 owned and 1 more chosen, a tap on level 5 gives 5 - 2 - 1 = 2, and the amount
            // becomes 3. The level is read at the time of the tap, so this still works after a
            // purchase.
            ChangeAmount(level - m_place.Level() - upgradeAmt);
        };
    gridLevels->Reposition();
    ShowLevels();
}

void PanelPopupTalentProgression::ShowLevels()
{
    const int level = m_place.Level(), most = m_place.MaxLevel();
    labelTitle->SetText(m_place.Title());
    labelTalentProgression->SetText(Texts::Format("k_TALENT_TREE_CURRENT_PROGRESS", level, most));
    TrainedLabel->SetActive(level == most);
    labelClosed->SetText(m_place.WhyClosed());
    // If the collection has no such talent, the values and captions are left alone, but the amount
    // below is still set.
    if (const TalentBase* talent = Warehouse::Current().m_TalentCollection.GetTalent(m_place.TalentType)) {
        for (int i = 0; i < most; ++i) talentStatsPanels[static_cast<size_t>(i)]->ShowLevel(*talent, i + 1);
        ShowCaptions(*talent);
    }
    // Starts with one level, or with 0 if the player can't buy even that.
    upgradeAmt = ClampUpgradeAmt(1);
    ShowAmount();
}

// The captions must keep the order of the rows in PanelPopTalentStats::ShowLevel: first the
// parameters, then the duration. The duration of level 1 decides whether there is a caption for
// it.
void PanelPopupTalentProgression::ShowCaptions(const TalentBase& talent)
{
    std::vector<std::string> captions;
    for (const TalentParamStruct& parameter : talent.talentParameters)
        captions.push_back(Texts::Get(parameter.titleKey));
    if (talent.GetDurationToBeApplied(1) > 0.0f) captions.push_back(Texts::Get("k_TALENT_TREE_DURATION"));
    size_t next = 0;
    for (Label* label : talentdescription->Object().GetAllInChildren<Label>(true)) {
        label->Object().SetActive(next < captions.size());
        if (next < captions.size()) label->SetText(captions[next++]);
    }
}

// --- The number of levels to buy

bool PanelPopupTalentProgression::IsUpgrade() const { return MaxAddForThisTalent() > 0; }

// A closed place gives 0 even if levels are left. IsUpgrade is then false, which hides the amount
// and the buy button.
int PanelPopupTalentProgression::MaxAddForThisTalent() const
{
    return m_place.IsOpen() ? m_place.MaxLevel() - m_place.Level() : 0;
}

static int Points() { return TalentTreeManager::Current().m_PlayerTalentData.AvailableTalentPoints; }

/// Returns how many levels the player can buy at once: `amount`, or fewer if the player can't pay for that many or the
/// talent has no more. 0 if not even one can be bought.
int PanelPopupTalentProgression::ClampUpgradeAmt(int amount) const
{
    // With 4 levels left, 7 points and a cost of 2, the result is min(4, 3) = 3. A cost of 0 is
    // counted as 1 to avoid a division by zero.
    const int most = std::min(MaxAddForThisTalent(), Points() / std::max(m_place.Cost(), 1));
    return most > 0 ? std::clamp(amount, 1, most) : 0;
}

void PanelPopupTalentProgression::ShowAmount()
{
    constexpr float owned = 0.5f; // alpha of levels that the player has
    objAmount->SetActive(IsUpgrade());
    buttonCost->Object().SetActive(IsUpgrade());
    labelAmount->SetText(std::to_string(upgradeAmt));
    // If the player can't afford a level, the amount is 0 and the label shows the price of one
    // level instead of 0.
    labelCost->SetText(std::to_string(m_place.Cost() * std::max(upgradeAmt, 1)));
    widgetAmountSubtract->Get<Button>()->SetEnabled(upgradeAmt > 1);
    // Tests the levels left and not the points, so the button still works when the points run out
    // and ChangeAmount can tell the player why.
    widgetAmountAdd->Get<Button>()->SetEnabled(upgradeAmt < MaxAddForThisTalent());
    MainButton::ShowReady(*buttonCost, upgradeAmt > 0);
    const int level = m_place.Level(), wanted = level + upgradeAmt;
    labelTalentDescription->SetText(m_place.Description(wanted));
    for (int i = 0; i < m_place.MaxLevel(); ++i) {
        PanelPopTalentStats& stats = *talentStatsPanels[static_cast<size_t>(i)];
        // With level 2 and 2 more chosen, wanted is 4: indexes 0 and 1 get updragefill, 2 and 3
        // get tempfill, the rest no bar, and index 3 is highlighted. If the amount is 0, wanted -
        // 1 would be a level already owned, so the maximum moves the highlight to index 2, the
        // first level not owned.
        stats.Setcolor(i < level    ? &updragefill
                       : i < wanted ? &tempfill
                                    : nullptr,
                       IsUpgrade() && i == std::max(wanted - 1, level));
        stats.Get<Button>()->SetEnabled(IsUpgrade() && i >= level);
        stats.Get<Widget>()->SetAlpha(i < level ? owned : 1.0f);
    }
}

static void ShowMissingPoints()
{
    Popups::Open<PanelPopupOk>(Texts::Get("k_TALENT_TREE_NO_POINTS_TITLE"), Texts::Get("k_TALENT_TREE_NO_POINTS_DESC"),
                               false);
}

void PanelPopupTalentProgression::ChangeAmount(int by)
{
    if (!IsUpgrade()) return;
    // Limited to the levels left first, so that a result below `wanted` can come only from a lack
    // of points. With 5 levels left and points for 3, going from 3 to 4 is cut back to 3 and
    // brings the message. Going below 1 brings none, because the clamp then raises the amount.
    const int wanted = std::min(upgradeAmt + by, MaxAddForThisTalent());
    upgradeAmt = ClampUpgradeAmt(wanted);
    if (upgradeAmt < wanted) ShowMissingPoints();
    ShowAmount();
}

// --- Buying them

/// Returns the question that is asked before the purchase. If the tier has several talents, the question warns that the
/// first one excludes the others.
static const char* QuestionOf(const TalentPlace& place)
{
    // A talent that is already taken has made its choice in the tier, so no warning is needed.
    if (place.IsTaken()) return "k_TALENT_TREE_CONFIRM_UPGRADE_MSG";
    const TalentCategory* category =
        Warehouse::Current().m_TalentTreeCollection.FindCategory(place.TalentType, place.TalentTier);
    // If the category isn't found, the talent counts as one of several and the question keeps its
    // warning.
    const bool isAlone =
        category && category->TalentTiers[static_cast<size_t>(place.TalentTier)].TalentNodes.size() == 1;
    return isAlone ? "k_TALENT_TREE_CONFIRM_UNLOCK_SINGLE_MSG" : "k_TALENT_TREE_CONFIRM_UNLOCK_MSG";
}

void PanelPopupTalentProgression::OnButton_Upgrade()
{
    // ShowAmount hides this button when no level is open to buy, so an amount of 0 here means too
    // few points.
    if (upgradeAmt < 1) return ShowMissingPoints();
    const PanelPopupYesNo::Question question{.title = Texts::Get("k_TALENT_TREE_CONFIRM_UPGRADE_MSG_TITLE"),
                                             .info = Texts::Get(QuestionOf(m_place)),
                                             .positive = true};
    Popups::Ask<PanelPopupYesNo>({}, Bind(this, &PanelPopupTalentProgression::OnPopupYesNo), question);
}

void PanelPopupTalentProgression::OnPopupYesNo(const std::string&, PopupButtonClick click, PopUpBase* question)
{
    if (click == PopupButtonClick::CloseButtonClick) return; // the popup's cross only closes it
    // Only the right button buys. If UpgradeTalent returns false, ShowLevels is skipped and the
    // chosen amount stays as it was; the question is closed in both cases.
    if (click == PopupButtonClick::RightButtonClick &&
        TalentTreeManager::Current().UpgradeTalent(m_place.TalentType, m_place.TalentTier, upgradeAmt))
        ShowLevels(); // the question has closed, so this popup is visible again
    question->ClosePopup(true);
}

void PanelPopupTalentProgression::OnOpened() { StartRoutine(TalentCompleteVfx()); }

/// Celebrates a talent of which the player has bought the last level, after the popup that asked about it has closed.
void PanelPopupTalentProgression::OnUncovered()
{
    // The routine changes the label only when it celebrates, so the label is set here for the
    // cases in which it returns early.
    TrainedLabel->SetActive(m_place.Level() == m_place.MaxLevel());
    StartRoutine(TalentCompleteVfx());
}

/// Shows an effect for a talent with all levels. Each talent has it only once until the game ends.
Routine PanelPopupTalentProgression::TalentCompleteVfx()
{
    static const OfPlayer<std::set<std::string>> _vfxShownNodes;
    // The level is tested before the insertion; the other way round, an unfinished talent would be
    // recorded and never celebrated. The set is static, so it outlives this popup.
    if (m_place.Level() < m_place.MaxLevel() || !_vfxShownNodes->insert(m_place.Title()).second) co_return;
    // Hidden for the short wait, so that the label appears together with the effect.
    TrainedLabel->SetActive(false);
    co_await Seconds(0.3f);
    TrainedLabel->SetActive(true);
    vfxTalentComplete->Play();
}
