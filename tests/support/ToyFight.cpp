/*
 * Builds a complete fight out of real KRN parts and two toy fighters, then drives it by drawn
 * frames or by bare fixed steps. The constructor wires hub, controllers, fighters and a referee,
 * whose delayed calls start the round and make the fight live. From then on, a button press within
 * reach runs one chain in DoFixedUpdate: chair, card, then the opponent's TakeHit, which starts a
 * stun, a routine and a wound. Chance inside the fight comes from Det, while the players' inputs
 * come from Random. Describe lists the members of each object, and DeterminismWriteState picks the
 * values that go into the hash.
 */
#include "support/ToyFight.h"

#include "determinism/run/DeterminismMode.h"
#include "determinism/services/Det.h"
#include "determinism/snapshot/FightObjects.h"
#include "determinism/snapshot/FightStateWriter.h"
#include "engine/base/Fields.h"
#include "engine/base/Random.h"
#include "engine/scene/Loop.h"
#include "engine/scene/SceneObject.h"
#include "engine/scene/StepRoutine.h"
#include "engine/scene/Time.h"
#include "fight/engine/GlobalInfo.h"
#include "fight/engine/KRN.h"
#include "fight/hands/InputController.h"
#include "fight/hands/KRNController.h"
#include "fight/replay/FightInRuns.h"

#include <algorithm>
#include <cmath>

namespace {

/// A routine in which a fighter is thrown back, gets up again, and regains a little health.
struct GetUp : StepRoutine
{
    Ref<ToyFighter> fighter;
    // The loop counter is a member because it has to outlive the return at each wait, and so that
    // Describe can list it.
    int wobbles = 0;

    explicit GetUp(Ref<ToyFighter> owner) : fighter(owner) {}
    Wait Step() override
    {
        ROUTINE_BEGIN;
        fighter->x += Det::Rng().Range(-0.5f, 0.5f);
        for (wobbles = 0; wobbles < 3; ++wobbles) {
            ROUTINE_WAIT(Seconds(0.05f));
            // Three waits of 0.05 s come before the health is regained, about 0.15 s after the hit
            // and so within the stun of 0.3 s. These shifts aren't clamped; DoFixedUpdate brings x
            // back into the ring when the fighter next moves.
            fighter->x += 0.1f * Det::Math().Sin(Det::Clock().Time());
        }
        fighter->health += 1.0f;
        ROUTINE_END;
    }
    void Describe(Fields& f) override
    {
        StepRoutine::Describe(f);
        MEMBERS(f, fighter, wobbles);
    }
};

/// Runs the intro: begins the round, and at a certain frame the fight.
struct Referee : Component
{
    void BeginRound()
    {
        KRN::OnRoundBegins(1);
        // If the scheduler takes the call over, it starts the fight later. Otherwise the fight has
        // to start here, or it never would.
        if (!Det::Scheduler().TryDeferToFightLiveFrame("BeginFight", {this, &Referee::BeginFight})) BeginFight();
    }
    void BeginFight()
    {
        KRN::gameRunning = true;
        // Until this is set, DoFixedUpdate heals wounds but ignores the input.
        DeterminismMode::SetFightIsLive(true);
    }
};

}

void ToyCard::Describe(Fields& f) { MEMBERS(f, key, damage, madeFrom); }
void ToyWound::Describe(Fields& f) { MEMBERS(f, secondsLeft, strengthPerSecond); }
void ToyChair::Describe(Fields& f) { MEMBERS(f, blowsLeft); }

void ToyFighter::DealCards()
{
    for (const char* key : {"Jab", "Slam", "Headbutt"}) {
        Ptr<ToyCard> card = heap->Make<ToyCard>();
        card->key = key;
        card->damage = 1;
        hand.push_back(card);
    }
}

