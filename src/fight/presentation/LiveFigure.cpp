#include "fight/presentation/LiveFigure.h"

#include "core/helpers/StringIdentifier.h"
#include "engine/anim/Clip.h"
#include "engine/base/Fields.h"
#include "engine/data/Resources.h"
#include "engine/scene/ListedComponent.h"
#include "engine/scene/Time.h"
#include "engine/ui/Widgets.h"
#include "engine/ui/layout/ObjectTemplate.h"
#include "fight/engine/KRNCharacterInfo.h"
#include "fight/flow/MatchSetUp.h"
#include "fight/moves/MoveInfo.h"
#include "fight/presentation/WaitingFighter.h"
#include "roster/CharacterDetails.h"
#include "ui/framework/PanelBase.h"
#include "ui/shared/LivingGuest.h"

#include <algorithm>

LISTED_COMPONENT(LiveFigure);

void LiveFigure::Describe(Fields& f)
{
    MEMBERS(f, isWhole, standsAt);
    SKIPPED(f, m_stage, m_duelist, m_worn, m_hips, m_head, m_reach);
}

void LiveFigure::VisitPages()
{
    static const Connection guests =
        LivingGuest::OnShown.Connect([](const LivingGuest& guest, const CharacterDetails& wrestler) {
            LiveFigure& figure = guest.Object().GetOrAdd<LiveFigure>();
            figure.isWhole = !guest.isReady;
            if (guest.isReady) return figure.Face(wrestler);
            figure.Show(wrestler, guest.isGlad ? Mood::Wins : Mood::Waits);
        });
}

static std::shared_ptr<CharacterDetails> DressedCopy(const CharacterDetails& wrestler)
{
    auto copy = std::make_shared<CharacterDetails>(wrestler);
    copy->m_eAppliedOutFit = wrestler.m_eAppliedOutFit;
    return copy;
}

bool LiveFigure::IsOnRight() const { return Get<Picture>()->GetFlip() != Flip::None; }

/// Lets the wrestler face whoever stands on the page's other side.
void LiveFigure::Face(const CharacterDetails& wrestler)
{
    m_duelist = DressedCopy(wrestler);
    const PanelBase* page = Object().GetInParents<PanelBase>();
    const std::vector<LiveFigure*> sides =
        page ? page->Object().GetAllInChildren<LiveFigure>(true) : std::vector<LiveFigure*>{this};
    if (IsOnRight()) return ChangeOutfitIfSame(sides);
    Show(*m_duelist, Mood::Dares);
    for (LiveFigure* other : sides)
        if (other->m_duelist && other->IsOnRight()) other->ChangeOutfitIfSame(sides);
}

/// Shows the wrestler on the right, in another outfit if the same one stands on the left, as in the ring.
void LiveFigure::ChangeOutfitIfSame(const std::vector<LiveFigure*>& sides)
{
    const std::shared_ptr<CharacterDetails> dressed = DressedCopy(*m_duelist);
    for (const LiveFigure* other : sides)
        if (other->m_duelist && !other->IsOnRight()) MatchSetUp::ChangeOpponentsLooks(*other->m_duelist, *dressed);
    if (dressed->GetCharacterPrefab(true) != m_worn) Show(*dressed, Mood::Dares);
}

/// The clip with which the wrestler celebrates a victory.
static std::string CheerOf(const KRNCharacterInfo* fighter)
{
    const Ptr<MoveInfo> outro = fighter && !fighter->moves.empty() ? fighter->moves.front().cinematicOutro : nullptr;
    return outro && outro->animationClip ? outro->animationClip->Name() : "Victory";
}

/// The height of the head's joint when the wrestler stands upright: bones keep their lengths in every pose.
static float HeightOf(const SceneObject& figure)
{
    float height = 0.08f; // of the ankle
    for (const char* bone : {"ShinL", "FootL", "Spine", "Chest", "Neck", "Head"})
        height += glm::length(figure.FindDeep(bone)->LocalPosition());
    return height;
}

/// Stands upright beside a page for most of the time, each time in another pose.
static void Greet(WaitingFighter& fighter, int number)
{
    std::vector<std::string> gestures{"VictoryWall", "VictorySalute", "VictoryLaugh", "IntroFriends", "VictoryThorns"};
    std::ranges::rotate(gestures, gestures.begin() + number % static_cast<int>(gestures.size()));
    fighter.Use(std::move(gestures));
    fighter.secondsToFirst = 0.2f;
    fighter.secondsBetween = 5.0f;
}

/// Dares the opponent without leaps, which would need a much higher picture.
static void Dare(WaitingFighter& fighter, eCharacterColors kind)
{
    fighter.Use({WaitingFighter::IsHeavy(kind) ? "TauntHeavy" : "IdleLightDare", "Taunt"});
}

/// Wrestlers who are shown at the same time, side by side, breathe and make their gestures at different moments.
static void LeaveStep(WaitingFighter& fighter, bool isGlad)
{
    constexpr float parts[] = {0.0f, 0.5f, 0.25f, 0.75f, 0.125f, 0.625f}; // of the time between two gestures
    constexpr float cheering = 1.6f; // seconds within which all winners begin to celebrate
    static int frame = -1;
    static size_t neighbours = 0;
    neighbours = frame == Time::FrameCount() ? neighbours + 1 : 0;
    frame = Time::FrameCount();
    fighter.guardStart = parts[neighbours % std::size(parts)];
    fighter.secondsToFirst += fighter.guardStart * (isGlad ? cheering : fighter.secondsBetween);
}

/// Confetti falls around a winner.
static void DropConfetti(SceneObject& stage)
{
    if (const auto confetti = Resources::Load<ObjectTemplate>("effects/FX_Portrait_Confetti"))
        confetti->Instantiate(&stage);
}

