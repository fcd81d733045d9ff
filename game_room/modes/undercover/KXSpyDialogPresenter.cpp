/*
 * Shows the cards and dialogs of the game, with one place for each kind: a new dialog replaces the
 * last of its kind, while other kinds stay open. open makes the dialog, starts its timer and
 * returns the content to be filled; dismiss closes it early. The guess is the one with a
 * conversation: its input, the countdown and the server's answer all lead to sendGuess or
 * endGuess, which decide whether it closes.
 */
#include "game_room/modes/undercover/KXSpyDialogPresenter.h"

#include <utility>

#include "foundation/color/palette.h"
#include "foundation/page/ScreenMetrics.h"
#include "game_room/core/RoomContext.h"
#include "game_room/core/api/KXWolfRoomApiManager.h"
#include "game_room/core/api/ModeRows.h"
#include "game_room/core/state/RoomInfo.h"
#include "game_room/modes/undercover/KXSpyDefine.h"
#include "game_room/modes/undercover/spyResults.h"
#include "platform/Host.h"
#include "platform/services/HostSystem.h"
#include "platform/views/HostImageView.h"
#include "platform/views/HostLinearLayout.h"

namespace kx::room {
namespace {

constexpr double Darkness = 0.7, CardTime = 3, VoteTime = 5, DrawTime = 5, ResultTime = 8;
constexpr Size CardSize{240, 134};

}  // namespace

KXSpyDialogPresenter::KXSpyDialogPresenter(RoomContext& room, const KXWolfRoomModeSpyDataPool& game)
    : m_room(room), m_game(game), m_timeToGuess(room.page(), Countdown::StandsStill) {}
KXSpyDialogPresenter::~KXSpyDialogPresenter() = default;

// A time of 0 sets no timer, and the dialog stays until something dismisses it. The returned view
// belongs to the dialog and goes with it.
HostView& KXSpyDialogPresenter::open(Kind kind, double seconds, bool closesOutside) {
  Open& place = m_open[kind];
  // Its own button may be what opens the next one.
  if (place.dialog) m_room.page().loop().retire(std::move(place.dialog));
  place.dialog = std::make_unique<HostDialog>(m_room.page());
  place.dialog->dim(Darkness).cancelable(closesOutside);
  if (kind != Guess) place.dialog->unasked();
  place.dialog->show();
  // Ends the timer of the dialog before. Otherwise a card opened 2 seconds after another of 3
  // seconds would be closed after 1.
  place.time.restart();
  if (seconds > 0) m_room.page().after(seconds, place.time, [this, kind] { dismiss(kind); });
  return place.dialog->content();
}

void KXSpyDialogPresenter::dismiss(Kind kind) {
  m_open[kind].time.restart();
  // The dialog object is kept after closing, so whether one is open has to be asked with isShown,
  // not by the pointer alone.
  if (m_open[kind].dialog) m_open[kind].dialog->dismiss();
}

// ---- Words on a card

void KXSpyDialogPresenter::showCard(std::string_view picture, std::string_view caption, std::string_view title,
                                    std::string_view text) {
  // The word, the new round and the outcome of a guess share this kind, so the later one takes the
  // place of the earlier.
  HostView& card = open(Card, CardTime, true).size(CardSize.width, CardSize.height);
  card.add<HostImageView>().image(picture).fill().fit(PictureFit::Stretch);
  if (!caption.empty()) card.add<HostLabel>().text(caption).font(12).color(white()).centerX().top(9);
  const bool standsLower = text.empty() && !m_room.host().system.isIos();
  HostLinearLayout& column = card.add<HostLinearLayout>().width(Dim::match()).gap(5);
  // A caption pushes the column down by 10. A title without text goes down by 15, except on iOS.
  column.centerY((caption.empty() ? 0 : 10) + (standsLower ? 15 : 0));
  column.add<HostLabel>().text(title).font(20, Weight::Semibold).color(Ink).maxWidth(CardSize.width - 40).centerX();
  if (text.empty()) return;
  HostLabel& line = column.add<HostLabel>().text(text).font(14).color(SpyGrey).lines(2).align(Align::Center);
  line.maxWidth(CardSize.width - 100).centerX();
}

void KXSpyDialogPresenter::showSendWordDialog(std::string_view word, std::string_view text) {
  showCard("spy_word", "你的词条", word, text);
}

void KXSpyDialogPresenter::showNewStartDialog(std::string_view round, std::string_view text) {
  // The vote result stays for up to 5 seconds and could still be open when the next round is
  // announced.
  dismiss(Vote);
  showCard("spy_card", "", round, text);
}

// It closes after 3 seconds, just when KXRoomSpyGamePresenter::finish opens the result.
void KXSpyDialogPresenter::showGuessWordResultDialog(std::string_view text) { showCard("spy_card", "", text, ""); }

// ---- The guess

void KXSpyDialogPresenter::showGuessWordInputDialog(const Value& info) {
  // The same stage, told once more: what has been written stays.
  if (m_open[Guess].dialog && m_open[Guess].dialog->isShown()) return;
  // No timer closes this one, since the countdown below must send the guess off as given up first.
  // m_guess and m_giveUp point into this dialog and are set anew each time.
  HostView& card = open(Guess, 0).size(m_room.screen().column - 2 * BesideSpyCard, 311).corner(15).background(white());
  card.onTap([this] { m_guess->hideKeyboard(); });
  HostLinearLayout& column = card.add<HostLinearLayout>().width(Dim::match()).top(40);
  column.contentGravity({Align::Center, Align::Start});
  column.add<HostLabel>().text("猜词").font(18, Weight::Bold).color(Ink).marginBottom(30);
  column.add<HostLabel>().text("猜中平民的词底即可反败为胜").font(14).color(SpyGrey).lines(2).marginBottom(12);
  HostView& field = column.add<HostView>().size(194, 45).corner(22.5).background(SpyPaper);
  field.onTap([this] { m_guess->showKeyboard(); });
  m_guess =
      field.add<HostEditText>().placeholder("请输入平民词条").font(20).color(Ink).align(Align::Center).singleLine();
  m_guess->left(12).right(12).centerY().returnKey(ReturnKey::Default);
  // Bound to the timer of this kind, which open and dismiss restart, so the return key works no
  // longer than the dialog.
  m_guess->onReturn(m_open[Guess].time, [this] { submitGuess(); });
  addSpyButton(column, "确定", [this] { submitGuess(); }).marginTop(30).marginBottom(14);
  m_giveUp = column.add<HostLabel>().font(14).color(SpyGrey);
  // Giving up sends an empty word, past the check in submitGuess that refuses one.
  m_giveUp->onTap([this] { sendGuess("", true); });

  const int left = asInt(info["countDown"]);
  m_isTooLate = false;
  // Without a time there is no countdown: the button just says "放弃", and the input waits for the
  // user or the next stage.
  if (left <= 0) return showTimeToGuess(0);
  m_timeToGuess.start(left, [this](int now) {
    showTimeToGuess(now);
    // Set before sending. If a guess is already on its way, sendGuess returns at once, and this
    // flag lets the answer to that guess close the dialog even if it is lost.
    m_isTooLate = now == 0;
    if (m_isTooLate) sendGuess("", true);
  });
}

void KXSpyDialogPresenter::showTimeToGuess(int left) {
  // 12 gives "放弃(12s)", and 0 leaves the bare word.
  m_giveUp->text(left > 0 ? "放弃(" + std::to_string(left) + "s)" : "放弃");
}

void KXSpyDialogPresenter::submitGuess() {
  const std::string word = m_guess->text();
  if (word.empty()) return m_room.page().toast("输入不能为空!");
  sendGuess(word, false);
}

// After a lost answer he can try again while there is time.
void KXSpyDialogPresenter::sendGuess(const std::string& word, bool givesUp) {
  // One guess at a time: the flag is read and set in one step, and a second tap before the answer
  // is dropped.
  if (std::exchange(m_isGuessing, true)) return;
  const auto answered = [this, givesUp](const ApiReply& reply) {
    m_isGuessing = false;
    // The dialog stays in one case only: the answer was lost, the user did not give up and the
    // time has not run out. An answer that arrived closes it, whatever it says.
    if (!reply.isLost() || givesUp || m_isTooLate) endGuess();
  };
  m_room.api().call(op::guessingWord, {{"word", word}, {"giveUp", givesUp ? 1 : 0}}, m_life, answered);
}

void KXSpyDialogPresenter::endGuess() {
  // The countdown is stopped as well, or it would send a surrender at 0 for a dialog that is gone.
  // Calling this with no guess open does no harm, and mark does so at most stages.
  m_timeToGuess.stop();
  dismiss(Guess);
}

// ---- News

void KXSpyDialogPresenter::showTempRoomOwner() {
  HostView& card =
      open(Notice, CardTime).width(m_room.screen().column - 2 * BesideSpyCard).corner(15).background(white());
  HostLinearLayout& column = card.add<HostLinearLayout>().width(Dim::match()).padding({0, 30, 0, 20});
  column.contentGravity({Align::Center, Align::Start});
  column.add<HostLabel>().text("您已成为本房间房主").font(18).color(Ink).marginBottom(10);
  HostLabel& warning = column.add<HostLabel>().text("全员准备后超时未开始游戏 将被抱下座位").font(14).color(SpyGrey);
  warning.width(180).lines(2).align(Align::Center).marginBottom(30);
  column.add<HostView>().size(Dim::match(), 0.5).background(Ink.withAlpha(0.12)).marginBottom(20);
  HostLabel& seen = column.add<HostLabel>().text("我知道了").font(16, Weight::Medium).color(SpyTeal);
  // The card closes by this tap or after 3 seconds, whichever comes first.
  seen.onTap([this] { dismiss(Notice); });
}

void KXSpyDialogPresenter::showVoteResultDialog(const Value& info) {
  // The callback lets the filled content close its own dialog before the 5 seconds are over.
  fillVoteResult(m_room, open(Vote, VoteTime), info, m_game, [this] { dismiss(Vote); });
}

void KXSpyDialogPresenter::showResultDialog(const Value& info) {
  const int winner = asInt(info["winType"]);
  // Any winType other than the two sides counts as a draw, a missing one too, and is shown for 5
  // seconds instead of 8.
  const bool isDraw = winner != CiviliansWon && winner != UndercoverWon;
  fillGameResult(m_room, open(Result, isDraw ? DrawTime : ResultTime), info, [this] { dismiss(Result); });
}

}  // namespace kx::room
