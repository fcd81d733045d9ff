#pragma once
#include <cstdint>
#include <functional>
#include <memory>
#include <string>
#include <string_view>

#include "platform/PageHost.h"
#include "platform/time/Lifetime.h"
#include "platform/values/Ids.h"
#include "platform/values/Value.h"

namespace kx {
class AppBridge;
class EventBus;
class PageParams;
class TraceLogger;
struct ApiReply;
enum class PageAnimation : std::uint8_t;
}  // namespace kx

namespace kx::hall {

class HttpRequestManager;
struct HallSettings;

// All that the parts of one hall page share, in the order in which it starts; it ends in reverse.
//
// Include the header of a service where you use it: "game_hall/core/api/HttpRequestManager.h" for `hall.api()`.
class HallContext {
 public:
  HallContext(PageHost& page, const HallSettings& settings);
  ~HallContext();
  HallContext(const HallContext&) = delete;
  HallContext& operator=(const HallContext&) = delete;

  PageHost& page() const { return m_page; }
  Host& host() const { return m_page.host(); }
  const HallSettings& settings() const { return m_settings; }

  EventBus& events() const;          // news between the parts of this page
  const PageParams& params() const;  // what the page was opened with
  AppBridge& app() const;            // the app's own services, with their fallbacks
  TraceLogger& trace() const;        // lines for a later search for faults
  HttpRequestManager& api() const;   // the game's servers

  // For what must still happen when a part of the page has gone, but not when the page has.
  const Lifetime& life() const;

  // Owns the requests that lead the user into a room. Restart it with each new one, so that the answer to an earlier
  // request opens no room.
  Lifetime wayIn;

  // ---- Sizes. Layouts were drawn 375 points wide.
  double width() const;  // of the page, which the user may fold or unfold while it is open
  double scale() const { return width() / 375; }
  double column() const;  // on an unfolded phone only its middle, for views that must not grow with it
  double statusBar() const;
  static constexpr double NavigationBar = 44;

  void toast(std::string_view text, double seconds = 1.5) const;
  // For a card that opens with an answer: at once, but after a late one when the user is done with what he has open.
  void showWith(const ApiReply& reply, const LifeSign& owner, std::function<void()> card) const;

  // ---- Ways to other pages
  // Opens a page of the hall, by its entry in pages.cpp.
  void gotoPage(std::string_view entry, const Value& params = {}) const;
  // Opens whatever a server's goto names; nothing when it is empty.
  void open(std::string_view gotoText) const;
  // Opens a goto from a page that may lie above a room: the user then leaves that room.
  void leaveFor(std::string_view gotoText) const;
  // The card of a user, above this page. Where it is opened decides what it shows.
  enum CardType : int { FromHall = 2, AboveRoom = 3 };
  void showMinProfile(const UserId& kanuid) const { showMinProfile(kanuid, isAboveRoom() ? AboveRoom : FromHall); }
  void showMinProfile(const UserId& kanuid, int type) const;
  // The rules of a board, such as "wolf_rule_page_room_rank"; by default as high as they need.
  void gotoRulePage(std::string_view pageId, double height = 0) const;
  std::string scriptUrl(std::string_view script) const;  // of another package
  std::string scriptVersion() const;                     // of this page, as people read it
  std::string roomBelow() const;                         // the room's id; empty when there is none
  bool isAboveRoom() const;                              // also when the room's id is unknown
  // A value of the parameter "m_ext", which the page that opened this one passes on.
  Value mExt(std::string_view key) const;

  // Counts a press on a button, by its id in the statistics.
  void appLogClick(std::string_view button) const;

  // Data that lists of rooms have brought, for other parts of the page.
  struct Known {
    std::string welfareGoto;
    Value own;                // the user's own room: its "gotoStr"; absent when there is none
    Value profile;            // "name" and "avatar" for a new room; absent before the first list
    Value createGameOptions;  // the games for which a user may open a room; from the first answer
    Value recommended;        // users whom the first list recommended; they stay until followed users come
    int tab = 1;              // of the home page, counted from 1
    bool hasJumped = false;   // an activity has opened by itself, which happens once
  } known;

 private:
  void openEntry(std::string_view script, std::string_view entry, const Value& params, PageAnimation animation) const;

  struct Services;
  PageHost& m_page;
  const HallSettings& m_settings;
  std::unique_ptr<Services> m_services;
};

// Whether a goto leads into a game room.
bool isRoomGoto(std::string_view gotoText);
// Adds to a goto the place in the hall from which the user enters the room.
std::string insertSource(std::string_view gotoText, std::string_view source);

}  // namespace kx::hall
