/*
 * Feeds packets, answers and connection failures to a room's message manager and compares what the
 * room does with an expected log. Some tests hand a packet straight to the manager; others send it
 * through a socket of the simulated phone, or let a local service answer as the server would. Room
 * events, calls to the running game and page commands go into one log, so a comparison checks
 * their order as well as their content. Time moves when a test advances the phone, so delays and
 * limits are checked without waiting. Taking the log empties it, and each step therefore sees what
 * happened since the last take.
 */
#include "game_room/core/messages/KXWolfIMManager.h"

#include "game_room/core/KXWolfBridge.h"
#include "game_room/core/api/EntryRows.h"
#include "game_room/core/api/KXWolfRoomApiManager.h"
#include "game_room/core/api/roomCalls.h"
#include "game_room/core/defs/GameMode.h"
#include "game_room/core/events/ActivityEvents.h"
#include "game_room/core/events/GiftEvents.h"
#include "game_room/core/media/KXWolfRoomSoundManager.h"
#include "game_room/core/messages/KXWolfComponentIM.h"
#include "game_room/core/messages/RecordedRoom.h"
#include "game_room/core/state/MediaSettings.h"
#include "game_room/core/state/OwnUser.h"
#include "game_room/core/state/RoomChat.h"
#include "game_room/pages.h"
#include "local_service/attach.h"
#include "local_service/room/Room.h"
#include "platform/services/HostEmotes.h"
#include "platform/services/HostImChannel.h"

namespace kx::room {
namespace {

using Kind = KX_IMClient_MessageType;

// A running mode that writes down what reaches it. It writes into the log that also holds the
// room's events, so a test can tell whether the chat or the game heard a packet first.
struct Game : RunningMode {
  Game(RoomLog& log) : log(log) {}
  // The look of a speaker, found by his id. A test that needs one fills `looks` before the packet
  // arrives, since this is asked while the line is built.
  Value dealChatSpecailConfig(const UserId& kanuid) const override { return looks[kanuid]; }
  void receiveNormalMsg(const UserId& kanuid, const Value& text, int type) override {
    log.push_back("game: " + kanuid + " says " + text.show() + " " + std::to_string(type));
  }
  void receivePushEventIMData(int eventId, const Value&) override { log.push_back("game: " + std::to_string(eventId)); }
  void refreshSpecialSeatStatus(const Value&) override { log.push_back("game: special"); }

  RoomLog& log;
  Value looks;
};

// `log` belongs to the base class, which is built before the members, so `game` can take a
// reference to it. The constructor's body runs after `game` is built and can hand out its address.
class Messages : public RecordedRoom {
 protected:
  Messages() { room.running.mode = &game; }
  // Goes past the socket: the packet is dealt with before this returns. What a handler puts off
  // until later is missing from the result and has to be fetched with take() after advancing the
  // phone.
  RoomLog receive(Kind kind, std::string_view packet, int eventId = 0) {
    im.receiveMessage(kind, eventId, parseJson(packet));
    return take();
  }
  // The id comes first here, unlike in receive(), because many pushes are told apart by their id
  // alone and need no fields.
  RoomLog push(int eventId, std::string_view packet = "{}") { return receive(Kind::PUSH_EVENT, packet, eventId); }

