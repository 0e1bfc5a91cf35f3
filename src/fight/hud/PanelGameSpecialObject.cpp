#include "fight/hud/PanelGameSpecialObject.h"

#include "engine/base/Fields.h"
#include "engine/data/Texts.h"
#include "engine/scene/Time.h"
#include "engine/ui/Widgets.h"
#include "engine/ui/drawing/SpriteAtlas.h"
#include "fight/cards/Card.h"
#include "fight/hud/buttons/FightButtonHint.h"
#include "fight/input/PanelGameInput.h"
#include "fight/kinds/eRefusal.h"

#include <algorithm>
#include <cmath>

namespace {

// Sizes of the buttons; the first one is for the greatest special.
constexpr float scales[] = {0.7f, 0.6f, 0.5f};
constexpr const char* tiers[] = {"k_CARD_TIER_SUPER", "k_CARD_TIER_SIGNATURE", "k_CARD_TIER_SPECIAL"};
constexpr Color greyColor{0.50196f, 0.51373f, 0.51765f, 0.7f};

}

void PanelGameSpecialObject::Describe(Fields& f)
{
    MEMBERS(f, objSpecial, objScale, spriteIcon, objWords, labelTier, labelName, spriteButton, spriteGlow, objModifier,
            objWinWith, objReversal, spriteReversal, spriteReversalFill, spriteCharge, hint, colorButtonDefault,
            colorButtonStolen, colorIconDefault, colorIconStolen);
    MEMBERS(f, &PanelGameSpecialObject::OnButton_Select);
    SKIPPED(f, stateReversal, stateReady, stateBlocked, stateHeldUp, stateDark, m_hasReversed, _cost, _iconColor, _map,
            _scale, _player, _shakeSeconds, _restX, m_tier, m_tierText, m_toldSeconds);
}

/// The sign for moves of this kind.
static std::string SignOf(eCardIcon kind)
{
    switch (kind) {
    case eCardIcon::AERIAL:
        return "SpecialAerial";
    case eCardIcon::HOLD:
        return "SpecialHold";
    case eCardIcon::STRIKE:
        return "SpecialStrike";
    case eCardIcon::THROW:
        return "SpecialThrow";
    case eCardIcon::WEAPON:
        return "SpecialModWeapon";
    case eCardIcon::SMASH:
        return "SpecialSmash";
    case eCardIcon::KICK:
        return "SpecialKick";
    case eCardIcon::CHOKE:
        return "SpecialChoke";
    default:
        return {};
    }
}

std::string PanelGameSpecialObject::GetIcon(const Card& card)
{
    const std::string picture = "Move" + EnumText(card.m_myButton);
    return SpriteAtlas::Find(picture) ? picture : SignOf(card.m_icon);
}

void PanelGameSpecialObject::InitSpecial(int i, eButton map, bool isLeft)
{
    _scale = scales[i];
    ShowAwaited(false);
    _map = map;
    _player = isLeft;
    if (hint) hint->SetSpecial(map);
    m_tier = tiers[i];
    DisableSpecial();
}

void PanelGameSpecialObject::ScaleWords(float scale, float room)
{
    constexpr float gap = 12.0f; // between two names
    for (auto label : {labelName, labelTier}) {
        if (label) label->SetWidth(static_cast<int>((room - gap) / scale));
    }
    if (objWords) objWords->SetLocalScale(Vec3(scale));
    if (hint) hint->Object().SetLocalScale(Vec3(scale));
}

void PanelGameSpecialObject::EnableSpecial(const Card& card, bool isBlocked)
{
    _cost = card.m_cost;
    const bool isStolen = card.m_isStolenSignature;
    const std::string icon = isStolen ? "SpecialSteal" : GetIcon(card);
    spriteIcon->SetSpriteName(icon);
    spriteReversal->SetSpriteName(icon);
    _iconColor = isStolen ? colorIconStolen : colorIconDefault;
    const Color color = isStolen ? colorButtonStolen : colorButtonDefault;
    spriteButton->SetColor(color);
    spriteGlow->SetColor(color);
    stateBlocked = isBlocked;
    labelName->SetText(_player ? Texts::Get(card.m_name) : std::string());
    const bool isWithTable = card.m_isModifierActive && !card.m_alwaysModifierOn;
    objModifier->SetActive(isWithTable);
    const std::string tier = Texts::Get(m_tier);
    m_tierText = isWithTable ? Texts::Format("k_CARD_TIER_TABLE", tier) : tier;
    ShowTier();
    Object().SetActive(true);
    ShowFace();
}

