#pragma once
#include <algorithm>
#include <functional>
#include <initializer_list>
#include <map>
#include <memory>
#include <set>
#include <span>
#include <string>
#include <string_view>
#include <utility>

#include "app/openings.h"
#include "local_service/GameService.h"
#include "local_service/UnsteadyLine.h"
#include "local_service/attach.h"
#include "platform/services/HostNavigator.h"
#include "platform/simulated/TestHost.h"
#include "platform/views/PageWindow.h"

namespace kx {

// Something that isn't compared, or doesn't happen, and why.
struct Exception {
  std::string_view part, why;
};

// What stands on a screen: texts and pictures at their places, as somebody sees them who looks for some seconds. What
// slides past isn't compared, and of what counts down only that it does.
class Look {
 public:
  // Moments come in threes. What is at its place in all of them is compared.
  void add(const TestHost& phone) {
    ++m_moment;
    phone.painting([this](const std::string& line) {
      if (line.starts_with("text") || line.starts_with("picture")) see(line);
      return std::string();
    });
  }
  void add(const std::string& fact, const std::string& is) { m_seen[{fact, ""}] = {m_moment, 3, true, {fact + is}}; }

  // Of two phones on which something has opened: what was there before doesn't count.
  static void forget(Look& stayed, Look& came, const Look& before, const Look& beforeThere) {
    for (Look* look : {&stayed, &came}) {
      std::erase_if(look->m_seen, [&](const auto& seen) {
        return before.hasAnywhere(seen.first.what) || beforeThere.hasAnywhere(seen.first.what);
      });
    }
  }

  // The first thing that isn't the same. Empty: there is none.
  static std::string difference(const Look& stayed, const Look& came, std::span<const Exception> exceptions) {
    std::string difference = stayed.missingIn(came, exceptions);
    if (!difference.empty()) return "only the first phone shows " + difference;
    difference = came.missingIn(stayed, exceptions);
    return difference.empty() ? "" : "only the second phone shows " + difference;
  }

 private:
  struct Thing {
    std::string what, place;  // numbers are left out of the first
    auto operator<=>(const Thing&) const = default;
  };
  struct Seen {
    int last = -1;  // the moment
    int inRow = 0;
    bool isSteady = false;
    std::set<std::string> exactly;
  };

  // text 24,40 56x17 "星沙夜局" 14 bold (255,255,255)
  void see(const std::string& line) {
    const auto kind = line.find(' '), place = line.find(' ', kind + 1), size = line.find(' ', place + 1);
    const auto end = line.starts_with("text") ? line.rfind('"') + 1 : std::min(line.find(' ', size + 1), line.size());
    const std::string exactly = line.substr(size + 1, end - size - 1);
    Seen& seen = m_seen[{withoutNumbers(exactly), line.substr(kind + 1, place - kind - 1)}];
    seen.inRow = seen.last == m_moment - 1 && m_moment % 3 != 1 ? seen.inRow + 1 : 1;
    seen.isSteady |= seen.inRow == 3;
    seen.last = m_moment;
    seen.exactly.insert(exactly);
  }
  static std::string withoutNumbers(std::string text) {
    std::erase_if(text, [](char each) { return each >= '0' && each <= '9'; });
    return text;
  }
  bool hasAnywhere(const std::string& what) const {
    const auto found = m_seen.lower_bound({what, ""});
    return found != m_seen.end() && found->first.what == what;
  }
  // Here it was seen to slide along the same row or column.
  bool slides(const Thing& thing) const {
    const auto comma = thing.place.find(',');
    for (auto at = m_seen.lower_bound({thing.what, ""}); at != m_seen.end() && at->first.what == thing.what; ++at) {
      const std::string& place = at->first.place;
      const bool isInLine =
          place.ends_with(thing.place.substr(comma)) || place.starts_with(thing.place.substr(0, comma + 1));
      if (!at->second.isSteady && isInLine) return true;
    }
    return false;
  }

  std::string missingIn(const Look& other, std::span<const Exception> exceptions) const {
    for (const auto& [thing, seen] : m_seen) {
      const std::string& exactly = *seen.exactly.begin();
      const std::string withPlace = exactly + " at " + thing.place;
      const auto isIn = [&withPlace](const Exception& each) { return withPlace.find(each.part) != withPlace.npos; };
      if (!seen.isSteady || std::ranges::any_of(exceptions, isIn)) continue;
      const auto same = other.m_seen.find(thing);
      if (same == other.m_seen.end()) {
        if (!other.hasAnywhere(thing.what)) return withPlace;
        if (!other.slides(thing))
          return exactly + " at " + thing.place + ", not " + other.m_seen.lower_bound({thing.what, ""})->first.place;
      } else if (seen.exactly.size() == 1 && same->second.exactly.size() == 1 && seen.exactly != same->second.exactly) {
        return exactly + ", not " + *same->second.exactly.begin();
      }
    }
    return "";
  }

