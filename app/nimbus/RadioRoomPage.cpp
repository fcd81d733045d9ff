/*
 * Runs the room of a radio show: it enters, then asks the service again and again how the show
 * stands, and draws what it hears. Answers to entering, asking and saying meet in take, which
 * closes the room on a refusal, passes over what is empty or about another show, and otherwise
 * shows the data and stores it in m_live for the next comparison. m_isLeaving makes the room deaf
 * to answers once somebody is on his way out. The shared Radio points to the room the person is
 * in, through which a new room, the game rooms and the start of a show find out whether he hosts.
 */
#include "app/nimbus/RadioRoomPage.h"

#include <algorithm>
#include <memory>
#include <utility>

#include "app/knownPages.h"
#include "foundation/page/PageParams.h"
#include "foundation/page/leadOn.h"
#include "nimbus/core/FeedConfig.h"
#include "nimbus/core/SharedPlayer.h"
#include "nimbus/core/VelaWidgets.h"
#include "nimbus/core/api/NimbReqHandler.h"
#include "nimbus/core/api/URLType.h"
#include "nimbus/core/look.h"
#include "nimbus/core/widgets/NormalRemindAlert.h"
#include "nimbus/core/widgets/rideKeyboard.h"
#include "nimbus/core/widgets/warnOfLength.h"
#include "platform/Host.h"
#include "platform/services/HostEventChannel.h"
#include "platform/services/HostNimbusBridge.h"
#include "platform/services/HostSystem.h"
#include "platform/services/HostUserProfile.h"
#include "platform/services/HostWolfBridge.h"
#include "platform/values/Json.h"
#include "platform/values/Text.h"
#include "platform/views/HostImageView.h"
#include "platform/views/PageWindow.h"

namespace kx {
namespace {

using namespace nimbus;

constexpr Operation Enter = URLType::needed(URLType::post("v4/nimbus/radio/room/enter")),
                    Live = URLType::quiet(URLType::post("v4/nimbus/radio/room/live")),
                    Say = URLType::post("v4/nimbus/radio/room/say"),
                    Leave = URLType::perhaps(URLType::post("v4/nimbus/radio/room/leave"), "网络异常，节目可能还未结束");
// Pace is in seconds, from an answer to the next question. RoomForAll is the height between the
// top of the column and the foot under which the speakers make way for the messages while one
// writes.
constexpr double Pace = 1.5, BarHeight = 44, FootHeight = 56, RoomForAll = 450;
constexpr int Hosting = 1, Listening = 2, MostFaces = 6, LongestLine = 60;

HostImageView& addFace(HostView& parent, const NimbusContext& nimbus, const Value& person, double size) {
  return parent.add<HostImageView>()
      .image(pictureOf(nimbus, person["avatar"].text()))
      .size(size, size)
      .corner(size / 2);
}

// To the feeds, which show who is on the air.
void tellOfEnd(const Host& host, const std::string& roomId) {
  host.events.post(Noti::RadioEnded, eventMessage(Value::map({{"roomId", roomId}})));
}

// A row may show one message after another. So show sets each part that depends on the message,
// and a tap reads m_from when it comes instead of a person caught when the row was built.
class MessageRow {
 public:
  MessageRow(HostView& cell, const NimbusContext& nimbus, std::function<void(const Value& person)> tapped)
      : m_nimbus(nimbus) {
    HostLinearLayout& row = cell.add<HostLinearLayout>().across().gap(8).width(Dim::match()).padding({Side, 6, 60, 6});
    const auto open = [this, tapped = std::move(tapped)] { tapped(m_from); };
    m_face = addFace(row, nimbus, {}, 28).onTap(open);
    HostLinearLayout& words = row.add<HostLinearLayout>().gap(3);
    m_name = addNightText(words, "", 12, 0.5).onTap(open);
    m_text = addNightText(words, "", 14, 0.9).lines(0).padding({12, 7, 12, 7}).corner(10).background(white(0.08));
  }
  void show(const Value& message) {
    m_from = message["from"];
    m_face->image(pictureOf(m_nimbus, m_from["avatar"].text()));
    m_name->text(m_from["name"].text());
    m_text->text(message["text"].text());
  }

