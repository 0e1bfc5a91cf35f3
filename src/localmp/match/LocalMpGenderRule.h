// Men fight men, and women fight women: the lobby checks it before a match.
#pragma once

#include <string>

class LocalMpGenderRule
{
public:
    enum class Verdict : int
    {
        Allowed,
        CrossGender,
        Unknown
    };
    static constexpr const char* TitleKey = "k_MP_CROSS_GENDER_TITLE";
    static constexpr const char* BodyKey = "k_MP_CROSS_GENDER_BODY";

    static bool IsMan(int character);
    /// Whether the wrestlers whom the two players have chosen may fight each other. If that isn't known, `why` gets the
    /// reason.
    static Verdict Evaluate(int peerCharacter, int peerRarity, std::string* why = nullptr);
};
