/*
 * Covers web addresses and rude words one by one, so that the rest of the line stays readable.
 */
#include "backend/chat/ChatText.h"

#include "backend/UserNames.h"
#include "backend/async/QV_ServerLayer.h"
#include "engine/data/OneLine.h"
#include "engine/data/Text.h"

#include <re2/re2.h>

static bool IsWebAddress(const std::string& word)
{
    // Finds "://" anywhere, but the other forms only at the word's start. "oak.com!" and
    // "oak.com/x" match, while "oak.community" doesn't, since only punctuation may stand between
    // the ending and a slash or the word's end.
    static const RE2 address(R"((?i)://|^www\.|^[\pL\d-]+(\.[\pL\d-]+)*\.(com|net|org|info|biz|io|gg|tv|xyz|app|dev|)"
                             R"(link|site|online|shop|club|ly|co|de|ru|fr|es|uk|cn)\W*(/|$))");
    return RE2::PartialMatch(word, address);
}

std::string ChatText::Clean(const std::string& typed)
{
    constexpr size_t longest = 500;
    std::vector<std::string> words =
        Text::Split(Text::Replace(OneLine(typed, longest), "<censored>", QV_ServerLayer::ProfanityReplaceBy), " ");
    for (std::string& word : words)
        if (IsWebAddress(word) || UserNames::IsRude(UserNames::Filter(word))) word = QV_ServerLayer::ProfanityReplaceBy;
    return Text::Join(words, " ");
}
