/*
 * Plays a wrestler's special over and over in a page's picture, with a second fighter who takes
 * it. Show pairs the wrestler's clips with the opponent's, builds the stage with both figures and
 * the props, and fits the camera by running through the whole special once. From then on OnFrame
 * moves the clock on, while Pose and Played read the part and the time from m_part and m_seconds,
 * which Begin sets.
 */
#include "fight/presentation/LiveMove.h"

#include "core/helpers/StringIdentifier.h"
#include "engine/base/EnumTable.h"
#include "engine/base/Fields.h"
#include "engine/data/Resources.h"
#include "engine/scene/ListedComponent.h"
#include "engine/scene/Time.h"
#include "engine/ui/Widgets.h"
#include "engine/ui/layout/ObjectTemplate.h"
#include "fight/moves/MoveInfo.h"
#include "fight/moves/MoveLoaders.h"
#include "fight/presentation/LiveFigure.h"
#include "fight/presentation/LivingFace.h"
#include "fight/presentation/LooseParts.h"
#include "fight/presentation/QuickCharacterController.h"
#include "fight/presentation/WaitingFighter.h"
#include "roster/CharacterDetails.h"
#include "roster/Warehouse.h"

#include <algorithm>

LISTED_COMPONENT(LiveMove);

void LiveMove::Describe(Fields& f) { SKIPPED(f, m_stage, m_actors, m_parts, m_part, m_seconds, m_pair, m_props); }

/// The opponent's clip that belongs to this clip of the wrestler.
static std::shared_ptr<Clip> AnswerTo(const Clip& action)
{
    // The clip's name has to end in this word, as its last six letters are cut off unchecked:
    // "SlamAction" leads to "animations/SlamReaction".
    constexpr std::string_view end = "Action";
    const std::string name = action.Name();
    return Resources::Load<Clip>("animations/" + name.substr(0, name.size() - end.size()) + "Reaction");
}

/// Chooses the wrestler for whom the opponent's clip was made, or else one whom everybody can lift.
static const CharacterDetails* OpponentOf(const CharacterDetails& wrestler, const Clip& answer)
{
    const std::string suited = answer.touches ? answer.touches->figure : "";
    const CharacterDetails* best = nullptr;
    const auto fitness = [&](const CharacterDetails& who) {
        // The figure that the clip names counts 2, others 1, and heavy ones 0. Only a higher
        // number replaces the best so far, so the first of equals stays.
        return who.GetCharacterIcon(false) == suited ? 2 : WaitingFighter::IsHeavy(who.m_characterColors) ? 0 : 1;
    };
    for (const auto& [key, who] : Warehouse::Current().m_CharMasterCollection.CharacterDictionary())
        if (who->m_IsMale == wrestler.m_IsMale && who->m_eNames != wrestler.m_eNames &&
            (!best || fitness(*who) > fitness(*best)))
            best = who.get();
    return best;
}

void LiveMove::Show(const CharacterDetails& wrestler, const Card& card)
{
    m_parts.clear();
    const MoveLoaders::Moves moves = MoveLoaders::LoadSuccess(card, wrestler);
    for (const Ptr<MoveInfo>& move : moves)
        if (move->animationClip)
            if (auto answer = AnswerTo(*move->animationClip)) m_parts.push_back({move->animationClip, answer});
    const CharacterDetails* opponent = m_parts.empty() ? nullptr : OpponentOf(wrestler, *m_parts.front()[1]);
    if (!opponent) return;
    // The standing wrestler has a stage of its own for the same picture, so it goes before this
    // one opens.
    if (auto* standing = Object().Get<LiveFigure>()) standing->DestroyNow();
    m_stage.Open(*Get<Picture>());
    BringActor(0, wrestler);
    BringActor(1, *opponent);
    m_props.Bring(card, *moves.front(), m_stage.Root(), *m_actors[0].figure);
    m_stage.SetActive(IsActive());
    // Leaves m_part and m_seconds at the special's end, so Begin has to follow.
    PlaceCamera();
    Begin(0);
}

void LiveMove::BringActor(size_t actor, const CharacterDetails& who)
{
    const std::string folder = "06_CharacterAssets/" + StringIdentifier::GetMaleFemaleString(who) + "/";
    const auto looks = Resources::Load<ObjectTemplate>(folder + who.GetCharacterPrefab(actor == 0));
    SceneObject& figure = looks->Instantiate(&m_stage.Root());
    QuickCharacterController::AddContactShadow(figure);
    Actor& entering = m_actors[actor];
    entering = {.figure = figure, .skeleton = Skeleton::Below(figure)};
    entering.face = figure.Add<LivingFace>();
    figure.Add<LooseParts>();
    entering.poser.Bind(figure, entering.skeleton);
}