  Game game{log};
};

// ---- The connection

TEST_F(Messages, closeTheRoomWithoutAConnection) {
  // The port is a text here and a number in other tests; both have to be accepted.
  const char* whole = R"({"im": {"addr_host": "main", "addr_port": "9001", "sid": "s"}})";
  // Each round starts from the whole reply and takes out one field, so every one of the three is
  // shown to be needed by itself.
  for (const char* missing : {"addr_host", "addr_port", "sid"}) {
    Record reply = parseJson(whole);
    reply.part("im").remove(missing);
    im.setupRoomInfoIMData(reply);
    // The room is not closed within the call that finds the field missing, so the phone has to
    // move on before the log is read.
    phone.advance(0.4);
    EXPECT_EQ(take(), RoomLog{"page close 12 0 1012"}) << missing;
    EXPECT_EQ(phone.toasts.back(), "网络异常，请稍后重试");
  }
  // An incomplete reply must be refused before a socket is opened, not after a failed attempt.
  EXPECT_TRUE(phone.sockets.opened.empty());

  // Now the reply is complete but nobody answers. Nothing may happen up to 29 s, and at 30.1 s the
  // room must be closed, which puts the limit at about 30 s. The reason differs from that of a
  // missing address: 5 and 1005 instead of 12 and 1012.
  im.setupRoomInfoIMData(parseJson(whole));
  phone.advance(29);
  EXPECT_EQ(take(), RoomLog{});
  phone.advance(1.1);
  EXPECT_EQ(take(), RoomLog{"page close 5 0 1005"});
  EXPECT_EQ(phone.toasts.back(), "您已断开连接，请稍后重试");
}

TEST_F(Messages, endWithTheRoom) {
  EXPECT_FALSE(im.getIMPingParams());
  EXPECT_FALSE(im.getConnectImj());
  // The same manager is set up again in the second round, so destroy() must leave it usable.
  for (const bool isSmallWindow : {true, false}) {
    im.setupRoomInfoIMData(parseJson(R"({"im": {"addr_host": "main", "addr_port": 9001, "sid": "s"}})"));
    phone.turn();
    // Has to be fetched before destroy(), which makes getConnectImj() return nothing. The shared
    // pointer keeps the channel alive, so its state can still be asked afterwards.
    const auto socket = im.getConnectImj();
    im.destroy(isSmallWindow);
    EXPECT_EQ(socket->connected(), isSmallWindow);
    EXPECT_FALSE(im.getConnectImj());
    im.sendEventMessage(Value::map({{"eventid", 10001}}));
    // Far longer than the 30 s after which a silent connection closes the room. An empty log shows
    // that destroy() also stopped that watch, even where the socket stays open for the small
    // window.
    phone.advance(100);
    EXPECT_EQ(phone.sockets.count("msg"), 0);
    EXPECT_EQ(take(), RoomLog{});
  }
}

// By silence, or with the connection.
TEST_F(Messages, areOfferedAgainWhenTheyAreLost) {
  im.setupRoomInfoIMData(parseJson(R"({"im": {"addr_host": "main", "addr_port": 9001, "sid": "s"}})"));
  phone.turn();
  for (const bool breaks : {false, true}) {
    // In the first round the server stays silent and the line counts as lost within 15.4 s. In the
    // second the connection breaks and the line is given back within 0.4 s, without waiting for
    // that limit.
    im.sendNormalMessage("hello", "8", "Ann");
    if (breaks) phone.sockets.breakOff();
    phone.advance(breaks ? 0.4 : 15.4);
    EXPECT_TRUE(phone.shows("发送失败"));
    // The draft keeps the mention too, so sending it again reaches the same user: "hello", "8" and
    // "Ann".
    const Draft left = store.chat.unsent.take();
    EXPECT_EQ(left.text + left.kanuid + left.name, "hello8Ann");
    phone.advance(4);
  }
  // A lone face still gets the toast when it is lost, but it is not put back as a draft.
  im.sendNormalMessage(phone.host.emotes.chars()[0].text());
  phone.sockets.breakOff();
  phone.advance(0.4);
  EXPECT_TRUE(phone.shows("发送失败"));
  EXPECT_EQ(store.chat.unsent.take().text, "") << "nobody has written a face";
}

TEST_F(Messages, areOfferedOnceAndTheLatestFirst) {
  im.setupRoomInfoIMData(parseJson(R"({"im": {"addr_host": "main", "addr_port": 9001, "sid": "s"}})"));
  phone.turn();
  // "two" is sent twice and may come back once, at the place of its later sending. That gives
  // five, four, two, three, one; keeping the earlier place would swap "two" and "three".
  for (const char* text : {"one", "two", "three", "two", "four", "five"}) im.sendNormalMessage(text);
  phone.turn();
  im.getConnectImj()->onError.fire(-106, "", Value());
  im.getConnectImj()->onError.fire(-106, "", Value());  // it changes to another address
  phone.advance(3);
  // The last round takes from a list that must be empty by then, which shows that the second error
  // left nothing behind.
  for (const char* text : {"five", "four", "two", "three", "one", ""}) EXPECT_EQ(store.chat.unsent.take().text, text);
}

TEST_F(Messages, mayEndInTheMiddleOfAPacket) {
  const auto begin = [this] {
    im.setupRoomInfoIMData(parseJson(R"({"im": {"addr_host": "main", "addr_port": 9001, "sid": "s"}})"));
    phone.turn();
  };
  // Both handlers change the connection while a packet from it is still being dealt with: one ends
  // it, the other sets up a new one. The manager must not go on using what they have replaced.
  room.events().on<ApplyGiftChanged>(room.life(), [this](const ApplyGiftChanged&) { im.destroy(); });
  room.events().on<UpdateCurrentOnMicUsers>(room.life(), [&](const UpdateCurrentOnMicUsers&) { begin(); });
  store.setGameMode(GameType::LRMMV2);
  for (const int id : {513, 1400}) {
    begin();
    // Sent through the socket and not with receive(), so the connection's own code is still
    // running when a handler destroys or replaces it.
    phone.sockets.push(Value::map({{"_", "event"}, {"busi", "WOLF"}, {"eventid", id}}));
    phone.advance(1);
    EXPECT_EQ(phone.sockets.open(), id == 513 ? 0 : 1) << "one connection at most";
  }
}

// The service checks all fields of each packet, the session and the signature.
TEST_F(Messages, areTakenByAServer) {
  hear<ChatNormalMessage>([](const ChatNormalMessage& line) { return line.from.kanuid + ": " + line.text; });
  hear<ChatSystemMessage>([](const ChatSystemMessage& line) { return line.text; });
  const auto service = service::serve(phone);
  // The second stay begins without a destroy() after the first, so setting up again has to replace
  // the old connection.
  for (const char* salt : {"", "starnight-app"}) {
    room.bridge().setBusinessDataToNative("kx_room_im_salt_v2", salt);
    store.setRoomId("1001");
    joinRoom(room, op::joinRoom, "", {}, room.life(), [this](const ApiReply& reply) {
      // A failed ASSERT leaves this lambda alone; the test goes on and then fails at the checks
      // below.
      ASSERT_TRUE(reply.ok) << reply.message;
      store.setRoomInfo(reply.data);
      im.setupRoomInfoIMData(reply.data);
    });
    phone.advance(60);  // twice as long as without an answer to pings
    EXPECT_EQ(phone.sockets.last("PI")["ev"].num(), *salt ? 2 : 1);
    EXPECT_EQ(take(), RoomLog{}) << "nothing ends this stay";

    im.sendNormalMessage("hello");
    service->push("1001", Value::map({{"eventid", 503}, {"text", "welcome"}}));
    phone.advance(20);
    RoomLog heard = take();
    // One line comes back as the echo of the own message and the other as a push. Their order is
    // not fixed, so the log is sorted, and further entries are allowed.
    std::ranges::sort(heard);
    EXPECT_THAT(heard, testing::IsSupersetOf({"ChatNormalMessage 7: hello", "ChatSystemMessage welcome"}));
  }
  // Two stays of 80 s each make two sockets. A third would mean that the manager had lost a
  // connection and tried again.
  EXPECT_EQ(phone.sockets.opened.size(), 2u) << "no connection was tried again";
}

TEST_F(Messages, pokeWhomASeatedUserMentions) {
  // No connection is set up in this test, so the poke must not depend on one. The first line
  // mentions Ann while the user has no seat, the second is sent from a seat but without a name;
  // neither may poke.
  im.sendNormalMessage("hi", "8", "Ann");
  // 7 is the user's own id, and finding it in "guest_info" is what seats him.
  store.setRoomInfo(parseJson(R"({"guest_info": {"kanuid": 7}})"));
  im.sendNormalMessage("hi", "8");
  phone.turn();
  EXPECT_EQ(phone.http.count("union/poke/sendMsg"), 0);
  im.sendNormalMessage("hi", "8", "Ann");
  phone.turn();
  EXPECT_EQ(phone.http.last("union/poke/sendMsg").params["targetKanuid"].text(), "8");
}

// ---- Chat

TEST_F(Messages, goToTheChatTheSeatsAndTheBarrage) {
  hear<ChatNormalMessage>(
      [](const ChatNormalMessage& line) { return line.text + " " + std::to_string(line.textType); });
  hear<BarrageNormalMessage>([](const BarrageNormalMessage& line) { return line.text + " " + line.color; });
  hear<HostChatNormalMessage>([](const HostChatNormalMessage& line) { return line.content.show(); });
  const std::string emote = phone.host.emotes.chars()[0].text();
  struct Case {
    const char* name;
    std::string packet;
    RoomLog heard;
  };
  // The number at the end is the kind of text: 0 for words, 1 for a face, 2 or 3 for tools, whose
  // content comes from "extra". Where several hear a line, the order is chat, game, host seats,
  // barrage. A "cid" other than this room's drops the packet altogether.
  for (const auto& [name, packet, heard] :
       {Case{"a text", R"("text": "hi")", {"ChatNormalMessage hi 0", "game: 8 says hi 0", "HostChatNormalMessage hi"}},
        {"a face",
         R"("text": ")" + emote + '"',
         {"ChatNormalMessage " + emote + " 1", "game: 8 says " + emote + " 1", "HostChatNormalMessage " + emote}},
        {"one that flies too",
         R"("text": "hi", "type": "1", "barrageColor": "#1")",
         {"ChatNormalMessage hi 0", "game: 8 says hi 0", "HostChatNormalMessage hi", "BarrageNormalMessage hi #1"}},
        {"one that only flies", R"("text": "hi", "type": 5)", {"BarrageNormalMessage hi "}},
        {"of another room", R"("text": "hi", "type": 2, "cid": 999)", {}},
        {"of this room",
         R"("text": "hi", "type": 2, "cid": 100)",
         {"ChatNormalMessage hi 0", "game: 8 says hi 0", "HostChatNormalMessage hi"}},
        {"a tool",
         R"("type": 4, "extra": {"a": 1})",
         {"ChatNormalMessage  2", R"(game: 8 says {"a":1} 2)", R"(HostChatNormalMessage {"a":1})"}},
        {"a tool for the seats alone",
         R"("type": 6, "extra": {"tool_type": 0})",
         {R"(game: 8 says {"tool_type":0} 2)", R"(HostChatNormalMessage {"tool_type":0})"}},
        {"another tool",
         R"("type": 7, "extra": {"tool_type": 1})",
         {"ChatNormalMessage  3", R"(game: 8 says {"tool_type":1} 3)", R"(HostChatNormalMessage {"tool_type":1})"}}}) {
    const std::string whole = R"({"kanuid": 8, )" + packet + "}";
    EXPECT_EQ(receive(Kind::MSG_MSG, whole), heard) << name;
    // The same line may also arrive as event 501 and must then have exactly the same effect.
    EXPECT_EQ(push(501, whole), heard) << name << ", pushed";
  }
}

TEST_F(Messages, showTheOwnTextOnceTheServerHasIt) {
  hear<ChatNormalMessage>([](const ChatNormalMessage& line) { return line.text; });
  hear<HostChatNormalMessage>([](const HostChatNormalMessage&) { return ""; });
  const RoomLog shown{"ChatNormalMessage hi", "game: 7 says hi 0", "HostChatNormalMessage"};
  struct Case {
    const char *answer, *toast;
    RoomLog heard;
  };
  // A refusal does not always keep the line out of the chat. With 406 it is not shown, and text
  // and mention return as a draft; with 500 it is shown in spite of the toast. The toast uses "em"
  // and falls back to a general text where that is missing.
  for (const auto& [answer, toast, heard] : {Case{R"({"ec": 200, "em": "ok", "text": "hi"})", "", shown},
                                             {R"({"ec": 406, "text": "hi", "markedKanuid": "8"})", "发送失败", {}},
                                             {R"({"ec": 500, "em": "too fast", "text": "hi"})", "too fast", shown}}) {
    EXPECT_EQ(receive(Kind::RET_MSG, answer), heard) << answer;
    phone.advance(0.5);
    EXPECT_EQ(phone.texts(), *toast ? std::vector<std::string>{toast} : std::vector<std::string>{}) << answer;
    const Draft left = store.chat.unsent.take();
    EXPECT_EQ(left.text + left.kanuid, heard.empty() ? "hi8" : "") << answer;
    // Lets the toast disappear, because the next round compares all texts on the screen.
    phone.advance(5);
  }
}

TEST_F(Messages, knowWhoSpeaks) {
  std::vector<ChatNormalMessage> lines;
  room.events().on<ChatNormalMessage>(room.life(), [&](const ChatNormalMessage& line) { lines.push_back(line); });
  // Only user 9 gets a look from the game, so the lines of the others show what packet and room
  // info give by themselves.
  game.looks = parseJson(R"({"9": {"message_bubble_border": "game", "color": "#2"}})");
  store.setRoomInfo(parseJson(R"({
    "roomid": "100", "manager_lists": ["9"], "luckGiftIcon": "x",
    "user_info": {"kanuid": 7, "maskState": 1, "maskName": "moon", "iswealth": 1, "charm_level": "4", "super_level": 2,
                  "gift_wall": {"medal_level": 3}, "badge": {"name": "wolves"}, "userPkIcon": "pk", "hunter_level": 5,
                  "privileges": {"bubble": {"chat_pic": "own", "text_color": "#3"}, "head_frame": {"url": "f"}}}})"));
  const char* other = R"({
    "id": "m1", "kanuid": 8, "name": "Ann", "text": "hi", "type": 3, "color": "#1",
    "markedKanuid": 7, "markedNick": "me", "wealthStatus": 0, "nobleLevelNew": "103",
    "medalLvl": 2, "family": {"badgeName": "foxes"},
    "msgTailText": "tail", "msgTailIcon": "i",
    "privileges": [{"type": 1, "chat_pic": "old"}, {"type": 6, "text_color": "c"},
                   {"type": 1, "chat_pic": "new", "barrage_pic": "b"}]})";
  receive(Kind::MSG_MSG, other);
  receive(Kind::MSG_MSG, R"({"kanuid": 9, "text": "hi", "type": 3, "msgTailText": "tail"})");
  // The echo names no sender. Everything about the speaker has to come from "user_info" in the
  // room info.
  receive(Kind::RET_MSG, R"({"ec": 200, "id": "m2", "text": "hi"})");
  // Stops the test here if a line is missing, since the references below would otherwise point
  // past the end of the list.
  ASSERT_EQ(lines.size(), 3u);

