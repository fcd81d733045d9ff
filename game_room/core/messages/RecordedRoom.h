/*
 * Gives tests a room whose page and mode write down the calls they get instead of acting on them.
 * These lines, the posts to other pages and the events a test asks for with hear all go into one
 * log, so their order across sources can be checked. A test sets the public fields of page and
 * mode to choose their answers, triggers something, then compares take() with the expected lines.
 */
#pragma once
#include <set>
#include <string>
#include <string_view>
#include <utility>
#include <vector>

#include "foundation/events/EventBus.h"
#include "game_room/core/LayerManager.h"
#include "game_room/core/RoomActions.h"
#include "game_room/core/RunningMode.h"
#include "game_room/core/events/ChatEvents.h"
#include "game_room/core/events/SeatEvents.h"
#include "game_room/core/messages/KXWolfIMManager.h"
#include "game_room/core/state/StoreFixture.h"
#include "platform/services/HostEventChannel.h"
#include "platform/values/Json.h"

namespace kx::room {

// For tests: what happened in the room, in order, each as one short text.
using RoomLog = std::vector<std::string>;

// The page's side of the record: its lines begin with "page".
struct RecordedPage : RoomActions {
  explicit RecordedPage(RoomLog& log) : log(log) {}
  void note(const std::string& text) { log.push_back("page " + text); }

  void closeRoom(const Closing& c) override {
    // A missing reason is written as -1: quitType 2 and favorite 0 without a reason give "page
    // close 2 0 -1".
    note("close " + std::to_string(c.quitType) + " " + std::to_string(c.favorite) + " " +
         std::to_string(c.leaveReason.value_or(-1)));
  }
  bool switchGameMode(GameType type, ModeSwitch how) override {
    // Noted before the answer, so a refused switch is in the log as well; `refuses` changes only
    // the result.
    note("switch " + std::to_string(idOf(type)) + " " + std::to_string(int(how)));
    return !refuses;
  }
  void syncGameData(const RoomSync& s) override {
    note("sync " + toJson(s.roomInfo) + " " + std::to_string(s.messageType) + (s.seatsOnly ? " seats" : ""));
  }
  // Records that the call came, but not the data it brought.
  void setupRtcData(const Value&) override { note("joins the voice channel"); }
  void refreshRankBubble() override { note("rankBubble"); }
  void familyBattleBeginBubble(std::string_view text) override { note("battle " + std::string(text)); }
  // This override and the three below leave no line, so a log can't show whether they were called.
  void updateShowRoomInfo() override {}
  void showRoomInfo(const Value&, const Value&) override {}
  void showShareManager(std::string_view, std::string_view, std::string_view) override {}
  std::string willChangeGameAlertData() override { return ""; }

  RoomLog& log;
  bool refuses = false;
};

// Questions are answered from the fields at the end and leave no line; calls that tell the mode
// something are noted, with lines that begin with "mode".
struct RecordedMode final : RunningMode {
  RecordedMode(RoomLog& log) : log(log) {}
  // Appends each argument after a space, in the order given, by turning it into a Value first. The
  // argument types must therefore convert to Value.
  template <class... Args>
  void note(std::string text, const Args&... args) {
    ((text += " " + Value(args).show()), ...);
    log.push_back("mode " + text);
  }
  using Id = const UserId&;
  using Text = const std::string&;
  using Data = const Value&;

  // Only inSeat depends on the id. The microphone state is the same for whoever is asked about,
  // seated or not.
  SeatStatus getInSeatStatus(Id id) const override { return {.inSeat = seated.contains(id), .mic = microphone}; }
  // The field is the opposite of the answer: by default it is false and this returns true.
  bool defaultAutoMicStyle() const override { return !opensMicrophones; }
  bool shieldGamingChatMsg() const override { return shields; }
  std::pair<int, int> getSendTextPermission() const override { return textPermission; }
  // An empty refusal means allowed; setting a text both forbids the keyboard and supplies the
  // reason.
  std::pair<bool, std::string> getShowKeyBroadPermission() const override { return {refusal.empty(), refusal}; }

