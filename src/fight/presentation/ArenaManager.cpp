#include "fight/presentation/ArenaManager.h"

#include "core/audio/AudioManager.h"
#include "core/graphics/PostProcessingScriptable.h"
#include "core/graphics/QualityCheck.h"
#include "determinism/run/DeterminismMode.h"
#include "engine/anim/LegacyAnimation.h"
#include "engine/base/Fields.h"
#include "engine/data/Resources.h"
#include "engine/data/Texts.h"
#include "engine/render/Camera.h"
#include "engine/render/Texture.h"
#include "engine/render/effects/LightRing.h"
#include "engine/render/effects/ParticleSystem.h"
#include "engine/render/lights/Atmosphere.h"
#include "engine/render/models/MeshRenderer.h"
#include "engine/scene/SceneObject.h"
#include "engine/scene/Time.h"
#include "engine/ui/layout/ObjectTemplate.h"
#include "fight/camera/ViewKeeper.h"
#include "fight/controller/ControlsScript.h"
#include "fight/effects/ArensVfxDock.h"
#include "fight/engine/KRN.h"
#include "fight/episodes/EpisodeData.h"
#include "fight/episodes/FightBase.h"
#include "fight/flow/LevelManager.h"
#include "fight/presentation/BigScreen.h"
#include "fight/presentation/ropes/MultiRopeController.h"
#include "fight/teams/TagManager.h"
#include "game/GameManager.h"
#include "roster/CharacterDetails.h"
#include "ui/framework/UIManager.h"

namespace {

using State = ArenaManager::BigScreenState;

constexpr Color gold{1.0f, 0.8f, 0.25f, 1.0f};
// the arena's light during specials, from the smallest to the greatest, and while the attacker's face is shown
constexpr Color momentMat{0.84f, 0.87f, 0.97f, 1.0f};
constexpr HallLight::State momentLight{0.7f, 1.0f, 1.0f, momentMat}, signatureLight{0.7f, 0.88f, 0.75f, momentMat},
    superLight{0.65f, 0.8f, 0.6f, momentMat, 1.1f}, faceLight{0.8f, 0.5f, 0.35f, momentMat, 1.05f};
constexpr float starLight = 0.45f; // what is left of the light from everywhere if the attacker has five stars or more
// once the match is decided, a spotlight on the winner is the brightest light of the match
constexpr HallLight::State victoryLight{0.9f, 1.0f, 0.42f, {1.0f, 1.0f, 1.0f, 1.0f}, 1.25f};

/// Whether the current step is shown. Steps that run again after a rewind show nothing.
bool IsSeen() { return !DeterminismMode::IsResimulating(); }

bool IsBeforeBell() { return KRN::MyLevelManager && !KRN::MyLevelManager->m_fightStarted; }

std::shared_ptr<Texture> PictureNamed(const std::string& name)
{
    return Resources::Load<Texture>("21_BigScreen/" + name);
}

/// The rays behind the face of a fighter of that side, in the colour of the side's corner.
std::shared_ptr<Texture> Rays(int player) { return PictureNamed(KRN::IsLocal(player) ? "Red" : "Blue"); }

bool IsMember(State state) { return state >= State::PLAYER1_0 && state <= State::PLAYER2_2; }

/// The winner as soon as the match is decided; null before that, and in replays.
const ControlsScript* CelebratedWinner()
{
    const LevelManager* level = KRN::MyLevelManager.Get();
    if (!level || !level->IsDecided()) return nullptr;
    const ControlsScript* winner = KRN::GetControlsScript(level->playerWon ? KRN::localPlayer : 3 - KRN::localPlayer);
    return winner && !winner->isReplaying ? winner : nullptr;
}

Ptr<CharacterDetails> Member(State state)
{
    const bool isFirst = state < State::PLAYER2_0;
    const int index = static_cast<int>(state) - static_cast<int>(isFirst ? State::PLAYER1_0 : State::PLAYER2_0);
    const Ptr<TagTeam>& team = TagManager::Current().TeamOf(isFirst ? 1 : 2);
    return team ? team->GetPlayerDetails(index) : nullptr;
}

}

std::shared_ptr<Texture> ArenaManager::FaceOf(const CharacterDetails& character)
{
    const std::string folder = "21_BigScreen/", name = character.GetCharacterIcon(true);
    const auto rare =
        character.m_characterRarity == eRarity::STAR_7 ? Resources::Load<Texture>(folder + "7Star/" + name) : nullptr;
    return rare ? rare : Resources::Load<Texture>(folder + name);
}

bool ArenaManager::IsBeingFought() { return KRN::MyLevelManager && !IsBeforeBell() && !KRN::GetWinner(); }

