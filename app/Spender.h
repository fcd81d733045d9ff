#pragma once
#include <algorithm>
#include <memory>
#include <ostream>
#include <stdexcept>
#include <string>
#include <string_view>
#include <utility>

#include "app/TwoPhones.h"
#include "app/openings.h"
#include "app/takeSteps.h"
#include "desktop/gifts/offerGifts.h"
#include "local_service/UnsteadyLine.h"
#include "local_service/attach.h"
#include "local_service/room/Room.h"
#include "platform/Host.h"
#include "platform/PageHost.h"
#include "platform/services/HostNavigator.h"
#include "platform/services/HostUserProfile.h"
#include "platform/services/HttpForm.h"
#include "platform/services/TextStore.h"
#include "platform/simulated/TestHost.h"
#include "platform/time/Loop.h"
#include "platform/values/Json.h"

namespace kx {

class Spender;

// What people pay with. `Words` cost nothing, but whom they are for reads each.
enum class Purse : std::uint8_t { Coins, Meteors, Points, Claws, Props, FlowCards, Words };

struct WayToSpend {
  const char *name, *script, *params;
  void (*begin)(Spender& person) = nullptr;  // once, when the page stands
  Steps road;                                // to the button; whoever has gone back walks it again
  std::string_view button;                   // a text, or "@" with a picture
  std::string_view yes = {};                 // the answer, where he is asked each time
  std::string_view paysAt;                   // the path of the request
  int requests = 1;                          // for one wish
  Purse purse = Purse::Coins;
  double price;                            // of one wish
  std::string_view told = {};              // what he reads when it is done, unless the card tells it by going
  std::string_view card = {};              // what is seen only as long as the card that sells it is open
  std::string_view afterTwo = {};          // what two taps show before any answer, where each tap is meant
  void (*end)(Spender& person) = nullptr;  // it has gone, or has another price
  // Instead of `begin` and `road`: what offers it is about to come without a tap.
  void (*comes)(Spender& person) = nullptr;
};

inline void PrintTo(const WayToSpend& way, std::ostream* out) { *out << way.name; }

// Somebody on a slow line, who spends something in one of these ways. What he asks for is done at once. That it was
// done he hears later, by the answer, and after that by the news that everybody gets.
class Spender {
 public:
  // The last two lose all answers for two seconds, and one of them the wish itself.
  enum Line : std::uint8_t { Answers, Refuses, LosesAnswer, GoesAfterwards, GoesBefore };
  enum Questions : std::uint8_t { Silent, Asked };  // those about a price that people can silence
  enum Start : std::uint8_t { AtTheButton, OnHisWay };

  Spender(const WayToSpend& way, double delay, Questions questions = Silent, Start start = AtTheButton)
      : m_way(way), service(serve()) {
    addAllPages(phone);
    offerGifts(phone.host, "http://gifts/");
    phone.host.preferences.set("key_has_guide_help", "1");  // the first-time tip would take the first tap
    if (questions == Silent) silenceQuestions();
    // Pages still speak to the service when they end with the phone.
    phone.http.on(way.paysAt,
                  [this, there = service](const SimulatedHttp::Request& request) { return answer(*there, request); });
    open(way.script, way.params);
    if (start == OnHisWay) return;
    if (way.begin) way.begin(*this);
    if (!walk()) throw std::runtime_error(std::string(way.button) + " isn't there");
    phone.http.delay = m_delay = delay;
    if (delay > 0) connection.newsDelay = delay + 1;
    m_had = left();
  }