/// Begins a part of the special where the part before it has left the wrestler, or the whole special in the middle.
void LiveMove::Begin(size_t part)
{
    const float middle = m_stage.Root().Position().x;
    // Read before the figures are moved, because the Root joint moves along with its figure.
    const float from = part == 0 ? middle : m_actors[0].figure->FindDeep("Root")->Position().x;
    const auto& touches = m_parts[part][1]->touches;
    constexpr float facing = 90.0f, usual = 1.2f; // degrees, and metres between two fighters who don't touch
    for (size_t i = 0; i < m_actors.size(); ++i) {
        SceneObject& figure = *m_actors[i].figure;
        // With the stage at x = 30 and the Root joint at 31.5, a part without touches puts the
        // wrestler 1.5 m from the middle and the opponent 1.5 + 1.2 = 2.7 m.
        const float x = i == 0 ? from : from + (touches ? touches->apart : usual);
        figure.SetLocalPosition({x - middle, 0.0f, 0.0f});
        figure.SetLocalRotation(FromEuler({0.0f, i == 0 ? facing : -facing, 0.0f}));
    }
    m_part = part;
    m_seconds = 0.0f;
    // One DrawnPair lasts through all parts and is replaced when the special starts over.
    if (part == 0) m_pair = std::make_unique<DrawnPair>();
}

PlayedClip LiveMove::Played(size_t actor) const
{
    const Clip& clip = *m_parts[m_part][actor];
    // The place stops at 1, so a clip that has run out holds its last pose, during the pause or
    // beside a longer partner: 1.5 s of clip give 1 at 1.8 s.
    return {.figure = *m_actors[actor].figure,
            .clip = clip,
            .place = std::min(m_seconds / clip.Length(), 1.0f),
            .isMirrored = actor == 1,
            .hipHeight = m_actors[actor].skeleton->HipHeight()};
}

/// Poses both as the clips have them at this moment.
void LiveMove::Pose()
{
    for (size_t i = 0; i < m_actors.size(); ++i) {
        const PlayedClip played = Played(i);
        Poser& poser = m_actors[i].poser;
        poser.Begin();
        poser.BlendIn({played.clip, played.place, played.isMirrored}, 1.0f);
        poser.Write();
    }
}

void LiveMove::OnFrame()
{
    constexpr float pause = 0.8f; // seconds for which both stay where the special has left them
    if (!m_stage.IsOpen()) return;
    const bool isLast = m_part + 1 == m_parts.size();
    // The wrestler's clip alone decides how long a part lasts. If it takes 2 s, the next part
    // follows after 2 s, but the special starts again only after 2.8 s.
    if (m_seconds > m_parts[m_part][0]->Length() + (isLast ? pause : 0.0f)) Begin(isLast ? 0 : m_part + 1);
    Pose();
    for (size_t i = 0; i < m_actors.size(); ++i)
        m_actors[i].face->Wear(EnumFrom<eFace>(Played(i).clip.FaceAt(Played(i).place)));
    const float passed = Time::UnscaledDelta(); // since the list can also be opened while the fight is paused
    m_pair->Bend({Played(0), Played(1)}, {}, passed);
    // In later parts, -1 stands for a time before the move, at which no prop has begun.
    m_props.Show(m_part == 0 ? m_seconds : -1.0f);
    m_seconds += passed;
}

/// Puts the camera where both are seen whole during the whole special, and doesn't have to move.
void LiveMove::PlaceCamera()
{
    constexpr float step = 0.1f;                                 // seconds between the moments that are looked at
    constexpr float above = 0.4f, below = 0.16f, beside = 0.25f; // metres of room around the joints
    constexpr Vec3 from(-0.3f, 0.12f, -0.95f);                   // direction in which the camera stands
    Vec3 low(1e3f), high(-1e3f);
    for (size_t part = 0; part < m_parts.size(); ++part) {
        // The parts must run in order, as Begin takes the wrestler's place from the pose that the
        // part before has left.
        Begin(part);
        // Going one step beyond the length makes the last pose count: a clip of 1.05 s is also
        // looked at for 1.1 s, which Played cuts to its end.
        for (; m_seconds < m_parts[part][0]->Length() + step; m_seconds += step) {
            Pose();
            for (const Actor& actor : m_actors)
                for (const char* joint : {"Head", "Hips", "HandL", "HandR", "FootL", "FootR"}) {
                    const Vec3 place = actor.figure->FindDeep(joint)->Position() - m_stage.Root().Position();
                    low = glm::min(low, place);
                    high = glm::max(high, place);
                }
        }
    }
    const auto& picture = *Get<Picture>();
    const float aspect = static_cast<float>(picture.Width()) / static_cast<float>(picture.Height());
    // The larger need decides. If the highest joint is at 1.8 m, the joints spread from -0.5 to
    // 2.5 m and the aspect is 1, the height needs 2.36 m and the width 3.5 m, so reach is 3.5.
    const float reach = std::max(high.y + above + below, (high.x - low.x + 2.0f * beside) / aspect);
    // Keeps the picture's lower edge 0.16 m below the floor for any reach: 3.5 puts the middle at
    // 1.75 - 0.16 = 1.59 m.
    const Vec3 middle(0.5f * (low.x + high.x), 0.5f * reach - below, 0.0f);
    m_stage.Eye().SetLocalPosition(middle + glm::normalize(from) * LiveStage::DistanceFor(reach));
    m_stage.Eye().SetRotation(TurnTowards(-from));
}

void LiveMove::OnLateFrame()
{
    // Also switches the camera off while the picture can't be seen, though OnFrame goes on.
    if (m_stage.IsOpen()) m_stage.Show(*Get<Picture>());
}

void LiveMove::OnActivated() { m_stage.SetActive(true); }
void LiveMove::OnDeactivated() { m_stage.SetActive(false); }
