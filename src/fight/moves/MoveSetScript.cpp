// The list of a fighter's moves, and their clips.
#include "fight/moves/MoveSetScript.h"

#include "core/balancing/GameVariables.h"
#include "determinism/run/DeterminismMode.h"
#include "engine/anim/Animator.h"
#include "engine/anim/LegacyAnimation.h"
#include "engine/base/Contains.h"
#include "engine/base/Fields.h"
#include "engine/scene/SceneObject.h"
#include "fight/cards/Deck.h"
#include "fight/combat/FrameLink.h"
#include "fight/controller/ControlsScript.h"
#include "fight/engine/KRN.h"
#include "fight/engine/KRNCharacterInfo.h"
#include "fight/flow/CallBackManager.h"
#include "fight/moves/AnimatorControl.h"
#include "fight/moves/LegacyControl.h"
#include "fight/moves/MoveInfo.h"
#include "fight/moves/MoveLoaders.h"
#include "fight/moves/MoveMapBase.h"
#include "fight/physics/HitBoxesScript.h"
#include "fight/teams/TagManager.h"
#include "fight/teams/TagPlayer.h"
#include "roster/CharacterDetails.h"

#include <algorithm>

namespace {

using Moves = MoveSetScript::Moves;

// the frames of events are counted at this rate, whatever the move's own rate is
constexpr float eventsPerSecond = 30.0f;
constexpr int lastCallFrames = 5; // frames before a move's end in which a special can still be reversed

// Appends the moves that are missing and keeps their order. A move that occurs twice in `more` is
// added once, because each test sees the moves added before it.
void AddNew(Moves& moves, const Moves& more)
{
    for (Ptr<MoveInfo> move : more)
        if (!Contains(moves, move)) moves.push_back(move);
}

/// The moves for the cards of both sides, including all members of the opposing team.
Moves MovesOfCards(const ControlsScript& fighter)
{
    const Ptr<Deck> deck = fighter.m_myTagPlayer ? fighter.m_myTagPlayer->m_currentDeck : nullptr;
    // The two sides are numbered 1 and 2, so 3 minus the own number gives the other side: 3 - 1 =
    // 2 and 3 - 2 = 1.
    const Ptr<TagTeam>& opponents = TagManager::Current().TeamOf(3 - fighter.playerNum);
    const Ptr<CharacterDetails> character = fighter.m_CharacterDetailsRef;
    Moves moves;
    if (deck) AddNew(moves, MoveLoaders::LoadActions(*deck, *character));
    if (!opponents) return moves;
    for (const Ptr<TagPlayer>& opponent : opponents->m_playerList) {
        // An opponent without a deck adds nothing. Without a deck of the fighter's own, the
        // reactions to the opponents' cards are still loaded, but no reversals, since these need
        // both decks.
        if (!opponent->m_currentDeck) continue;
        AddNew(moves, MoveLoaders::LoadReactions(*opponent->m_currentDeck, *character));
        if (deck) AddNew(moves, MoveLoaders::LoadAllReversals(*deck, *opponent->m_currentDeck, *character));
    }
    return moves;
}

// AddEvent asks this list when the fight is only shown. The three events of a reversal window
// aren't in it, so AddReversalEvents then leaves the clip without them.
bool IsOnlySeen(eEventNames event)
{
    using enum eEventNames;
    constexpr eEventNames seen[] = {
        SetRendererVisibility,  OnWeaponON,           OnWeaponOFF,        OnWeaponOFF_ALL,
        OnTagJumbotron,         OnCharacterFadeIn,    OnCharacterFadeOut, OnCharacterScale1,
        OnCharacterScale2,      OnCharacterScale3,    OnSlowMotionStart,  OnSlowMotionEnd,
        OnCharacterFlatten,     OnCharacterUnflatten, PlayCrowdSound,     OnBigScreenShatter,
        OnCharacterOutsideRing, OnCharacterInsideRing};
    return Contains(seen, event);
}

/// Whether the opponent, who walks in first, has used the same intro.
bool HasSameIntroAsFirst(const ControlsScript& fighter, const MoveSetData& moves)
{
    // Only player 2 is compared with the opponent. For player 1 the pointer stays null and the
    // answer is false, so at most one of the two changes the intro.
    const ControlsScript* first =
        fighter.playerNum == 2 && fighter.opponent ? fighter.opponent->Get<ControlsScript>() : nullptr;
    if (!first || !first->myInfo || first->myInfo->moves.empty()) return false;
    const Ptr<MoveInfo>& seen = first->myInfo->moves.front().cinematicIntro;
    // Compares the clips and not the moves, so two different moves that show the same animation
    // count as the same intro.
    return seen && moves.cinematicIntro && seen->animationClip == moves.cinematicIntro->animationClip;
}

void AddEvent(Clip& clip, eEventNames name, float time, Ptr<CustomEventParam> param)
{
    if (DeterminismMode::IsOnlyShown() && !IsOnlySeen(name)) return;
    clip.AddEvent({time, EnumText(name), Argument(param)});
}

}

