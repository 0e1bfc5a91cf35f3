/*
 * Posts an alliance's news to its feed and turns feed entries back into text for the player. A
 * custom message travels as fields joined with "^" and a tag of the form number~league, which
 * TagOf builds and TextOf, IsOver and IsShownElsewhere take apart, so they must agree on the
 * format. News of a set travels as numbers together with a finished sentence.
 */
#include "social/alliance/AllianceMessage.h"

#include "backend/QV_User.h"
#include "backend/async/QV_AsyncMultiplayer.h"
#include "backend/clans/QV_ClanActivity.h"
#include "core/balancing/GameVariables.h"
#include "engine/data/Text.h"
#include "engine/data/Texts.h"
#include "engine/ui/text/Markup.h"
#include "fight/texts/GameNames.h"
#include "game/GameManager.h"
#include "modes/events/EventData.h"
#include "modes/events/EventManager.h"
#include "player/PlayerData.h"
#include "social/alliance/AllianceManager.h"
#include "ui/framework/PanelNotification.h"

using State = eAllianceActivityCustomMessageState;
using Backend = QV_AsyncMultiplayer;

// The number is the state's value in the enum, and the games of other members read it back, so
// moving a state would change what their messages mean. Value 4 and league "abc" give "4~abc";
// without a league the tag is just "4".
std::string AllianceMessage::TagOf(State what, const std::string& league)
{
    const std::string number = std::to_string(static_cast<int>(what));
    return league.empty() ? number : number + "~" + league;
}

void AllianceMessage::Post(State what, const std::vector<std::string>& fields, const std::string& league)
{
    const GameVariables& variables = GameVariables::Instance();
    const bool isOfAge = PlayerData::Current().m_XpLevels.m_CurrentXpLevel >= variables.AllianceUnlockLevel;
    // The player also needs the level at which alliances unlock, and the balancing data must turn
    // these messages on; otherwise nothing is posted and the caller isn't told.
    if (!Backend::PlayersClan() || !isOfAge || !variables.m_allianceData.ShowCustomActivites) return;
    Backend::Instance()->clanFeed.PostClanActivity(ActivityType::CLAN_CUSTOM_MSG, Text::Join(fields, "^"),
                                                   TagOf(what, league));
}

/// Returns the event's name in the player's language. `told` is the name from another member's game, which may use
/// another language; it is returned if the event isn't known.
static std::string NameOfEvent(const std::string& league, const std::string& told)
{
    const auto event = EventManager::Current().GetEventWRTLeagueID(league);
    return event ? event->league->name : told;
}

/// Returns the text about a set that has begun or ended. After the first three numbers, `numbers` contains the price:
/// each currency with its amount.
static std::string TextOfSet(ActivityType what, const std::vector<int>& numbers, const std::string& event)
{
    const bool begins = what == ActivityType::CLAN_EVENT_START;
    // The first three numbers are read unchecked: PostSet puts exactly three before the price, and
    // LocalizedSetText tests the size first.
    const std::string text = Texts::Format(begins ? "k_ALLIANCE_EVENT_SET_STARTED" : "k_ALLIANCE_EVENT_SET_ENDED",
                                           numbers[0], numbers[1], numbers[2], event);
    AllianceWallet::Price price;
    // With {2, 60, 5, 1, 300} the loop reads currency 1 and amount 300. A last number without a
    // partner is ignored, and so is a currency that has no name here.
    for (size_t i = 3; i + 1 < numbers.size(); i += 2)
        if (const auto currency = static_cast<eCurrency>(numbers[i]);
            !AllianceWallet::GetCurrencyString(currency).empty())
            price[currency] = numbers[i + 1];
    return price.empty() ? text
                         : text + " " + Texts::Format("k_ALLIANCE_EVENT_SET_PAID", AllianceWallet::TextOf(price));
}