  // ---- Finger
  void open(std::string_view script, std::string_view params) {
    m_script = script, m_params = params;
    phone.open(script, parseJson(params).copy());
    phone.advance(3);
  }
  void leaveAndComeBack() {
    const double delay = std::exchange(phone.http.delay, 0);
    phone.host.navigator.top()->close();
    phone.advance(0.5);
    open(m_script, m_params);
    phone.http.delay = delay;
  }
  // To the button, where he reads the price. False: it isn't offered any more.
  bool walk() {
    const double delay = std::exchange(phone.http.delay, 0);  // of what he has asked for, not of the way there
    if (!findButton()) takeSteps(phone, m_way.road);
    phone.advance(1);
    phone.http.delay = delay;
    return findButton() && (lookAtButton(), true);
  }
  // Until the button has come without a tap: later than the last one on his way, as on a slow line, or at any time.
  // False: his tap has brought it at once, or it has always been there.
  bool waitUntilItComes() {
    constexpr double Line = 2, Opening = 0.7, Glance = 0.02, Patience = 15;
    Steps road = m_way.road;
    while (!road.empty() && road.back()[0] == '~') road.pop_back();
    if (m_way.comes) {
      m_way.comes(*this);
    } else {
      if (m_way.begin) m_way.begin(*this);
      if (road.empty()) return false;
      takeSteps(phone, {road.begin(), road.end() - 1});
      phone.http.delay = Line;
      takeStep(phone, road.back());
      phone.advance(Opening);
    }
    m_had = left();
    if (!m_way.comes && findButton()) return false;
    for (double waited = 0; waited < Patience && !findButton(); waited += Glance) phone.advance(Glance);
    return findButton();
  }
  void lookAtButton() { m_at = findButton()->frameInWindow().center(); }
  Point finger() const { return m_at; }
  bool isOffered() const { return findButton() || m_way.road.empty() || find(m_way.road.front()); }
  void tap() { phone.tap(m_at); }  // where the button was when he came
  void buy() {
    tap();
    if (!m_way.yes.empty()) {
      phone.advance(0.85);
      sayYes();
    }
    phone.turn();
    read();
  }
  bool isAsked() const { return phone.shows(yes()); }
  void sayYes() {
    if (isAsked()) phone.tap(yes());
  }
  void sayNo() { phone.tap(phone.shows("取消") ? "取消" : "暂不"); }
  // Closes the card. The keyboard goes first, and some cards hear only their cross.
  void goBack() {
    for (int keys = 0; keys < 2 && isAtCard(); ++keys) {
      phone.back();
      phone.advance(0.6);
    }
    if (isAtCard() && phone.findPicture("close_gray")) takeSteps(phone, {"@close_gray"});
  }
  bool isAtCard() const { return phone.window().isCovered(); }
  HostView* findButton() const { return find(m_way.button); }

  // ---- Eyes and ears
  void lookFor(std::string_view words) {  // from now on
    m_words = words;
    m_hasRead = false;
    phone.toasts.clear();
    m_eyes.start([this] { read(); });
  }
  bool hasRead() const { return m_hasRead; }
  bool waitForWords() {
    for (double waited = 0; waited < longest() && !m_hasRead; waited += 0.5) phone.advance(0.5);
    return m_hasRead;
  }
  // Until his payment is on its way. Some are looked at before.
  void waitForPayment(bool isAnswered = false) {
    const auto isThere = [&] {
      const SimulatedHttp::Request& payment = phone.http.last(m_way.paysAt);
      return payment.id && (payment.answered || !isAnswered);
    };
    for (int tenths = 0; tenths < 100 && !isThere(); ++tenths) phone.advance(0.1);
  }
  void hearNews() { phone.advance(connection.newsDelay + 0.1); }
  void waitForTheEnd() { phone.advance(longest()); }

  void endTyping() {
    if (phone.window().typing()) phone.back();
    phone.advance(0.6);
  }
  // For longer than a second, so that he sees what counts down.
  Look look() {
    Look seen;
    for (const double moment : {0.1, 0.15, 0.8, 0.1, 0.15, 0.}) seen.add(phone), phone.advance(moment);
    return seen;
  }

  // ---- Purse
  double bought() const { return (m_had - left()) / m_way.price; }
  int asked() const { return phone.http.count(m_way.paysAt) / m_way.requests; }

