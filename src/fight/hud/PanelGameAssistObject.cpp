/*
 * Shows the assist state of one team member, and reacts when any member helps. ShowMember picks
 * side and index; from these, Member looks the member up anew each time, so no pointer to it is
 * kept. OnFrame updates the bar, the timer and the button, while the event connected in
 * OnActivated leads to OnHelp, which starts arrows or lightning. A press goes out as an event of
 * PanelGameInput and changes nothing here.
 */
#include "fight/hud/PanelGameAssistObject.h"

#include "determinism/run/DeterminismMode.h"
#include "engine/base/Fields.h"
#include "engine/render/Camera.h"
#include "engine/ui/Widgets.h"
#include "fight/abilities/assist/AADetails.h"
#include "fight/abilities/assist/AssistAbilityManager.h"
#include "fight/controller/ControlsScript.h"
#include "fight/effects/AssistAbilityElectricVfx.h"
#include "fight/engine/KRN.h"
#include "fight/hud/HudSides.h"
#include "fight/hud/buttons/FightButtonHint.h"
#include "fight/input/PanelGameInput.h"
#include "fight/teams/TagManager.h"
#include "fight/teams/TagPlayer.h"

#include <algorithm>
#include <cmath>

namespace {

using Category = AssistAbility::eCategory;

constexpr Color filling{1.0f, 1.0f, 1.0f, 0.78f}, full{0.0f, 0.957f, 1.0f, 1.0f};
constexpr Color healed{0.2f, 1.0f, 0.3f, 1.0f}, hurt{1.0f, 0.2f, 0.15f, 1.0f};
// The arrows travel from 46 units on one side of the middle to 46 on the other, 92 in three
// seconds.
constexpr float floatSeconds = 3.0f, floatWay = 46.0f;

const char* IconOf(const AADetails& details)
{
    // Only the first ability decides the icon, so the list must not be empty.
    switch (details.AAList.front().m_Category) {
    case Category::Heal:
        return "AbilityHealth";
    case Category::Defense:
        return "AbilityBlock";
    default:
        return "SpecialStrike";
    }
}

/// Seconds for which the member's help continues; 0 if it acts at once or isn't active.
float SecondsLeft(const AADetails& details)
{
    float left = 0.0f;
    // The longest ability counts: with 2.5 and 4 seconds left, the result is 4.
    for (const AssistAbility& ability : details.AAList) left = std::max(left, ability.TimeRemaining());
    return left;
}

}

void PanelGameAssistObject::Describe(Fields& f)
{
    MEMBERS(f, AABar, AAProgBar, buttonAssist, spriteAssist, hint, AATimerText, AAFloatingText, AADefeated);
    MEMBERS(f, &PanelGameAssistObject::OnButton_Assist);
    SKIPPED(f, m_isLeft, m_index, m_helps, m_lightning);
}

void PanelGameAssistObject::ShowMember(bool isLeft, int index)
{
    m_isLeft = isLeft;
    m_index = index;
    // Hides the arrows until OnHelp starts them.
    AAFloatingText->SetAlpha(0.0f);
    // The player presses the button, so it stands beside the portrait, with its key. The opponent's is only a sign: it
    // lies on the portrait's edge, since there is no room beside it.
    buttonAssist->SetLocalPosition(isLeft ? Vec3(104.0f, -48.0f, 0.0f) : Vec3(40.0f, -22.0f, 0.0f));
}

void PanelGameAssistObject::OnActivated()
{
    m_helps = AssistAbilityManager::OnAATriggered.Connect(
        [this](const AADetails& helper, const AssistAbility& ability) { OnHelp(helper, ability); });
}

Ptr<TagPlayer> PanelGameAssistObject::Member() const
{
    const Ptr<TagTeam>& team = TagManager::Current().TeamOf(HudSides::PlayerOn(m_isLeft));
    // A negative index becomes a huge number here and fails the range check below, so it yields
    // null.
    const auto index = static_cast<size_t>(m_index);
    return team && index < team->m_playerList.size() ? team->m_playerList[index] : nullptr;
}