std::string AllianceMessage::PostSet(ActivityType what, const std::array<int, 3>& numbers, const std::string& league,
                                     const AllianceWallet::Price& price)
{
    std::vector<int> all(numbers.begin(), numbers.end());
    for (const auto& [currency, amount] : price) all.insert(all.end(), {static_cast<int>(currency), amount});
    const std::string text = TextOfSet(what, all, NameOfEvent(league, ""));
    // The feed gets both the sentence in the sender's language and the numbers, from which a game
    // that knows the event writes its own sentence.
    const Json::Items told(all.begin(), all.end());
    Backend::Instance()->clanFeed.PostClanActivity(what, Json::Members{{"customData", text}, {"numbers", told}},
                                                   league);
    return text;
}

/// Returns the text about a set: in the player's language if the event is known, otherwise as the sender has written
/// it.
static std::string LocalizedSetText(ActivityType what, const QV_ClanActivityEventStart& set)
{
    const std::string event = NameOfEvent(set.tag, "");
    return Markup::Escape(set.numbers.size() < 3 || event.empty() ? set.customData
                                                                  : TextOfSet(what, set.numbers, event));
}

/// Returns the text about a war's result. The message "270^140^Forest" has both scores and the rival's name, which may
/// contain any character.
static std::string TextOfResult(const std::vector<std::string>& told)
{
    if (told.size() < 3) return {};
    const double own = Text::ToDouble(told[0]).value_or(0.0), other = Text::ToDouble(told[1]).value_or(0.0);
    // A rival called "A^B" arrives as two fields, so all from the third on are joined again.
    const std::string rival = Text::Join(std::span(told).subspan(2), "^");
    return Texts::Format(own > other   ? "k_ALLIANCE_ACTIVITY_WAR_WON"
                         : own < other ? "k_ALLIANCE_ACTIVITY_WAR_LOST"
                                       : "k_ALLIANCE_ACTIVITY_WAR_TIED",
                         own, other, Markup::Escape(rival));
}

std::string AllianceMessage::TextOf(const QV_ClanActivity& activity)
{
    if (const auto* set = activity.As<QV_ClanActivityEventStart>())
        return LocalizedSetText(activity.activityType, *set);
    const auto* told = activity.As<QV_ClanActivityCustomMessage>();
    if (!told) return {};
    const std::vector<std::string> fields = Text::Split(told->message, "^");
    // Doesn't check the index, so each case that uses it, directly or through wrestler and rarity,
    // tests the number of fields first.
    const auto number = [&](size_t i) { return Text::ToInt(fields[i]).value_or(0); };
    const auto wrestler = [&] { return GameTexts::GetCharacterName(static_cast<eCharacterNames>(number(0))); };
    const auto rarity = [&] { return GameTexts::GetRarityName(static_cast<eRarity>(number(1))); };
    const std::string who = activity.user ? Markup::Escape(AllianceManager::CurrentRecordOf(activity.user)->name) : "";
    // the kind of message, and the league that it is about
    const std::vector<std::string> tag = Text::Split(told->tag, "~");
    // A tag without a league has one part, so back() is then the number itself; unless an event
    // has that id, the message is used as the name.
    const std::string event = Markup::Escape(NameOfEvent(tag.back(), told->message));
    switch (static_cast<State>(Text::ToInt(tag.front()).value_or(0))) {
    case State::NORMAL_EVENT_START:
        return Texts::Format("k_ALLIANCE_ACTIVITY_EVENT_START", event);
    case State::NORMAL_EVENT_HALF:
        return Texts::Format("k_ALLIANCE_ACTIVITY_EVENT_HALF_OVER", event);
    case State::NORMAL_EVENT_END_SOON:
        return Texts::Format("k_ALLIANCE_ACTIVITY_EVENT_ENDING", event);
    case State::SEASON_EVENT_START:
        return Texts::Get("k_ALLIANCE_ACTIVITY_SEASON_START");
    case State::SEASON_EVENT_HALF:
        return Texts::Get("k_ALLIANCE_ACTIVITY_SEASON_HALF");
    case State::SEASON_EVENT_END_SOON:
        return Texts::Get("k_ALLIANCE_ACTIVITY_SEASON_END_SOON");
    case State::RANK_UP:
        if (fields.size() < 3) return {};
        // The fields are wrestler, rarity and rank. The sender already counts the rank from 1; one
        // that can't be read is shown as 1.
        return Texts::Format("k_ALLIANCE_ACTIVITY_RANK_UP", who, rarity(), wrestler(), std::max(number(2), 1));
    case State::SUPERSTAR_LOOTCASE_DROP:
        if (fields.size() < 2) return {};
        return Texts::Format("k_ALLIANCE_ACTIVITY_LOOTCASE", who, rarity(), wrestler());
    case State::JOINED_BATTLE_GROUP:
        // Here the reader adds the 1: a third field of "0" is shown as 1.
        return fields.size() < 3 ? "" : Texts::Format("k_ALLIANCE_ACTIVITY_JOINED_GROUP", who, number(2) + 1);
    case State::WAR_ENLISTED:
        return Texts::Format("k_ALLIANCE_ACTIVITY_WAR_ENLISTED", who);
    case State::WAR_DELISTED:
        return Texts::Format("k_ALLIANCE_ACTIVITY_WAR_DELISTED", who);
    case State::WAR_RIVAL:
        return Texts::Format("k_ALLIANCE_ACTIVITY_WAR_RIVAL", Markup::Escape(told->message));
    case State::WAR_RESULT:
        return TextOfResult(fields);
    default:
        return {};
    }
}

