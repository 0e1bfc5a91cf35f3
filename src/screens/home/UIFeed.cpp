#include "screens/home/UIFeed.h"

#include "engine/base/Fields.h"
#include "engine/render/Texture.h"

void UIFeed::Describe(Fields& f) { MEMBERS(f, tag, text, subtext, banner, screen, rivals); }
void HomeFeed::Describe(Fields& f) { MEMBERS(f, feeds); }
