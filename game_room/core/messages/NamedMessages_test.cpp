/*
 * Checks where named pushes end up, using a recorded room. The first two tests feed pushes to take
 * and preHandleMessage and compare the room's log, in which listeners leave their marks and copies
 * for other pages appear as "scripts" or "web" lines. The last one looks at the HTTP requests
 * instead.
 */
#include "game_room/core/messages/NamedMessages.h"

#include "game_room/core/messages/RecordedRoom.h"
#include "platform/values/Text.h"

namespace kx::room {
namespace {

class Named : public RecordedRoom {
 protected:
  void listen(std::string_view name, std::string_view mark) {
    // The mark is copied into a string, because the handler is kept after the view passed in may
    // be gone.
    named.on(name, m_owner, [this, mark = std::string(mark)](const Value&) { log.push_back(mark); });
  }
  NamedMessages named{room};
  Lifetime m_owner;
};

TEST_F(Named, goToThoseWhoAskedElseToPagesElseOn) {
  listen("room_pk_data", "first");
  // Cut to three parts, this is the same key as the line above, so both marks appear, in the order
  // of listening.
  listen("__room_pk__data_more", "second");
  listen("Room_Word_show", "word");
  struct Case {
    int id;
    std::string name;
    RoomLog heard;
    bool taken;
  };
  const std::string toPages = R"(scripts IMPushToVela {"event_name":)", info = R"(,"info":{)";
  const auto relayed = [&](int id, const std::string& fields) {
    std::string quoted;
    // info_json is JSON text inside JSON, so each of its quotes arrives with a backslash before
    // it.
    for (const char c : fields) quoted += c == '"' ? std::string("\\\"") : std::string(1, c);
    return toPages + std::to_string(id) + info + fields + R"(},"info_json":"{)" + quoted + R"(}"})";
  };
  const std::string notify = R"("messageID":"a_b_c_notify")";
  for (const Case& c : {Case{503, "", {}, false},
                        {503, "room_pk_data", {"first", "second"}, true},
                        {503, "room_pk_data_notify", {"first", "second"}, true},
                        {503, "room_pk", {}, false},
                        {503, "room_pk_other", {}, false},
                        {602, "", {"word"}, true},
                        {602, "room_pk_other", {}, true},
                        {616, "", {relayed(616, "")}, true},
                        {503, "a_b_c_notify", {relayed(503, notify)}, true},
                        {617, "a_b_c_notify", {relayed(617, notify), relayed(617, notify)}, true}}) {
    Record push = Value::map();
    // Without a name the field is left out, not set to empty text.
    if (!c.name.empty()) push.set("messageID", c.name);
    EXPECT_EQ(named.take(c.id, push), c.taken) << c.id << " " << c.name;
    // This take is the fixture's own: it empties the log, so no case sees lines of the one before.
    EXPECT_EQ(take(), c.heard) << c.id << " " << c.name;
  }
  // Ends the life under which all three listeners were added; the name that was taken above must
  // now go on.
  m_owner.restart();
  EXPECT_FALSE(named.take(503, Value::map({{"messageID", "room_pk_data"}}))) << "nobody is left who asked";
}

TEST_F(Named, goToThePagesThatTheirLastPartNames) {
  // Each % is replaced by the name. The push has neither qp_id nor timestamp, so the fallbacks of
  // repost show up.
  const char* rest = R"({"qp_id":"1001","timestamp":"","event_name":"%","event_type":"%",)"
                     R"("info":{"messageID":"%"},"info_json":"{\"messageID\":\"%\"}"})";
  for (const auto& [name, event] :
       {std::pair{"dragon_vela", "scripts dragon_vela "}, {"dragon_qp", "web NTF_WOLF_QP_ROOM_EVENT "}}) {
    named.preHandleMessage(503, Value::map({{"messageID", name}}));
    EXPECT_EQ(take(), RoomLog{event + replaced(rest, "%", name)});
  }
  // Would log the page event if it were posted; without this, the empty log below would prove
  // nothing.
  hearNames<RoomNoticeMsg>();
  named.preHandleMessage(503, Value::map({{"messageID", "RoomNoticeMsg"}}));
  EXPECT_EQ(take(), RoomLog{}) << "a name from outside is no event of the page";
}

TEST_F(Named, areToldToTheMakersOfTestPages) {
  const Value push = parseJson(R"({"a": 1, "channelkey": "secret"})");
  named.preHandleMessage(503, push);
  phone.turn();
  EXPECT_EQ(phone.http.count("v2/wolf/data/clientLog"), 0);

  // The push stays the same and only the page's url differs, which is what makes this room report
  // to the log.
  RoomContext test{phone.host.openPage({"x.vela", parseJson(R"({"url": "https://test/x.vela"})"), ""}), settings};
  NamedMessages(test).preHandleMessage(503, push);
  phone.turn();
  const Value told = phone.http.last("v2/wolf/data/clientLog").params;
  // Three fields joined into one text: the category, the event id 503 and the masked push.
  EXPECT_EQ(told["category"].text() + told["url"].text() + told["msg"].text(),
            R"(room_im_message503{"a":1,"channelkey":"***"})");
}

}  // namespace
}  // namespace kx::room
