/*
 * Applies a developer's free changes of rank, level and overdrive straight to the player's
 * wrestler. The buttons that change something work out a target rank and level and hand them to
 * `Place`, which limits both, recomputes the wrestler, marks the save as changed, rewrites the
 * labels and tells the caller. `OnInit` has to come first, because `Place` and `Refresh` use the
 * wrestler and the callback without testing them for null.
 */
#include "screens/squad/details/PanelMenuSquadInfoDetailCheat.h"

#include "core/balancing/GameVariables.h"
#include "engine/base/Fields.h"
#include "engine/scene/ListedComponent.h"
#include "engine/ui/Widgets.h"
#include "player/save/PlayerSaveData.h"
#include "roster/CharacterDetails.h"

#include <algorithm>

LISTED_COMPONENT(PanelMenuSquadInfoDetailCheat);

void PanelMenuSquadInfoDetailCheat::Describe(Fields& f)
{
    using Cheat = PanelMenuSquadInfoDetailCheat;
    PanelBase::Describe(f);
    MEMBERS(f, labelRankCharacter, labelLevelCharacter, labelOverdriveCharacter);
    MEMBERS(f, &Cheat::OnButton_RankMinus, &Cheat::OnButton_RankPlus, &Cheat::OnButton_LevelMinus,
            &Cheat::OnButton_LevelPlus, &Cheat::OnButton_OverdriveMinus, &Cheat::OnButton_OverdrivePlus,
            &Cheat::OnButton_Max, &Cheat::OnButton_UnMax, &Cheat::OnButton_Close);
    SKIPPED(f, m_own, m_onMoved);
}

void PanelMenuSquadInfoDetailCheat::OnInit(std::shared_ptr<CharacterDetails> own, std::function<void()> onMoved)
{
    m_own = std::move(own);
    m_onMoved = std::move(onMoved);
    Refresh();
}

// Ranks and levels count from 0 here, so the result is an index, which `Refresh` shows plus 1.
// `at` throws for a rank outside the list, so `Place` limits the rank before it asks for the last
// level.
static int LastLevel(const CharacterDetails& who, int rank)
{
    return who.m_characterRankList.at(static_cast<size_t>(rank)).MaxLevel();
}

void PanelMenuSquadInfoDetailCheat::OnButton_Max() { Place(m_own->MaxRank(), LastLevel(*m_own, m_own->MaxRank())); }
void PanelMenuSquadInfoDetailCheat::OnButton_UnMax() { Place(0, 0); }
void PanelMenuSquadInfoDetailCheat::updateRank(int steps) { Place(m_own->m_currentRank + steps, 0); }
void PanelMenuSquadInfoDetailCheat::updateLevel(int steps)
{
    Place(m_own->m_currentRank, m_own->m_currentLevel + steps);
}

/// Changes the overdrive by adding or removing overdrive stones that suit every class, up to the number that the game
/// allows.
void PanelMenuSquadInfoDetailCheat::UpdateOverdrive(int stones)
{
    // Stones counted in `m_iCountAppliedODMatsMyType` use up the same limit: with a limit of 10
    // and 4 of those applied, 6 remain. If they exceed the limit, `room` is negative, and
    // `std::max` keeps the upper bound of `std::clamp` from falling below the lower one, which
    // would be undefined.
    const int room = GameVariables::Instance().CharData.MAX_OVERDRIVE_ITEM_COUNT - m_own->m_iCountAppliedODMatsMyType;
    m_own->m_iCountAppliedODMatsTrans = std::clamp(m_own->m_iCountAppliedODMatsTrans + stones, 0, std::max(room, 0));
    Place(m_own->m_currentRank, m_own->m_currentLevel);
}

void PanelMenuSquadInfoDetailCheat::Place(int rank, int level)
{
    m_own->m_currentRank = std::clamp(rank, 0, m_own->MaxRank());
    m_own->m_currentLevel = std::clamp(level, 0, LastLevel(*m_own, m_own->m_currentRank));
    m_own->m_currentXp = 0;
    m_own->InitCharacterDetails(true);
    PlayerSaveData::MarkDirty(eSave::MY_PLAYER);
    Refresh();
    m_onMoved();
}

void PanelMenuSquadInfoDetailCheat::Refresh()
{
    const auto show = [](Label& label, int value, int most) { label.SetText(Text::Format("{0} / {1}", value, most)); };
    show(*labelRankCharacter, m_own->m_currentRank + 1, m_own->MaxRank() + 1);
    show(*labelLevelCharacter, m_own->m_currentLevel + 1, LastLevel(*m_own, m_own->m_currentRank) + 1);
    labelOverdriveCharacter->SetText(std::to_string(m_own->m_OverDriveLevel));
}
