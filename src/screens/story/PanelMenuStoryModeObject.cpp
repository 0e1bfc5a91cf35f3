#include "screens/story/PanelMenuStoryModeObject.h"

#include "core/balancing/GameVariables.h"
#include "engine/base/Fields.h"
#include "engine/data/Texts.h"
#include "engine/scene/ListedComponent.h"
#include "engine/ui/Widgets.h"
#include "fight/episodes/EpisodeData.h"
#include "modes/story/StoryModeProgressionData.h"
#include "modes/story/StoryNames.h"
#include "player/COwnedCharacter.h"
#include "player/PlayerData.h"
#include "screens/nodemap/MapBoss.h"
#include "screens/story/PanelMenuStory.h"
#include "ui/shared/RemotePicture.h"

LISTED_COMPONENT(PanelMenuStoryModeObject);

void PanelMenuStoryModeObject::Describe(Fields& f)
{
    MEMBERS(f, cardWidth, labelName, labelInfo, textureCharacter, textureOwn, widgetCard, objUnavailable, objLocked,
            objNext, &PanelMenuStoryModeObject::OnButton_Select);
    SKIPPED(f, m_story, m_locked);
}

static constexpr float pale = 0.25f; // opacity of a card that can't be played

/// Returns the address of a picture for the card; empty if the game's settings have none.
static std::string CardOf(const StoryModeProgressionData& story)
{
    const STORY_MODE_CARD_CONFIG& cards = GameVariables::Instance().StoryModeCardConfig;
    if (!story.IsTour()) return cards.m_DefaultStoryCardUrl;
    const auto index = static_cast<size_t>(story.StoryIndex());
    return index < cards.m_ExtendedStoryCardUrlList.size() ? cards.m_ExtendedStoryCardUrlList[index] : "";
}

void PanelMenuStoryModeObject::EnableMode(const StoryModeProgressionData& story, bool isMain)
{
    m_story = story.StoryIndex();
    m_locked = story.m_status == eStatus::LOCKED;
    labelName->SetText(story.IsTour() ? Text::Format("{0}: {1}", m_story + 1, StoryNames::OfTour(m_story))
                                      : Texts::Get("k_STORY_SEASON_ENDLESS"));
    const bool isNext = isMain && !m_locked;
    labelInfo->SetText(Texts::Format(isNext           ? "k_STORY_GO_ON"
                                     : story.IsTour() ? "k_STORY_ON_TOUR"
                                                      : "k_SEASON_NUM",
                                     story.m_currentSeasonIndex + 1));
    objNext->SetActive(isNext);
    const auto season = story.Story()->GetSeason(story.m_currentSeasonIndex);
    const std::string card = CardOf(story);
    const auto show = card.empty() ? MapBoss::ShowLarge : MapBoss::Show;
    show(*textureCharacter, season ? LastMap(*season) : nullptr);
    RemotePicture::Show(*textureCharacter, card);
    if (textureOwn) ShowOwn();
    widgetCard->SetAlpha(m_locked ? pale : 1.0f);
    objLocked->SetActive(m_locked);
    objUnavailable->SetActive(false);
    Get<Button>()->isMain = isNext;
    Object().SetActive(true);
}

/// Shows the player's best man, since only men fight in the career.
void PanelMenuStoryModeObject::ShowOwn()
{
    const auto best = PlayerData::Current().GetTopCharactersByGender(true, 1);
    textureOwn->SetEnabled(!best.empty());
    if (!best.empty()) MapBoss::ShowFigure(*textureOwn, *best.front()->m_character);
}

void PanelMenuStoryModeObject::ShowComingSoon()
{
    m_story = none;
    labelName->SetText("");
    labelInfo->SetText("");
    for (const auto& picture : {textureCharacter, textureOwn})
        if (picture) picture->SetEnabled(false);
    RemotePicture::Show(*textureCharacter, GameVariables::Instance().StoryModeCardConfig.m_UnavailableCardUrl);
    widgetCard->SetAlpha(pale);
    for (const auto& sign : {objLocked, objNext}) sign->SetActive(false);
    objUnavailable->SetActive(true);
    Get<Button>()->isMain = false;
}

void PanelMenuStoryModeObject::OnButton_Select()
{
    if (m_story != none && !m_locked) PanelMenuStory::OnStoryModeSelectEvent(m_story, -1);
}

EpisodeDifficulty* PanelMenuStoryModeObject::LastMap(const SeasonData& season)
{
    return season.m_episodeData.empty() ? nullptr : season.m_episodeData.back()->GetDifficulty(0);
}
