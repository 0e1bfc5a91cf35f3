#include "fight/presentation/Holds.h"

#include "engine/anim/Reach.h"
#include "engine/scene/SceneObject.h"
#include "fight/presentation/BodyVolume.h"
#include "fight/presentation/Footing.h"
#include "fight/presentation/SkinSpots.h"

#include <algorithm>
#include <cmath>
#include <map>
#include <vector>

namespace {

/// Whether the hand holds a ladder instead of the partner. Ladders have the same size for all, so the hand belongs
/// where the clip has it.
bool HoldsLadder(const ClipTouches::Grip& grip) { return grip.partnerSpot.empty(); }

struct HandGoal
{
    Limb arm;
    Vec3 place; // place of the wrist
};

class Body
{
public:
    Body(const PlayedClip& played, Vec3 displaced)
        : m_played(played), m_touches(*played.clip.touches), m_skin(SkinSpots::Of(played.figure)),
          m_madeOn(SkinSpots::Of(m_touches.figure)), m_displaced(displaced)
    {}

    float Seconds() const { return m_played.place * m_played.clip.Length(); }

    /// How far the spot is from its place on the figures for which the clip was made.
    Vec3 Shift(const std::string& spot) const
    {
        const SceneObject* joint = m_played.figure.FindDeep(spot.substr(0, spot.find('.')));
        if (!joint) return m_displaced;
        Vec3 shift =
            m_displaced + joint->Rotation() * (SkinSpots::PlaceOn(m_skin, spot) - SkinSpots::PlaceOn(m_madeOn, spot));
        for (; joint->Name() != "Hips" && joint->Parent(); joint = joint->Parent())
            shift += joint->Parent()->Rotation() * (joint->LocalPosition() - RestInTheMaking(joint->Name()));
        return joint->Parent() ? shift + joint->Parent()->Rotation() * (joint->LocalPosition() * HipsShare()) : shift;
    }

    /// Moves this figure with the partner that carries it.
    void HangOn(const Body& partner)
    {
        const float held = HeldShare();
        const auto& contacts = m_touches.contacts;
        if (held <= 0.0f || contacts.empty()) return;
        auto next = std::ranges::find_if(contacts, [&](const auto& contact) { return contact.time > Seconds(); });
        const auto now = next == contacts.begin() ? next : next - 1;
        auto gap = [&](const ClipTouches::Contact& contact) {
            return partner.Shift(partner.m_played.OwnSide(contact.partnerSpot)) -
                   Shift(m_played.OwnSide(contact.ownSpot));
        };
        Vec3 move = gap(*now);
        if (next != contacts.end() && next != now) {
            constexpr float changeSeconds = 0.3f;
            const float share = std::clamp(1.0f - (next->time - Seconds()) / changeSeconds, 0.0f, 1.0f);
            move = glm::mix(move, gap(*next), share);
        }
        MoveBy(move * held);
    }

    /// How far the other fighter must go along the way so that its head isn't in this trunk.
    float RoomFor(const Body& other, Vec3 way) const
    {
        const SceneObject *hips = m_played.figure.FindDeep("Hips"), *neck = m_played.figure.FindDeep("Neck"),
                          *head = other.m_played.figure.FindDeep("Head");
        if (!hips || !neck || !head) return 0.0f;
        constexpr float skull = 0.1f; // metres from the skull's middle to the head's joint, and to the skin
        const Vec3 middle = head->ToWorld(Vec3(0.0f, skull, 0.0f));
        const Vec3 gap = Capsule{hips->Position(), neck->Position(), 0.0f, false}.WayTo(middle);
        const float depth = SkinSpots::PlaceOn(m_skin, "Chest.front").z - SkinSpots::PlaceOn(m_skin, "Chest.back").z;
        const float nearest = std::abs(depth) / 2.0f + skull, ahead = glm::dot(gap, way);
        const float missing = nearest * nearest - glm::dot(gap, gap);
        return missing <= 0.0f ? 0.0f : std::sqrt(ahead * ahead + missing) - ahead;
    }

    /// Leans the figure this way, while both feet stay where they are. Only for a fighter whom nobody carries.
    void LeanBy(Vec3 way)
    {
        ::LeanBy(m_played.figure, way);
        m_displaced += way;
    }

    /// How far the partner carries the figure: 1 completely, 0 not at all.
    float HeldShare() const { return (1.0f - m_played.clip.OwnSizeAt(m_played.place)) * m_played.weight; }
    bool IsCarried() const { return HeldShare() > 0.0f; }