  void setupSpecailGiftData(Data gifts) override { note("gifts", gifts); }
  // Only the id of the host is kept, as for the guest below, so other changed fields don't show in
  // the log.
  void refreshHostInfoData(Data user) override { note("host", user["kanuid"]); }
  void refreshGuestInfoData(Data user) override { note("guest", user["kanuid"]); }
  // The flag stands before the seat in the line, and the last argument is not recorded.
  void refreshUserSeatStatus(Id id, bool on, int flag, int seat, Data) override {
    note(on ? "sits" : "leaves", id, flag, seat);
  }
  void changeSeatInfo(Id id, int from, int to) override { note("moves", id, from, to); }
  void refreshUserMicStatus(Id id, int status, bool again) override { note(again ? "mic again" : "mic", id, status); }
  void refreshUserVideoStatus(Id id, int status, bool byHost) override {
    note(byHost ? "video by host" : "video", id, status);
  }
  void refreshUserMediaStatus(Id id) override { note("media", id); }
  void refreshSpecialSeatStatus(Data push) override { note("special", push); }
  void refreshSeatStickGiftData(Data push) override { note("stick", push); }
  void refreshSeatApplyStatus(int status, int role) override { note("apply", status, role); }
  void refreshManagerPermissionStatus(Id id, bool on) override { note(on ? "manager" : "no manager", id); }
  void syncMaskedUserInfo(Id id, int state, Text name, Text avatar) override { note("mask", id, state, name, avatar); }
  void syncUserHeadFrame(Id id, Data frame) override { note("frame", id, frame); }
  void levelRoom(Id id) override { note("gone", id); }
  void playSeatRelationshipTips(Id id, Text tip) override { note("relation", id, tip); }
  void playFollowRoomAlertTips(Id id, Text tip, bool hideArrow) override {
    note(hideArrow ? "follow again" : "follow", id, tip);
  }
  void refreshAction(Data push) override { note("action", push); }
  void syncBigShowModeStatus(int seat, bool join) override { note(join ? "bigShow join" : "bigShow", seat); }
  void syncPluginGameCode(int code) override { note("plugin", code); }

  RoomLog& log;
  std::set<std::string> seated;
  int microphone = 0;  // of all who sit
  bool opensMicrophones = false;
  bool shields = false;
  std::pair<int, int> textPermission{0, 3};
  std::string refusal;
};

// A room in which a mode runs. It records everything that leaves the handlers; `hear` adds events to the record.
class RecordedRoom : public StoreFixture {
 protected:
  RecordedRoom() {
    // The room keeps plain pointers to these members, so they have to be taken out again in the
    // destructor.
    room.running = {.page = &page, .im = &im, .mode = &mode};
    room.layers().initContainer();
    phone.host.events.onPost = [this](std::string_view name, const Value& message) {
      // Whatever is not marked for the web side is logged as "scripts", also when the mark is
      // missing.
      const char* to = message["dst_l_evn"].whole() == WebSide ? "web " : "scripts ";
      log.push_back(to + std::string(name) + " " + toJson(message["event_msg"]));
    };
  }
  // The room belongs to the base and outlives page, im and mode, so it must let go of them before
  // they are destroyed.
  ~RecordedRoom() override { room.running = {}; }

  // The events' names, each with what `show` makes of it.
  template <class Event>
  void hear(std::function<std::string(const Event&)> show) {
    room.events().on<Event>(m_life, [this, show = std::move(show)](const Event& event) {
      // An event with nothing to show is logged as its bare name, without a space after it.
      const std::string text = show(event);
      log.push_back(std::string(Event::name) + (text.empty() ? "" : " " + text));
    });
  }
  // Takes a pointer to a Value member of the event and logs that member as JSON.
  template <class Event>
  void hearValue(Value Event::*part) {
    hear<Event>([part](const Event& event) { return toJson(event.*part); });
  }
  template <class... Events>
  void hearNames() {
    (hear<Events>([](const Events&) { return std::string(); }), ...);
  }
  // Hands over the lines and leaves an empty log, so the next check starts afresh.
  RoomLog take() { return std::exchange(log, {}); }

  // Must stay above page and mode: both hold a reference to it, so it is built before them and
  // destroyed after them.
  RoomLog log;
  RecordedPage page{log};
  RecordedMode mode{log};
  KXWolfIMManager im{room};

 private:
  // The handlers added by hear write to the log under this life. As the last member it is
  // destroyed first, while the log still exists.
  Lifetime m_life;
};

}  // namespace kx::room
