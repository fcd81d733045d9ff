#pragma once
#include <algorithm>
#include <cstdint>
#include <limits>
#include <string>
#include <string_view>
#include <utility>

#include "platform/values/Value.h"

namespace kx::room {

// Knows whether others may hear and see the own user, from what the server has told his phone and what his finger has
// done. It reads packets by itself and uses nothing of the room, so that tests can hold the room against it.
class MediaWitness {
 public:
  enum Device : int { Microphone, Camera };
  MediaWitness(std::string self, int game) : m_self(std::move(self)), m_game(game) {}

  // ---- What has happened
  // Packets, in the order in which they have reached the phone, and the record that it got when it entered. What the
  // server has sent before it opened the camera may come after that.
  void told(const Value& packet, double sentAt = std::numeric_limits<double>::infinity()) {
    m_sentAt = sentAt;
    if (packet.has("mode")) play(int(packet["mode"].whole()));  // a push says so, and each answer to a ping
    switch (packet["eventid"].whole()) {
      case SeatTaken: return seatTaken(packet);
      case SeatLeft:
        if (isOwn(packet["kanuid"])) leaveSeat(std::min<int>(int(packet["flag"].whole()), InGame));
        return;
      case SeatStatus:
        if (isOwn(packet["kanuid"]) && packet["op"].text() == "reback" && !m_seat.kind && !m_isForgotten) comeBack();
        return;
      case CutOff: return getUp("the server has cut him off");
      case MicrophonesSwitched: return switched(m_devices[Microphone], packet);
      case CamerasSwitched: return switched(m_devices[Camera], packet);
      default: return read(packet);
    }
  }
  // What he wanted counts, whatever his phone has made of it. The server decides when it gets the request, and the
  // phone hears of it with the answer.
  void tapped(Device device, bool open, bool agreed, double at = 0) {
    State& state = m_devices[device];
    if (device == Camera) m_openedAt = open && agreed ? at : 0;
    state.isOpened = open;
    state.isUnsure = false;
    state.closed = open ? "" : HasClosed;
    state.isAsked = open && !agreed;
    if (state.isAsked) state.mayBeRefused = true;
    if (agreed && open && !m_seat.kind) m_seat = m_lastSeat;  // or it would have refused
    if (agreed) state.said = open ? Open : Closed;
  }
  void refused(Device device) {
    State& state = m_devices[device];
    if (!std::exchange(state.mayBeRefused, false)) return;  // he has another seat by now
    state.isAsked = state.isOpened = false;
    state.closed = "the server has refused to open it";
  }
  void joinedAnew() {  // the voice channel, which closes cameras
    State& camera = m_devices[Camera];
    if (std::exchange(camera.isOpened, false) || camera.closed.empty()) camera.closed = NotOpened;
  }
  // He comes back to the seat that he had when he left; `before` knows how.
  void comesBack(const MediaWitness& before) {
    const State& microphone = before.m_devices[Microphone];
    const bool isSame = m_seat.kind && m_seat.kind == before.m_seat.kind && m_devices[Microphone].said != Locked;
    if (!isSame || (!microphone.isOpened && microphone.closed != HasClosed)) return;
    m_devices[Microphone].isOpened = microphone.isOpened;
    m_devices[Microphone].isUnsure = microphone.isUnsure;
    m_devices[Microphone].closed = microphone.closed;
  }
  bool isCalling = false;  // on the phone
  bool hasLeft = false;    // the room, which may go on in a small window

  // ---- What follows
  // Why it may not be open. Empty: it may.
  std::string_view against(Device device) const {
    const State& state = m_devices[device];
    if (hasLeft) return "he has left the room";
    if (isCalling) return "he is on the phone";
    if (state.isAsked && state.said != Locked) return "";
    if (!m_seat.kind) return m_standing;
    if (device == Microphone && hasButton()) return "he doesn't hold the button";
    if (state.said == Locked) return "others have closed it";
    if (!state.closed.empty() || state.isOpened) return state.closed;
    return state.said == Open ? "" : "the server says that it is closed";
  }
  // He has opened it himself, and nobody has closed it since.
  bool mustBeOpen(Device device) const {
    const State& state = m_devices[device];
    return state.isOpened && !state.isUnsure && !state.isAsked && against(device).empty();
  }

 private:
  enum Event : int {
    SeatTaken = 516,
    SeatLeft = 518,
    MicrophonesSwitched = 520,
    SeatStatus = 522,
    CutOff = 527,
    CamerasSwitched = 531,
  };
  enum Status : int { Open = 1, Closed, Locked };
  enum Kind : int { Nowhere, Host, Guest, InGame };
  static constexpr std::string_view HasClosed = "he has closed it",
                                    ByOthers = "others have closed it, and he hasn't opened it since",
                                    NotOpened = "he hasn't opened it";
  static constexpr int FourByVideo = 19;  // where host and guest of honour sit among the others
  struct Seat {
    int kind = Nowhere, place = 0;
    int flag = 0;  // by which pushes name the seats of a game; records don't say it
  };
  struct State {
    int said = 0;               // the server's last word
    std::string_view closed;    // why its user doesn't want it open; empty: he does
    bool isOpened = false;      // by his finger
    bool isUnsure = false;      // another game has begun since, and he may have lost his seat
    bool isAsked = false;       // it has, and the server will refuse
    bool mayBeRefused = false;  // on this seat
  };

