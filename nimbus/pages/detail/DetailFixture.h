/*
 * Gives tests of a post's page ready-made answers of the service and the steps of a reader. The
 * static makers build answers from defaults, and the JSON in `more` is merged over them. A test
 * calls open() first; the steps then act on the phone and move its clock on, so that what they set
 * off can happen before the test looks at the texts or at what was sent.
 */
#pragma once
#include "nimbus/core/NimbusFixture.h"

namespace kx::nimbus {

// A page about one post, and the answers of the service to it.
class DetailTest : public NimbusFixture {
 protected:
  using NimbusFixture::NimbusFixture;

  // The defaults fit together: post "1" is the one that open() asks for, and its writer "9" is the
  // `owner` in comment().
  static Record detail(std::string_view more = "{}") {
    Record post = parseJson(R"({"feedid": "1", "userId": "9", "content": "post 1", "feedTypeEnum": "TEXT",
                                     "commentNum": 5, "userVo": {"userId": "9", "name": "Ada"}})");
    return ok(post.merge(parseJson(more)));
  }
  // From the id "7" come the words "says 7", the writer "u7" and the name "by 7". says() relies on
  // these words.
  static Record comment(std::string_view id, std::string_view more = "{}") {
    Record record =
        Value::map({{"commentid", id},
                    {"feedid", "1"},
                    {"type", 1},
                    {"owner", "9"},
                    {"content", "says " + std::string(id)},
                    {"createTimeFormat", "now"},
                    {"user", Value::map({{"userId", "u" + std::string(id)}, {"name", "by " + std::string(id)}})}});
    return record.merge(parseJson(more));
  }
  // Wraps each comment as `source`. `count` is the number of comments given and `remain` is 0,
  // unless `more` says otherwise.
  static Value page(const std::vector<Value>& comments, std::string_view more = "{}") {
    Record rows = Value::list();
    for (const Value& each : comments) rows.add(Value::map({{"source", each}}));
    Record data = Value::map({{"lists", rows}, {"index", 0}, {"count", rows.size()}, {"remain", 0}});
    return ok(data.merge(parseJson(more)));
  }
  // A bare list without the envelope of ok(), as it is meant to go inside a comment.
  static Value replies(std::initializer_list<std::string_view> ids) {
    Record all = Value::list();
    for (const std::string_view id : ids) all.add(comment(id, R"({"type": 2})"));
    return all;
  }

  void open(std::string_view params = "{}", std::string_view script = "FeedDetailView.vela") {
    phone.open(script, Value::map({{"feedid", "1"}}).merge(parseJson(params)));
    phone.advance(0.6);
  }
  void news(std::string_view name, const Value& payload = Value::map()) {
    phone.host.events.post(name, eventMessage(payload));
    phone.advance(0.3);
  }
  void tap(std::string_view text) {
    phone.tap(text);
    phone.advance(0.5);
  }
  void write(std::string_view text) {
    phone.type(text);
    phone.advance(0.3);
    tap("发送");
  }
  // Gives the ids of the comments in the order of the phone's texts: "says 7" yields "7". A text
  // that starts otherwise is left out.
  std::vector<std::string> says() const {
    std::vector<std::string> all;
    for (const std::string& text : phone.texts()) {
      if (text.starts_with("says ")) all.push_back(text.substr(5));
    }
    return all;
  }
  Value sent(std::string_view path) const { return phone.http.last(path).params; }
};

}  // namespace kx::nimbus
