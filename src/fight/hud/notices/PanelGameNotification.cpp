#include "fight/hud/notices/PanelGameNotification.h"

#include "core/audio/AudioManager.h"
#include "determinism/run/DeterminismMode.h"
#include "engine/base/Fields.h"
#include "engine/data/Texts.h"
#include "engine/render/Camera.h"
#include "engine/render/Screen.h"
#include "engine/ui/UiRoot.h"
#include "engine/ui/Widgets.h"
#include "engine/ui/widgets/UiBounds.h"
#include "fight/abilities/AdvanceAbility.h"
#include "fight/camera/ViewKeeper.h"
#include "fight/controller/ControlsScript.h"
#include "fight/engine/KRN.h"
#include "fight/episodes/FightBase.h"
#include "fight/events/ArenaEvents.h"
#include "fight/flow/LevelManager.h"
#include "fight/hud/HudSides.h"
#include "fight/hud/PanelGamePlayer.h"
#include "fight/hud/PanelGameSpecial.h"
#include "fight/hud/notices/PanelGameNotificationAbilities.h"
#include "fight/hud/notices/PanelGameNotificationBanner.h"
#include "fight/physics/HitBoxesScript.h"
#include "fight/presentation/ArenaManager.h"
#include "fight/presentation/BodyVolume.h"
#include "fight/teams/ManagerPower.h"
#include "game/GameManager.h"
#include "ui/framework/UIManager.h"

#include <algorithm>
#include <cmath>
#include <utility>

namespace {

constexpr float comboSeconds = 2.0f;
constexpr float riseSeconds = 0.75f;
constexpr float fadeSeconds = 0.4f; // the last part of its rise, in which a number fades
constexpr float flashSeconds = 0.45f;
constexpr float popSeconds = 0.125f;
constexpr float riseUnits = 80.0f;

void PopUp(SceneObject& object, float scale, float size = 1.0f)
{
    object.SetLocalScale(Vec3(scale * size));
    TweenScale::Begin(object, popSeconds, Vec3(size));
}

std::string DamageText(int damage, NoticeEvents::HitMark mark)
{
    using enum NoticeEvents::HitMark;
    if (mark != None) return Texts::Format(mark == Critical ? "k_DAMAGE_CRITICAL" : "k_DAMAGE_BLOCKED", damage);
    return (damage > 0 ? "+" : "") + Texts::Fill("{0:n0}", damage);
}

}

void PanelGameNotification::Describe(Fields& f)
{
    PanelBase::Describe(f);
    MEMBERS(f, objLeft, objRight, objComboPlayer, objActionPlayer, objMovePlayer, objTalentActionPlayer,
            objComboOpponent, objActionOpponent, objMoveOpponent, objSuper, objAbilityPlayer, objAbilityOpponent,
            objCriticalFlash, objDamagePlayer, objDamageOpponent, animatedLabelText, labelPinCount, colorSignatureMatch,
            colorDamagePositive, colorDamageNegative, colorDamageCritical, comboFirst, comboLast, maxGradientHitCount);
    SKIPPED(f, m_super, m_numbers, m_combos, m_picture);
}