// Prepares the first move set, then takes up its stance. The order matters: ChangeMoveStances
// copies the attack moves and renames copies of the intro and outro, so cards and replacements
// must be in the set by then. It also creates the animator control and fills `attackMoves`, which
// the mirror and the look-up below need.
void MoveSetScript::OnCreated()
{
    const SceneObject* parent = Object().Parent();
    controlsScript = parent ? parent->Get<ControlsScript>() : nullptr;
    if (!controlsScript || !controlsScript->myInfo) return; // nothing to do for a figure that doesn't fight
    hitBoxesScript = Get<HitBoxesScript>();

    KRNCharacterInfo& info = *controlsScript->myInfo;
    for (MoveSetData& set : info.moves)
        // copies the basic moves, since the fighter changes their flags
        set.basicMoves = KRN::Objects().Copy(set.basicMoves);
    if (!info.moves.empty()) {
        MoveSetData& first = info.moves.front();
        // The moves of cards go into the first set only, so a set for another stance has just the
        // attack moves it came with.
        AddNew(first.attackMoves, MovesOfCards(*controlsScript));
        first.cinematicOutro = MoveLoaders::LoadOutro(*controlsScript->m_CharacterDetailsRef,
                                                      controlsScript->playerNum == 1, first.cinematicOutro);
        if (first.otherIntro && HasSameIntroAsFirst(*controlsScript, first)) first.cinematicIntro = first.otherIntro;
    }
    // sets another stance first, since ChangeMoveStances does nothing if the fighter has the new stance already
    info.currentCombatStance = CombatStances::Stance10;
    ChangeMoveStances(CombatStances::Stance1);

    if (animatorControl) animatorControl->SetMirror(controlsScript->mirror() > 0);
    if (Ptr<MoveMapBase> map = controlsScript->GetMyMoveMap()) map->MyMoveLookUp().SetCharacterMoves(attackMoves);
    if (CallBackManager* calls = controlsScript->m_callBackMgr.Get())
        m_moveStarted = calls->Del_OnSetMove.Connect([this](Ptr<MoveInfo> move) {
            // the event is also raised for moves of a partner, which are ignored here
            if (controlsScript->currentMove == move) ExitLoopIfAllSet(move);
        });
}

// Makes the first set with this stance the current one and registers its clips anew. If no set has
// the stance, or the fighter is in it already, everything stays as it was, including the moves and
// clips.
void MoveSetScript::ChangeMoveStances(CombatStances newStance)
{
    KRNCharacterInfo& info = *controlsScript->myInfo;
    auto set = std::find_if(info.moves.begin(), info.moves.end(),
                            [&](const MoveSetData& each) { return each.combatStance == newStance; });
    if (newStance == info.currentCombatStance || set == info.moves.end()) return;
    info.currentCombatStance = newStance;
    basicMoves = set->basicMoves;
    // A copy of the list: LinkCharges and the sorting below change this copy, while the set keeps
    // its own entries and order for the next change of stance.
    attackMoves = set->attackMoves;
    LinkCharges();
    // A stable sort keeps moves with equally long sequences in the set's order. Lengths 1, 3, 2, 3
    // become 3, 3, 2, 1, with the earlier of the two threes still first.
    std::stable_sort(attackMoves.begin(), attackMoves.end(), [](Ptr<MoveInfo> one, Ptr<MoveInfo> other) {
        return one->buttonSequence.size() > other->buttonSequence.size();
    });
    intro = Renamed(set->cinematicIntro, "Intro");
    outro = Renamed(set->cinematicOutro, "Outro");
    m_definitions.Freeze();
    RegisterClips();
}

