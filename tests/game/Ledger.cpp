#include "game/Ledger.h"

#include "core/audio/AudioMutes.h"
#include "engine/data/JsonRecords.h"
#include "engine/data/Storage.h"
#include "engine/data/Text.h"
#include "engine/scene/Loop.h"
#include "game/GameManager.h"
#include "game/SaveSections.h"
#include "modes/versus/PvPRivalProgressionData.h"
#include "player/PlayerData.h"
#include "player/inbox/PlayerInbox.h"
#include "player/rewards/RewardLedger.h"
#include "player/save/PlayerSaveData.h"

#include <algorithm>
#include <chrono>
#include <re2/re2.h>

Ledger::Ledger() : m_frames(Loop::BeforeDraw().Connect([this] { Note(); })) {}

void Ledger::Moment::Describe(Fields& f) { MEMBERS(f, at, deed, isMusicMuted, books); }

/// All that a save would contain now, except values that change by themselves or at each start.
Ledger::Books Ledger::WriteBooks()
{
    constexpr std::string_view apart[] = {
        "syncInfo",         "PlayerModeEnergy", "ZUV_UserName", PlayerInbox::saveKey,
        "ZUV_LocalProfile", // saved only until the player is logged in, so this section may be missing
        "rtgProgressData"   // left out, since it follows from the characters that the player owns
    };
    Books books;
    PlayerData& player = PlayerData::Current();
    const auto noted = std::tuple(std::exchange(player.m_sessionCount, 0), std::exchange(player.m_LaunchDate, {}));
    for (const PlayerSaveData::Section& section : SaveSections()) {
        if (std::ranges::count(apart, section.key)) continue;
        Json page = section.pack();
        // Left out, since it changes all the time: the player's defenders earn something.
        if (page.Find("pvpRivalMode")) page.Set("pvpRivalMode", Json());
        std::string text = page.Write();
        RE2::GlobalReplace(&text, R"(1[78]\d{8})", "then");
        // Removes tasks without any progress, since new ones may have begun after the moment that is compared.
        RE2::GlobalReplace(&text, R"re("\w+":"0#False;[0,|]*;0",?)re", "");
        // Removes claimed messages, which disappear at the next start.
        RE2::GlobalReplace(&text, R"re("inbox/\w+":"",?)re", "");
        // removes the comma that is left where the removed entry was the last one of its list
        RE2::GlobalReplace(&text, ",}", "}");
        // -1: no points are known, which counts like 0 points
        RE2::GlobalReplace(&text, R"((score\\":)-1.0)", R"(\10.0)");
        // an event without points counts as paid once its result is final
        RE2::GlobalReplace(&text, R"((rewarded\\":)1(,\\"score\\":0.0))", R"(\10\2)");
        // Removes the note that the server has confirmed a score.
        RE2::GlobalReplace(&text, R"re(,\\*"told\\*":\\*"\w*\\*")re", "");
        books[section.key] = text;
    }
    std::tie(player.m_sessionCount, player.m_LaunchDate) = noted;
    for (const auto& message : PlayerInbox::Current().GetMessages()) // claimed messages are removed at the next start
        if (!message->m_isVisited) books["inbox"] += message->m_RefRewardMsg.uniqueIdForDev + " ";
    const PvPRivalProgressionData& rivals = *PvPRivalProgressionData::Current();
    if (rivals.IsPvPRivalSessionOn()) books["rival"] = rivals.UserName() + std::to_string(rivals.m_currentNodeIndex);
    return books;
}

Ledger::Books Ledger::WriteBooksWithoutEvents()
{
    Books books = WriteBooks();
    std::erase_if(books, [](const auto& page) {
        return page.first.starts_with("existingEvents") || page.first.starts_with("expire") ||
               page.first == "packagedLeagues" || page.first == RewardLedger::saveKey;
    });
    return books;
}

void Ledger::Note()
{
    const auto* save = GameManager::Manager<PlayerSaveData>();
    if (!save || !save->Loaded() || GameManager::m_instance->UnpackSaveInProgress ||
        !GameManager::IsInitializationComplete()) {
        m_isNew = true;
        return;
    }
    const std::chrono::duration<double> now = std::chrono::steady_clock::now().time_since_epoch();
    Moment moment{now.count(), deed, AudioMutes::IsMuted(AudioMutes::Kind::Music), WriteBooks()};
    if (std::exchange(m_isNew, false)) LookUp(moment);
    if (moment.books == m_last.books && moment.isMusicMuted == m_last.isMusicMuted) return;
    m_file << ToJson(moment).Write() << std::endl;
    m_last = std::move(moment);
}

void Ledger::LookUp(const Moment& found)
{
    const std::string path = Storage::PathOf("ledger");
    const bool isFirst = !m_file.is_open();
    std::vector<Moment> before;
    std::ifstream lines(path);
    for (std::string line; std::getline(lines, line);) // the last line may be incomplete
        if (Result<Moment> moment = ParseRecord<Moment>(line, KeyMatch::Exact, JsonLimits::Own()))
            before.push_back(std::move(*moment));
    if (isFirst) {
        // number of earlier states that are remembered, since a server's save may be any of the last ones
        constexpr std::ptrdiff_t kept = 50;
        m_file.open(path, std::ios::trunc);
        for (auto i = before.end() - std::min(kept, std::ssize(before)); i != before.end(); ++i)
            m_file << ToJson(*i).Write() << std::endl;
    }
    std::ofstream said(Storage::PathOf("said"), std::ios::app); // once this file is written, the game may be killed
    said << (isFirst ? "start " : "again ") << (before.empty() ? "whole, for the first time" : Compare(before, found))
         << std::endl;
}

/// Returns the differences, each with the text around it.
std::vector<std::string> Ledger::Differences(const Books& before, const Books& now)
{
    std::vector<std::string> all;
    Books pages = before;
    pages.insert(now.begin(), now.end());
    for (const auto& [page, text] : pages) {
        const std::string was = before.contains(page) ? before.at(page) : "",
                          is = now.contains(page) ? now.at(page) : "";
        if (was == is) continue;
        const auto parted = static_cast<size_t>(std::ranges::mismatch(was, is).in1 - was.begin());
        const size_t begin = parted - std::min<size_t>(parted, 30);
        all.push_back(
            Text::Format("{0} was ...{1}... and is ...{2}...", page, was.substr(begin, 80), is.substr(begin, 80)));
    }
    return all;
}

std::string Ledger::Compare(const std::vector<Moment>& before, const Moment& now)
{
    size_t nearest = before.size() - 1;
    std::vector<std::string> differences = Differences(before[nearest].books, now.books);
    for (size_t i = nearest; i-- > 0 && !differences.empty();)
        if (auto found = Differences(before[i].books, now.books); found.size() < differences.size()) {
            differences = std::move(found);
            nearest = i;
        }
    // Settings are saved apart from the player's data. So whether the music is muted may come from any of the noted
    // moments, even from a later one than the other data.
    if (!std::ranges::count(before, now.isMusicMuted, &Moment::isMusicMuted)) differences.push_back("the sound");
    const double lost = nearest + 1 < before.size() ? before.back().at - before[nearest + 1].at : 0.0;
    return Text::Format("{0} after \"{1}\", {2:0.00} s lost of {3} moments; {4}",
                        differences.empty() ? "whole" : "BROKEN", before[nearest].deed, lost, before.size(),
                        Text::Join(differences, "; "));
}
