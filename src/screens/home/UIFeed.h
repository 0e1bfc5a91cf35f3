// What the home screen has to tell: each entry a picture with a title, and a screen to which it leads.
#pragma once

#include "engine/data/DataAsset.h"
#include "items/kinds/eCharacterNames.h"
#include "ui/framework/UIManager.h"

#include <string>
#include <vector>

class Texture;

struct UIFeed
{
    std::string tag;
    std::string text, subtext; // keys
    std::shared_ptr<Texture> banner;
    UIManager::MenuState screen = UIManager::MenuState::NULL_; // none: to the next match
    std::vector<eCharacterNames> rivals;                       // the two who meet in it; none: as he chooses

    void Describe(Fields& f);
};

// At rest: entries from the server, and those of events and offers.
class HomeFeed : public DataAsset
{
public:
    static constexpr const char* assetPath = "03_UI_Assets/Configs/HomeFeed";
    std::vector<UIFeed> feeds;

    void Describe(Fields& f) override;
};