void PanelGameNotification::InitializePanel()
{
    FitWindow();
    untilDestroyed.Add(Screen::SizeChanged(), this, &PanelGameNotification::FitWindow);
    constexpr float besideManager = -190.0f; // leaves space for the manager's button at the edge
    if (ManagerInFight()) objAbilityOpponent->Object().SetLocalX(besideManager);
    for (PanelGameNotificationBanner* banner : Banners()) banner->HideBesideScreen();
    if (const FightBase* fight = GameManager::CurrentFight(); fight && IsForSignatures(fight->m_matchType))
        objComboPlayer->Object().GetInChildren<Sprite>(true)->SetColor(colorSignatureMatch);
    animatedLabelText->SetAlpha(0.0f);
    labelPinCount->SetAlpha(0.0f);
    m_numbers = {MakeNumbers(*objDamagePlayer), MakeNumbers(*objDamageOpponent)};
    untilDestroyed.Add(OnUpdateAbilityEvent, this, &PanelGameNotification::OnUpdateAbility);
    untilDestroyed.Add(OnRemoveAbilityEvent, this, &PanelGameNotification::OnRemoveAbility);
    untilDestroyed.Add(OnUpdateComboEvent, this, &PanelGameNotification::OnUpdateCombo);
    untilDestroyed.Add(OnUpdateDamageEvent, this, &PanelGameNotification::OnUpdateDamage);
    untilDestroyed.Add(OnUpdateActionEvent, this, &PanelGameNotification::OnUpdateAction);
    untilDestroyed.Add(OnUpdateTalentActionEvent, this, &PanelGameNotification::OnUpdateTalentAction);
    untilDestroyed.Add(OnUpdateMoveEvent, this, &PanelGameNotification::OnUpdateMove);
    untilDestroyed.Add(ArenaEvents::OnSuperEvent, this, &PanelGameNotification::ShowSuper);
    untilDestroyed.Add(OnUpdateAnimatedTextEvent, this, &PanelGameNotification::OnUpdateAnimatedText);
    untilDestroyed.Add(ArenaEvents::OnSetBigScreenCountEvent, this, &PanelGameNotification::ShowPinCount);
    untilDestroyed.Add(ArenaEvents::OnSetBigScreenTextEvent, this, &PanelGameNotification::ShowCall);
    untilDestroyed.Add(OnUpdateResetEvent, this, &PanelGameNotification::OnUpdateReset);
    m_picture = ForPicture(PictureStage::SURROUNDINGS, [this] { PlaceNumbers(); });
}

std::vector<PanelGameNotificationBanner*> PanelGameNotification::Banners() const
{
    return {objComboPlayer.Get(),   objActionPlayer.Get(),   objMovePlayer.Get(),   objTalentActionPlayer.Get(),
            objComboOpponent.Get(), objActionOpponent.Get(), objMoveOpponent.Get(), objSuper.Get()};
}

PanelGameNotification::Numbers PanelGameNotification::MakeNumbers(SceneObject& group)
{
    Numbers numbers{group, group.LocalPosition().y, {group.GetInChildren<Label>(true)}};
    while (numbers.labels.size() < INIT_LABELS)
        numbers.labels.push_back(SceneObject::Copy(numbers.labels.front()->Object(), &group).Get<Label>());
    for (const Ref<Label>& label : numbers.labels) label->SetAlpha(0.0f);
    return numbers;
}

// --- Banners

void PanelGameNotification::OnUpdateAction(int num, const std::string& name, float time, std::string_view)
{
    (HudSides::SlotOf(num) == 1 ? objActionPlayer : objActionOpponent)->ShowText(name, time);
}

void PanelGameNotification::OnUpdateMove(int num, const std::string& name, float time)
{
    if (name == m_super) return;
    (HudSides::SlotOf(num) == 1 ? objMovePlayer : objMoveOpponent)->ShowText(name, time);
}

/// Lets the name come in from the attacker's side.
void PanelGameNotification::ShowSuper(int num, const std::string& name)
{
    constexpr float seconds = 0.6f, belowFace = -300.0f;
    m_super = name;
    OnUpdateMove(num, {}, 0.0f); // it may have been told already
    objSuper->Object().SetLocalY(belowFace);
    objSuper->isLeft = HudSides::SlotOf(num) == 1;
    objSuper->HideBesideScreen();
    objSuper->Show(name, seconds);
}

void PanelGameNotification::OnUpdateTalentAction(const std::string& name, float time)
{
    objTalentActionPlayer->ShowText(name, time);
}

void PanelGameNotification::OnUpdateCombo(int player, int opponent) { m_combos.Set({player, opponent}); }

void PanelGameNotification::ShowCombos()
{
    const Combos combos = m_combos.Now();
    const float seconds = comboSeconds - m_combos.Age();
    ShowCombo(HudSides::IsLeft(true) ? *objComboPlayer : *objComboOpponent, combos[0], seconds);
    ShowCombo(HudSides::IsLeft(true) ? *objComboOpponent : *objComboPlayer, combos[1], seconds);
}

