#include "modes/versus/FoundOpponents.h"

#include "engine/data/JsonRecords.h"
#include "game/GameManager.h"
#include "player/PlayerData.h"
#include "player/save/PlayerSaveData.h"

FoundOpponents& FoundOpponents::Current()
{
    static FoundOpponents& none = *new FoundOpponents;
    auto* found = GameManager::Manager<FoundOpponents>();
    return found ? *found : none;
}

void FoundOpponents::SetInHub(FoundOpponent found)
{
    if (!found.opponent.oppUser && !m_inHub.opponent.oppUser) return;
    m_inHub = std::move(found);
    PlayerSaveData::MarkDirty(eSave::PROGRESSION);
}

void FoundOpponents::SetRival(Opponent rival)
{
    if (!rival.oppUser && !Rival().oppUser) return;
    m_rival = {.opponent = std::move(rival), .mode = eVersusMode::RIVALS, .league = {}, .team = {}};
    PlayerSaveData::MarkDirty(eSave::PROGRESSION);
}

void FoundOpponents::PayBack()
{
    PlayerData::Current().m_wallet.AttemptCredit(m_inHub.currency, m_inHub.price, "VersusSearch");
    SetInHub({});
}

// --- Saves

void FoundOpponent::Describe(Fields& f) { MEMBERS(f, opponent, mode, league, team, currency, price); }

static Json ToSaved(const FoundOpponent& found)
{
    const Opponent& opponent = found.opponent;
    if (!opponent.oppUser) return {};
    Json fighters = Json::List();
    for (const OpponentData& member : opponent.Team) fighters.Add(member.Pack());
    Json saved = ToJson(found);
    saved.Set("userName", opponent.oppUser->userName);
    saved.Set("name", opponent.oppUser->name);
    saved.Set("country", opponent.oppUser->country);
    saved.Set("extras", opponent.oppUser->extras);
    saved.Set("fighters", std::move(fighters));
    return saved;
}

static FoundOpponent FromSaved(const Json& saved)
{
    FoundOpponent found;
    if (!saved.IsObject() || !FromJson(saved, found)) return {};
    for (const Json& text : saved["fighters"].AllItems()) {
        OpponentData& member = found.opponent.Team.emplace_back();
        member.Load(text.Text());
        if (!member.MakeCharacter()) return {};
    }
    if (found.opponent.Team.empty()) return {};
    const std::shared_ptr<QV_User> user = QV_User::Create(saved["userName"].Text());
    user->name = saved["name"].Text();
    user->country = saved["country"].Text();
    user->extras = saved["extras"].Text();
    found.opponent.oppUser = user;
    return found;
}

Json FoundOpponents::Pack() const { return Json::Members{{"inHub", ToSaved(m_inHub)}, {"rival", ToSaved(m_rival)}}; }

void FoundOpponents::Load(const Json& saved)
{
    m_inHub = FromSaved(saved["inHub"]);
    m_rival = FromSaved(saved["rival"]);
}