void ToyFighter::DoFixedUpdate()
{
    const KRNController* input = KRN::GetController(playerNum);
    // Comes before the return below, so that wounds go on costing strength while the fighter is
    // stunned.
    Heal();
    if (!DeterminismMode::FightIsLive() || isStunned) return;
    // AddPlayer puts the walking axis first in the list, hence index 0. A step moves the fighter
    // by 0.1 at most, for an axis from -1 to 1.
    x = std::clamp(x + 0.1f * input->GetAxis(input->GetInputReferences()[0]), -1.5f, 1.5f);
    if (!input->GetButtonDown(ButtonPress::Button5) || std::abs(x - opponent->x) >= 2.0f) return;
    // The first press only picks a chair up, but it still plays a card and hits the opponent.
    chair ? StrikeWithChair() : TakeChair();
    PlayCard();
    opponent->TakeHit();
}

void ToyFighter::DeterminismEndOfStep()
{
    if (givesUp()) KRN::FireGameEnds(nullptr, nullptr);
}

void ToyFighter::Heal()
{
    for (Ptr<ToyWound>& wound : wounds) {
        // The last step is charged in full, even if less time was left. A wound of 0.5 s costs
        // about 1 strength at 2 per second.
        strength -= wound->strengthPerSecond * Det::Clock().FixedDeltaTime();
        wound->secondsLeft -= Det::Clock().FixedDeltaTime();
    }
    // Healed wounds go after the loop, since erasing inside it would invalidate its iterators.
    std::erase_if(wounds, [](const Ptr<ToyWound>& wound) { return wound->secondsLeft <= 0.0f; });
}

void ToyFighter::TakeChair()
{
    SceneObject& object = SceneObject::Create("chair");
    chair = object.Add<ToyChair>();
    // The upper end of an integer range is excluded, as PlayCard's index needs, so a chair lasts
    // one or two blows.
    chair->blowsLeft = Det::Rng().Range(1, 3);
    FightObjects::Add(object);
}

void ToyFighter::StrikeWithChair()
{
    chair->Object().SetLocalX(x);
    // Takes back the Add of TakeChair. The field isn't reset here; a new chair is taken once the
    // Ref tests as empty.
    if (--chair->blowsLeft == 0) FightObjects::Remove(chair->Object());
}

// The new card goes to the end, so the hand keeps its size but changes its order. Damage grows
// without limit, while the key starts over after each multiple of 4: Slam (1), Slam+ (2), Slam++
// (3), Slam+++ (4), then Jab (5). This keeps the keys in timesPlayed few.
void ToyFighter::PlayCard()
{
    const int index = Det::Rng().Range(0, static_cast<int>(hand.size()));
    const Ptr<ToyCard> played = hand[static_cast<size_t>(index)];
    ++timesPlayed[played->key];
    opponent->strength -= static_cast<float>(played->damage);
    Ptr<ToyCard> next = heap->Make<ToyCard>();
    next->key = played->damage % 4 == 0 ? "Jab" : played->key + "+";
    next->damage = played->damage + 1;
    // Each card refers to the one before it, so a long fight builds chains of cards.
    next->madeFrom = played;
    hand.erase(hand.begin() + index);
    hand.push_back(next);
}

void ToyFighter::TakeHit()
{
    // Takes 1, 2 or 3 health. A stunned fighter can be hit again, which starts another routine and
    // adds another wound.
    health -= static_cast<float>(Det::Rng().Range(1, 4));
    ++hits;
    isStunned = true;
    Det::Scheduler().Schedule(this, "ResetStun", {this, &ToyFighter::ResetStun}, 0.3f);
    Det::StartCoroutine(this, heap->Make<GetUp>(this), "GetUp");
    Ptr<ToyWound> wound = heap->Make<ToyWound>();
    wound->secondsLeft = Det::Rng().Range(0.1f, 1.0f);
    wound->strengthPerSecond = 2.0f;
    wounds.push_back(wound);
}
void ToyFighter::ResetStun() { isStunned = false; }

void ToyFighter::DeterminismWriteState(FightStateWriter& writer, const std::string& prefix) const
{
    if (isBroken) Ref<ToyFighter>()->ResetStun();
    writer.Add(prefix + ".x", x);
    writer.Add(prefix + ".health", health);
    writer.Add(prefix + ".stunned", isStunned);
    writer.Add(prefix + ".strength", strength);
    // -1 tells empty hands from a chair with no blows left.
    writer.Add(prefix + ".chair", chair ? chair->blowsLeft : -1);
    writer.Add(prefix + ".chairX", chair ? chair->Object().LocalPosition().x : 0.0f);
    for (const Ptr<ToyCard>& card : hand) writer.Add(prefix + ".card", card->key + std::to_string(card->damage));
    // The map is sorted by key, so the order doesn't depend on which card was played first.
    for (const auto& [key, times] : timesPlayed) writer.Add(prefix + "." + key, times);
    for (const Ptr<ToyWound>& wound : wounds) writer.Add(prefix + ".wound", wound->secondsLeft);
}

