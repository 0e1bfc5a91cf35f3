/*
 * Plays the count of a celebration's values, row by row, in a routine. SetLevelUp has to come
 * first, since it creates the rows that TallyLevelUp counts. TallyActive follows the handle in
 * m_tally, which covers the counting and the pause after it, so a caller can wait for both.
 */
#include "screens/squad/upgrades/PanelMenuSquadInfoLevelUp.h"

#include "core/audio/CountingSound.h"
#include "engine/base/Fields.h"
#include "engine/scene/ListedComponent.h"
#include "engine/scene/Time.h"
#include "engine/ui/Widgets.h"
#include "screens/squad/upgrades/Celebration.h"
#include "screens/squad/upgrades/PanelMenuSquadInfoLevelUpObject.h"
#include "ui/shared/Rows.h"
#include "ui/shared/cards/PanelMenuSquadObject.h"

LISTED_COMPONENT(PanelMenuSquadInfoLevelUp);

// seconds in which a gain appears beside its value; after twice this time, it is added to the value
static constexpr float TIME_ADD = 0.25f;
// With the wait of 0.5 before it, a row takes about 0.95 seconds; three rows and the final hold
// take about 3.6.
static constexpr float TIME_TALLY = 0.45f;
static constexpr float TIME_HOLD = 0.75f;

void PanelMenuSquadInfoLevelUp::Describe(Fields& f)
{
    PanelBase::Describe(f);
    MEMBERS(f, textureManager, labelName, labelRank, spriteType, spriteHero, objHero, gridStars, gridStats,
            &PanelMenuSquadInfoLevelUp::OnButton_Skip);
    SKIPPED(f, m_rows, statSkip, m_tally);
}

void PanelMenuSquadInfoLevelUp::SetLevelUp(const Celebration& celebration)
{
    textureManager->SetTexture(celebration.portrait);
    textureManager->SetEnabled(celebration.portrait != nullptr);
    labelName->SetText(celebration.name);
    labelRank->SetText(celebration.rankName);
    spriteType->SetSpriteName(celebration.classSprite);
    PanelMenuSquadObject::ShowStars(*gridStars, objHero.Get(), spriteHero.Get(), celebration.rarity,
                                    celebration.isOverdriven);
    m_rows = Rows::MakeRows<PanelMenuSquadInfoLevelUpObject>(
        *gridStats, "03_UI_Assets/Prefabs/Menu/PanelMenuSquadInfoLevelUpObject", celebration.values.size());
    for (size_t i = 0; i < m_rows.size(); ++i) m_rows[i]->Show(celebration.values[i]);
    gridStats->Reposition();
}

void PanelMenuSquadInfoLevelUp::TallyLevelUp()
{
    // Stops an earlier count, so that two routines never write to the same rows.
    StopAllRoutines();
    statSkip = false;
    m_tally = StartRoutine(Count());
}

Routine PanelMenuSquadInfoLevelUp::Count()
{
    for (PanelMenuSquadInfoLevelUpObject* row : m_rows) {
        row->ShowGain(TIME_ADD);
        co_await Seconds(2.0f * TIME_ADD);
        {
            // Has a block of its own, so that it is destroyed when this row is done and not during
            // the wait for the next one.
            const CountingSound sound;
            for (float passed = 0.0f; passed < TIME_TALLY; passed += Time::Delta()) {
                row->ShowPart(passed / TIME_TALLY);
                co_await NextFrame();
            }
        }
        // The loop ends without having shown the full part, so this sets the exact final value and
        // sets off the row's burst.
        row->ShowPart(1.0f);
    }
    // From here on only the pause is left, which a tap can't shorten.
    statSkip = true;
    co_await Seconds(TIME_HOLD);
}

void PanelMenuSquadInfoLevelUp::OnButton_Skip()
{
    if (GetInTransition() || !TallyActive() || statSkip) return;
    statSkip = true;
    StopAllRoutines();
    for (PanelMenuSquadInfoLevelUpObject* row : m_rows) row->ShowPart(1.0f);
    // The stopped routine took its pause with it. A new one keeps TallyActive true, so the player
    // can still read the final numbers.
    m_tally = StartRoutine(Hold());
}

Routine PanelMenuSquadInfoLevelUp::Hold() { co_await Seconds(TIME_HOLD); }