void PanelGameSpecialObject::ShowTier()
{
    constexpr Color usual{1.0f, 0.914f, 0.659f, 1.0f};
    if (!labelTier || m_toldSeconds > 0.0f) return;
    labelTier->SetText(m_tierText);
    labelTier->SetColor(usual);
}

void PanelGameSpecialObject::SetBlocked(bool isBlocked)
{
    stateBlocked = isBlocked;
    ShowFace();
}

void PanelGameSpecialObject::UpdateSpecial(float energy, bool isForbidden, bool mayPress)
{
    spriteCharge->SetFillAmount(_cost > 0.0f ? std::min(energy / _cost, 1.0f) : 1.0f);
    const bool isReady = energy >= _cost && !isForbidden;
    if (stateReversal || (isReady == stateReady && mayPress != stateHeldUp)) return;
    stateReady = isReady;
    stateHeldUp = !mayPress;
    ShowFace();
}

void PanelGameSpecialObject::Darken()
{
    stateDark = true;
    ShowFace();
}

void PanelGameSpecialObject::ReversalSpecial(float time)
{
    stateReversal = time > 0.0f;
    stateDark = false;
    ShowFace();
    StopAllRoutines();
    if (stateReversal && Object().IsActive()) StartRoutine(DelayedReversal(time));
}

void PanelGameSpecialObject::ShowFace()
{
    objSpecial->SetActive(IsLit() && !stateReversal);
    spriteIcon->SetColor(IsLit() ? _iconColor : greyColor);
    spriteGlow->Object().SetActive(IsLit());
    objReversal->SetActive(stateReversal);
    if (hint) hint->Object().SetActive(IsLit() || stateReversal);
}

Routine PanelGameSpecialObject::DelayedReversal(float seconds)
{
    for (float left = seconds; left > 0.0f; left -= Time::Delta()) {
        spriteReversalFill->SetFillAmount(left / seconds);
        co_await NextFrame();
    }
    spriteReversalFill->SetFillAmount(0.0f);
}

void PanelGameSpecialObject::ShowAwaited(bool isAwaited)
{
    constexpr float larger = 1.15f;
    objScale->SetLocalScale(Vec3(isAwaited ? _scale * larger : _scale));
}

void PanelGameSpecialObject::Refuse(eRefusal why)
{
    constexpr float toBeRead = 1.5f; // seconds
    constexpr Color badNews{1.0f, 0.612f, 0.549f, 1.0f};
    if (_shakeSeconds < 0.0f) _restX = objScale->LocalPosition().x;
    _shakeSeconds = 0.0f;
    if (!labelTier) return;
    m_toldSeconds = toBeRead;
    labelTier->SetText(Texts::Get("k_REFUSED_" + EnumText(why)));
    labelTier->SetColor(badNews);
}

void PanelGameSpecialObject::OnFrame()
{
    if (m_toldSeconds > 0.0f) {
        m_toldSeconds -= Time::UnscaledDelta();
        ShowTier();
    }
    // how a button shakes: seconds; units to each side; speed in radians a second
    constexpr float duration = 0.3f, width = 12.0f, turns = 45.0f;
    if (_shakeSeconds < 0.0f) return;
    _shakeSeconds += Time::UnscaledDelta();
    if (_shakeSeconds >= duration) return OnDeactivated();
    const float calm = 1.0f - _shakeSeconds / duration;
    objScale->SetLocalX(_restX + calm * std::sin(turns * _shakeSeconds) * width);
}

void PanelGameSpecialObject::OnDeactivated()
{
    if (std::exchange(_shakeSeconds, -1.0f) >= 0.0f) objScale->SetLocalX(_restX);
}

void PanelGameSpecialObject::OnPress(bool isPressed)
{
    if (!isPressed) return;
    m_hasReversed = stateReversal;
    if (stateReversal) PanelGameInput::OnAttemptReversalEvent(_map);
}

void PanelGameSpecialObject::OnButton_Select()
{
    if (!std::exchange(m_hasReversed, false)) PanelGameInput::OnAttemptSpecialEvent(_map);
}
