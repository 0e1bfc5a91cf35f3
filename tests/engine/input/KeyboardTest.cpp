#include "engine/input/Keyboard.h"
#include "engine/input/Input.h"
#include "support/Mishaps.h"

#include <gtest/gtest.h>

TEST(Keyboard, GivesTextFieldsWhatWasTypedInItsOrder)
{
    auto& keyboard = Input::Add<Keyboard>();
    std::string heard;
    Connection typed = keyboard.typed.Connect([&](char32_t c) { heard += std::to_string(static_cast<int>(c)) + " "; });
    Connection struck = keyboard.struck.Connect([&](Key key) { heard += EnumText(key) + " "; });
    keyboard.Type("aé");
    keyboard.Press(Key::Backspace);
    keyboard.Type("€😀");
    Input::Update();
    EXPECT_EQ(heard, "97 233 backspace 8364 128512 ");
    EXPECT_TRUE(keyboard.AnyKey().WasPressed());

    keyboard.Press(Key::Backspace); // the system repeats the held key
    Input::Update();
    EXPECT_TRUE(heard.ends_with("128512 backspace "));
    EXPECT_FALSE(keyboard.Get(Key::Backspace).WasPressed());

    keyboard.SetEnabled(false);
    EXPECT_TRUE(keyboard.Get(Key::Backspace).WasReleased());
    keyboard.Press(Key::A);
    Input::Update();
    EXPECT_FALSE(keyboard.AnyKey().IsPressed());
    Input::RemoveAll();
}

TEST(Keyboard, LetsGoOfAKeyThatWasHeldWithinOneLongFrame)
{
    auto& keyboard = Input::Add<Keyboard>();
    for (int i = 0; i < 5; ++i) keyboard.Press(Key::LeftArrow); // the system repeats the held key
    keyboard.Release(Key::LeftArrow);
    Input::Update();
    EXPECT_TRUE(keyboard.Get(Key::LeftArrow).IsPressed());
    Input::Update();
    EXPECT_FALSE(keyboard.Get(Key::LeftArrow).IsPressed());
    Input::RemoveAll();
}

TEST(Keyboard, IsHeardAfterAListenerHasFailed)
{
    Mishaps::Expect();
    auto& keyboard = Input::Add<Keyboard>();
    Connection failing = keyboard.struck.Connect([](Key) { throw std::runtime_error("a mistake"); });
    keyboard.Press(Key::A);
    keyboard.Press(Key::B);
    EXPECT_NO_THROW(Input::Update());
    EXPECT_TRUE(keyboard.Get(Key::B).IsPressed());
    Input::RemoveAll();
}
