#include "server/WebFront.h"

#include "engine/net/WebRequest.h"

#include <gmock/gmock.h>

TEST(WebFront, HandsOverWhatWasAskedAsItWas)
{
    HttpRequest asked;
    WebFront front;
    ASSERT_TRUE(front.Open());
    EXPECT_FALSE(WebFront().Open(front.Port())) << "two servers would share what comes";
    front.Begin([&](const HttpRequest& request) {
        asked = request;
        return HttpReply{.status = 201, .body = "done", .headers = {{"X-Note", "here"}}};
    });
    const std::string save(3 << 20, '%'); // far larger than most forms
    WebRequest request = WebRequest::PostForm(front.Url("/v1/J%C3%BCrgen%2F1?a=b%26c"), {{"save", save}});
    request.headers.Add("Device-Key", "his");
    const WebResponse response = request.SendAndWait();
    EXPECT_EQ(response.status, 201);
    EXPECT_EQ(response.body, "done");
    EXPECT_EQ(response.headers.Get("X-Note"), "here");
    EXPECT_EQ(asked.path, "/v1/J%C3%BCrgen%2F1");
    EXPECT_EQ(asked.headers.Get("device-key"), "his");
    const std::vector<HttpRequest::Field> fields{{"a", "b&c"}, {"save", save}};
    EXPECT_EQ(asked.Fields(), fields);

    EXPECT_EQ(WebRequest::Post(front.Url(), std::string(40 << 20, 'x'), "text/plain").SendAndWait().status, 413);
    EXPECT_EQ(WebRequest::Get(front.Url("/next")).SendAndWait().body, "done") << "it goes on after that";
}