void PanelGameAssistObject::OnFrame()
{
    const Ptr<TagPlayer> member = Member();
    const Ptr<AADetails> details = member ? member->m_assist : nullptr;
    const bool isDefeated = member && member->IsDefeated;
    AADefeated->SetActive(isDefeated);
    AABar->SetActive(details && !isDefeated);
    // shows the button for the member's help only while the member can help
    buttonAssist->SetActive(details && !isDefeated && details->IsBarFull() && !KRN::IsInSpecial());
    // The bar is switched on above only if there are details, which is why they can be
    // dereferenced here.
    if (AABar->IsActive()) UpdateProgress(*details);
}

void PanelGameAssistObject::UpdateProgress(const AADetails& details)
{
    AAProgBar->SetValue(details.AABarProgress, false);
    AAProgBar->foreground->SetColor(details.IsBarFull() ? full : filling);
    const float seconds = SecondsLeft(details);
    // Rounds up, so 2.1 seconds show as 3 and 0.4 as 1; a zero is never displayed, as the text is
    // then empty.
    AATimerText->SetText(seconds > 0.0f ? std::to_string(static_cast<int>(std::ceil(seconds))) : std::string());
    if (!buttonAssist->IsActive()) return;
    spriteAssist->SetSpriteName(IconOf(details));
    // Several members can be ready at once, but the key's hint appears only beside the one that
    // FirstReady returns. Addresses are compared, so this must be the same object and not a copy.
    hint->Object().SetActive(m_isLeft && AssistAbilityManager::FirstReady(KRN::IsLocal(1)) == &details);
}

void PanelGameAssistObject::OnButton_Assist()
{
    // The opponent's button is only a sign, so a press on it does nothing.
    if (m_isLeft) PanelGameInput::OnAttemptAssistEvent(m_index);
}

/// Shows rising arrows beside healed members, and falling ones beside hurt members.
void PanelGameAssistObject::OnHelp(const AADetails& helper, const AssistAbility& ability)
{
    // Heals concern the helper's own team, and direct hits the other one. Every portrait receives
    // the event and decides for itself.
    const bool isOwn = HudSides::IsLeft(helper.IsPlayer()) == m_isLeft;
    const bool heals = ability.m_Category == Category::Heal && isOwn;
    const bool hurts = ability.m_Category == Category::DirectHit && !isOwn;
    const Ptr<TagPlayer> member = Member();
    // Only the portrait of the helper itself sends lightning; otherwise each portrait would send
    // its own.
    if (ability.m_Category == Category::DirectHit && member == helper.TagPlayerRef) ShowLightning();
    if ((!heals && !hurts) || !member || member->IsDefeated || DeterminismMode::IsResimulating()) return;
    SceneObject& arrows = AAFloatingText->Object();
    AAFloatingText->SetText(heals ? "^^^" : "vvv");
    AAFloatingText->SetColor(heals ? healed : hurt);
    // Healing starts at -46 and rises to 46, a hit runs the other way; the horizontal place stays.
    arrows.SetLocalPosition({arrows.LocalPosition().x, heals ? -floatWay : floatWay, 0.0f});
    TweenPosition::Begin(arrows, floatSeconds, {arrows.LocalPosition().x, heals ? floatWay : -floatWay, 0.0f});
    TweenAlpha::Begin(arrows, floatSeconds, 0.0f, {.ease = Ease::In});
}

/// Lightning goes from the helper's picture to the fighter in the ring.
void PanelGameAssistObject::ShowLightning()
{
    constexpr float seconds = 1.0f;
    constexpr size_t bolts = 4;
    const Vec3 chest{0.0f, 1.2f, 0.0f};
    const Camera* camera = Camera::Main();
    const ControlsScript* victim = KRN::GetControlsScript(HudSides::PlayerOn(!m_isLeft));
    if (!camera || !victim || DeterminismMode::IsResimulating()) return;
    // Made at the first hit and kept for later ones.
    if (!m_lightning) m_lightning = AssistAbilityElectricVfx::Make();
    if (!m_lightning) return;
    const Vec3 target = victim->Object().Position() + chest;
    // Uses the target's depth as the camera sees it to place the effect behind this portrait.
    m_lightning->Object().SetPosition(AssistAbilityElectricVfx::Behind(Object(), camera->WorldToScreen(target).z));
    // All four bolts end at the same point.
    m_lightning->PlayLightingVfx(std::vector(bolts, target), seconds);
}