/// Lets the fighter begin a charge right after any strike. The strikes are copied first, since all fighters share the
/// originals.
void MoveSetScript::LinkCharges()
{
    Moves charges;
    std::copy_if(attackMoves.begin(), attackMoves.end(), std::back_inserter(charges),
                 [](Ptr<MoveInfo> move) { return move->m_basicType == eBasicMoveType::CHARGE; });
    if (charges.empty()) return;
    for (Ptr<MoveInfo>& move : attackMoves) {
        // A strike without frame links is left as it is, because the charges are added to the
        // first link.
        if (!IsStrike(move->m_basicType) || move->frameLinks.empty()) continue;
        move = m_definitions.Copy(move);
        AddNew(move->frameLinks.front()->linkableMoves, charges);
    }
}

// Clips are registered under the name of their move, so the intro and outro get fixed names. The
// name is set on a copy, which leaves the set's move with its own.
Ptr<MoveInfo> MoveSetScript::Renamed(Ptr<MoveInfo> move, const char* name)
{
    if (!move) return nullptr;
    const Ptr<MoveInfo> copy = m_definitions.Copy(move);
    copy->name = name;
    return copy;
}

// --- Clips

void MoveSetScript::RegisterClips()
{
    const KRNCharacterInfo& info = *controlsScript->myInfo;
    const BasicMoveInfo& idle = *basicMoves->idle;
    const bool isDriven = info.animationFlow == AnimationFlow::KRNEngine;
    if (info.animationType == AnimationType::Animator) {
        Object().GetOrAdd<Animator>();
        animatorControl = Object().GetOrAdd<AnimatorControl>();
        animatorControl->RemoveAllClips();
        animatorControl->defaultTransitionDuration = info.blendingTime;
        animatorControl->defaultWrapMode = WrapMode::Once;
        animatorControl->overrideAnimatorUpdate = isDriven;
        animatorControl->overrideRootMotion = true;
        animatorControl->SetDefaultClip(idle.clip1, "default", idle.animationSpeed, WrapMode::Loop);
    } else {
        Object().GetOrAdd<LegacyAnimation>();
        legacyControl = Object().GetOrAdd<LegacyControl>();
        legacyControl->animations.clear();
        legacyControl->overrideAnimatorUpdate = isDriven;
    }
    for (Ptr<MoveInfo> move : attackMoves) RegisterMove(move);
    RegisterMove(intro);
    RegisterMove(outro);
    // Each slot must hold a move, since it is dereferenced without a test. A move without a first
    // clip is allowed and skipped in RegisterBasicMove.
    for (const BasicMoves::Slot& slot : BasicMoves::Slots()) RegisterBasicMove(*(basicMoves.Get()->*slot.move));
    if (animatorControl) animatorControl->ShowDefaultClip();
}

void MoveSetScript::RegisterMove(Ptr<MoveInfo> move)
{
    if (!move || !move->animationClip) return;
    Clip* clip = RegisterClip(move->animationClip, move->name, move->animationSpeed, move->wrapMode);
    // With the legacy component there is no clip to write to, so its moves get no events here.
    if (!clip) return;
    // The component's copy may bring events from the original clip. They are removed so that it
    // has just those of the move's own data.
    clip->ClearEvents();
    // Start frames become seconds at the fixed event rate: frame 45 is at 45 / 30 = 1.5 s.
    // Inactive events are left out.
    for (const CustomEvent& event : move->customEvents)
        if (event.isActive)
            clip->AddEvent({static_cast<float>(event.startFrame) / eventsPerSecond, event.callbackName,
                            Argument(m_definitions.Make<CustomEventParam>(move, event))});
    AddReversalEvents(*clip, move);
}