 private:
  // Only a reference, which is why the table passes std::cref(m_nimbus): it has to be the page's
  // own, which outlives the rows.
  const NimbusContext& m_nimbus;
  Value m_from;
  Ref<HostImageView> m_face;
  Ref<HostLabel> m_name, m_text;
};

}  // namespace

RadioRoomPage::RadioRoomPage(PageHost& page, const NimbusSettings& settings, std::shared_ptr<Radio> radio)
    : m_nimbus(page, settings), m_radio(std::move(radio)) {
  build();
  // Asked before this page puts itself into m_radio. Whoever hosts already keeps his show there,
  // and this page closes without ever entering a room.
  if (m_radio->room && m_radio->room->isHosting()) {
    page.close();  // first, as it may bear the same name as his own show
    m_radio->room->callHostBack();
    return;
  }
  if (m_radio->room) m_radio->room->giveWay();
  m_radio->room = this;
  enter();
  page.window().goesOn = [this] { return isHosting(); };
  // While the field has the focus, the key only ends the writing; the next press leaves.
  page.window().onBackKey(m_life, [this] { m_field->isFocused() ? m_field->hideKeyboard() : leave(); });
  page.window().onAppear(m_life, [this] { m_nimbus.player().quit(); });  // nobody talks over the host
  m_nimbus.host().events.on("KEY_NIM_FM_MESSAGE_TA", m_life, [this](const Value& message) {
    // The whole line is measured before the field changes, so a name for which there is no room
    // alters nothing. A name of 7 characters with '@' and the space takes 9: 51 written characters
    // make 60 and fit, 52 make 61 and stay as they were. The limit for the warning is one higher
    // here, as a line of exactly 60 is warned of when the field changes.
    const std::string line = '@' + payloadOf(message)["userName"].text() + ' ' + m_field->text();
    warnOfLength(m_nimbus, line, LongestLine + 1);
    if (characterCount(line) <= LongestLine) m_field->text(line);
    m_field->showKeyboard();
  });
  // The result comes as JSON within a text, and its "text" is said in the room as the user's own
  // line.
  m_nimbus.host().events.on("EVENT_FM_VOTE_RESULT", m_life, [this](const Value& message) {
    say(parseJson(payloadOf(message)["msg"].text())["text"].text());
  });
}

RadioRoomPage::~RadioRoomPage() {
  // A room that gave way is destroyed after the new one has taken its place, and mustn't wipe out
  // that entry.
  if (m_radio->room == this) m_radio->room = nullptr;
}

// ---- Views

void RadioRoomPage::build() {
  PageWindow& window = m_nimbus.page().window();
  const double top = m_nimbus.host().system.statusBarHeight;
  window.background(Gradient{{Night, Dusk}, Gradient::TopToBottom});
  window.statusBarLight(true);
  const auto rest = [this] { m_field->hideKeyboard(); };
  HostView& bar = window.add<HostView>().width(Dim::match()).height(BarHeight).top(top).onTap(rest);
  bar.add<HostView>()
      .size(44, 44)
      .left(0)
      .onTap([this] { leave(); })
      .add<HostImageView>()
      .image("back")
      .size(24, 24)
      .center();
  m_title = addNightText(bar, "", 16, 1, Weight::Semibold).align(Align::Center).left(50).right(50).centerY();
  bar.add<HostView>()
      .size(44, 44)
      .right(4)
      .onTap([this] { openMenu(); })
      .add<HostImageView>()
      .image("more")
      .size(24, 24)
      .center();

  // At rest the column ends where the foot begins, so the table needs no inset until the keyboard
  // lifts the foot.
  const double foot = window.homeBarHeight() + FootHeight;
  HostLinearLayout& column = window.add<HostLinearLayout>().left(0).right(0).top(top + BarHeight).bottom(foot);
  column.onTap(rest);
  m_speakers = column.add<HostLinearLayout>().across().height(90).centerX().marginTop(10);
  m_desc = addNightText(column, "", 13, 0.6).lines(3).align(Align::Center).maxWidth(300).centerX().marginTop(10);
  HostLinearLayout& audience = column.add<HostLinearLayout>().across().gap(8).height(28).centerX().marginTop(12);
  m_listeners = audience.add<HostLinearLayout>().across().gap(4).centerY();
  m_heardBy = addNightText(audience, "", 12, 0.6).centerY();

  m_vote = column.add<HostView>().height(40).left(Side).right(Side).marginTop(16).corner(20).background(white(0.12));
  m_vote->gone().onTap([this] { openVote(); });
  m_vote->add<HostImageView>().image("nimbus_vote").size(18, 18).left(14).centerY();
  m_voteTitle = addNightText(*m_vote, "", 13).left(40).right(70).centerY();
  m_toVote = addNightText(*m_vote, "", 13, 1, Weight::Medium).right(16).centerY();
  m_table = column.add<HostTableView>().width(Dim::match()).weight(1).marginTop(12).indicator(false);
  m_table->onTap(rest);
  m_table->keepsEnd().rows<MessageRow>(
      m_life, [this] { return int(m_messages.size()); },
      [this](MessageRow& row, int at) { row.show(m_messages[std::size_t(at)]); }, std::cref(m_nimbus),
      [this](const Value& person) { openCard(person); });
  buildFoot();
}

void RadioRoomPage::buildFoot() {
  PageWindow& window = m_nimbus.page().window();
  m_foot = window.add<HostView>().left(0).right(0).height(FootHeight).background(Dusk);
  HostLinearLayout& row = m_foot->add<HostLinearLayout>().across().gap(10).left(Side).right(Side).height(40).centerY();
  HostView& box = row.add<HostView>().weight(1).height(Dim::match()).corner(20).background(white(0.1));
  m_field = box.add<HostEditText>().fill().padding({16, 0, 16, 0}).font(14).color(white()).cursorColor(white());
  m_field->placeholder("说点什么…", white(0.4)).singleLine().returnKey(ReturnKey::Send);
  m_field->maxLength(LongestLine).onChange(m_life, [this](const std::string& text) {
    warnOfLength(m_nimbus, text, LongestLine);
  });
  // The field is emptied before the line is sent, so that one can write on. The text may itself be
  // an unsent line that was offered again, hence it is dropped first, and the next one, if there
  // is any, moves into the field. A line that fails is kept, and offerUnsent puts it back only if
  // the field is empty by then.
  m_field->onReturn(m_life, [this] {
    const std::string text = m_field->text();
    m_field->text("");
    m_unsent.drop({text});
    offerUnsent();
    say(text, [this, text] {
      m_unsent.keep({text});
      offerUnsent();
    });
    m_table->scrollToEnd(true);
  });
  m_queue = row.add<HostView>().size(40, 40).corner(20).background(white(0.1)).gone();
  m_queue->onTap([this] { open("FMShangMaiPage.vela", Value::map({{"roomId", m_live["roomId"]}})); });
  m_queue->add<HostImageView>().image("mic_on").size(20, 20).center();
  m_waiting = addNightText(*m_queue, "", 10, 1, Weight::Bold).padding({5, 1, 5, 1}).corner(7).background(Alarm);
  m_waiting->right(-2).top(-2);
  // Posted instead of run at once, since placeSpeakers measures frames and needs those after the
  // change.
  const auto placeSpeakersSoon = [this] { m_nimbus.page().post(m_life, [this] { placeSpeakers(); }); };
  // placeSpeakers is posted before makeRoom, because hiding the speakers moves the table that
  // makeRoom measures.
  rideKeyboard(m_nimbus, *m_foot, m_life, {.resting = window.homeBarHeight(), .turned = [=, this](bool isUp) {
                                             placeSpeakersSoon();
                                             m_nimbus.page().post(m_life, [this, isUp] { makeRoom(isUp); });
                                           }});
  window.onSizeChanged(m_life, [=, this](Size) {
    placeSpeakersSoon();
    // The width of each speaker depends on the window. The list itself hasn't changed, so
    // showPeople would leave the old widths in place.
    m_nimbus.page().post(m_life, [this] { showSpeakers(m_live["speakers"]); });
  });
}

// While one writes on a short phone, the messages need the room of those who speak.
void RadioRoomPage::placeSpeakers() {
  // Column and foot both lie directly in the window, so their y can be compared. With the column
  // at 64 and the foot lifted to 360 there are 296 left, less than 450, and the speakers go; with
  // the foot at 560 there are 496 and they stay.
  const bool isShort = m_field->isFocused() && m_foot->frame().y - m_speakers->parent()->frame().y < RoomForAll;
  m_speakers->gone(isShort);
  m_desc->gone(isShort);
}

// The latest messages stay in sight above the line that rides on the keyboard.
void RadioRoomPage::makeRoom(bool isWriting) {
  // The inset is as much of the table as the foot covers: with its bottom at 720 and the foot at
  // 420 it is 300.
  m_table->contentInset({0, 0, 0, m_table->frameInWindow().bottom() - m_foot->frame().y});
  // When the keyboard goes, only those who are at the end are taken along; whoever has scrolled up
  // to older lines keeps his place.
  if (isWriting || m_table->isAtEnd()) m_table->scrollToEnd(true);
}

void RadioRoomPage::show(const Value& live) {
  m_title->text(live["title"].text());
  m_desc->text(live["desc"].text());
  m_heardBy->text(live["heardBy"].text() + "人正在听");
  const int waiting = int(live["waiting"].whole());
  m_queue->gone(live["role"].num() != Hosting);
  m_waiting->text(std::to_string(waiting)).gone(waiting == 0);
  showPeople(live);
  showVote(live["vote"]);
  // An answer without "messages" leaves the old ones standing, while an empty list clears them.
  if (live.has("messages")) showMessages(live["messages"]);
}

void RadioRoomPage::showMessages(const Value& messages) {
  const auto newest = [this] { return m_messages.empty() ? Value() : m_messages.back()["id"]; };
  const Value last = newest();
  const std::size_t before = m_messages.size();
  m_messages.assign(messages.items().begin(), messages.items().end());
  // The same last id and the same number count as nothing new, which spares the table a reload
  // every 1.5 s.
  if (newest() == last && m_messages.size() == before) return;
  // Worked out before the reload, since new rows move the end away from whoever was there. The
  // first messages are always followed, later ones only within 40 of the end.
  const bool follows = !last || m_table->isAtEnd(40);
  m_table->reload();
  if (follows) m_table->scrollToEnd(bool(last));
}

void RadioRoomPage::showPeople(const Value& live) {
  // m_live still holds the answer before this one, so faces are built anew only when the people
  // have changed.
  if (!Value::sameContent(live["speakers"], m_live["speakers"])) showSpeakers(live["speakers"]);
  if (Value::sameContent(live["listeners"], m_live["listeners"])) return;
  m_listeners->removeAll();
  const Value listeners = live["listeners"];
  // Only the last six are shown: of 10 listeners those at 4 to 9, of 3 all of them.
  for (int i = std::max(listeners.size() - MostFaces, 0); i < listeners.size(); ++i)
    addFace(*m_listeners, m_nimbus, listeners[i], 26).onTap([this, person = listeners[i]] { openCard(person); });
}

// The host first. When many speak they are smaller, so that all are in sight.
void RadioRoomPage::showSpeakers(const Value& speakers) {
  constexpr double Widest = 92, Face = 64, Between = 6;
  const double room = m_nimbus.page().window().size().width - 2 * Side;
  // With room for 320, three speakers get the full 92 each and a face of 64; five get 64 each and
  // a face of 58. The 1 keeps an empty list from dividing by zero.
  const double width = std::min(Widest, room / std::max(speakers.size(), 1));
  m_speakers->removeAll();
  for (int i = 0; i < speakers.size(); ++i) {
    const Value speaker = speakers[i];
    HostLinearLayout& column = m_speakers->add<HostLinearLayout>().gap(6).width(width);
    column.padding({Between / 2, 0, Between / 2, 0}).onTap([this, speaker] { openCard(speaker); });
    addFace(column, m_nimbus, speaker, std::min(Face, width - Between))
        .border(2, i == 0 ? Brand : white(0.3))
        .centerX();
    addNightText(column, speaker["name"].text(), 11, 0.8).align(Align::Center).centerX();
  }
}

// Listeners see a new vote as soon as their hands are free; whoever has begun it finds it above the messages. There all
// see the result, too.
void RadioRoomPage::showVote(const Value& vote) {
  m_vote->gone(!vote);
  m_toVote->text(vote.has("mine") ? "看结果" : "去投票");
  m_voteTitle->text(vote["title"].text());
  const int id = int(vote["id"].whole());
  if (id > m_seenVote) closeVotes();
  // The role is that of the answer before. On the first one there is none yet, so a vote that is
  // already running counts as seen and waits in its bar instead of opening.
  const bool isListener = m_live["role"].num() == Listening;
  // For a busy listener m_seenVote stays behind, so each further answer tries again until he is
  // free.
  if (id <= m_seenVote || (isListener && isBusy())) return;
  m_seenVote = id;
  // Posted, because openVote reads the vote from m_live, which take replaces only after show has
  // returned.
  if (isListener) m_nimbus.page().post(m_life, [this] { openVote(); });
}

// A vote names only the place of its answer: given on the card of the last question, it would count for the next one.
void RadioRoomPage::closeVotes() const {
  HostNavigator& navigator = m_nimbus.host().navigator;
  for (const auto& page : navigator.pages()) {
    if (page->window().scriptUrl().find("NimbusFMVotePage") != std::string::npos) navigator.close(*page);
  }
}

// Whoever writes would lose his keyboard to what opens, and an open page or sheet would be covered.
bool RadioRoomPage::isBusy() const { return !isUndisturbed(m_nimbus.page()); }

// ---- One show at a time

bool RadioRoomPage::isHosting() const {
  // Before the first answer there is no role, and "dataJson" among the parameters marks the show
  // as his own; so he is asked before leaving even then. Once m_isLeaving is set he no longer
  // counts as a host, and other rooms may open.
  return !m_isLeaving && (m_live ? m_live["role"].num() == Hosting : bool(m_nimbus.params().find("dataJson")));
}

bool RadioRoomPage::callHostBack() {
  if (!isHosting()) return false;
  m_nimbus.host().navigator.popTo(m_nimbus.page().window().scriptUrl());
  m_nimbus.page().toast("你正在主持这档节目");
  return true;
}

// The service knows that a listener has gone when he enters elsewhere.
void RadioRoomPage::giveWay() {
  if (!std::exchange(m_isLeaving, true)) m_nimbus.page().close();
}

// ---- What the service says

// Before the first answer only the page's parameters say which show it is.
std::string RadioRoomPage::roomId() const {
  const PageParams& params = m_nimbus.params();
  const Value own = params.find("dataJson");
  if (m_live.has("roomId")) return m_live["roomId"].text();
  return own ? own["roomId"].text() : params.text("roomId");
}

void RadioRoomPage::enter() {
  m_nimbus.api().call(Enter, {{"roomId", roomId()}}, m_life, [this](const ApiReply& reply) {
    if (reply.isLost()) return;  // the service may not know yet that he is here
    take(reply);
    // The chain of questions begins here, after an answer has come, and from then on refresh
    // carries it on by itself.
    refresh();
  });
}

// The next question waits for the answer to the last, so a slow line never has two of them under
// way: if an answer takes 2 s, they are 3.5 s apart. The chain ends with m_life.
void RadioRoomPage::refresh() {
  m_nimbus.page().after(Pace, m_life, [this] {
    m_nimbus.api().call(Live, {}, m_life, [this](const ApiReply& reply) {
      // Before take, which sets m_isLeaving on a refusal and would thereby silence this message.
      if (reply.code > 0 && !m_isLeaving) m_nimbus.toast(reply.message);
      take(reply);
      refresh();
    });
  });
}

// A refusal means that the show is over. No answer, or one that says nothing, changes nothing, nor does one about the
// show that the person is about to enter from a page above. If no room opens for that, he has still left this one.
void RadioRoomPage::take(const ApiReply& reply) {
  constexpr int Patience = 4;
  if (m_isLeaving) return;
  if (reply.code > 0) {
    tellOfEnd(m_nimbus.host(), roomId());
    return giveWay();
  }
  // An empty answer leaves m_elsewhere as it is; it neither adds to the row nor breaks it.
  if (reply.data.empty()) return;
  const bool isElsewhere = m_live.has("roomId") && reply.data.has("roomId") && m_live["roomId"] != reply.data["roomId"];
  m_elsewhere = isElsewhere ? m_elsewhere + 1 : 0;
  // Four answers in a row about another show take about 6 s. Until then a page that is just
  // opening for that show has time to call giveWay itself, and one answer about this show starts
  // the count afresh.
  if (m_elsewhere == Patience) giveWay();
  if (isElsewhere) return;
  // show compares the answer with m_live. If it were stored first, speakers and listeners would
  // never seem to change.
  show(reply.data);
  m_live = reply.data;
  // The menu was asked for before there was a role or title to give it; now m_live has them.
  if (m_menu.isDue()) openMenu();
}

void RadioRoomPage::say(const std::string& text, std::function<void()> unheard) {
  if (trimmed(text).empty()) return;
  m_nimbus.api().call(Say, {{"text", text}}, m_life, [this, unheard = std::move(unheard)](const ApiReply& reply) {
    // With unheard, a line that fails goes back to its writer and never reaches take, so a refused
    // line doesn't close the room. Without it, as for the result of a vote, take judges the
    // refusal.
    if (reply.ok || !unheard) return take(reply);
    unheard();
  });
}

void RadioRoomPage::offerUnsent() {
  if (m_field->isEmpty()) m_field->text(m_unsent.take().text);
}

// Only the host waits for the answer, and not if he presses again.
void RadioRoomPage::leave() {
  // Reached when the host presses again while end still waits for the answer.
  if (m_isLeaving) return m_nimbus.page().close();
  if (isHosting()) {
    return void(showNormalRemindAlert(m_nimbus,
                                      {.title = "结束本次主持？", .confirm = "结束", .onConfirm = [this] { end(); }}));
  }
  m_isLeaving = true;
  // Sent without the page's lifetime, since the page closes in the next step and nobody here needs
  // the answer.
  m_nimbus.api().call(Leave, {{"roomId", roomId()}});
  m_nimbus.page().close();
}

// With its host a show ends, and he sees what became of it. After a lost answer he stays, as it may go on under his
// name: the room's next question tells.
void RadioRoomPage::end() {
  // While the host waits, m_isLeaving also keeps take from closing the room under him when the
  // service already refuses the next question.
  if (std::exchange(m_isLeaving, true)) return;
  m_nimbus.page().showLoading();
  const Host& host = m_nimbus.host();
  // Bound to the host's life and not to the page's, so that the feeds hear of the end even if he
  // has closed the room meanwhile. Therefore it catches nothing of the page, only a copy of the
  // id.
  const auto told = [&host, id = roomId()](const ApiReply& reply) {
    if (reply.ok) tellOfEnd(host, id);
  };
  m_nimbus.api().call(Leave, {{"roomId", roomId()}}, host.life(), told, m_life, [this](const ApiReply& reply) {
    if (reply.isLost()) {
      m_isLeaving = false;
      return m_nimbus.page().hideLoading();
    }
    if (reply.data.has("host")) open("FMFinishedView.vela", Value::map({{"param", toJson(reply.data)}}));
    m_nimbus.page().close();
  });
}

// ---- Pages above the room

void RadioRoomPage::open(std::string_view file, const Value& params) const {
  m_nimbus.app().openGoto(m_nimbus.app().gotoVelaString(file, params, Value::map({{"gotoType", 1}})));
}

// What one may do depends on whose show it is.
void RadioRoomPage::openMenu() {
  if (m_menu.isTooEarly()) return;
  open("NimbusFMMoreDialog.vela", Value::map({{"role", m_live["role"]},
                                              {"title", m_live["title"]},
                                              {"desc", m_live["desc"]},
                                              {"roomId", m_live["roomId"]}}));
}

void RadioRoomPage::openCard(const Value& person) const {
  open("NimbusFMUserInfoDialog.vela", Value::map({{"userId", person["userId"]}, {"roomId", m_live["roomId"]}}));
}

void RadioRoomPage::openVote() {
  // A vote that was opened by hand counts as seen, or the next answer would open it a second time.
  m_seenVote = int(m_live["vote"]["id"].whole());
  const Value host = m_live["speakers"][0], options = m_live["vote"]["choices"];
  // A copy, so that "logmap" doesn't get into the vote kept in m_live.
  const Value vote = m_live["vote"].copy().set("logmap", Value::map({{"roomId", m_live["roomId"]},
                                                                     {"hostId", host["userId"]},
                                                                     {"userId", m_nimbus.host().user.id},
                                                                     {"title", m_live["vote"]["title"]},
                                                                     {"option", options[0]["text"]}}));
  open("NimbusFMVotePage.vela", Value::map({{"votestring", toJson(vote)}}));
}

namespace {

// Nobody speaks in two places.
bool mayHost(const Host& host, RadioRoomPage* radio) {
  if (radio && radio->callHostBack()) return false;
  const HostWolfBridge& wolf = host.wolf;
  const bool isInRoom = isPageOpen(host, "KXWolfMain") || (wolf.hasFloat && wolf.hasFloat());
  if (isInRoom) host.navigator.toast("你正在房间里，退出后再来主持");
  // mediaBusy(true) tells the user its reason itself, so it is asked only when no room has been
  // found and nothing has been said yet.
  return !isInRoom && !(wolf.mediaBusy && wolf.mediaBusy(true));
}

}  // namespace

void addRadioRoom(Host& host, const NimbusSettings& settings) {
  const auto kept = std::make_shared<const NimbusSettings>(settings);
  // One Radio for both actions and both hooks below; with one each, a person could be in two
  // shows.
  const auto radio = std::make_shared<RadioRoomPage::Radio>();
  for (std::string_view action : {"goto_nimbus_radio_room", "goto_nimbus_create_room"}) {
    host.navigator.add(action,
                       [kept, radio](PageHost& page) { return std::make_unique<RadioRoomPage>(page, *kept, radio); });
  }
  host.nimbus.mayStartRadio = [&host, radio](const LifeSign& owner, std::function<void(bool may)> answer) {
    // The answer comes from the loop, never from within the call, and not at all once its owner
    // has gone.
    host.loop.post(owner, [&host, radio, answer = std::move(answer)] { answer(mayHost(host, radio->room)); });
  };
  // The capture copies the former mediaBusy before the new one replaces it, so the older check
  // still runs and has the first word. Whoever sets mediaBusy later has to wrap this one likewise,
  // or hosts could enter game rooms.
  host.wolf.mediaBusy = [&host, radio, isBusy = host.wolf.mediaBusy](bool tells) {
    if (isBusy && isBusy(tells)) return true;
    const bool isHosting = radio->room && radio->room->isHosting();
    if (isHosting && tells) host.navigator.toast("你正在主持电台，结束后再进房间");
    return isHosting;
  };
}

}  // namespace kx