void PanelGameNotification::ShowCombo(PanelGameNotificationBanner& banner, int count, float seconds)
{
    if (count <= 1 || seconds <= 0.0f) return banner.HideBesideScreen();
    const float part =
        maxGradientHitCount > 0 ? static_cast<float>(count - 1) / static_cast<float>(maxGradientHitCount) : 1.0f;
    banner.Show(Text::Format("{0}x", count), seconds);
    banner.label->SetColor(Color::Blend(comboFirst, comboLast, std::min(part, 1.0f)));
    PopUp(banner.label->Object(), 1.5f);
}

// --- Abilities by name

void PanelGameNotification::OnUpdateAbility(int player, eCharacterNames id, Ptr<AbilityBase> ability, float time)
{
    const auto* advance = dynamic_cast<const AdvanceAbility*>(ability.Get());
    if (advance && !advance->IsShown()) return;
    (HudSides::SlotOf(player) == 1 ? objAbilityPlayer : objAbilityOpponent)->Show(id, *ability, time);
}

void PanelGameNotification::OnRemoveAbility(int player, eAbilityCategoryType category)
{
    (HudSides::SlotOf(player) == 1 ? objAbilityPlayer : objAbilityOpponent)->Remove(category);
}

// --- Numbers

void PanelGameNotification::OnUpdateDamage(int player, int damage, HitMark mark, bool tally)
{
    // false while the best moves are shown again behind the results, and while a super is announced: a number would
    // stand in the attacker's face
    const bool isSeen = Object().IsActive() && !ViewKeeper::ShowsFace();
    if (!isSeen || !DeterminismMode::ShowsNow(std::to_string(damage), player) ||
        (damage == 0 && GameManager::Mode() == eGameMode::TRAINING))
        return;
    Numbers& numbers = m_numbers[player == 1 ? 0 : 1];
    Label& label = *numbers.labels[numbers.next];
    // whether the label already shows a part of this damage, so that its number only has to grow
    const bool isGrowing = tally && label.Alpha() == 1.0f;
    label.SetText(DamageText(damage, mark));
    TextFollowCharacter(numbers, label, player == 1);
    numbers.isNew = true;
    label.SetColor(mark == HitMark::Critical ? colorDamageCritical
                   : damage < 0              ? colorDamageNegative
                                             : colorDamagePositive);
    label.Object().SetLocalScale(Vec3(1.0f));
    const float group = numbers.group->LocalPosition().x;
    const float x =
        isGrowing ? label.Object().LocalPosition().x : WithinPicture(label, group + PlaceBesideOthers(numbers)) - group;
    TweenPosition::Begin(label.Object(), 0.0f, {x, 0.0f, 0.0f});
    TweenAlpha::Begin(label.Object(), 0.0f, 1.0f);
    if (tally) return;
    numbers.next = (numbers.next + 1) % numbers.labels.size();
    TweenPosition::Begin(label.Object(), riseSeconds, {x, riseUnits, 0.0f});
    TweenAlpha::Begin(label.Object(), fadeSeconds, 0.0f, {.delay = riseSeconds - fadeSeconds});
    PopUp(label.Object(), 1.25f, mark == HitMark::Blocked ? 0.65f : mark == HitMark::Critical ? 1.2f : 1.0f);
    if (mark != HitMark::Critical) return;
    AudioManager::Instance().PlayAudio(eAudioSource::UI, "Critical_hit");
    TweenAlpha::Begin(*objCriticalFlash, 0.0f, 1.0f);
    TweenAlpha::Begin(*objCriticalFlash, flashSeconds, 0.0f);
}

/// Places new numbers by the bodies in the picture, since blows are drawn in other poses than the fight computes with.
/// After a cut, the camera sees the fighters elsewhere, so their numbers go there, too. They would stand in a face.
void PanelGameNotification::PlaceNumbers()
{
    for (const bool isPlayer : {true, false}) {
        Numbers& numbers = m_numbers[isPlayer ? 0 : 1];
        if (!std::exchange(numbers.isNew, false) && !ViewKeeper::HasCut()) continue;
        const Label& newest = **std::ranges::max_element(numbers.labels, {}, &Label::Alpha);
        if (newest.Alpha() > 0.0f) TextFollowCharacter(numbers, newest, isPlayer);
    }
}