  const ChatSender &ann = lines[0].from, &manager = lines[1].from, &self = lines[2].from;
  EXPECT_EQ(ann.name + lines[0].id + lines[0].color + lines[0].markKanuid, "Annm1#17");
  // Two privileges have type 1, and the later one wins: the border is "new", not "old".
  EXPECT_EQ(ann.bubble.border + " " + ann.bubble.barrageBorder, "new b");
  EXPECT_EQ(ann.tail.text + ann.family["text"].text() + ann.nameColors, "tailfoxesc");
  // The two sources count in opposite ways: a packet hides the fortune with "wealthStatus" 0,
  // while the own info hides it with "iswealth" 1. A packet without the field hides nothing, as
  // the manager's line shows.
  EXPECT_TRUE(ann.hiddenFortune);
  EXPECT_EQ(ann.nobleLevel, 103);
  EXPECT_EQ(ann.medal.level, 2);

  EXPECT_EQ(manager.tail.text, "") << "a tail has a picture";
  EXPECT_FALSE(manager.hiddenFortune);
  EXPECT_EQ(manager.role, 1);
  EXPECT_EQ(manager.bubble.border + lines[1].color, "game#2") << "the game dresses its players";

  // With "maskState" 1 the user speaks under his "maskName", here "moon".
  EXPECT_EQ(self.kanuid + self.name + lines[2].id + lines[2].color, "7moonm2#3");
  EXPECT_EQ(self.bubble.border + self.family["text"].text() + self.headFrame["url"].text(), "ownwolvesf");
  EXPECT_TRUE(self.hiddenFortune);
  // Medal 3, charm 4 and super level 2 make 9; the charm level arrives as a text.
  EXPECT_EQ(self.medal.level + self.charmLevel + self.superKingRank, 9);
  EXPECT_EQ(lines[2].message["userPkIcon"].text(), "pk");
}

