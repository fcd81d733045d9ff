/*
 * Checks that fields and files come back from their encoded bodies as they went in, and that a
 * body without a boundary or without its end gives no file.
 */
#include "platform/services/HttpForm.h"

#include <gtest/gtest.h>

#include "platform/values/Json.h"

using namespace kx;

namespace {

TEST(HttpForm, fieldsArriveAsTheyWereSent) {
  const Value list = Value::list({1, "二"});
  const Value fields = Value::map({{"roomid", 20230101123456},
                                   {"text", "a+b & c=d%"},
                                   {"空", ""},
                                   {"on", true},
                                   {"seats", list},
                                   {"view", Value::object(std::make_shared<int>())}});
  // The object under "view" has no form as text, so it is missing from the body.
  const std::string body = HttpForm::write(fields);
  EXPECT_EQ(body, "roomid=20230101123456&text=a%2Bb+%26+c%3Dd%25&%E7%A9%BA=&on=true&seats=%5B1%2C%22%E4%BA%8C%22%5D");
  EXPECT_EQ(toJson(HttpForm::read(body)),
            R"({"roomid":"20230101123456","text":"a+b & c=d%","空":"","on":"true","seats":"[1,\"二\"]"})");
  EXPECT_EQ(HttpForm::write(Value()), "");
  // Empty pieces and the nameless 2 vanish, and the second "a" replaces the first.
  EXPECT_EQ(toJson(HttpForm::read("&a=1&=2&b&a=3&")), R"({"a":"3","b":""})");
}

TEST(HttpForm, fileArrivesAsItWasSent) {
  // The size is given because the text holds a zero byte; 15 takes in the closing zero too. The
  // blank line and the dashes look like parts of the format but must not end the file.
  const std::string bytes("\x89PNG\r\n\r\n--x\0--", 15);
  for (const HttpFilePart& sent : {HttpFilePart{"cover", "一 \"张\".png", bytes}, HttpFilePart{"cover", "a", ""}}) {
    const HttpFilePart got = HttpFilePart::read(HttpFilePart::contentType("x7"), sent.write("x7"));
    EXPECT_EQ(got.field, sent.field);
    EXPECT_EQ(got.name, sent.name);
    EXPECT_EQ(got.bytes, sent.bytes);
  }
  const std::string body = HttpFilePart{"cover", "a.png", bytes}.write("x7");
  // The closing line with both its line breaks has 10 characters, so the longest cut here keeps
  // just the first of them.
  for (std::size_t size = 0; size < body.size() - 8; ++size) {
    ASSERT_EQ(HttpFilePart::read(HttpFilePart::contentType("x7"), body.substr(0, size)).field, "") << size;
  }
  EXPECT_EQ(HttpFilePart::read("multipart/form-data", body).field, "");
  EXPECT_EQ(HttpFilePart::read("", "").field, "");
}

}  // namespace