/// Returns where the next number appears, so that it doesn't lie on those that have just begun to rise: in turns to
/// their right and to their left.
float PanelGameNotification::PlaceBesideOthers(const Numbers& numbers)
{
    constexpr float outOfTheWay = 60.0f, gap = 40.0f;
    float left = 0.0f, right = 0.0f;
    for (const Ref<Label>& label : numbers.labels) {
        const Vec3 place = label->Object().LocalPosition();
        if (label == numbers.labels[numbers.next] || label->Alpha() <= 0.0f || place.y >= outOfTheWay) continue;
        left = std::min(left, place.x - label->PrintedSize().x * 0.5f - gap);
        right = std::max(right, place.x + label->PrintedSize().x * 0.5f + gap);
    }
    const float half = numbers.labels[numbers.next]->PrintedSize().x * 0.5f;
    return right == 0.0f ? 0.0f : numbers.next % 2 == 0 ? left - half : right + half;
}

/// Moves a place for a number so that the whole number is seen, between the portraits of both teams.
float PanelGameNotification::WithinPicture(const Label& number, float x)
{
    constexpr float margin = 170.0f; // units
    const float half = number.PrintedSize().x * 0.5f;
    const float farthest = std::max(UIManager::GetRelativeSize().x * 0.5f - half - margin, 0.0f);
    return std::clamp(x, -farthest, farthest);
}

void PanelGameNotification::FitWindow()
{
    const float side = UIManager::GetRelativeSize().x / 2.0f;
    objLeft->SetLocalX(-side);
    objRight->SetLocalX(side);
}

/// What the HUD can show below the health bars: the clock, running abilities and the opponent's specials.
static std::vector<const SceneObject*> PartsBelowBars()
{
    const UIManager* screens = UIManager::GetInstance();
    if (!screens || !screens->_pnlGamePlayer || !screens->_pnlGameSpecial) return {};
    const auto& bars = *screens->_pnlGamePlayer->Get<PanelGamePlayer>();
    const auto& specials = *screens->_pnlGameSpecial->Get<PanelGameSpecial>();
    return {bars.objTimer.Get(), &bars.gridAbilityPlayer->Object(), &bars.gridAbilityOpponent->Object(),
            &specials.gridSpecialsOpponent->Object()};
}

/// The highest place at which a number can start to rise without touching other parts of the HUD.
float PanelGameNotification::HighestPlace(const Label& number, float x) const
{
    const Vec2 half = number.PrintedSize() / 2.0f;
    float highest = 330.0f; // below the health bars and the ladder's meter
    for (const SceneObject* part : PartsBelowBars()) {
        const Vec4 taken = part->IsActive() ? UiBounds::InParent(*part) : Vec4(0.0f);
        if (taken.x >= taken.z) continue;
        const Vec3 first = Object().ToLocal(part->Parent()->ToWorld({taken.x, taken.y, 0.0f}));
        const Vec3 last = Object().ToLocal(part->Parent()->ToWorld({taken.z, taken.w, 0.0f}));
        if (x - half.x < std::max(first.x, last.x) && x + half.x > std::min(first.x, last.x))
            highest = std::min(highest, first.y - half.y - riseUnits);
    }
    return highest;
}

