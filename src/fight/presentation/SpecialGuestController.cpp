/*
 * Keeps one hidden figure for each guest name and shows it when a card calls for it. Initialiaze
 * goes through a team's decks and lets Invite build the figures and give them the cards' clips.
 * PlayGuest, StopGuest and SetAnimationSpeed look a figure up by the card's guest name, so they do
 * nothing for a guest who wasn't invited before. In between, Step moves the clips of the visible
 * guests on.
 */
#include "fight/presentation/SpecialGuestController.h"

#include "core/helpers/StringIdentifier.h"
#include "determinism/snapshot/FightObjects.h"
#include "engine/anim/Animator.h"
#include "engine/anim/Clip.h"
#include "engine/anim/MotionSmoother.h"
#include "engine/base/Fields.h"
#include "engine/data/Resources.h"
#include "engine/data/Texts.h"
#include "engine/scene/SceneObject.h"
#include "engine/ui/layout/ObjectTemplate.h"
#include "fight/cards/Card.h"
#include "fight/cards/Deck.h"
#include "fight/controller/ControlsScript.h"
#include "fight/engine/KRN.h"
#include "fight/engine/KRNCharacterInfo.h"
#include "fight/events/NoticeEvents.h"
#include "fight/moves/AnimatorControl.h"
#include "fight/presentation/LivingFace.h"
#include "fight/presentation/LooseParts.h"
#include "fight/presentation/QuickCharacterController.h"
#include "fight/teams/TagManager.h"
#include "fight/teams/TagPlayer.h"
#include "fight/teams/TagTeam.h"
#include "roster/CharacterDetails.h"
#include "roster/Warehouse.h"
#include "services/logging/GameLog.h"

/// Shows the guest's name, since the player wouldn't know who it is.
static void Introduce(const std::string& guest, int player)
{
    const auto who = EnumFrom<eCharacterNames>(guest);
    const ControlsScript* cheered = KRN::GetControlsScript(player);
    // A guest whose name isn't among eCharacterNames still appears, but without a notice.
    if (!who || !cheered) return;
    const std::string name = Warehouse::Current().m_CharMasterCollection.GetCharacterNameDisplay(*who);
    NoticeEvents::OnUpdateActionEvent(
        player, Texts::Format("k_GUEST_CHEERS", name, cheered->m_CharacterDetailsRef->NameDisplay()),
        NoticeEvents::usualSeconds, {});
}

/// Whether the character fights in this match, so that it can't also be a guest.
static bool Fights(const std::string& name)
{
    // Goes through whole teams, so a member who is waiting outside the ring also keeps the guest
    // of that name away.
    for (const Ptr<TagTeam>& team : {TagManager::Current().m_playerTagTeam, TagManager::Current().m_opponentTagTeam})
        for (const Ptr<TagPlayer>& member : team->m_playerList)
            if (member->m_charInfo->characterName == name) return true;
    return false;
}

void SpecialGuestController::Initialiaze(const TagTeam& team)
{
    for (const Ptr<TagPlayer>& member : team.m_playerList)
        for (const auto& [key, card] : member->m_currentDeck->m_cardDict)
            if (card->m_isGuestInvolved) Invite(*card);
}

void SpecialGuestController::Invite(const Card& card)
{
    // Both are loaded before m_charDict is touched, so a guest who can't come leaves no empty
    // entry there.
    const auto clip = Resources::Load<Clip>("animations/" + card.m_guestAnimName);
    const auto model = Resources::Load<ObjectTemplate>(
        "06_CharacterAssets/" + StringIdentifier::GetMaleFemaleString(card.m_isGuestMale) + "/" + card.m_guestName);
    if (!clip || !model) return GameLog::Error("The guest of a card can't come: " + card.m_guestName);
    // The first card with this name creates an empty entry, which is filled below. Two cards with
    // the same guest but different clips share one figure that has both clips.
    Ref<AnimatorControl>& guest = m_charDict[card.m_guestName];
    if (!guest) {
        SceneObject& figure = model->Instantiate(&Object());
        auto& looks = figure.GetOrAdd<QuickCharacterController>();
        looks.SetRenderers();
        looks.SetWeaponBones();
        looks.ManageAccessories();
        figure.GetOrAdd<Animator>();
        figure.Add<MotionSmoother>();
        figure.Add<LivingFace>();
        figure.Add<LooseParts>();
        guest = figure.Add<AnimatorControl>();
        guest->overrideAnimatorUpdate = true;
        // The first card's clip serves as the default, and is added again below under its own
        // name, by which PlayGuest plays it.
        guest->SetDefaultClip(clip, "default", 1.0f, WrapMode::ClampForever);
        figure.SetActive(false);
        FightObjects::Add(figure);
    }
    // Reached for new and known figures alike. Cards that share both guest and clip add the clip
    // once.
    if (!guest->GetAnimationData(card.m_guestAnimName))
        guest->AddClip(clip, card.m_guestAnimName, 1.0f, WrapMode::ClampForever);
}

AnimatorControl* SpecialGuestController::Find(const Card& card) const
{
    // Unlike operator[], find adds no empty entry for an unknown name.
    const auto found = m_charDict.find(card.m_guestName);
    return found == m_charDict.end() ? nullptr : found->second.Get();
}

SceneObject* SpecialGuestController::GetGuestObject(const Card& card) const
{
    const AnimatorControl* guest = Find(card);
    return guest ? &guest->Object() : nullptr;
}

void SpecialGuestController::PlayGuest(const Card& card, int playerNum)
{
    AnimatorControl* guest = Find(card);
    if (!guest || Fights(card.m_guestName)) return;
    const bool isPlayer = playerNum == 1;
    guest->Object().SetLocalPosition(Vec3(0.0f));
    // Player 1's guest is turned by 90 degrees and the other player's by -90, with the clip
    // mirrored to match.
    guest->Object().SetLocalRotation(FromEuler({0.0f, isPlayer ? 90.0f : -90.0f, 0.0f}));
    guest->Object().SetActive(true);
    guest->Play(card.m_guestAnimName, 0.0f, 0.0f, !isPlayer);
    // Undoes what SetAnimationSpeed may have left from an earlier appearance, since StopGuest
    // doesn't reset it.
    guest->SetSpeed(1.0f);
    Introduce(card.m_guestName, playerNum);
}

void SpecialGuestController::StopGuest(const Card& card)
{
    // The figure and its clips stay loaded, so the same guest can come again.
    if (SceneObject* guest = GetGuestObject(card)) guest->SetActive(false);
}

void SpecialGuestController::SetAnimationSpeed(const Card& card, float speed)
{
    if (AnimatorControl* guest = Find(card)) guest->SetSpeed(speed);
}

void SpecialGuestController::Step()
{
    for (const auto& [name, guest] : m_charDict)
        if (guest && guest->IsActive()) guest->DoFixedUpdate();
}

// The map is left out here; Invite hands the figures themselves to FightObjects.
void SpecialGuestController::Describe(Fields& f) { SKIPPED(f, m_charDict); }