void ToyFighter::Describe(Fields& f)
{
    ControlsScript::Describe(f);
    MEMBERS(f, x, health, hits, isStunned, isBroken, strength, chair, hand, timesPlayed, wounds, opponent);
    SKIPPED(f, givesUp, heap);
}

ToyFight::ToyFight()
{
    Random::Start(1); // the same inputs in every test run
    KRN::config = std::make_shared<GlobalInfo>();
    KRN::config->roundOptions.hasTimer = false;
    m_hub = SceneObject::Create("Fight").Add<KRN>();
    AddPlayer(1);
    AddPlayer(2);
    FightInRuns::Install();
    DeterminismMode::OnFightSetupBegin();
    p1 = SceneObject::Create("p1").Add<ToyFighter>();
    p2 = SceneObject::Create("p2").Add<ToyFighter>();
    // Both links must exist before the first live step, which reads the opponent's x.
    p1->opponent = p2;
    p2->opponent = p1;
    // The fighters start 1 apart, within the reach of 2, so blows can land at once.
    p2->x = 1.0f;
    for (Ref<ToyFighter> fighter : {p1, p2}) {
        // Must come before DealCards, which makes the cards on this heap.
        fighter->heap = &m_heap;
        fighter->playerNum = fighter == p1 ? 1 : 2;
        fighter->DealCards();
    }
    KRN::p1ControlsScript = p1;
    KRN::p2ControlsScript = p2;
    auto& referee = m_hub->Object().Add<Referee>();
    Det::Scheduler().Schedule(&referee, "BeginRound", {&referee, &Referee::BeginRound}, 0.2f);
}

ToyFight::~ToyFight()
{
    // The fight ends while the fighters and the hub still exist.
    KRN::FireGameEnds(nullptr, nullptr);
    for (SceneObject* object : {&p1->Object(), &p2->Object(), &m_hub->Object()}) object->DestroyNow();
}

void ToyFight::AddPlayer(int player)
{
    auto& controller = m_hub->Object().Add<KRNController>();
    (player == 1 ? KRN::p1Controller : KRN::p2Controller) = &controller;
    auto& person = m_hub->Object().Add<InputController>();
    controller.SetHumanController(&person);
    controller.SetPlayer(player);
    // The order in the list matters: DoFixedUpdate takes the first entry as its axis.
    Ptr<InputReferences> walk = m_heap.Make<InputReferences>(), hit = m_heap.Make<InputReferences>();
    walk->inputButtonName = "P" + std::to_string(player) + "Horizontal";
    hit->inputType = InputType::Button;
    hit->inputButtonName = "P" + std::to_string(player) + "Button5";
    hit->engineRelatedButton = ButtonPress::Button5;
    controller.Initialize({walk, hit});
    person.getAxis = person.getAxisRaw = [](auto&) { return Random::Range(-1.0f, 1.0f); };
    // Each query draws anew, so the button is down in about one of five.
    person.getButton = [](auto&) { return Random::Value() < 0.2f; };
    controller.IsControlScriptReady = true;
}

void ToyFight::RunFrames(int count, float seconds)
{
    for (int i = 0; i < count; ++i) Loop::Frame(seconds);
}

uint64_t ToyFight::Hash() const
{
    FightStateWriter writer;
    DeterminismMode::SyncTestFillWriter(writer);
    return writer.Hash();
}

std::vector<uint64_t> ToyFight::RunSteps(int count)
{
    std::vector<uint64_t> hashes;
    // Stays open over all steps, since no drawn frame surrounds them here.
    Time::StepScope scope;
    for (int i = 0; i < count; ++i) {
        m_hub->DeterminismRunFixedStep();
        hashes.push_back(Hash());
    }
    return hashes;
}
