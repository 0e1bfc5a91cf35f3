#include "fight/hud/PanelGamePlayerTagObject.h"

#include "engine/base/Fields.h"
#include "engine/ui/Widgets.h"
#include "engine/ui/pointer/TouchArea.h"
#include "fight/cards/Card.h"
#include "fight/controller/ControlsScript.h"
#include "fight/hands/Hands.h"
#include "fight/hud/HudSides.h"
#include "fight/hud/PanelGameAssistObject.h"
#include "fight/hud/buttons/FightButtonHint.h"
#include "fight/input/PanelGameInput.h"
#include "fight/kinds/eButton.h"
#include "fight/moves/MoveMapBase.h"
#include "fight/teams/TagManager.h"
#include "fight/teams/TagPlayer.h"
#include "roster/CharacterDetails.h"
#include "ui/framework/UIManager.h"
#include "ui/shared/cards/PanelMenuSquadObject.h"

namespace {

constexpr float slideSeconds = 0.25f; // seconds to slide out, and again to slide in
constexpr float outside = 200.0f;
constexpr float lowerNudge = 22.0f;
constexpr Color dark{0.55f, 0.55f, 0.62f, 1.0f};

float ScaleAt(int place, bool isActive)
{
    if (isActive) return 1.0f;
    return place == 1 ? 0.8f : 0.65f;
}

Vec3 NudgeAt(int place) { return {0.0f, place > 1 ? lowerNudge : 0.0f, 0.0f}; }

}

void PanelGamePlayerTagObject::Describe(Fields& f)
{
    MEMBERS(f, objScale, objHealth, barHealth, textureCharacter, hint, objTogether, assist);
    MEMBERS(f, &PanelGamePlayerTagObject::OnButton_Tag);
    SKIPPED(f, _TagTeamIndex, _spot, _player, _isDark, m_isTappable);
}

void PanelGamePlayerTagObject::EnableTag(int i, bool isLeft, float health, bool active, const CharacterDetails& details)
{
    _spot = _TagTeamIndex = i;
    _player = isLeft;
    ShowWaiting(!active);
    SetTappable(!active);
    SetHealth(health);
    assist->ShowMember(isLeft, i);
    textureCharacter->SetTexture(PanelMenuSquadObject::GetCharacterTexture(&details));
    objScale->SetLocalScale(Vec3(ScaleAt(i, active)));
    objScale->SetLocalPosition(NudgeAt(i));
    Object().SetActive(true);
}

void PanelGamePlayerTagObject::DisableTag() { Object().SetActive(false); }

bool PanelGamePlayerTagObject::IsDefeated() const
{
    const TagTeam& team = *TagManager::Current().TeamOf(HudSides::PlayerOn(_player));
    return team.m_playerList.at(static_cast<size_t>(_TagTeamIndex))->IsDefeated;
}

void PanelGamePlayerTagObject::SetHealth(float health) { barHealth->SetValue(health, false); }

void PanelGamePlayerTagObject::ShowWaiting(bool waits) { objHealth->SetActive(waits); }

/// Sets whether a tap calls the member. The player can't call the opponent's partners.
void PanelGamePlayerTagObject::SetTappable(bool isTappable)
{
    m_isTappable = _player && isTappable;
    hint->deed = _spot == 1 ? FightDeed::Tag : FightDeed::Tag2;
    hint->Object().SetActive(m_isTappable);
    UpdateTapArea();
}

/// Lets the portrait take taps if these can call the member. During pins and holds, all taps belong to the quick-time
/// event.
void PanelGamePlayerTagObject::UpdateTapArea()
{
    if (auto* area = Get<TouchArea>())
        area->SetEnabled(m_isTappable && UIManager::GetStateGame() != UIManager::GameState::EVENT);
}

static bool StrikesTogether(const ControlsScript& fighter)
{
    const Ptr<MoveMapBase> moves = fighter.GetMyMoveMap();
    const Ptr<Card> card = moves ? moves->PeekCardForButton(eButton::TAG, nullptr) : nullptr;
    return card && card->isSpecial();
}

/// Darkens members who can't come in now.
void PanelGamePlayerTagObject::OnFrame()
{
    constexpr float seconds = 0.15f;
    UpdateTapArea();
    const bool isWaiting = _player && _spot > 0;
    const bool isDark = isWaiting && (IsDefeated() || !Hands::Of(KRN::localPlayer).CanCallPartner());
    objTogether->SetActive(isWaiting && !isDark && StrikesTogether(*KRN::GetLocalFighter()));
    if (std::exchange(_isDark, isDark) == isDark) return;
    TweenColor::Begin(textureCharacter->Object(), seconds, isDark ? dark : Color());
    TweenAlpha::Begin(hint->Object(), seconds, isDark ? dark.r : 1.0f);
}

void PanelGamePlayerTagObject::MoveTag(int newIndex, float offset, bool active, bool instant)
{
    _spot = newIndex;
    StopAllRoutines();
    StartRoutine(DelayedMoveTag(newIndex, offset, active, instant));
}

Routine PanelGamePlayerTagObject::DelayedMoveTag(int newIndex, float offset, bool active, bool instant)
{
    const float seconds = instant ? 0.0f : slideSeconds;
    const float away = _player ? -outside : outside;
    const Vec3 place{0.0f, -offset * static_cast<float>(newIndex), 0.0f};
    SetTappable(false);
    if (!instant) {
        TweenPosition::Begin(Object(), seconds, {away, Object().LocalPosition().y, 0.0f}, {.ease = Ease::InOut});
        co_await Seconds(seconds);
    }
    Object().SetLocalPosition({away, place.y, 0.0f});
    TweenPosition::Begin(Object(), seconds, place, {.ease = Ease::InOut});
    TweenScale::Begin(*objScale, seconds, Vec3(ScaleAt(newIndex, active)), {.ease = Ease::InOut});
    objScale->SetLocalPosition(NudgeAt(newIndex));
    ShowWaiting(!active);
    if (!instant) co_await Seconds(seconds);
    SetTappable(!active);
}

void PanelGamePlayerTagObject::OnButton_Tag() { PanelGameInput::OnAttemptTagEvent3v3(true, _TagTeamIndex); }