  // Where a room's record has the seats of its game.
  static std::string_view listOf(int game) {
    switch (game) {
      case 1: return "friend_info";
      case 3:
      case 11: return "marry_infos";
      case 13: return "player_info";
      case 14: return "dating_info";
      case 15:
      case 18:
      case FourByVideo: return "chatting_info";
      case 17: return "seller_info";
      default: return "game_info";
    }
  }
  bool isOwn(const Value& id) const { return id.text() == m_self; }
  bool isBeside() const { return m_seat.kind == Host || m_seat.kind == Guest; }
  bool isHosted() const { return m_game == 106 || m_game == 107; }
  bool hasButton() const { return m_seat.kind == InGame && m_game >= 101 && m_game <= 105; }

  void play(int game) {
    if (m_seat.kind == InGame && listOf(game) != listOf(m_game)) loseSeat("the room plays something else");
    if (game != m_game) m_devices[Microphone].isUnsure = m_devices[Camera].isUnsure = true;
    m_game = game;
  }

  void sit(Seat seat, int microphone) {
    m_seat = m_lastSeat = seat;
    if (isBeside()) m_beside = seat.kind;
    m_devices[Microphone] = {microphone, microphone == Open     ? ""
                                         : microphone == Locked ? ByOthers
                                                                : "it was closed when he sat down"};
    closeCamera();
  }
  void comeBack() {  // to his seat in a round: the microphone is as he left it
    m_seat = m_lastSeat;
    closeCamera();
  }
  void getUp(std::string_view how) {
    m_seat = {};
    m_beside = Nowhere;
    m_standing = how;
    m_isForgotten = isHosted();
    for (State& state : m_devices) {
      if (&state != &m_devices[Camera] || !isOutdated()) state.isOpened = state.isAsked = false;
    }
  }
  // On another seat it is closed, unless the server has opened it there already.
  void closeCamera() {
    if (isBeside() || !isOutdated()) m_devices[Camera] = {Closed, NotOpened};
  }
  bool isOutdated() const { return m_sentAt < m_openedAt; }
  // Nobody has said that he got up. Whoever leads the room, or is guest of honour, may have played beside that.
  void loseSeat(std::string_view how) {
    if (m_seat.kind != InGame || !m_beside) return getUp(how);
    m_seat = {m_beside};
    closeCamera();
  }
  // It may be one of which his phone has never heard. Then he may have sat down elsewhere since, too.
  void leaveSeat(int kind) {
    if (m_seat.kind) m_missesNews = m_seat.kind != kind;
    getUp("he has got up");
  }
  void seatTaken(const Value& push) {
    constexpr int BesideAnAuction = 3;
    const int flag = int(push["flag"].whole());
    if (flag == BesideAnAuction) return;
    const Seat seat{std::min<int>(flag, InGame), int(push["seatId"].whole()), flag};
    if (isOwn(push["kanuid"])) return sit(seat, int(push["voiceState"].whole()));
    if (m_beside == seat.kind) m_beside = Nowhere;
    const bool isOfAnotherGame = m_seat.flag && m_seat.flag != flag;  // which the phone doesn't know yet
    const bool isHis = seat.kind == m_seat.kind && (isBeside() || seat.place == m_seat.place);
    if (isHis && !isOfAnotherGame) getUp("somebody else has his seat");
  }

  void switched(State& state, const Value& push) {
    for (const Value& id : push["kanuids"].items()) {
      if (!isOwn(id)) continue;
      if (!m_seat.kind && m_missesNews) m_seat = m_lastSeat;  // only those who sit are named
      say(state, int(push["status"].whole()));
    }
  }
  void say(State& state, int status) const {
    if (status == state.said) return;
    state.said = status;
    if (status == Locked && state.closed != HasClosed) state.closed = ByOthers;
    if (status == Locked) state.isOpened = false;
    // Hosts and guests of honour are heard as soon as the others let them.
    if (status == Open && m_beside && state.closed == ByOthers) state.closed = "";
  }

  // Whole records, and news of a game that name all its guests.
  void read(const Value& packet) {
    if (packet.has("model_type")) play(int(packet["model_type"].whole()));
    if (packet.has("host_info")) look(packet["host_info"], Host);
    if (packet.has("guest_info")) look(packet["guest_info"], Guest);
    if (const Value seats = packet[listOf(m_game)]; seats.isList()) {
      const auto all = seats.items();
      const auto own = std::ranges::find_if(all, [this](const Value& seat) { return isOwn(seat["kanuid"]); });
      look(own != all.end() ? *own : Value(), InGame);
    } else if (seats) {
      look(seats, InGame);
    }
  }
  void look(const Value& record, Kind kind) {
    constexpr int Away = 2;
    const int microphone = int(record["mic_status"].whole()), camera = int(record["video_status"].whole());
    if (!isOwn(record["kanuid"])) {
      if (m_beside == kind) m_beside = Nowhere;
      if (m_seat.kind == kind) loseSeat("he has lost his seat");
      return;
    }
    if (m_seat.kind != kind) {
      sit({kind, int(record["position"].whole())}, microphone);
      if (camera == Open) m_devices[Camera] = {Open, ""};  // nobody else could open it
    }
    if (record.has("mic_status")) say(m_devices[Microphone], microphone);
    if (record.has("video_status")) say(m_devices[Camera], camera);
    if (record["user_status"].whole() != Away) return;
    getUp("he has got up");
    m_isForgotten = false;
  }

  std::string m_self;
  int m_game;
  Seat m_seat, m_lastSeat;  // who got up in a round comes back to his
  bool m_missesNews = false;
  bool m_isForgotten = false;  // hosted games keep no place for who has got up, until a record does
  int m_beside = Nowhere;      // he leads, or is guest of honour, as far as the phone knows: also when he plays by now
  std::string_view m_standing = "he has never sat down";
  State m_devices[2];
  double m_sentAt = 0, m_openedAt = 0;  // the last packet, and the camera by the server
};

}  // namespace kx::room