  // ---- The other side
  // What the service says to a request of his that no page sends.
  Value ask(std::string_view path, const Value& fields = Value::map()) const {
    static const Value common = parseJson(R"({"parentTraceId": "1", "roomTraceId": "", "source": "", "ext": "",
        "osType": "android", "innerVersion": 6000, "bv": 20250101000000, "bm": 2})");
    return service->answer(path, common.copy().merge(parseJson(m_way.params)).merge(fields))["data"];
  }
  std::string me() const { return phone.host.user.id; }
  service::Room& room() const { return *service->room(parseJson(m_way.params)["roomid"].text()); }
  void sit(int seat) { room().sit(me(), {room().seats().gameFlag(), seat}); }  // where a game's guests do

  static constexpr std::string_view Refusal = "今天就到这里";
  Line line = Answers;  // what becomes of the next payment

 private:
  HostView* find(std::string_view seen) const {
    return seen[0] == '@' ? phone.findPicture(seen.substr(1)) : phone.find(seen);
  }

  static constexpr std::string_view Yes = "确认，今日不再提示";

  const WayToSpend& m_way;
  double m_delay = 0, m_had = 0;
  int m_done = 0;
  Point m_at;
  std::string m_script, m_params;  // of the page that he has opened last
  std::string_view m_words;
  bool m_hasRead = false;

 public:
  TestHost phone;
  const std::shared_ptr<service::GameService> service;
  UnsteadyLine connection{phone, service};

 private:
  HostTimer m_eyes{phone.host.loop, 0.4};

  std::shared_ptr<service::GameService> serve() {
    phone.host.user.balance = 100'000;
    return service::serve(phone);
  }
  void silenceQuestions() {
    for (const char* key : {"lrmmV2sendGiftAlertTime", "ssxlVideoSendGiftOpenBox", "kx_wolf_privilege_gift_tip_time",
                            "KX_whereIsMyHusbandLastAlertTime001", "whereIsMyHusbandLastAlertTime_1",
                            "kx_wolf_room_barrage_alert", "kx_wolf_room_world_word_alert"})
      phone.host.preferences.set(key, "9999-99-99");
  }
  Value answer(service::GameService& there, const SimulatedHttp::Request& request) {
    const Line now = line;
    if (now >= GoesAfterwards) {
      loseTheLine();
    } else {
      line = Answers;
    }
    if (now == Refuses) return Value::map({{"ec", 433}, {"errcode", 433}, {"em", Refusal}, {"errmsg", Refusal}});
    if (now == GoesBefore) return "";
    const Value reply = there.answer(request.path, HttpForm::read(request.body));
    ++m_done;
    return now == Answers ? reply : Value("");
  }
  void loseTheLine() {
    constexpr double Gap = 2;
    connection.losesAnswers = true;
    phone.host.loop.after(Gap, phone.host.life(), [this] {
      connection.losesAnswers = false;
      line = Answers;
    });
  }

  std::string_view yes() const { return m_way.yes.empty() ? Yes : m_way.yes; }
  double longest() const { return m_delay + 3 + connection.newsDelay; }  // what he wishes may take two requests
  void read() {
    const auto says = [this](const std::string& toast) { return toast.find(m_words) != toast.npos; };
    m_hasRead |= std::ranges::any_of(phone.toasts, says) || (phone.host.navigator.top() && phone.shows(m_words));
  }

  double left() const {
    const auto sum = [](const Value& list) {
      double all = 0;
      for (const Value& each : list.items()) all += each["num"].num();
      return all;
    };
    switch (m_way.purse) {
      case Purse::Coins: return service->settings().person["balance"].num();
      case Purse::Meteors:
        return ask("v4/nimbus/user/profile", Value::map({{"userId", me()}}))["profile"]["starCount"].num();
      case Purse::Points: return ask("v2/wolf/mall/indexV3")["points"].num();
      case Purse::Claws: return ask("v2/wolf/host/getClawInfo")["claw_num"].num();
      case Purse::Props: return sum(ask("v2/wolf/vmarry/propsList")["propsList"]);
      case Purse::FlowCards: return sum(ask("v2/wolf/card/list")["list"]);
      case Purse::Words: return -m_done;
    }
    return 0;
  }
};

}  // namespace kx