// ---- Answers to pings

TEST_F(Messages, followWhatPingsAreAnswered) {
  store.setGameMode(GameType::XL);
  // An answer that gives no reason to switch must leave the page alone, and so must one without a
  // mode.
  EXPECT_EQ(receive(Kind::PO_MODE, R"({"mode": "15"})"), RoomLog{});
  EXPECT_EQ(receive(Kind::PO_MODE, "{}"), RoomLog{});
  EXPECT_EQ(receive(Kind::PO_MODE, R"({"mode": 3})"), RoomLog{"page switch 3 2"});
  struct Case {
    const char *answer, *closing, *toast;
  };
  // The answer's "ec" becomes the last number of the closing, and its "em" the toast. Without "em"
  // the general network text is shown.
  for (const auto& [answer, closing, toast] : {Case{R"({"ec": 500})", "page close 6 0 500", "网络异常，请稍后重试"},
                                               {R"({"ec": 401, "em": "gone"})", "page close 6 0 401", "gone"}}) {
    EXPECT_EQ(receive(Kind::PO_ERROR, answer), RoomLog{closing});
    EXPECT_EQ(phone.toasts.back(), toast);
  }
}

TEST_F(Messages, moveTheVoiceChannelToAnotherMaker) {
  // Not named again, but it has to exist while the orders arrive.
  KXWolfRoomSoundManager sound(room);
  store.setRoomInfo(parseJson(R"({"server": {"server_type": 1}})"));
  const char* order = R"({"ec": 473, "secretInfo": {"serverType": "3", "key": "k", "userSig": "u"}})";
  // 473 does not close the room as the codes above do. With the maker already in use, or without
  // "secretInfo", it changes nothing at all.
  EXPECT_EQ(receive(Kind::PO_ERROR, R"({"ec": 473, "secretInfo": {"serverType": 1, "key": "k"}})"), RoomLog{});
  EXPECT_EQ(receive(Kind::PO_ERROR, R"({"ec": 473})"), RoomLog{});
  EXPECT_EQ(store.media.getMediaServerType(), 1);

  receive(Kind::PO_ERROR, order);
  EXPECT_EQ(store.media.getMediaServerType(), 3);
  EXPECT_EQ(store.media.getMediaChannelKey() + store.media.getMediaUserSign(), "ku");
  // Maker, key and signature are stored at once, while the joining follows a little later.
  phone.advance(0.2);
  EXPECT_EQ(take(), RoomLog{"page joins the voice channel"});

  // Back to the first maker, since the same order would otherwise name the current one and be
  // ignored.
  store.media.setMediaServerType(1);
  receive(Kind::PO_ERROR, order);
  // Falls between the order and the delayed joining, which must then be dropped.
  im.destroy();
  phone.advance(0.2);
  EXPECT_EQ(take(), RoomLog{}) << "who has left is not put back into the channel";
}