void LiveFigure::Show(const CharacterDetails& wrestler, Mood mood)
{
    // the wrestler looks past the camera, to the right, or at an opponent there
    const float turn = mood == Mood::Dares ? 128.0f : 152.0f;
    static int count = 0;
    m_stage.Close();
    const std::string folder = "06_CharacterAssets/" + StringIdentifier::GetMaleFemaleString(wrestler) + "/";
    m_worn = wrestler.GetCharacterPrefab(true);
    const auto looks = Resources::Load<ObjectTemplate>(folder + m_worn);
    if (!looks) return;
    m_stage.Open(*Get<Picture>());
    SceneObject& figure = SceneObject::Create("Wrestler", &m_stage.Root());
    figure.SetActive(false); // until the fighter's values are set
    // degrees by which a wrestler leans towards the opponent, in a picture without feet
    const float lean = mood == Mood::Dares && !isWhole ? 12.0f : 0.0f;
    figure.SetLocalRotation(FromEuler({lean, turn, 0.0f}));
    WaitingFighter& fighter = figure.Add<WaitingFighter>();
    fighter.looks = looks;
    fighter.StandAs(wrestler.m_characterColors);
    if (mood == Mood::Wins)
        fighter.CelebrateWith(CheerOf(Resources::Load<KRNCharacterInfo>(folder + wrestler.m_charAssetName).get()));
    if (mood == Mood::Wins) DropConfetti(m_stage.Root());
    if (mood == Mood::Loses) fighter.StandBeaten();
    if (mood == Mood::Waits) Greet(fighter, ++count);
    if (mood == Mood::Dares) Dare(fighter, wrestler.m_characterColors);
    LeaveStep(fighter, mood == Mood::Wins);
    figure.SetActive(true);
    m_hips = figure.FindDeep("Hips");
    m_head = figure.FindDeep("Head");
    m_reach = 0.0f;
    // metres above the head's joint: some raise their fists
    const float above = mood == Mood::Wins ? 0.7f : mood == Mood::Dares ? 0.83f : 0.52f;
    // the part of the body's height that is hidden: a fighter who dares the opponent lifts a heel
    const float hidden = mood == Mood::Dares ? 0.26f : 0.19f;
    PlaceCamera(mood == Mood::Loses ? m_head->Position().y : HeightOf(figure), above, hidden);
    m_stage.SetActive(IsActive());
}

/// The picture reaches from the knees to this many metres above the head's joint.
void LiveFigure::PlaceCamera(float headHeight, float above, float hidden)
{
    if (isWhole) return m_stage.Eye().SetLocalPosition(WholeView());
    m_reach = headHeight + above - hidden * HeightOf(m_stage.Root());
    m_stage.Eye().SetLocalPosition({Middle(), headHeight + above - 0.5f * m_reach, -LiveStage::DistanceFor(m_reach)});
}

/// The places of the wrestler's outermost fingers, elbows or boots, to the left and right of the stage's middle.
Vec2 LiveFigure::Sides() const
{
    struct End
    {
        const char* joint;
        float reach; // metres from the joint to the end of this part of the body
    };
    constexpr End ends[] = {{"FingerTipsL", 0.1f}, {"FingerTipsR", 0.1f}, {"ForearmL", 0.12f},
                            {"ForearmR", 0.12f},   {"FootL", 0.2f},       {"FootR", 0.2f}};
    Vec2 sides(1e3f, -1e3f);
    for (const End& end : ends) {
        const float x = m_stage.Root().FindDeep(end.joint)->Position().x - m_stage.Root().Position().x;
        sides = {std::min(sides.x, x - end.reach), std::max(sides.y, x + end.reach)};
    }
    return sides;
}

float LiveFigure::Aspect() const
{
    const auto& picture = *Get<Picture>();
    return static_cast<float>(picture.Width()) / static_cast<float>(picture.Height());
}

/// The middle of a picture in which the body stands at its place, or further right if an arm needs the room.
float LiveFigure::Middle() const
{
    const float width = m_reach * Aspect();
    const float body = 0.5f * (m_hips->Position().x + m_head->Position().x) - m_stage.Root().Position().x;
    constexpr float free = 0.15f; // metres beside the hand, since the camera follows a little late
    return std::min(body + (0.5f - standsAt) * width, Sides().x - free + 0.5f * width);
}

/// The picture reaches from the floor to the highest hat or raised fist, or higher while the arms are stretched out so
/// far that it must be wider.
Vec3 LiveFigure::WholeView()
{
    constexpr float above = 0.76f, below = 0.12f; // metres above the head's joint, and below the floor
    constexpr float calming = 0.12f;              // the part by which the picture becomes narrower again in a second
    const Vec2 sides = Sides();
    m_reach = std::max({m_reach * (1.0f - calming * Time::Delta()), HeightOf(m_stage.Root()) + above + below,
                        (sides.y - sides.x) / Aspect()});
    return {0.5f * (sides.x + sides.y), 0.5f * m_reach - below, -LiveStage::DistanceFor(m_reach)};
}

/// The camera follows a wrestler who leaves its middle.
void LiveFigure::OnLateFrame()
{
    const float seconds = isWhole ? 0.4f : 0.25f;
    if (!m_stage.IsOpen() || !m_hips || !m_head) return;
    m_stage.Show(*Get<Picture>());
    const Vec3 place = m_stage.Eye().LocalPosition();
    const Vec3 wanted = isWhole ? WholeView() : Vec3(Middle(), place.y, place.z);
    m_stage.Eye().SetLocalPosition(place + (wanted - place) * std::min(Time::Delta() / seconds, 1.0f));
}

void LiveFigure::OnActivated() { m_stage.SetActive(true); }
void LiveFigure::OnDeactivated() { m_stage.SetActive(false); }