// News that is neither a set's beginning nor one of the states tested below never counts as over,
// for example a higher rank or a war's result.
bool AllianceMessage::IsOver(const QV_ClanActivity& activity)
{
    // Time stamps are in seconds. With a duration of 60 minutes, news from second 1000 is over
    // from second 4600 on.
    const int64_t longest = int64_t{60} * GameVariables::Instance().m_AllianceBGConstants.EventSetDurationInMinutes;
    const bool wasLongAgo = activity.creationTimeStamp + longest <= GameManager::TimeInSeconds();
    if (activity.activityType == ActivityType::CLAN_EVENT_START) return wasLongAgo;
    const auto* told = activity.As<QV_ClanActivityCustomMessage>();
    const std::vector<std::string> tag = Text::Split(told ? told->tag : "", "~");
    const auto what = static_cast<State>(Text::ToInt(tag.front()).value_or(0));
    if (what == State::JOINED_BATTLE_GROUP || what == State::WAR_DELISTED) return wasLongAgo;
    // The phases of events must stay next to each other in the enum, because they are tested as a
    // range. An event that hasn't arrived yet makes its news seem over, which is why
    // NotifyIfStillTrue keeps asking for a while.
    return State::NORMAL_EVENT_START <= what && what <= State::SEASON_EVENT_END_SOON &&
           !EventManager::Current().IsRunning(tag.back());
}

/// Whether AllianceWarManager tells the player of this news instead. It does so once the player can do something in the
/// war.
static bool IsShownElsewhere(const QV_ClanActivity& activity)
{
    const auto* told = activity.As<QV_ClanActivityCustomMessage>();
    const auto what = static_cast<State>(told ? Text::ToInt(Text::Split(told->tag, "~").front()).value_or(0) : 0);
    return what == State::WAR_ENLISTED || what == State::WAR_RIVAL || what == State::WAR_RESULT;
}

void AllianceMessage::ShowAsNotification(const QV_ClanActivity& activity)
{
    const std::string text = TextOf(activity);
    // The text is empty if TextOf has no case for the state or if fields are missing.
    if (!text.empty() && !activity.IsCreatedByMe() && !IsShownElsewhere(activity))
        PanelNotification::AddMessage("", Texts::Get("k_NAV_ALLIANCE"), text).Open = [] {
            AllianceManager::OnShowNews();
        };
}