// The service tells of another maker in its answer to the next ping. At night the wolves are still for themselves.
TEST(KXWolfIMManager, joinsTheVoiceChannelOfTheNewMaker) {
  constexpr int StageChanged = 10000, Night = 3, Wolf = 8;
  TestHost phone;
  const auto service = service::serve(phone);
  addGameRoomPages(phone.host);
  phone.open("KXWolfMain.vela", Value::map({{"roomid", "1101"}}));
  phone.advance(3);
  // Opening the room has already joined a channel, so the test counts from here.
  const int joins = phone.count("media.join");
  ASSERT_GT(joins, 0);
  service::Room& table = *service->room("1101");
  // The countdown of 60 s outlasts the 31 s that follow, so the night, and with it the muting of
  // user 8, still holds when the voice moves.
  table.push(Value::map({{"eventid", StageChanged},
                         {"msgId", 1},
                         {"phaseType", Night},
                         {"countDown", 60},
                         {"voiceBlackList", Value::list({Wolf})}}));
  phone.advance(1);
  ASSERT_EQ(phone.count("media.muteRemote"), 1);
  // Changes the service's own record without a push; the client can learn of it only by asking.
  table.info().part("server").set("server_type", 3);
  phone.advance(30);
  EXPECT_EQ(phone.count("media.join"), joins + 1);
  EXPECT_EQ(phone.lastCall("media.join")["vendor"].num(), 3);
  EXPECT_EQ(phone.count("media.muteRemote"), 2) << "the new engine has not heard of it";
  EXPECT_EQ(toJson(phone.lastCall("media.muteRemote")), R"({"stream":0,"uid":8,"mute":true})");
  EXPECT_TRUE(phone.errors.empty());
}

