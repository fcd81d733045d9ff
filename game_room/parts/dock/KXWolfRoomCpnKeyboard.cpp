/*
 * Builds the bar for one chat line, moves it with the phone's keyboard and hands the finished line
 * either to the caller or to the world's words. The constructor builds the views, fills in an
 * unsent line or a mention, and then brings up the keyboard. Sending reads the field through
 * written, which parts the mention from the text. Whatever way the bar closes, the field is first
 * stored as unsent or emptied, and remove then drops the view, open questions and timers together.
 */
#include "game_room/parts/dock/KXWolfRoomCpnKeyboard.h"

#include <utility>

#include "foundation/color/palette.h"
#include "foundation/events/EventBus.h"
#include "game_room/core/KXWolfBridge.h"
#include "game_room/core/RoomContext.h"
#include "game_room/core/api/KXWolfRoomApiManager.h"
#include "game_room/core/api/RoomRows.h"
#include "game_room/core/events/ChatEvents.h"
#include "game_room/core/state/KXWolfRoomMsgDataPool.h"
#include "game_room/core/state/RoomChat.h"
#include "game_room/core/state/RoomSwitches.h"
#include "game_room/parts/dock/worldWords.h"
#include "platform/Host.h"
#include "platform/PageHost.h"
#include "platform/services/HostSystem.h"
#include "platform/values/Text.h"
#include "platform/views/HostEditText.h"
#include "platform/views/HostImageView.h"
#include "platform/views/HostLabel.h"
#include "platform/views/HostLinearLayout.h"
#include "platform/views/PageWindow.h"