    /// Keeps feet on the mat in place when the partner moves the hips.
    void PlantFeet() const
    {
        // height of the ankle in metres, for a standing and for a lifted foot
        constexpr float standing = 0.22f, lifted = 0.35f;
        for (const std::string foot : {"FootL", "FootR"}) {
            const Limb leg(m_played.figure, foot);
            if (!leg) continue;
            const Vec3 drawn = leg.end->Position(), made = drawn - Shift(foot);
            const float height = made.y - m_played.figure.Position().y;
            const float planted = std::clamp((lifted - height) / (lifted - standing), 0.0f, 1.0f) * HeldShare();
            if (planted > 0.0f) leg.Reach(glm::mix(drawn, made, planted));
        }
    }

    /// The goals of the hands that hold the partner, and of boots that stand on the partner.
    std::vector<HandGoal> Grips(const Body& partner) const
    {
        // The weighted sum of everything that one hand holds. While the hand changes its grip, it holds two things a
        // little, and so moves gradually from one to the other.
        struct Pull
        {
            Vec3 move{0.0f};
            float weight = 0.0f;
        };
        std::map<std::string, Pull> pulls;
        for (const ClipTouches::Grip& grip : m_touches.grips) {
            const float weight = FirmnessOf(grip, m_played);
            if (weight <= 0.0f) continue;
            const std::string name = m_played.OwnSide(grip.hand);
            const Vec3 held =
                HoldsLadder(grip) ? Vec3(0.0f) : partner.Shift(partner.m_played.OwnSide(grip.partnerSpot));
            Pull& pull = pulls[name];
            pull.move += (held - Shift(name)) * weight;
            pull.weight += weight;
        }
        std::vector<HandGoal> goals;
        for (const auto& [name, pull] : pulls) {
            const Limb arm(m_played.figure, name);
            if (arm) goals.push_back({arm, arm.end->Position() + pull.move / std::max(pull.weight, 1.0f)});
        }
        return goals;
    }

    /// Slides a fighter who lies on the mat to where the arms reach what they hold. So the hand of a long-armed
    /// opponent doesn't come to lie in the fighter's face.
    void SlideTo(const Body& partner)
    {
        // metres: hips of one who lies, and of one who squats before or after; how far the fighter slides at most
        constexpr float lying = 0.25f, squatting = 0.45f, farthest = 0.3f;
        const SceneObject* hips = m_played.figure.FindDeep("Hips");
        const std::vector<HandGoal> hands = Grips(partner);
        if (!hips || hands.empty()) return;
        Vec3 way(0.0f);
        for (const HandGoal& hand : hands) way += hand.place - hand.arm.end->Position();
        way *= (1.0f - glm::smoothstep(lying, squatting, hips->Position().y)) / static_cast<float>(hands.size());
        LeanBy(Towards(Vec3(0.0f), {way.x, 0.0f, way.z}, farthest));
    }

    /// Moves a carried figure so close to the carrier that the carrying arms reach it. Returns this movement in metres.
    Vec3 ComeTo(const std::vector<HandGoal>& hands)
    {
        if (m_touches.contacts.empty()) return Vec3(0.0f); // stands on a ladder, and isn't carried
        Vec3 missing(0.0f);
        for (const HandGoal& hand : hands)
            if (const Vec3 gap = hand.arm.Missing(hand.place); glm::length(gap) > glm::length(missing)) missing = gap;
        missing *= HeldShare();
        MoveBy(-missing);
        return -missing;
    }

    /// Moves a carried figure away from the carrier's head, if the figure's body would cover the head, for example with
    /// a large belly. Returns this movement in metres.
    Vec3 ClearHeadOf(const Body& carrier, HeadRoom& room, float seconds)
    {
        const SceneObject* head = carrier.m_played.figure.FindDeep("Head");
        if (!head) return Vec3(0.0f);
        // metres: radius of a head, and how far the figure is moved at most; seconds that the movement takes
        constexpr float skull = 0.1f, farthest = 0.3f, lag = 0.12f;
        BodyVolume body;
        body.BelongTo(m_played.figure);
        const Vec3 way = -WayOut(head->ToWorld(Vec3(0.0f, skull, 0.0f)), skull, body.Now());
        room.way = SmoothDamp(room.way, Towards(Vec3(0.0f), way, farthest) * HeldShare(), room.speed, lag, seconds);
        MoveBy(room.way);
        return room.way;
    }

private:
    Vec3 RestInTheMaking(const std::string& name) const
    {
        const ClipTracks& tracks = m_played.clip.Tracks();
        const auto joint = std::ranges::find(*tracks.joints, name, &Joint::name);
        return joint == tracks.joints->end() ? Vec3(0.0f)
                                             : tracks.rest[static_cast<size_t>(joint - tracks.joints->begin())];
    }