// ---- Pushes

TEST_F(Messages, goWhereTheirIdsBelong) {
  hear<ChatSystemMessage>([](const ChatSystemMessage& line) { return line.text + line.textColor; });
  hearNames<ShowGiftEffect, ChatGiftMessage, UpdateCurrentOnMicUsers, AddFaceGiftEffectQueue>();
  using enum GameType;
  const std::string users = "UpdateCurrentOnMicUsers";
  struct Case {
    GameType type;
    int id;
    const char* push;
    RoomLog heard;
  };
  // A row may name one id under different fields. 1001 always reaches the game, but updates the
  // seats only at stage 0. 1201 writes its "tip" into the chat in a default colour and skips an
  // empty one, while the game hears both.
  for (const auto& [type, id, fields, heard] :
       {Case{XL, 0, "{}", {}},
        {XL, 2001, "{}", {"ShowGiftEffect"}},
        {XL, 2002, "{}", {"ChatGiftMessage"}},
        {XL,
         503,
         R"({"text": "hi", "color": "#1", "extra": {"type": 1}})",
         {"ChatSystemMessage hi#1", "AddFaceGiftEffectQueue"}},
        {XL, 522, "{}", {"game: special"}},
        {XL, 619, "{}", {}},
        {LRMM, 604, "{}", {R"(scripts IMPushToVela {"event_name":604,"info":{}})"}},  // the room comes first
        {XL, 1201, R"({"tip": "sit"})", {"ChatSystemMessage sit#FFFFFF99", "game: 1201"}},
        {XL, 1201, R"({"tip": ""})", {"game: 1201"}},
        {XL, 1301, "{}", {}},
        {LRMMV2, 10005, "{}", {users}},
        {LCNM, 1001, R"({"stage": 0})", {"game: 1001", users}},
        {LCNM, 1001, R"({"stage": 1})", {"game: 1001"}},
        {Billiard, 3000, "{}", {"game: 3000"}},
        {Billiard, 3001, "{}", {}}}) {
    // The mode stays set from row to row, so each row states its own; it helps decide who gets the
    // push.
    store.setGameMode(type);
    EXPECT_EQ(push(id, fields), heard) << id << " " << fields;
  }
}