namespace kx::room {
namespace {

// The number is repeated in ChatHint, so the two change together. The limit is set on the whole
// field: the mention "@Mil:" takes 5 of the 20.
constexpr int MostCharacters = 20;
constexpr std::string_view ChatHint = "限制发送20个字";

// The text "nil" counts as missing, just like an empty one.
bool given(std::string_view text) { return !text.empty() && text != "nil"; }

}  // namespace

// "Milan" becomes "@Mil:". prefill and written must build it the same way, or the mention would no
// longer be recognised.
std::string mentionPrefix(const RoomContext& room, std::string_view name) {
  return "@" + room.bridge().substringToIndex(3, name) + ":";
}

// With the prefix "@Mil:", "@Mil:hi" gives "hi" and keeps the id and the full name. "@Milhi" has
// lost its colon, so it stays whole and mentions nobody.
Draft splitMention(std::string text, const std::string& prefix, const UserId& kanuid, const std::string& name) {
  if (kanuid.empty() || !text.starts_with(prefix)) return {.text = std::move(text)};
  return {.text = text.substr(prefix.size()), .kanuid = kanuid, .name = name};
}

KXWolfRoomCpnKeyboard::KXWolfRoomCpnKeyboard(RoomContext& room, HostView& layer, KeyboardPlace place,
                                             std::function<void(const Draft&)> send, std::function<void()> openFaces)
    : m_room(room), m_place(std::move(place)), m_send(std::move(send)), m_openFaces(std::move(openFaces)) {
  // A mention needs both id and name. Clearing them together lets the rest of the class test the
  // id alone.
  if (!given(m_place.kanuid) || !given(m_place.name)) m_place.kanuid = m_place.name = "";
  m_barrageOpen = m_place.smallRoom && m_place.kanuid.empty() && room.store().chat.barrageOpen;
  // The field must exist before prefill writes to it, and the keyboard must be followed before it
  // is shown, or the bar would miss its first rise.
  build(layer);
  prefill();
  followKeyboard();
  const double delay = room.host().system.isIos() ? 0 : 0.05;
  room.page().after(delay, m_life, [this] { m_field->showKeyboard(); });
}

KXWolfRoomCpnKeyboard::~KXWolfRoomCpnKeyboard() = default;

// ---- Building

void KXWolfRoomCpnKeyboard::build(HostView& layer) {
  m_view = layer.add<HostView>().fill().onLeave([this] { close(); });
  HostLinearLayout& bar = m_view->add<HostLinearLayout>();
  // The height is the sum of the rows: 36 for the modes and 64 for the field make 100, while a
  // small room has just a field row of 65.
  bar.left(0)
      .right(0)
      .bottom(0)
      .height(m_place.smallRoom ? 65 : 100)
      .background(m_place.smallRoom ? white() : Color{244, 245, 247})
      .swallow();
  m_bar = bar;
  if (!m_place.smallRoom) addModes(bar);
  addField(bar);
}

void KXWolfRoomCpnKeyboard::addModes(HostView& bar) {
  HostLinearLayout& row =
      bar.add<HostLinearLayout>().across().gap(10).width(Dim::match()).height(36).padding({15, 8, 15, 0});
  const auto add = [&row](std::string_view title) -> HostLabel& {
    return row.add<HostLabel>().text(title).font(12, Weight::Medium).align(Align::Center).size(28, 24).corner(12);
  };
  m_chatMode = add("普").onTap([this] { switchSendWord(Mode::Chat); });
  m_worldMode = add("世").onTap([this] { switchSendWord(Mode::WorldWord); });
}

void KXWolfRoomCpnKeyboard::addField(HostView& bar) {
  HostLinearLayout& row =
      bar.add<HostLinearLayout>().across().gap(10).width(Dim::match()).height(m_place.smallRoom ? 65 : 64);
  row.padding({15, 12, 15, 12}).contentGravity({Align::Start, Align::Center});
  HostLinearLayout& box =
      row.add<HostLinearLayout>().across().gap(8).width(0).weight(1).height(40).corner(20).padding({14, 0, 10, 0});
  box.background(m_place.smallRoom ? Color{244, 245, 247} : white()).contentGravity({Align::Start, Align::Center});
  m_barrage =
      box.add<HostImageView>().image("barrage_gray").size(24, 24).alpha(0.35).onTap([this] { toggleBarrage(); });
  m_field = box.add<HostEditText>().weight(1).height(36).font(15).color(Ink).singleLine().returnKey(ReturnKey::Send);
  m_field->maxLength(MostCharacters).placeholder(ChatHint);
  m_field->onChange(m_life, [this](const std::string& text) { textChanged(text); });
  m_field->onReturn(m_life, [this] { sendText(); });
  m_faces = box.add<HostImageView>().image("emoji_gray").size(24, 24).onTap([this] {
    // Copied to the stack because remove drops the view that holds this very handler. The text is
    // kept before the bar goes, and the faces open last.
    const auto open = m_openFaces;
    dismissKeyboard();
    remove();
    if (open) open();
  });
  // Elsewhere the line is sent with the keyboard's return key alone.
  if (m_place.smallRoom || m_room.host().system.isAndroid()) {
    row.add<HostLabel>()
        .text("发送")
        .font(14, Weight::Medium)
        .color(white())
        .align(Align::Center)
        .size(60, 36)
        .corner(18)
        .background(Blue)
        .onTap([this] { sendText(); });
  }
  // Comes last, since it touches the field and both icons made above.
  switchSendWordView(Mode::Chat, ChatHint);
}

// What was left unsent comes back, unless somebody else is mentioned now.
void KXWolfRoomCpnKeyboard::prefill() {
  Draft left;
  if (m_place.kanuid.empty()) {
    left = m_room.store().chat.unsent.take();
    m_place.kanuid = left.kanuid;
    m_place.name = left.name;
  }
  // m_place has taken over the mention of the unsent line, so written will find the same prefix
  // again: "later" for Milan shows as "@Mil:later".
  m_field->text((m_place.kanuid.empty() ? "" : mentionPrefix(m_room, m_place.name)) + left.text);
}

void KXWolfRoomCpnKeyboard::followKeyboard() {
  m_room.page().window().onKeyboard(m_life, *m_view, [this](PageWindow::Keyboard now) {
    if (now.isUp) return moveBar(now.height);
    keepText();
    remove();
  });
}

void KXWolfRoomCpnKeyboard::moveBar(double keyboardHeight) {
  if (!m_view) return;
  m_room.page().animate(*m_bar).y({}, -keyboardHeight).curve(Curve::Decel).start();
  // Tells how much of the page's bottom is taken: a bar of 100 above a keyboard of 250 gives 350.
  m_room.events().post(WritingRowMoved{m_bar->size().height + keyboardHeight});
}

// ---- Modes

void KXWolfRoomCpnKeyboard::switchSendWord(Mode mode) {
  // Must come before the comparison. While the world's answer is awaited m_mode is still Chat, so
  // a tap on Chat returns at the next line, yet has to cancel the question.
  m_asked.restart();  // the last tap counts
  if (mode == m_mode) return;
  if (mode == Mode::Chat) return switchSendWordView(mode, ChatHint);
  m_room.api().call(op::requestCheckSwitchWorldSendWord, {}, m_asked, [this](const ApiReply& reply) {
    // A failed question leaves the chat mode as it is, without a word; a refusal does so with a
    // toast.
    if (!reply.ok || !reply.reply["data"]) return;
    if (!reply.data["canUse"].flag()) return m_room.toast(reply.data["notice"].text("抱歉，您权限不足"), 1);
    m_wordPrice = reply.data["amount"].num();
    m_freeWords = reply.data["free"].num();
    // Free words are named first: 3 free gives "剩余3条", none free at a price of 10 gives "10缇缇币/条".
    const std::string tip =
        m_freeWords > 0 ? "剩余" + Value(m_freeWords).text() + "条" : Value(m_wordPrice).text() + "缇缇币/条";
    switchSendWordView(Mode::WorldWord, "世界发言 (" + tip + ")");
  });
}

void KXWolfRoomCpnKeyboard::switchSendWordView(Mode mode, std::string_view placeholder) {
  m_mode = mode;
  const bool world = mode == Mode::WorldWord;
  m_barrage->gone(world || m_place.hidesBarrage || m_place.smallRoom);
  m_faces->gone(world || m_place.hidesEmoji || m_place.smallRoom);
  m_field->placeholder(placeholder);
  // Small rooms have no mode row, so these labels were never made.
  if (!m_chatMode) return;
  const auto light = [](HostLabel& label, bool on) { label.color(on ? white() : Ink).background(on ? Blue : white()); };
  light(*m_chatMode, !world);
  light(*m_worldMode, world);
}

void KXWolfRoomCpnKeyboard::toggleBarrage() {
  // If the room has barrages switched off, a tap also turns off a choice made earlier. The result
  // goes to the store, where the next keyboard in a small room starts from it.
  if (m_room.store().switches.getRoomBarrage() == 0) {
    m_barrageOpen = false;
    m_room.toast("管理员未开启弹幕功能", 2);
  } else {
    m_barrageOpen = !m_barrageOpen;
  }
  m_room.store().chat.barrageOpen = m_barrageOpen;
  m_barrage->alpha(m_barrageOpen ? 1 : 0.35);
}

// ---- Writing and sending

Draft KXWolfRoomCpnKeyboard::written() const {
  return splitMention(m_field->text(), mentionPrefix(m_room, m_place.name), m_place.kanuid, m_place.name);
}

void KXWolfRoomCpnKeyboard::textChanged(const std::string& text) {
  // 19 characters pass in silence, the 20th brings the toast. A small room tells it once per
  // keyboard, other rooms at each change at the limit.
  if (characterCount(text) < MostCharacters || (m_place.smallRoom && std::exchange(m_toldLimit, true))) return;
  m_room.toast("输入内容已达到上限", 1);
}

void KXWolfRoomCpnKeyboard::sendText() {
  // Button and return key share this rest of 0.3 seconds, so a double tap sends once. An attempt
  // with an empty line starts it too.
  if (std::exchange(m_rests, true)) return;
  m_room.page().after(0.3, m_life, [this] { m_rests = false; });
  m_toldLimit = true;
  Draft draft = written();
  if (draft.text.empty()) return m_room.toast("发送内容不能为空", 1);
  draft.barrage = m_barrageOpen;
  m_room.store().chat.unsent.drop(draft);
  sendWord(draft);
  // Emptied before the keyboard goes down, because followKeyboard then calls keepText, which would
  // offer the sent line again.
  m_field->text("");
  m_room.page().after(0.25, m_life, [this] {
    m_field->hideKeyboard();
    m_room.page().after(0.5, m_life, [this] { remove(); });
  });
}

void KXWolfRoomCpnKeyboard::sendWord(const Draft& draft) {
  // The price and free count are those from the switch to this mode.
  if (m_mode == Mode::WorldWord) return sendWorldWord(m_room, m_freeWords, m_wordPrice, draft);
  if (m_send) m_send(draft);
}

// ---- Closing

void KXWolfRoomCpnKeyboard::keepText() {
  m_room.store().chat.unsent.keep(written());
  // Closing can come through here twice, by dismissKeyboard and again when the keyboard has gone;
  // the second time the field is empty.
  m_field->text("");
}

void KXWolfRoomCpnKeyboard::dismissKeyboard() {
  keepText();
  m_field->hideKeyboard();
}

void KXWolfRoomCpnKeyboard::close() {
  if (!m_view) return;
  dismissKeyboard();
  // If the keyboard's going down has already called remove, m_life was restarted and this call
  // lapses.
  m_room.page().after(0.5, m_life, [this] { remove(); });
}

void KXWolfRoomCpnKeyboard::remove() {
  m_view.reset();
  // An answer about the world's words that comes after closing must not raise a toast or touch the
  // dropped views.
  m_asked.restart();
  m_life.restart();
  m_room.events().post(WritingRowMoved{});
}

}  // namespace kx::room
