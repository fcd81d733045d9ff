#pragma once
#include <memory>
#include <ostream>
#include <stdexcept>
#include <string>
#include <string_view>
#include <utility>

#include "app/openings.h"
#include "app/takeSteps.h"
#include "desktop/gifts/offerGifts.h"
#include "local_service/attach.h"
#include "local_service/room/Room.h"
#include "platform/Host.h"
#include "platform/services/HostNavigator.h"
#include "platform/services/HostUserProfile.h"
#include "platform/services/HttpForm.h"
#include "platform/services/TextStore.h"
#include "platform/simulated/TestHost.h"
#include "platform/values/Json.h"
#include "platform/views/HostEditText.h"

namespace kx {

class Writer;

struct PlaceToWrite {
  const char *name, *script, *params = "{}";
  void (*begin)(Writer& person) = nullptr;  // once, when the page stands
  void (*go)(Writer& person) = nullptr;     // the beginning of the road, where it is no tap
  Steps road;                               // to the field; whoever has left walks it again
  std::string_view words = "糖留到明天";
  Steps send;                      // what he taps then; none: nothing is sent from here
  Steps sentTo = {};               // the paths of the requests, the one with the words last; none: the room's socket
  Steps leave = {"back", "back"};  // how he leaves before the answer
  bool endsWithItsGame = false;
  bool leadsOn = false;            // into the room that has been made by it
  bool endsWithItsAnswer = false;  // also with a refusal
};

inline void PrintTo(const PlaceToWrite& place, std::ostream* out) { *out << place.name; }

// Somebody who has written something in one of these places.
class Writer {
 public:
  enum Line : std::uint8_t { Answers, Refuses, Silent, Broken };

  explicit Writer(const PlaceToWrite& place) : m_place(place), m_words(place.words), service(serve()) {
    addAllPages(phone);
    offerGifts(phone.host, "http://gifts/");
    for (const char* key :
         {"kx_wolf_room_barrage_alert", "kx_wolf_small_room_barrage_alert", "kx_wolf_room_world_word_alert"})
      phone.host.preferences.set(key, "9999-99-99");
    phone.host.preferences.set("key_has_guide_help", "1");
    listen();
    open();
    if (place.begin) place.begin(*this);
    walk();
    phone.type(place.words);
    phone.advance(0.5);
    if (!stands()) throw std::runtime_error("he can't write it");
  }

  // ---- Finger
  void open() {
    phone.open(m_place.script, parseJson(m_place.params).copy());
    phone.advance(3);
  }
  void walk() {
    if (m_place.go) m_place.go(*this);
    takeSteps(phone, m_place.road);
    phone.advance(1);
  }
  void send() { takeSteps(phone, m_place.send); }
  // Adds something to the words, or begins the next line where they have left their field. From now on his eyes look
  // for that. False: the page lets him write nothing now.
  bool writeOn() {
    if (!phone.window().typing()) {
      const HostEditText* const field = fieldWithWords();
      field ? phone.tap(*field) : walk();
    }
    if (!phone.window().typing()) return false;
    phone.type("1");
    m_words = findField(phone.window(), [](const HostEditText& field) { return field.isFocused(); })->text();
    return true;
  }

  // ---- The line
  // What becomes of the words, from now on. `request` is the one of several that isn't done.
  void line(Line now, std::size_t request = 0) {
    m_line = now;
    if (m_place.sentTo.empty()) {
      phone.sockets.reachable = now != Broken;
      if (now == Broken) phone.sockets.breakOff(), phone.turn();
      return;
    }
    const std::string& path = m_place.sentTo[request];
    now == Broken ? phone.http.fail(path) : serve(path);
  }

  // ---- Eyes
  // Whether his words stand in a field that he sees.
  bool stands() { return phone.host.navigator.top() && fieldWithWords(); }
  bool isAsked() const { return phone.host.navigator.top() && phone.shows("继续编辑"); }
  bool hasArrived() const { return m_hasArrived; }
  bool hasSent() const {
    return m_place.sentTo.empty() ? phone.sockets.count("msg") > 0 || m_line == Broken
                                  : phone.http.count(m_place.sentTo.front()) > 0;
  }
  // Whether a finger can come there, past the keyboard.
  bool reaches(std::string_view text) const {
    const HostView* view = phone.find(text);
    const PageWindow& window = phone.window();
    const double covered = window.typing() ? phone.host.system.keyboardHeight / window.zoom() : 0;
    return view && view->frameInWindow().bottom() <= window.size().height - covered;
  }
  // Whether he finds his words when he goes there once more.
  bool findsThem() {
    const PageHost* top = phone.host.navigator.top();
    if (!top || top->window().scriptUrl().find(m_place.script) == std::string::npos) open();
    if (!stands()) walk();
    return stands();
  }

  service::Room& room() const { return *service->room(parseJson(m_place.params)["roomid"].text()); }

 private:
  static constexpr std::string_view Refusal = "今天就到这里";

  const PlaceToWrite& m_place;
  std::string m_words;
  Line m_line = Answers;
  bool m_hasArrived = false;

 public:
  TestHost phone;
  const std::shared_ptr<service::GameService> service;

 private:
  std::shared_ptr<service::GameService> serve() {
    phone.host.user.avatar = "portrait_7";
    phone.host.user.balance = 100'000;
    return service::serve(phone);
  }
  void serve(std::string_view path) {
    phone.http.on(path,
                  [this, there = service, path = std::string(path)](const SimulatedHttp::Request& request) -> Value {
                    if (m_line == Silent) return Value();
                    if (m_line == Refuses)
                      return Value::map({{"ec", 433}, {"errcode", 433}, {"em", Refusal}, {"errmsg", Refusal}});
                    const Value fields = HttpForm::read(request.body);
                    m_hasArrived |= path == m_place.sentTo.back();
                    return there->answer(request.path, fields);
                  });
  }
  void listen() {
    if (!m_place.sentTo.empty()) serve(m_place.sentTo.back());
    phone.sockets.onPacket = [this, inner = phone.sockets.onPacket](const SimulatedSockets::Packet& packet) {
      const bool isLine = packet.body["_"].text() == "msg" && packet.body["text"].text() == m_place.words;
      if (isLine && m_line == Silent) return;
      if (isLine && m_line == Refuses) return refuse(packet);
      m_hasArrived |= isLine;
      inner(packet);
    };
  }
  void refuse(const SimulatedSockets::Packet& line) {
    constexpr int Unsaid = 406;
    phone.sockets.pushTo(line.socket, Value::map({{"_", "ret"},
                                                  {"_t", "msg"},
                                                  {"id", line.body["id"]},
                                                  {"busi", line.body["busi"]},
                                                  {"ec", Unsaid},
                                                  {"em", Refusal}}));
  }
  const HostEditText* fieldWithWords() const {
    const auto holds = [this](const HostEditText& field) { return field.text().find(m_words) != std::string::npos; };
    return findField(phone.window(), holds);
  }
  template <class IsIt>
  static const HostEditText* findField(const HostView& view, const IsIt& isIt) {  // among those that he sees
    if (view.isHidden() || view.isGone()) return nullptr;
    const auto* field = dynamic_cast<const HostEditText*>(&view);
    if (field && isIt(*field)) return field;
    for (const auto& child : view.children())
      if (const HostEditText* found = findField(*child, isIt)) return found;
    return nullptr;
  }
};

}  // namespace kx
