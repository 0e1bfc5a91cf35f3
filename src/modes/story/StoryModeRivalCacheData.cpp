/*
 * Looks up a rival's reward and turns the choices into one line of text and back. Pack writes two
 * parallel lists, and Load pairs them again by position, so both must use the same order and
 * separators.
 */
#include "modes/story/StoryModeRivalCacheData.h"

#include "engine/data/Text.h"

#include <algorithm>

const Reward* StoryModeRivalCacheData::GetReward(eCharacterNames rival) const
{
    const auto choice = std::ranges::find(Choices, rival, [](const Choice& each) { return each.rival.ID; });
    // The pointer leads into Choices, so it's only good until that list changes.
    return choice == Choices.end() ? nullptr : &choice->reward;
}

// --- The saved text: "12#3$40#3!item#item$item" has the rivals, then the rewards for each

std::string StoryModeRivalCacheData::Pack() const
{
    std::vector<std::string> rivals, rewards;
    for (const auto& [rival, reward] : Choices) {
        std::vector<std::string> items;
        for (const RewardItem& item : reward.m_ItemList) items.push_back(item.Pack());
        rivals.push_back(Text::Format("{0}#{1}", static_cast<int>(rival.ID), static_cast<int>(rival.Rarity)));
        // The text of an item mustn't contain "#", "$" or "!", because Load splits at these.
        rewards.push_back(Text::Join(items, "#"));
    }
    return Text::Join(rivals, "$") + "!" + Text::Join(rewards, "$");
}

void StoryModeRivalCacheData::Load(const std::string& text)
{
    Choices.clear();
    std::vector<std::string> halves = Text::Split(text, "!");
    // Text without "!" gives fewer than two halves; the added empty one keeps halves[1] valid.
    halves.resize(2);
    const std::vector<std::string> rivals = Text::Split(halves[0], "$"), rewards = Text::Split(halves[1], "$");
    for (size_t i = 0; i < rivals.size(); ++i) {
        const std::vector<std::string> parts = Text::Split(rivals[i], "#");
        // A skipped entry doesn't shift the rewards of later rivals, since `i` still counts it.
        if (parts.size() < 2) continue;
        Choice& choice = Choices.emplace_back();
        choice.rival.ID = static_cast<eCharacterNames>(Text::ToInt(parts[0]).value_or(0));
        choice.rival.Rarity = static_cast<eRarity>(Text::ToInt(parts[1]).value_or(0));
        for (const std::string& item : Text::SplitWithoutEmpty(i < rewards.size() ? rewards[i] : "", "#"))
            choice.reward.m_ItemList.emplace_back(item);
    }
}