    void MoveBy(Vec3 way)
    {
        if (SceneObject* hips = m_played.figure.FindDeep("Hips")) hips->SetPosition(hips->Position() + way);
        m_displaced += way;
    }

    /// Which part of the hips' height the figure has only because it is larger than the one for which the clip was
    /// made; negative for a smaller figure.
    float HipsShare() const
    {
        const float size = m_played.hipHeight / m_played.clip.hipHeight;
        return 1.0f - 1.0f / glm::mix(1.0f, size, m_played.clip.OwnSizeAt(m_played.place));
    }

    const PlayedClip& m_played;
    const ClipTouches& m_touches;
    const SkinSpots::Spots &m_skin, &m_madeOn;
    Vec3 m_displaced;
};

/// Leans the two fighters apart if they need more room than the figures for which the clip was made.
void MoveHeadsOutOfTrunks(Body& first, Body& second, Vec3 way, float weight)
{
    constexpr float most = 0.3f; // metres that the two are leaned apart at most
    weight *= 1.0f - std::max(first.HeldShare(), second.HeldShare());
    const float room = std::min(std::max(first.RoomFor(second, way), second.RoomFor(first, -way)), most) * weight;
    if (room <= 0.0f) return;
    first.LeanBy(way * (-0.5f * room));
    second.LeanBy(way * (0.5f * room));
}

void Hold(const Body& holder, Body& held, HeadRoom& room, float seconds)
{
    const std::vector<HandGoal> hands = holder.Grips(held);
    Vec3 came = held.ComeTo(hands);
    if (held.IsCarried()) came += held.ClearHeadOf(holder, room, seconds);
    for (const HandGoal& hand : hands) hand.arm.Reach(hand.place + came);
}

/// How much farther apart the two are than the figures for which the clip was made.
Vec3 ExtraGap(const PlayedClip& attacker, const PlayedClip& victim)
{
    constexpr float most = 0.4f; // metres; with a larger gap, the two fighters are still on the way to each other
    auto rootOf = [](const PlayedClip& one) {
        const SceneObject* root = one.figure.FindDeep("Root");
        return root ? root->Position() : one.figure.Position();
    };
    auto travelOf = [](const PlayedClip& one) { return one.clip.Tracks().Travel(one.place).position.z; };
    const float apart = attacker.clip.touches->apart - travelOf(attacker) - travelOf(victim);
    const Vec3 gap = rootOf(victim) - rootOf(attacker) - attacker.figure.Forward() * apart;
    return glm::length(gap) > most ? Vec3(0.0f) : gap;
}

}

PlayedClip PlayedClip::In(const Clip& other, float placeThere, float weightThere) const
{
    return {.figure = figure,
            .clip = other,
            .place = placeThere,
            .isMirrored = isMirrored,
            .hipHeight = hipHeight,
            .weight = weightThere,
            .heft = heft};
}

bool PlayedClip::HasHipsUp() const
{
    constexpr float lowest = 0.6f; // part of the height that the hips have at rest
    const SceneObject* hips = figure.FindDeep("Hips");
    return hips && hips->Position().y - figure.Position().y > lowest * hipHeight;
}

std::string PlayedClip::OwnSide(const std::string& spot) const
{
    return isMirrored ? SkinSpots::OtherSide(spot) : spot;
}

float FirmnessOf(const ClipTouches::Grip& grip, const PlayedClip& holder)
{
    constexpr float closeSeconds = 0.12f, openSeconds = 0.2f;
    const float seconds = holder.place * holder.clip.Length();
    const float closing = std::clamp((seconds - grip.begin) / closeSeconds + 1.0f, 0.0f, 1.0f);
    const float opening = std::clamp((grip.end - seconds) / openSeconds + 1.0f, 0.0f, 1.0f);
    // the fighter already held it in the clip that is blended out
    const bool heldItBefore = grip.begin <= 0.0f;
    return closing * opening * (heldItBefore ? 1.0f : holder.weight);
}

float FirmnessOf(const std::string& hand, const PlayedClip& own)
{
    float firmness = 0.0f;
    if (own.clip.touches)
        for (const ClipTouches::Grip& grip : own.clip.touches->grips)
            if (own.OwnSide(grip.hand) == hand) firmness = std::max(firmness, FirmnessOf(grip, own));
    return firmness;
}

bool IsHolding(const PlayedClip& attacker)
{
    const auto holds = [&](const ClipTouches::Grip& grip) {
        return !grip.partnerSpot.empty() && FirmnessOf(grip, attacker) > 0.0f;
    };
    return attacker.lead.firmness > 0.0f ||
           (attacker.clip.touches && std::ranges::any_of(attacker.clip.touches->grips, holds));
}