void ArenaManager::OnStarted()
{
    m_connections = {
        OnSetBigScreenEvent.Connect([this](State state, bool force) { OnSetBigScreen(state, force); }),
        OnSetBigScreenTextEvent.Connect([this](const std::string& text, Color color, float delay, float seconds) {
            OnSetBigScreenText(text, color, delay, seconds);
        }),
        OnSetBigScreenCountEvent.Connect([this](int count) { OnSetBigScreenCount(count); }),
        OnSetSPMomentEvent.Connect(
            [this](bool isOn, eRarity rarity, eCardTier tier) { m_moment.Set({isOn, rarity, tier}); }),
        OnGreatFallEvent.Connect([this](Vec3 place, float greatness) {
            if (m_ringOfLight) m_ringOfLight->Burst(place, greatness);
        }),
        OnBigScreenShatterEvent.Connect([this] { OnBigScreenShatter(); }),
        OnAnimateModifierEvent.Connect([this](const std::string& clip) { OnAnimateModifier(clip); }),
        UIManager::OnGameUITransitionEvent.Connect([this](UIManager::GameState state) {
            if (state == UIManager::GameState::RESULTS && m_mainScreen) m_mainScreen->Clear();
        }),
    };
    m_picture = ForPicture(PictureStage::SURROUNDINGS, [this] { ShineForPicture(); }, [this] { m_light.PutBack(); });
    if (KRN::MyLevelManager) {
        KRN::MyLevelManager->SetArenaManager(*this);
        SetDefaultJumbotron();
        SetLook("_Entrance");
    }
    if (QualityCheck::Level() <= QualityCheck::low)
        for (const Ref<SceneObject>& object : m_turnOffOnLow)
            if (object) object->SetActive(false);
    LoadArenaModifier();
    IsRingAnimationLoaded = true;
    OnSetBigScreen(State::DEFAULT, false);
}

// --- Around the ring

/// Loads the match's prop, which stays hidden until its intro.
void ArenaManager::LoadArenaModifier()
{
    const FightBase* fight = GameManager::CurrentFight();
    if (!fight) return;
    // the shows whose matches are fought for a prize above the ring
    constexpr auto prizeShow = eShowType::SPECIAL_10, ladderShow = eShowType::SPECIAL_12;
    const GameManager* game = GameManager::m_instance;
    const eShowType show = game->m_currentEpisode ? game->m_currentEpisode->m_showType : eShowType::NONE;
    const Ptr<CharacterDetails> own = TagManager::Current().m_playerTagTeam->GetPlayerDetails(0);
    const bool hasBelt = show == ladderShow || FightBase::GetFightTitle(fight->m_fightType);
    const char* name = fight->m_matchType == eMatchType::ELIMINATION ? "Vexhold"
                       // no additional prop for cage matches, since the cage is a part of the arena already
                       : fight->m_matchType == eMatchType::CAGE ? nullptr
                       : show == prizeShow                      ? "Prizeclimb_Briefcase"
                       : !hasBelt                               ? nullptr
                       : own && !own->m_IsMale                  ? "LadderMatch_Belt_F"
                                                                : "LadderMatch_Belt";
    const auto prop = name ? Resources::Load<ObjectTemplate>(std::string("18_ModifierAssets/Ring/") + name) : nullptr;
    if (!prop) return;
    m_modifierIntroAnim = fight->m_matchType == eMatchType::ELIMINATION ? "VexholdIntro" : "BriefcaseIntro";
    m_arenaModifier = prop->Instantiate();
    m_modifierAnim = m_arenaModifier->Get<LegacyAnimation>();
    m_arenaModifier->SetActive(false);
}

void ArenaManager::PlayModifierIntro()
{
    if (!m_arenaModifier || m_arenaModifier->IsActive()) return;
    m_arenaModifier->SetActive(true);
    OnAnimateModifier(m_modifierIntroAnim);
}

void ArenaManager::OnAnimateModifier(const std::string& clip) const
{
    if (IsSeen() && m_modifierAnim && m_modifierAnim->State(clip)) m_modifierAnim->Play(clip);
}

// --- The big screen