TEST_F(Messages, showEntrancesOfWebPages) {
  hearValue(&RefreshRoomWebViewEntrance::item);
  hearNames<UpdateRedPackageHierarchy>();
  store.setRoomInfo(parseJson(R"({"fishing_fortune": 5, "user_info": {"fortune": 5}})"));
  // `id` is inserted as raw JSON, so a test can demand the text "9" or the number 7: the type sent
  // must be kept.
  const auto web = [](const std::string& id, const std::string& info) {
    return "web NTF_WOLF_QP_ROOM_EVENT {\"qp_id\":" + id + ",\"info\":" + info + ",\"timestamp\":\"\"}";
  };
  struct Case {
    int id;
    const char* push;
    RoomLog heard;
  };
  // The entrance takes "businessLocation", else "info", else the whole push. The web page gets
  // "info" alone, or an empty map, and "1001" where "qp_id" is missing. Lists reach it as maps
  // counted from 1, so [2] becomes {"1":2}, while the entrance keeps the list.
  for (const auto& [id, fields, heard] :
       {Case{20500,
             R"({"businessLocation": {"a": 1}, "info": {"b": 2}})",
             {R"(RefreshRoomWebViewEntrance {"a":1})", web(R"("1001")", R"({"b":2})")}},
        {20500,
         R"({"info": {"b": [2]}, "qp_id": 7})",
         {R"(RefreshRoomWebViewEntrance {"b":[2]})", web("7", R"({"b":{"1":2}})")}},
        {20500, R"({"c": 3})", {R"(RefreshRoomWebViewEntrance {"c":3})", web(R"("1001")", "{}")}},
        {20003, R"({"info": {"b": 2}})", {web(R"("1001")", R"({"b":2})")}},
        {20001,
         R"({"info": {"activity_id": 4}})",
         {"UpdateRedPackageHierarchy", R"(RefreshRoomWebViewEntrance {"activity_id":"cp_webview","type":1})",
          web(R"("1001")", R"({"activity_id":4})")}},
        {20002,
         R"({"qp_id": "9", "info": {}})",
         {R"(RefreshRoomWebViewEntrance {"activity_id":"9","type":1})", web(R"("9")", "{}")}},
        {20004,
         R"({"info": {"type": 5}})",
         {R"(RefreshRoomWebViewEntrance {"type":0})", web(R"("1001")", R"({"type":5})")}}}) {
    EXPECT_EQ(push(id, fields), heard) << id << " " << fields;
  }
}

TEST_F(Messages, stopAtThoseWhoAskedForTheirName) {
  hearNames<AddHostClawEffect>();
  int heard = 0;
  // Listening for a name takes the packet away from its id: 597 raises no effect here, though it
  // does below under a name that nobody asked for. The whole name counts, as "room_pk" does not
  // match "room_pk_data".
  im.named.on("room_pk_data", room.life(), [&heard](const Value&) { ++heard; });
  EXPECT_EQ(push(597, R"({"messageID": "room_pk_data"})"), RoomLog{});
  EXPECT_EQ(heard, 1);
  EXPECT_EQ(push(597, R"({"messageID": "room_pk"})"), RoomLog{"AddHostClawEffect"});
}

}  // namespace
}  // namespace kx::room