std::string_view HurtBy(const PlayedClip& attacker)
{
    if (attacker.clip.touches)
        for (const ClipTouches::Grip& grip : attacker.clip.touches->grips)
            for (const std::string_view part : {"Head", "Forearm", "Shin", "Foot"})
                if (grip.partnerSpot.starts_with(part)) return part;
    return {};
}

bool IsButting(const PlayedClip& played, float after)
{
    constexpr float before = 0.6f; // seconds
    const float now = played.place * played.clip.Length();
    return std::ranges::any_of(played.clip.blows, [&](const ClipBlow& blow) {
        return blow.limb == "Head" && blow.time - before < now && now < blow.time + after;
    });
}

float FirmnessOn(const Limb& limb, const PlayedClip& own, const PlayedClip& opponent)
{
    float firmness = 0.0f;
    if (opponent.clip.touches)
        for (const ClipTouches::Grip& grip : opponent.clip.touches->grips)
            for (const Ref<SceneObject>& joint : {limb.upper, limb.lower, limb.end})
                if (own.OwnSide(grip.partnerSpot).starts_with(joint->Name()))
                    firmness = std::max(firmness, FirmnessOf(grip, opponent));
    return firmness;
}

bool IsBentDouble(const SceneObject& figure)
{
    constexpr float steepest = 0.7f; // of the chest's own way up, from 0 for a level chest to 1 for an upright one
    const SceneObject* chest = figure.FindDeep("Chest");
    return chest && chest->Up().y < steepest && glm::dot(chest->Up(), figure.Forward()) > 0.0f;
}

bool IsUnder(const SceneObject& figure, const SceneObject& opponent, float room)
{
    const SceneObject *hips = figure.FindDeep("Hips"), *head = figure.FindDeep("Head"),
                      *seat = opponent.FindDeep("Hips");
    // metres: how high the hips of an opponent are at most who doesn't stand; how far the joints that lie on this body
    // are above its bones at least, and aside of them at most
    constexpr float highest = 0.7f, above = 0.12f, aside = 0.3f;
    constexpr std::array joints{"Hips", "Chest", "ForearmL", "ForearmR", "ShinL", "ShinR", "FootL", "FootR"};
    if (!hips || !head || !seat || seat->Position().y > highest) return false;
    const Capsule trunk{hips->Position(), head->Position(), aside + room, false};
    return std::ranges::any_of(joints, [&](const char* name) {
        const SceneObject* joint = opponent.FindDeep(name);
        const Vec3 way = joint ? trunk.WayTo(joint->Position()) : Vec3(0.0f);
        return way.y > above && glm::length(Vec2(way.x, way.z)) < trunk.radius;
    });
}

void KeepInTouch(const PlayedClip& attacker, const PlayedClip& victim, HeadRoom& room, float seconds)
{
    if (!attacker.clip.touches || !victim.clip.touches) return;
    Body first(attacker, Vec3(0.0f)), second(victim, ExtraGap(attacker, victim));
    first.HangOn(second);
    second.HangOn(first);
    MoveHeadsOutOfTrunks(first, second, attacker.figure.Forward(), std::min(attacker.weight, victim.weight));
    if (!first.IsCarried() && !second.IsCarried()) {
        room = {};
        first.SlideTo(second);
    }
    Hold(first, second, room, seconds);
    Hold(second, first, room, seconds);
    first.PlantFeet();
    second.PlantFeet();
}

HeldPlaces::HeldPlaces(const PlayedPair& fighters)
{
    for (size_t i = 0; i < fighters.size(); ++i) {
        const PlayedClip &holder = fighters[i], &partner = fighters[1 - i];
        if (!holder.clip.touches || !partner.clip.touches) continue;
        for (const ClipTouches::Grip& grip : holder.clip.touches->grips) {
            const float firmness = FirmnessOf(grip, holder);
            const Limb arm(holder.figure, holder.OwnSide(grip.hand));
            const std::string spot = partner.OwnSide(grip.partnerSpot);
            SceneObject* held = partner.figure.FindDeep(spot.substr(0, spot.find('.')));
            if (firmness > 0.0f && arm && held)
                m_hands.push_back({arm, held, held->ToLocal(arm.end->Position()), firmness});
        }
    }
}

void HeldPlaces::Reach() const
{
    for (const Hand& hand : m_hands)
        hand.arm.Reach(glm::mix(hand.arm.end->Position(), hand.held->ToWorld(hand.place), hand.firmness));
}