/// Shows on the big screen what is special about this match, by priority. If nothing is, the arena's sign stays.
void ArenaManager::SetDefaultJumbotron() const
{
    const FightBase* fight = GameManager::CurrentFight();
    const TagManager& teams = TagManager::Current();
    if (!m_mainScreen || !fight || !teams.m_playerTagTeam || !teams.m_opponentTagTeam) return;
    const Ptr<CharacterDetails> own = teams.m_playerTagTeam->GetPlayerDetails(0);
    const Ptr<CharacterDetails> first = teams.m_opponentTagTeam->GetPlayerDetails(0);
    const eOpponentOverride raised = first ? first->m_StatOverride : eOpponentOverride::NONE;
    std::string picture = EnumText(fight->m_matchType);
    if (FightBase::GetFightTitle(fight->m_fightType))
        picture = own && !own->m_IsMale ? "Title_F" : "Title";
    else if (raised != eOpponentOverride::NONE)
        picture = raised == eOpponentOverride::HEALTH   ? "BonusHealth"
                  : raised == eOpponentOverride::DAMAGE ? "BonusDamage"
                                                        : "BonusHealthDamage";
    else if (fight->m_matchType == eMatchType::STANDARD && FightBase::GetFightTagAny(fight->m_fightType))
        picture = "Tag";
    if (auto texture = PictureNamed(picture)) m_mainScreen->SetPicture(texture);
}

/// Changes what the big screen shows. While it shows the ladder, it only changes back to the default picture. `force`:
/// changes it in any case.
void ArenaManager::OnSetBigScreen(BigScreenState state, bool force)
{
    const State before = m_onScreen.Now();
    const bool isKept = state == before || (before == State::LADDER && state != State::DEFAULT);
    if (m_mainScreen && (!isKept || force)) m_onScreen.Set(state);
}

void ArenaManager::ShowOnScreen()
{
    // behind the results, words on the big screen would shine through the page
    if (UIManager::GetStateGame() == UIManager::GameState::RESULTS) return m_mainScreen->Clear();
    const State state = m_onScreen.Now();
    if (const Ptr<CharacterDetails> member = IsMember(state) ? Member(state) : nullptr) {
        const int player = state < State::PLAYER2_0 ? 1 : 2;
        const ControlsScript* winner = KRN::GetWinner();
        const bool isToldSoon = winner && KRN::IsLocal(winner->playerNum); // with the words "You win!"
        if (IsBeingFought() || isToldSoon)
            m_mainScreen->ShowPicture(Rays(player), FaceOf(*member));
        else
            m_mainScreen->ShowFighter(member->NameDisplay(), FaceOf(*member), Rays(player));
        ShowGlows(member->m_characterRarity);
    } else if (state == State::REVERSAL1 || state == State::REVERSAL2) {
        const int reverser = KRN::IsLocal(1) == (state == State::REVERSAL2) ? 1 : 2;
        const ControlsScript* fighter = KRN::GetControlsScript(reverser);
        m_mainScreen->ShowPicture(Rays(reverser), fighter ? FaceOf(*fighter->m_CharacterDetailsRef) : nullptr);
        ShowGlows(eRarity::NONE);
    } else if (state == State::TANDEMTAG)
        m_mainScreen->ShowPicture(PictureNamed("Tag"));
    else if (state == State::LADDER)
        m_mainScreen->ShowPicture(PictureNamed("LADDER"));
    else {
        m_mainScreen->Clear();
        ShowGlows(eRarity::NONE);
    }
}

void ArenaManager::OnSetBigScreenText(const std::string& text, Color color, float delay, float seconds)
{
    if (IsBeingFought()) {
        if (m_mainScreen && m_mainScreen->ShowsWords()) m_mainScreen->Clear(); // the end of the count-down
        return;
    }
    if (!DeterminismMode::ShowsNow(text)) return;
    m_lateText = text;
    m_lateColor = color;
    m_lateSeconds = seconds;
    CallLater("ShowLateText", delay);
}

void ArenaManager::ShowLateText()
{
    if (!m_mainScreen) return;
    if (const ControlsScript* winner = KRN::GetWinner()) {
        const CharacterDetails& details = *winner->m_CharacterDetailsRef;
        m_mainScreen->ShowWinner(details.NameDisplay(), m_lateText,
                                 KRN::IsLocal(winner->playerNum) ? gold : m_lateColor, FaceOf(details),
                                 Rays(winner->playerNum));
    } else {
        m_mainScreen->Show(m_lateText, m_lateColor);
    }
    m_mainScreen->Clear(m_lateSeconds);
}

/// Breaks the big screen, which stays broken until the fight is over.
void ArenaManager::OnBigScreenShatter() const
{
    if (!m_mainScreen || !DeterminismMode::ShowsNow("Shatter") || !m_mainScreen->Shatter()) return;
    AudioManager::Instance().PlayAudio(eAudioSource::ENVIRONMENT, "Glass");
}

/// Shows the count-down to the bell.
void ArenaManager::OnSetBigScreenCount(int count)
{
    if (!m_mainScreen || IsBeingFought() || !DeterminismMode::ShowsNow("Count", count)) return;
    m_onScreen.Clear(); // forgets what the big screen showed before the count, so that it can be shown again
    SetLook("");
    m_mainScreen->Show(std::to_string(count), gold);
}

