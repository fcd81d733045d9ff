/*
 * Turns a chat line into a ChatBox, a plain description of colours, margins, pictures and handlers
 * that a cell can set without knowing the kind of line. chatBox picks one builder by the line's
 * kind, and the builder reads the line's text, its colours and the extra keys in its data.
 * Handlers copy what they need from the line and pass taps on through `report`; those of icon
 * lines may also open a page or show a toast themselves. Margins are matched to the pictures and
 * buttons that lie beside the text, so the two have to change together.
 */
#include "game_room/parts/chat/ChatBox.h"

#include <algorithm>
#include <cmath>

#include "foundation/color/palette.h"
#include "foundation/logs/RecordUtils.h"
#include "foundation/text/colorText.h"
#include "game_room/core/KXWolfBridge.h"
#include "game_room/core/RoomContext.h"
#include "game_room/core/defs/GameMode.h"
#include "game_room/core/state/KXWolfRoomMsgDataPool.h"
#include "game_room/core/state/RoomInfo.h"
#include "game_room/core/widgets/looks.h"
#include "platform/Host.h"
#include "platform/services/HostNavigator.h"
#include "platform/services/HostSystem.h"

namespace kx::room {
namespace {

constexpr Color Name{207, 252, 255};

// The word "nil" counts as missing, just like an empty text, so both lead to the fallback colour.
bool given(std::string_view text) { return !text.empty() && text != "nil"; }
Color colorOf(std::string_view text, Color otherwise) { return given(text) ? colorText(text, otherwise) : otherwise; }
// In some kinds this colour means the chat's own ground.
Color groundOf(std::string_view text) {
  return text == "#00000029" || text == "#0000001A" ? black(0.29) : colorOf(text, black(0.29));
}

// A text on one line stands in a pill, a longer one in a box. `beside` is the free room left and right of it.
void shape(ChatBox& box, const ChatFacts& facts, double size, double beside) {
  const TextStyle style{.font = {size, Weight::Bold, {}}, .lines = 0};
  // With a width of 1e9 only breaks within the text itself make a second line, so the natural
  // width can be compared with the room. With a list 300 wide and 13 beside, a line of 287 still
  // becomes a pill, one of 288 a box. The text must be complete before this is called.
  const TextLines lines = breakLines(facts.room.host().fonts, box.text, style, 1e9);
  const bool fits = lines.lines == 1 && lines.size.width <= facts.width - beside;
  box.margins.top = box.margins.bottom = fits ? 2 : 7;
  box.corner = fits ? 14 : 10;
}

ChatBox giftLine(const ChatLinePtr& line, const ChatFacts& facts) {
  ChatBox box{.corner = 12, .height = 52.5};
  box.text.add(line->from.name, Name).add(line->text);
  box.margins = {50, 0, 10, 0};
  box.lines = 2;
  // The picture ends at 6.5 + 35 = 41.5, so the left margin of 50 leaves 8.5 before the text.
  box.lead = {facts.room.bridge().pictureUrl(line->from.avatar), {35, 35}, 6.5, -1, true};
  if (!line->from.kanuid.empty())
    box.tap = [id = line->from.kanuid, report = facts.report] { report({.code = ChatCell::Sender, .kanuid = id}); };
  return box;
}

ChatBox systemLine(const ChatLinePtr& line, const ChatFacts& facts) {
  ChatBox box{.back = colorOf(line->back, black(0.29)),
              .text = StyledText(line->text),
              .color = colorOf(line->color, white(0.6))};
  box.size = line->data["fontsize"].num(14);
  box.margins = {10, 5, 7, 5};
  const std::string icon = line->data["icon"].text();
  if (icon.empty()) {
    // 17 is the sum of the left and right margins just set, 10 + 7.
    shape(box, facts, 12, 17);
  } else {
    box.corner = 10;
    // The icon takes 16 + 5 = 21 from the right side, which leaves 7 between it and the text.
    box.margins.right = 28;
    box.tail = {icon, {16, 16}, 5};
  }
  if (line->data["msg_action_type"].num() == 1) {
    box.tap = [report = facts.report] { report({.code = ChatCell::Master, .action = 1}); };
  }
  return box;
}

ChatBox noticeBox(const ChatLinePtr& line, const ChatFacts& facts) {
  ChatBox box{.text = StyledText(line->text), .color = white(0.4)};
  box.margins.right = 6;
  // Here the 13 beside the text are the default 7 on the left and the 6 just set on the right.
  shape(box, facts, 14, 13);
  return box;
}

ChatBox enterLine(const ChatLinePtr& line, const ChatFacts& facts) {
  const ChatSender& who = line->from;
  const bool masked = who.isMasked();
  ChatBox box{.back = groundOf(line->back)};
  // A masked guest gets the mask in place of the fortune icon, so the line does not show his
  // fortune.
  if (masked) {
    box.text.addPicture("mask", {14, 14}).add(" ");
  } else if (!who.hiddenFortune && who.fortune > 0 && !who.fortuneIcon.empty()) {
    box.text.addPicture(who.fortuneIcon, getFortuneIconSize(who.fortune)).add(" ");
  }
  const KXWolfBridge& app = facts.room.bridge();
  box.text.add(app.substringToIndex(8, who.name), {207, 252, 254}).add(" 来了");
  if (const std::string friendName = line->data["friend_name"].text(); !friendName.empty()) {
    constexpr std::string_view Relations[] = {"亲密好友", "恋人", "闺蜜", "兄弟"};
    const double type = line->data["friend_type"].num();
    // Only exactly 1, 2 and 3 choose their own word: 2 gives the entry at index 2, while 0, 7 or
    // 1.5 fall back to the first. This keeps the index inside the array whatever the message
    // holds.
    const std::string_view relation = Relations[type == 1 || type == 2 || type == 3 ? int(type) : 0];
    // A masked guest gets the same pronoun whoever it is, so the sentence gives nothing away.
    const std::string_view pronoun = !masked && who.isWoman() ? "她" : "他";
    box.text.add(",\n" + std::string(pronoun) + "是" + app.substringToIndex(8, friendName) + "的" +
                 std::string(relation));
    // The added part starts with a line break, so the text no longer stands on one line. The
    // margins above and below and the corner are those that shape gives to a long text; shape
    // itself is not called here.
    box.margins = {7, 7, 7, 7};
    box.corner = 10;
  }
  // Without an id there is nobody to open or mention, so the line stays without handlers.
  if (who.kanuid.empty()) return box;
  box.tap = [id = who.kanuid, report = facts.report] { report({.code = ChatCell::Sender, .kanuid = id}); };
  // Holding one's own line does nothing. Whether it is one's own is settled when the box is built,
  // not when it is held.
  box.hold = [isOwn = who.kanuid == app.getCurrentKanuId(), id = who.kanuid, name = who.name, report = facts.report] {
    if (!isOwn) report({.code = ChatCell::Mention, .kanuid = id, .name = name});
  };
  return box;
}

ChatBox actionLine(const ChatLinePtr& line, const ChatFacts& facts) {
  constexpr Color OnAndroid{158, 158, 158};
  ChatBox box{.back = groundOf(line->back), .color = colorOf(line->color, {179, 175, 195}), .size = 12};
  box.text.add(line->text, facts.room.host().system.isAndroid() ? OnAndroid : clear());
  const std::string action = line->data["msg_action_text"].text();
  if (!action.empty()) {
    // The link has to stay the last run of the text, because ChatBoxCell finds it by the length of
    // that run. Anything added after it would take over the tap.
    box.text.add(" " + action, Name);
    box.wish = box.text.plain();
    box.follow = [data = line->data, report = facts.report] {
      report({.code = ChatCell::Link,
              .action = asInt(data["msg_action_type"]),
              .gotoUrl = data["msg_action_gotourl"].text()});
    };
  }
  // Called only now because the link's words count towards the width too; 14 is the default margin
  // of 7 on both sides.
  shape(box, facts, 12, 14);
  return box;
}

ChatBox colouredLine(const ChatLinePtr& line, const ChatFacts& facts) {
  ChatBox box{.back = black(0.1), .corner = 12, .size = 12};
  for (const Value& piece : line->data["texts"].items()) {
    const std::string color = piece["color"].text();
    // Only a colour of seven characters, such as "#ff0000", is parsed; any other length gives
    // white.
    box.text.add(piece["text"].text(), color.size() == 7 ? colorText(color, white()) : white());
  }
  const bool badge = line->data["text_type"].num() == 1;
  if (badge) box.badge = "摇摇乐";
  // ChatBoxCell puts the badge 10 from the left and makes it 35 wide, so it ends at 45 and the
  // text starts 5 after it.
  box.margins = {badge ? 50. : 10., 5, 10, 5};
  box.leastHeight = 0;
  return box;
}

ChatBox buttonLine(const ChatLinePtr& line, const ChatFacts& facts) {
  const Value& record = line->data;
  ChatBox box{.back = colorOf(record["bgColor"].text(), black(0.16)),
              .corner = 12,
              .text = StyledText(record["text"].text()),
              .color = colorOf(record["color"].text(), white(0.6)),
              .size = 12};
  box.margins = {10, 5, 10, 5};
  const std::string action = record["msg_action_text"].text();
  // Without words for the button the box is complete as it stands: no button, no wish and no
  // press.
  if (action.empty()) return box;
  constexpr double Padding = 8, Beside = 9;
  const double words = breakLines(facts.room.host().fonts, StyledText(action), {.font = {12}}, 1e9).size.width;
  box.button = {action, colorOf(record["msg_action_text_color"].text(), white(0.6)),
                colorOf(record["msg_action_bg_color"].text(), white(0.1))};
  // The button grows with its words but never falls below its default of 44: words 40 wide give 40
  // + 16 = 56, words 20 wide would give 36 and stay at 44.
  box.button.width = std::max(box.button.width, std::ceil(words) + 2 * Padding);
  box.button.height = 18;
  // Needs the final width of the button. One 9 is the button's default edge to the right of the
  // box, the other the gap between text and button.
  box.margins.right = box.button.width + 2 * Beside;
  box.wish = box.text.plain() + action;
  box.press = [record, report = facts.report] {
    report({.code = ChatCell::CustomButton, .action = asInt(record["msg_action_type"]), .line = record});
  };
  return box;
}

// ---- Lines with an icon: invitations to games, broadcasts, announcements

constexpr std::string_view InvitePage = "content.public_msg_invite_join";

// What a tap on an icon line does, by its source. Game invitations end here with a report or a
// toast; a broadcast is recorded and then goes on to its target like any other line.
void tapIconLine(const Value& data, const ChatFacts& facts) {
  const std::string source = data["imSource"].text(), target = data["gotoUrl"].text();
  const GameType mode = facts.room.store().getGameMode();
  const auto join = [&](GameType needed, const ChatCell& tapped) {
    // The mode is read when the line is tapped, not when it was drawn, so an old invitation is
    // judged by the room as it is now.
    if (mode == needed) return facts.report(tapped);
    facts.room.toast("本模式下不支持加入游戏", 2);
  };
  if (source == "newGame") {
    if (data["jumpType"].text() == "1") return facts.report({.code = ChatCell::NewGame, .action = 1});
    return join(GameType::Billiard, {.code = ChatCell::NewGame, .action = 2});
  }
  if (source == "sudGame") return join(GameType::SudGame, {.code = ChatCell::JoinSubgame});
  if (source == "broadcast") {
    recordClick(facts.room.host(),
                {.requireId = "19214", .page = " wolf.room", .action = "pop.broadcast-publicmessage"});
  }
  if (target.empty()) return;
  // A line without an icon opens its target directly; one with an icon leaves that to whoever
  // receives the report.
  if (data["icon"].text().empty()) return facts.room.host().navigator.open(target);
  facts.report({.code = ChatCell::Link, .action = 2, .gotoUrl = target});
}

// Runs each time iconBox builds a box, so one line counts again whenever its box is worked out
// anew. Sources other than these three are not recorded.
void recordSeen(const std::string& source, const RoomContext& room) {
  const std::string id = room.store().getRoomId();
  if (source == "newGame") {
    recordExposure(room.host(), {.requireId = "18378",
                                 .page = "wolf.game_room_billiard",
                                 .action = InvitePage,
                                 .args = Value::map({{"room_id", id}})});
  } else if (source == "sudGame") {
    recordExposure(room.host(), {.requireId = "18591",
                                 .page = "wolf.subgame_room",
                                 .action = InvitePage,
                                 .args = Value::map({{"room_id", id}, {"game_type", room.store().gameId}})});
  } else if (source == "broadcast") {
    recordExposure(room.host(), {.requireId = "19213", .page = "wolf.room", .action = "pop.broadcast-publicmessage"});
  }
}

ChatBox iconBox(const ChatLinePtr& line, const ChatFacts& facts) {
  const Value& data = line->data;
  const std::string icon = data["icon"].text(), source = data["imSource"].text();
  const bool hasIcon = !icon.empty(), leads = !data["gotoUrl"].text().empty();
  // The format of a colour depends on the icon: with one it goes through colorText, without one
  // through alphaFirstColor. An announcement has no icon, so its default "#40ffffff" takes the
  // second way.
  const auto color = [&](const std::string& text, Color otherwise) {
    return !given(text) ? otherwise : hasIcon ? colorText(text, otherwise) : alphaFirstColor(text, otherwise);
  };
  ChatBox box{.back = color(line->back, {255, 162, 0}),
              .corner = 12,
              .text = StyledText(line->text),
              .color = color(line->color, white(0.69)),
              .size = 12};
  box.lines = hasIcon ? 2 : 4;
  // On the left 5 + 35 for the icon and 5 of space make 45; on the right the arrow's 16 + 5 make
  // 21.
  box.margins = {hasIcon ? 45. : 10., 5, leads ? 21. : 5., 5};
  box.leastHeight = hasIcon ? 35 : 0;
  if (hasIcon) box.lead = {facts.room.bridge().pictureUrl(icon), {35, 35}, 5, -1, true};
  if (leads) box.tail = {"arrow_right", {16, 16}, 5};
  // Invitations override what was set above, so this has to come after it. The arrow is taken away
  // because the button takes its place, and the right margin of 74 holds the button's 44, its edge
  // of 15 and 15 of space.
  if (source == "newGame" || source == "sudGame") {
    box.color = white();
    box.back = black(0.3);
    box.lines = 2;
    box.margins.right = 74;
    box.tail = {};
    box.button = {source == "newGame" && data["jumpType"].text() == "1" ? "前往" : "加入", Blue, white()};
    box.button.edge = 15;
    box.leastHeight = 45;
  }
  recordSeen(source, facts.room);
  box.wish = box.text.plain();
  // The button of an invitation gets no `press`; the tap belongs to the whole line. The copied
  // facts still refer to the room, which must outlive this handler.
  box.tap = [data, facts] { tapIconLine(data, facts); };
  return box;
}

// ---- What a werewolf game says

ChatBox judgeBox(const ChatLinePtr& line, const ChatFacts& facts) {
  ChatBox box{
      .back = colorOf(line->back, black(0.1)), .corner = 12, .color = colorOf(line->color, white(0.6)), .size = 12};
  box.text.addPicture("judge", {28, 14}).add(" ");
  // The sentence is rebuilt run by run because the judge's picture has to stand in front of it;
  // each run keeps its own colour.
  for (const StyledText::Run& run : line->styled.runs()) box.text.add(run.text, run.color);
  box.margins = {10, 5, 10, 5};
  return box;
}

ChatBox scoreBox(const ChatLinePtr& line, const ChatFacts& facts) {
  ChatBox box{.back = colorOf(line->back, white(0.1)), .corner = 12, .text = line->styled, .size = 12};
  // The picture takes 7 + 28 = 35 on the left, and 5 more separate it from the text.
  box.margins = {40, 5, 10, 5};
  box.lead = {"judge", {28, 14}, 7, 4};
  return box;
}

ChatBox logBox(const ChatLinePtr& line, const ChatFacts& facts) {
  ChatBox box{.corner = 12,
              .ground = "werewolf_log",
              .leastWidth = 180,
              .text = StyledText(line->text),
              .color = white(),
              .size = 9,
              .weight = Weight::Medium};
  // Top and bottom differ on purpose of the layout: ChatBoxCell centres the text only if they are
  // equal, and otherwise lets it start at the top margin.
  box.margins = {0, 28, 0, 20};
  box.align = Align::Center;
  box.leastHeight = 0;
  return box;
}

}  // namespace

ChatBox chatBox(const ChatLinePtr& line, const ChatFacts& facts) {
  switch (line->kind) {
    case GIFT_MSG: return giftLine(line, facts);
    case NOTICE_MSG: return noticeBox(line, facts);
    case Enter_MSG: return enterLine(line, facts);
    case SYSTEM_ACTION_MSG: return actionLine(line, facts);
    case SYSTEM_CUSTOMIZE_MSG: return colouredLine(line, facts);
    case SYSTEM_CUSTOMIZE_ACTION_MSG: return buttonLine(line, facts);
    case SYSTEM_ICON_MSG:
    case ROOM_NOTICE_MSG: return iconBox(line, facts);
    case KILL_JUDGE_MSG: return judgeBox(line, facts);
    case KILL_JUDGE_MSG2: return scoreBox(line, facts);
    case KILL_LOG_MSG: return logBox(line, facts);
    // Also takes in every kind without a case of its own, which is then drawn from its text,
    // colours and data like a system message.
    default: return systemLine(line, facts);
  }
}

}  // namespace kx::room