/// Adds the events that open and close the time window for a reversal, to moves that hold the opponent.
void MoveSetScript::AddReversalEvents(Clip& clip, Ptr<MoveInfo> move)
{
    const bool isReversal = move->m_reversalType == eReversalResult::REACTION_REVERSE;
    if (!isReversal && move->m_reversalType != eReversalResult::INIT_2) return;
    // Nothing is placed before frame 1. A move of 3 frames would put the last call at 3 - 5 = -2,
    // which becomes 1, or 1/30 s.
    auto at = [](int frame) { return static_cast<float>(std::max(frame, 1)) / eventsPerSecond; };
    const Ptr<CustomEventParam> param = m_definitions.Make<CustomEventParam>(move);
    if (isReversal) {
        const MOVE_DATA& variables = GameVariables::Instance().MoveData;
        const float window = variables.WINDOW_DURATION_TIME;
        // The cast drops a part of a frame: a window of 0.55 s is 16.5 frames and counts as 16.
        const int windowFrames = static_cast<int>(window * eventsPerSecond);
        const bool isWhip = move->m_targetLoopType == eLoopType::IRISH_WHIP;
        // A parameter of its own, because the window's length is written into it. The other events
        // share `param`, which must not carry that value.
        const Ptr<CustomEventParam> opening = m_definitions.Make<CustomEventParam>(move);
        // For a whip, the window is no longer than the time up to the last call. With 20 frames
        // that is 15 / 30 = 0.5 s, so a window of 0.8 s is cut to 0.5 s.
        opening->m_floatValue = isWhip ? std::min(at(move->totalFrames - lastCallFrames), window) : window;
        // Counts back from the move's end, moved by the overlap. With 60 frames, an overlap of 4
        // and a window of 15 frames, it opens at frame 49, about 1.63 s.
        AddEvent(clip, eEventNames::ReversalWindow_Reverse_Start,
                 at(move->totalFrames + variables.LOOP_OVERLAP_FRAMES - windowFrames), opening);
        AddEvent(clip, eEventNames::OnReverseEnd, at(1), param);
    }
    AddEvent(clip, eEventNames::OnPossibleLoopBypass, at(move->totalFrames - lastCallFrames), param);
}

void MoveSetScript::RegisterBasicMove(const BasicMoveInfo& move)
{
    if (!move.clip1) return;
    const float speed = move.animationSpeed;
    // The additional clips of the idle move play once, while its main clip keeps the move's wrap
    // mode. For other moves, all clips share that mode.
    const WrapMode others = move.reference == BasicMoveReference::Idle ? WrapMode::Once : move.wrapMode;
    RegisterClip(move.clip1, move.name, speed, move.wrapMode);
    // The second and third clip may be null; RegisterClip then does nothing. The suffixes keep the
    // clips of one move apart, since they are looked up by name.
    RegisterClip(move.clip2, move.name + "_2", speed, others);
    RegisterClip(move.clip3, move.name + "_3", speed, others);
    if (move.stunClip) RegisterClip(move.stunClip, move.stunClip->Name(), speed, others);
    for (size_t i = 0; i < move.clip.size(); ++i)
        RegisterClip(move.clip[i], move.ClipName(static_cast<int>(i) + BasicMoveInfo::firstNumberOfClip), speed,
                     others);
}

/// Registers a clip with the component that plays the fighter's clips. Returns that component's own copy of the clip;
/// null if it plays the original.
Clip* MoveSetScript::RegisterClip(const std::shared_ptr<Clip>& clip, const std::string& name, float speed,
                                  WrapMode wrapMode)
{
    if (!clip) return nullptr;
    if (!animatorControl) {
        legacyControl->AddClip(clip, name, speed, wrapMode);
        return nullptr;
    }
    animatorControl->AddClip(clip, name, speed, wrapMode);
    // AddClip has just appended the record of this clip, so it is the last one. Changes to it
    // don't touch the clips registered earlier.
    AnimationData& record = *animatorControl->animations.back();
    record.applyRootMotion = true; // the clip's travel moves the fighter's object instead of the figure
    return record.clip.get();
}

// --- Look-ups

Ptr<MoveInfo> MoveSetScript::GetMoveByName(std::string_view name) const
{
    auto found =
        std::find_if(attackMoves.begin(), attackMoves.end(), [&](Ptr<MoveInfo> move) { return move->name == name; });
    return found == attackMoves.end() ? nullptr : *found;
}

Ptr<MoveInfo> MoveSetScript::InstantiateMove(Ptr<MoveInfo> move)
{
    if (!move) return nullptr;
    const Ptr<MoveInfo> copy = KRN::Objects().Copy(move);
    // A link back to the move itself refers to its definition, not to the playing copy.
    for (Ptr<FrameLink> link : copy->frameLinks)
        std::replace(link->linkableMoves.begin(), link->linkableMoves.end(), copy, move);
    return copy;
}

void MoveSetScript::Describe(Fields& f)
{
    MEMBERS(f, basicMoves, attackMoves, totalAirMoves, animationPaused, overrideNextBlendingValue, intro, outro,
            controlsScript, hitBoxesScript, lastButtonPresses, lastTimePress, animatorControl, legacyControl);
    // These three are named as skipped rather than described with the members above.
    SKIPPED(f, m_definitions, m_moveStarted, m_getUp);
    DescribeEvents(f);
}

void ButtonSequenceRecord::Describe(Fields& f) { MEMBERS(f, buttonPress, chargeTime); }