// --- The light

void ArenaManager::ShowMoment()
{
    const auto [isOn, rarity, tier] = m_moment.Now();
    const bool isStar = rarity == eRarity::STAR_5 || rarity == eRarity::STAR_6 || rarity == eRarity::STAR_7;
    SetLook(!isOn                                   ? IsBeforeBell() ? "_Entrance" : ""
            : isStar && tier == eCardTier::SP_SUPER ? "_Grayscale"
                                                    : "_Special");
    if (!isOn && !m_isMoment) return;
    m_wantedLight = !isOn                             ? HallLight::State()
                    : tier == eCardTier::SP_SUPER     ? superLight
                    : tier == eCardTier::SP_SIGNATURE ? signatureLight
                                                      : momentLight;
    if (isOn && isStar) m_wantedLight.surroundings = std::min(m_wantedLight.surroundings, starLight);
    ShowGlows(rarity);
    if (m_SpecialMomentVFX && isOn != m_isMoment) isOn ? m_SpecialMomentVFX->Play() : m_SpecialMomentVFX->Stop();
    m_isMoment = isOn;
}

void ArenaManager::ShineForPicture()
{
    const ControlsScript *one = KRN::p1ControlsScript.Get(), *other = KRN::p2ControlsScript.Get();
    auto* air = Get<Atmosphere>();
    if (!air || !one || !other || !one->character || !other->character) return;
    const auto chest = [](const ControlsScript& fighter) { return fighter.character->FindDeep("Chest")->Position(); };
    HallLight::Aim aim{.middle = (chest(*one) + chest(*other)) * 0.5f};
    const ControlsScript* winner = CelebratedWinner();
    if (winner && winner->character) aim.middle = chest(*winner);
    const bool showsFace = ViewKeeper::ShowsFace();
    if (showsFace) {
        constexpr Vec3 besideCamera(-1.0f, 0.9f, -0.5f), face(0.0f, 0.1f, 1.2f); // metres to the right, up and ahead
        const SceneObject& camera = Camera::Main()->Object();
        aim = {camera.ToWorld(face), camera.ToWorld(besideCamera)};
    }
    const HallLight::State& goal = showsFace ? faceLight : winner ? victoryLight : m_wantedLight;
    m_light.Shine(*air, goal, aim, ViewKeeper::HasCut(), Time::Delta());
    if (m_matRenderer) m_matRenderer->tint = m_light.Now().mat;
}

/// Shows the glows around the big screen that belong to this number of stars, and hides the others. There are none
/// below five stars.
void ArenaManager::ShowGlows(eRarity rarity) const
{
    const auto show = [](const Ref<SceneObject>& glow, bool isShown) {
        if (glow) glow->SetActive(isShown);
    };
    show(m_mainScreenGlow, rarity == eRarity::STAR_5 || rarity == eRarity::STAR_6);
    show(m_mainScreenGlow_6Star, rarity == eRarity::STAR_6);
    show(m_mainScreenGlow_7Star, rarity == eRarity::STAR_7);
    show(m_mainScreenFX_7Star, rarity == eRarity::STAR_7);
}

/// Sets the camera's effects, with the best graphics only: the hall is blurred behind fighters who come in or play a
/// special, and the greatest specials are shown without colours.
void ArenaManager::SetLook(const char* kind) const
{
    const Camera* camera = Camera::Main();
    auto* look = camera ? camera->Get<PostProcessingScriptable>() : nullptr;
    const std::string path = std::string("PostProcessSettings/PostProcessSettings") + kind;
    if (!look || look->m_PPSettingsPath == path) return;
    look->m_PPSettingsPath = path;
    look->RefreshAssets();
}

void ArenaManager::Describe(Fields& f)
{
    MEMBERS(f, m_mainScreen, m_multiRopeController, m_arenaVFXDocks, m_matRenderer, m_SpecialMomentVFX, m_ringOfLight,
            m_mainScreenGlow, m_mainScreenGlow_6Star, m_mainScreenGlow_7Star, m_mainScreenFX_7Star, m_turnOffOnLow,
            RingObjects, IsRingAnimationLoaded);
    MEMBERS(f, &ArenaManager::ShowLateText);
    SKIPPED(f, m_arenaModifier, m_modifierAnim, m_modifierIntroAnim, m_onScreen, m_lateText, m_lateColor, m_lateSeconds,
            m_moment, m_isMoment, m_light, m_wantedLight, m_picture, m_connections);
}