  std::map<Thing, Seen> m_seen;
  int m_moment = 0;
};

// One of two phones of a person, whose finger takes what is there.
class Phone {
 public:
  explicit Phone(std::shared_ptr<service::GameService> given = nullptr)
      : service(given ? std::move(given) : service::serve(host)), line(host, service) {
    addAllPages(host);
  }
  void keepSafe(std::span<const Exception> answers) {
    for (const Exception& answer : answers) line.safe.insert(answer.part);
  }
  bool isOpen() const { return host.host.navigator.top(); }
  // A text, or "@" and a picture.
  void tap(std::string_view what) {
    if (!isOpen()) return;
    const HostView* button = host.find(what);
    if (!button && what[0] == '@') button = host.findPicture(what.substr(1));
    if (button) host.tap(*button);
  }
  void walk(std::initializer_list<std::string_view> road) {
    for (const std::string_view step : road) tap(step), host.advance(0.6);
  }
  bool isCovered() const { return isOpen() && (host.window().isCovered() || host.window().typing()); }
  void closeCard() {
    if (!isCovered()) return;
    host.back();
    for (const char* no : {"放弃", "扔回", "再等等", "再看看"}) tap(no);  // cards that want an answer
  }
  void closeCards() {
    for (int most = 5; isCovered() && most > 0; --most) closeCard(), host.advance(1);
  }
  void closePagesAbove() {
    while (host.host.navigator.pages().size() > 1) host.host.navigator.close(), host.advance(1);
  }
  void pull() {
    if (!isOpen()) return;
    host.drag({187, 250}, {187, 600}, 0.3);
    host.advance(1.5);
  }
  // Where the page says that nothing came.
  void loadAgain() {
    walk({"重新加载", "刷新看看"});
    for (const char* sorry : {"下拉重试", "网络开小差了"}) {
      if (isOpen() && host.shows(sorry)) pull();
    }
  }

  TestHost host;
  std::shared_ptr<service::GameService> service;
  UnsteadyLine line;
  Look sees;
};

// What can happen to the line during a step, or at its end.
constexpr std::string_view Fates[] = {"", ", the answers come late", ", the answers are lost", ", and the line breaks",
                                      ", in a tunnel"};
// Takes one step of a story, and waits a moment.
template <class Step>
void take(Phone& phone, const Step& step, const std::function<void()>& act) {
  enum Fate : int { Fine, AnswersLate, AnswersLost, LineBreaks, InTunnel };
  double& delay = phone.host.http.delay;
  const double usual = delay;
  if (step.fate == AnswersLate) delay = 3;
  if (step.fate == AnswersLost) phone.line.losesAnswers = true;
  if (step.fate == InTunnel) phone.line.enterTunnel();
  act();
  if (step.fate == LineBreaks) phone.line.breakOff();
  phone.host.advance(step.isHasty ? 0.2 : 2);
  if (step.fate == AnswersLate) delay = usual;
  phone.line.losesAnswers = false;
  if (step.fate == InTunnel) phone.line.leaveTunnel();
}
// What has got lost belongs to what is wrong.
inline std::string withLost(std::string wrong, const Phone& phone) {
  const std::set<std::string> lost(phone.line.lost.begin(), phone.line.lost.end());
  if (!wrong.empty() && !lost.empty()) wrong += ", without";
  for (const std::string& path : lost) wrong += wrong.empty() ? "" : " " + path;
  return wrong;
}

// The phone of somebody who was there, and one with which he comes now. Or one that has gone the same way with a
// service of its own.
class TwoPhones {
 public:
  explicit TwoPhones(Phone& stayed) : his(stayed), next(stayed.service) {
    next.host.host.setUnixTime(his.host.host.unixTime());
  }
  TwoPhones(Phone& one, const std::function<void(Phone& other)>& go) : his(one) { go(next); }
  void wait(double seconds) {
    for (double moment = 0; moment < seconds; moment += 0.25) {
      for (Phone* phone : both) phone->host.advance(std::min(0.25, seconds - moment));
    }
  }
  // Cards that come by themselves come on one of them first.
  void closeCards() {
    for (int most = 5; (his.isCovered() || next.isCovered()) && most > 0; --most) {
      for (Phone* phone : both) phone->closeCard();
      wait(1);
    }
  }
  void look() {
    for (const double moment : {0.1, 0.15, 0.}) {
      for (Phone* phone : both) phone->sees.add(phone->host);
      wait(moment);
    }
  }
  void lookAround() {
    for (int looks = 10; looks > 0 && his.isOpen() && next.isOpen(); --looks) wait(1.5), closeCards(), look();
  }
  // What is behind it: also where the app goes then, and what it says. A card that has just gone by itself on one of
  // them would take its tap.
  void open(std::string_view button, std::string_view panel) {
    wait(0.5);
    const Look before = his.sees, beforeThere = next.sees;
    for (Phone* phone : both) phone->sees = {}, phone->host.opened.clear(), phone->host.toasts.clear();
    for (const std::string_view step : {panel, button}) {
      if (his.host.find(button) && next.host.find(button) && step != button) continue;
      for (Phone* phone : both) phone->tap(step);
      wait(0.6);
    }
    wait(1.5);
    look();
    Look::forget(his.sees, next.sees, before, beforeThere);
    for (Phone* phone : both) {
      for (const std::string& way : phone->host.opened) phone->sees.add("the way " + way, "");
      for (const std::string& words : phone->host.toasts) phone->sees.add("the words " + words, "");
    }
  }
  std::string difference(std::span<const Exception> exceptions) const {
    return Look::difference(his.sees, next.sees, exceptions);
  }

  Phone& his;
  Phone next;
  Phone* const both[2] = {&his, &next};
};

}  // namespace kx
