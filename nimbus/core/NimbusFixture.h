/*
 * Gives tests a simulated phone, records the events posted on it, and builds answers of the
 * service. The builders nest: post() makes a row, posts() a list of rows, and feed() a whole
 * successful answer around them. The reader is "7" and the author "9", so a post is someone else's
 * unless the test says otherwise.
 */
#pragma once
#include <gmock/gmock.h>

#include <string>
#include <vector>

#include "nimbus/core/FeatureUser.h"
#include "nimbus/core/NimbusContext.h"
#include "nimbus/pages.h"
#include "platform/services/HostEventChannel.h"
#include "platform/services/HostNimbusBridge.h"
#include "platform/services/HostUserProfile.h"
#include "platform/services/TextStore.h"
#include "platform/simulated/TestHost.h"
#include "platform/values/Json.h"

namespace kx::nimbus {

// For tests: a phone that knows the Nimbus pages, and a service that answers with the test's posts.
class NimbusFixture : public testing::Test {
 protected:
  explicit NimbusFixture(Os os = Os::Android) : phone(os) {
    phone.host.user.id = "7";
    phone.host.nimbus.setStars(50);
    addNimbusPages(phone.host);
    phone.host.events.onPost = [this](std::string_view name, const Value& message) {
      posted.push_back({std::string(name), payloadOf(message)});
    };
  }
  // Runs when the members of the test's own class have gone but the phone still exists, so errors
  // from their teardown make the test fail too.
  ~NimbusFixture() override { EXPECT_THAT(phone.errors, testing::ElementsAre()); }

  // A row of a feed; `more` is JSON of further fields.
  static Value post(std::string_view id, int theme = 0, std::string_view more = "{}") {
    Record source = Value::map({{"feedid", id},
                                {"content", "post " + std::string(id)},
                                {"userId", "9"},
                                {"userVo", Value::map({{"userId", "9"}, {"name", "Ada"}})}});
    // `more` is merged into the post and not into the row around it: {"likeNum": 4} ends up as
    // source.likeNum.
    return Value::map({{"theme", theme},
                       {"logid", "l"},
                       {"logmap", Value::map({{"id", id}})},
                       {"source", source.merge(parseJson(more))}});
  }
  static Value posts(std::initializer_list<std::string_view> ids) {
    Record rows = Value::list();
    for (const std::string_view id : ids) rows.add(post(id));
    return rows;
  }
  static Record user(int registered = 1) {
    return Value::map({{"userId", "7"},
                       {"name", "Me"},
                       {"photo", "me.png"},
                       {"register", registered},
                       {"ban", false},
                       {"hide", false},
                       {"starNum", 50}});
  }
  static Record ok(const Value& data) { return Value::map({{"ec", 0}, {"data", data}}); }
  static Record refusal(int code, std::string_view text = "") {
    return Value::map({{"errcode", code}, {"errmsg", text}});
  }
  static Value feed(const Value& rows, int remain = 0, const Value& reader = user()) {
    return ok(Value::map({{"user", reader},
                          {"lists", rows},
                          {"index", 0},
                          {"count", rows.size()},
                          {"pageInfo", "p"},
                          {"remain", remain}}));
  }

  int countPosted(std::string_view name) const {
    return int(std::ranges::count_if(posted, [name](const Posted& each) { return each.name == name; }));
  }
  // Searches from the end, so the newest event of that name wins. An empty Value means that there
  // was none.
  Value lastPosted(std::string_view name) const {
    for (std::size_t i = posted.size(); i-- > 0;) {
      if (posted[i].name == name) return posted[i].payload;
    }
    return {};
  }

  struct Posted {
    std::string name;
    Value payload;
  };
  // Declared before phone and so destroyed after it: an event posted while the phone goes still
  // finds its list.
  std::vector<Posted> posted;
  TestHost phone;
};

}  // namespace kx::nimbus