/// Numbers are shown above the head and hat of their fighter. If the bars leave no room there, they are shown beside
/// the head, on the side without the opponent; if the player doesn't see the head, at a fixed place.
void PanelGameNotification::TextFollowCharacter(const Numbers& numbers, const Label& number, bool isPlayer)
{
    constexpr float besideHead = 145.0f; // units from the middle of the head to the number's edge
    constexpr float aroundHead = 0.22f;  // metres from the middle of the head to the place above it
    constexpr float aboveLying = 0.9f;   // metres from the mat to above a fighter who lies there, with the other on top
    const ControlsScript* fighter = KRN::GetControlsScript(isPlayer ? 1 : 2);
    const Camera* camera = Camera::Main();
    const Vec2 half = number.PrintedSize() / 2.0f;
    const float side = UIManager::GetRelativeSize().x / 4.0f;
    Vec3 place{HudSides::IsLeft(isPlayer) ? -side : side, numbers.height, 0.0f};
    const ViewKeeper::AsDrawn view;
    const auto seen = [&](Vec3 point) {
        Vec2 at(camera->WorldToScreen(point));
        if (camera->isMirrored) at.x = camera->PixelRect().width - at.x;
        return Object().ToLocal(UiRoot::ScreenToWorld(at));
    };
    const Vec3 head = fighter ? fighter->myHitBoxesScript->GetPosition(BodyPart::head) : Vec3(0.0f);
    const Vec3 at = fighter && camera ? camera->WorldToScreen(head) : Vec3(0.0f);
    if (at.z > 0.0f && camera->PixelRect().Contains(Vec2(at))) {
        // the top of a bowed head lies before the opponent's face
        const float top = std::max({TopOf(*fighter->character).y, head.y + aroundHead, aboveLying});
        place = seen({head.x, top, head.z}) + Vec3(0.0f, half.y, 0.0f);
        if (const ControlsScript* opponent = fighter->opControlsScript.Get()) {
            const Vec3 face = opponent->myHitBoxesScript->GetPosition(BodyPart::head), other = seen(face),
                       above = seen({face.x, std::max(TopOf(*opponent->character).y, face.y + aroundHead), face.z});
            const float wide = above.y - other.y;
            // an opponent who lies on the fighter has the head where the number would be
            if (std::abs(place.x - other.x) < half.x + wide && place.y + half.y > other.y - wide)
                place.y = std::max(place.y, above.y + half.y);
            if (place.y > HighestPlace(number, place.x))
                place.x += std::copysign(half.x + besideHead, place.x - other.x);
        }
    }
    place.x = WithinPicture(number, place.x);
    numbers.group->SetLocalPosition({place.x, std::min(place.y, HighestPlace(number, place.x)), 0.0f});
}

/// Shows a number of the referee's count for a pin when the hand hits the mat.
void PanelGameNotification::ShowPinCount(int count)
{
    constexpr float stays = 0.8f, goes = 0.5f, begins = 2.0f;
    if (!ArenaManager::IsBeingFought() || !DeterminismMode::ShowsNow("Pin count", count)) return;
    labelPinCount->SetText(count > 0 ? std::to_string(count) : "");
    TweenAlpha::Begin(labelPinCount->Object(), 0.0f, 1.0f);
    TweenAlpha::Begin(labelPinCount->Object(), goes, 0.0f, {.delay = stays});
    PopUp(labelPinCount->Object(), begins);
}

/// Shows that the fight begins, or how a hold has ended.
void PanelGameNotification::ShowCall(const std::string& text, Color, float, float seconds)
{
    constexpr float longest = 2.0f, belowFighters = -225.0f;
    if (!ArenaManager::IsBeingFought() || !DeterminismMode::ShowsNow("Call: " + text)) return;
    objSuper->Object().SetLocalY(belowFighters);
    objSuper->Show(text, std::min(seconds, longest));
}

// --- Texts that fly to the middle of the picture

void PanelGameNotification::OnUpdateAnimatedText(Vec3 from, const std::string& text, float time)
{
    animatedLabelText->SetText(text);
    animatedLabelText->Object().SetLocalPosition(Object().ToLocal(from));
    StopAllRoutines();
    if (IsActive()) StartRoutine(FlyToMiddle(time));
}

Routine PanelGameNotification::FlyToMiddle(float time)
{
    constexpr float fadeInSeconds = 0.35f, comeSeconds = 0.75f, leaveSeconds = 0.25f;
    SceneObject& text = animatedLabelText->Object();
    TweenAlpha::Begin(text, fadeInSeconds, 1.0f);
    TweenPosition::Begin(text, comeSeconds, Vec3(0.0f), {.ease = Ease::Out});
    co_await Seconds(comeSeconds + time);
    TweenAlpha::Begin(text, leaveSeconds, 0.0f);
}

void PanelGameNotification::OnUpdateReset()
{
    StopAllRoutines();
    TweenAlpha::Begin(animatedLabelText->Object(), 0.0f, 0.0f);
    for (PanelGameNotificationBanner* banner : Banners()) banner->HideBesideScreen();
    objAbilityPlayer->Clear();
    objAbilityOpponent->Clear();
    for (const Numbers& numbers : m_numbers)
        for (const Ref<Label>& label : numbers.labels) label->SetText("");
}
