#pragma once
#include <memory>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "game_room/modes/StepButton.h"
#include "game_room/modes/VideoSeats.h"
#include "game_room/modes/matchmaking/GoodCards.h"
#include "game_room/modes/matchmaking/KXWolfRoomModeSSXLDataPool.h"
#include "game_room/modes/matchmaking/marryEffects.h"
#include "platform/values/Ids.h"

namespace kx {
struct ApiReply;
struct Operation;
}  // namespace kx

namespace kx::room {

inline constexpr std::string_view WithoutHost = "没有主持人时无法申请成为游戏嘉宾";

// What sets the two matchmaking shows apart, besides how their seats look.
struct MarryForm {
  SeatRules seats;
  int firstPush;
  int mostInChoice;
  Size area;
  const Operation &notice, &accept, &tagList, &tagSave, &likeList;
  int datingGifts, marriageGifts;  // lists of the gift service
  GoodCardForm goodCards;
  StepButton::Look start, laterSteps;     // of the host's button, before the game has begun and then
  std::string_view choiceFilm, loveFilm;  // behind the seats when these stages begin; empty: none
  bool choiceLeavesPins;                  // who gets up in the choice loses his pinned gifts, unless he leads the room
  bool pairIsHeardLong;                   // a report of voices may leave out who of the two still speaks
  bool mayStartAgain;                     // at once, or when the room is found as it was: a start may get lost
};

// The matchmaking show: guests get to know each other, one of them chooses, and a pair confesses its love. The host
// leads from stage to stage. This is the show by voice.
class KXWolfRoomModeSSXLPresenter : public VideoSeats {
 public:
  using Pool = KXWolfRoomModeSSXLDataPool;
  using Guest = KXWolfRoomModeSSXLGuestMode;
  explicit KXWolfRoomModeSSXLPresenter(const ModeServices& given);
  ~KXWolfRoomModeSSXLPresenter() override;

  void init() override;
  void destroy() override;
  int getGameMediaType() const override { return 0; }
  Color getHostAndGameViewColor() const override { return clear(); }
  std::vector<std::string> getGameStepList() const override { return {"互动", "择缘", "表白"}; }
  bool canGiftSelf() const override { return false; }
  void setChatViewMarginTop(double top) override;

  void setupGameUserData(const RoomSync& sync) override;
  void receivePushEventIMData(int eventId, const Value& push) override;
  void refreshUserSeatStatus(const UserId& kanuid, bool isOn, int flag, int seatId, const Value& record) override;
  void refreshUserMicStatus(const UserId& kanuid, int status, bool enteredAgain) override;
  void refreshSpecialSeatStatus(const Value& push) override;
  void syncMaskedUserInfo(const UserId& kanuid, int maskState, const std::string& name,
                          const std::string& avatar) override;
  void updateMicGiftNumber(const UserId& kanuid, const MicGift& gift) override;

  // ---- For its seats
  Pool& pool() const { return m_seats; }
  int stage() const { return m_seats.currentGameStep; }
  const Guest* ownGuest() const { return m_seats.getItemByKanuId(ownId()); }
  bool mayAccept() const;  // the own user is the one who chooses, and hasn't yet
  void accept(const Guest& guest) const;
  bool showsRefusal() const { return m_showsRefusal; }  // the good-guy cards have arrived
  void chooseTags(const Guest& guest);
  void openLikeList(const Guest& guest) const;

  // What the own user can do for his luck in this stage; nothing has an empty text.
  struct Wish {
    std::string_view text;
    void (KXWolfRoomModeSSXLPresenter::*act)() = nullptr;
  };
  Wish ownWish() const;

 protected:
  KXWolfRoomModeSSXLPresenter(const ModeServices& given, const MarryForm& form);

  // What a press of the host's button asks the server for, by its numbers.
  enum Step : int { Start = 1, ToZeYuan, FailXiang, EndCountdown, ToLove, FailZeYuan, Perfect };
  // Pushes, counted from the show's first one.
  enum Push : int {
    StartLabel,
    EndLabel,
    StartOne,
    HearBeatListChanged,
    CrownChanged,
    RegretEnd,
    StartTwo,
    CountDown,
    AcceptPlayer,
    RefuseAllPlayer,
    StartThree,
    PerfectEnd,
    LikeValueChanged,
    LikeValueInChoice,
    GuestsChanged
  };

  virtual std::unique_ptr<SeatStage> makeStage(HostView& area);
  virtual void enter(const StageChange& change);
  virtual void pushed(int push, const Value& info);
  virtual Step nextStep() const;
  virtual void pressed(Step step) const {}
  virtual void sendStep(Step step);
  virtual void stepFailed(Step step, const ApiReply& reply);
  void redraw() override;
  struct HeartSpot {
    Point at;  // from the head's corner
    double scale = 1;
    std::optional<Rect> mark = {};  // where a small one stays after it has broken; none: its halves stay
  };
  virtual HeartSpot heartAt(const KXModeCommonBaseHead& head, bool isBroken) const;

  const MarryForm& m_form;
  Pool& m_seats;
  Ref<HostView> m_surface;
  double m_scale = 1;
  std::unique_ptr<StepButton> m_stepButton;

 private:
  bool roundRuns() const override { return stage() > Game_Process_SSXL::Ready; }
  bool namesAllVoices() const override { return !m_form.pairIsHeardLong || stage() != Game_Process_SSXL::Confession; }
  Camera cameraOf(const KXWolfRoomUserModel&) const override { return {}; }

  void dropStage();
  void buildStage();
  void takeGuests(const Value& list);
  void logIncomplete(const Value& record) const;
  void announce(int stage);
  void showTitle(int stage);
  double step();
  void countDown();
  void finish(const Value& info);

  void showHearts();
  void giveLove();
  void openCards(const Guest& guest, int giftAppId) const;
  void refuseAll() { m_cards->offer(); }

  Owned<HostView> m_question;   // whether to end the game, while that is all that is left
  Step m_asked = Start;         // that a yes takes
  Owned<HostView> m_tagDialog;  // while the own user keeps this seat
  int m_tagSeat = 0;
  bool m_isCountedDown = false, m_showsRefusal = false;
  int m_resultShown = StageChange::None;  // the stage whose card stands over the room
  std::string m_hearts;                   // whose luck shows
  std::vector<std::unique_ptr<SeatAnimation>> m_rising;
  std::vector<std::unique_ptr<KXWolfRoomModeSSXLAnimationXinsui>> m_broken;
  std::unique_ptr<SeatAnimation> m_digits;
  std::unique_ptr<StageEffect> m_title, m_finish;
  std::unique_ptr<GoodCards> m_cards;  // of this stage
};

}  // namespace kx::room
