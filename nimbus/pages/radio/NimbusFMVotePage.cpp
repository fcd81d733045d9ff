/*
 * Shows a vote read from the page's votestring parameter, sends the listener's choice and turns
 * the options into results. A tap goes to handleItemClick; a good reply goes on to voted, which
 * has updateItemWhenFinishVote redraw the rows and then lets dismissDialog slide the card out.
 * Options are matched by index throughout, so the items must be built before a result is shown.
 * m_isSending blocks taps during a call and stays set once a vote is accepted.
 */
#include "nimbus/pages/radio/NimbusFMVotePage.h"

#include <utility>

#include "foundation/logs/RecordUtils.h"
#include "foundation/page/PageParams.h"
#include "nimbus/core/api/NimbReqHandler.h"
#include "nimbus/core/api/URLType.h"
#include "nimbus/core/look.h"
#include "platform/Host.h"
#include "platform/services/HostEventChannel.h"
#include "platform/services/HostSystem.h"
#include "platform/values/Json.h"
#include "platform/views/PageWindow.h"

namespace kx::nimbus {
namespace {

constexpr double BesideCard = 10, AboveEdge = 60, AboveHomeBar = 56, CardPadding = 17;
constexpr double FadeAfter = 0.1, MoveTime = 0.3, Patience = 10, ResultTime = 2;
constexpr std::string_view ScreenName = "orbelle.radio", CardName = "content.votecard";

}  // namespace

NimbusFMVotePage::NimbusFMVotePage(PageHost& page, const NimbusSettings& settings)
    : m_nimbus(page, settings), m_vote(parseJson(m_nimbus.params().text("votestring"))) {
  build();
  // The service counts choices from 1 and the items count from 0: a "mine" of 3 marks m_items[2].
  // This has to follow build, because with no items the sizes would differ and the result would be
  // dropped.
  if (m_vote.has("mine")) updateItemWhenFinishVote(int(m_vote["mine"].whole()) - 1, m_vote);
  m_card->alpha(0.1);
  page.after(FadeAfter, m_life, [this, &page] { page.animate(*m_card).alpha(0, 1).seconds(MoveTime).start(); });
  // m_isTouched is set by a tap on an option alone, so a card opened with its result already
  // showing also leaves after these ten seconds.
  page.after(Patience, m_life, [this] {
    if (!m_isTouched) dismissDialog();
  });
  if (m_vote["logmap"])
    recordExposure(m_nimbus.host(), {.requireId = "17117",
                                     .page = ScreenName,
                                     .action = CardName,
                                     .args = record(m_vote["logmap"]["option"].text())});
}

void NimbusFMVotePage::build() {
  PageWindow& window = m_nimbus.page().window();
  // On iOS the gap grows with the home bar: a bar of 34 puts the card 34 + 56 = 90 above the edge.
  const double bottom = m_nimbus.host().system.isIos() ? window.homeBarHeight() + AboveHomeBar : AboveEdge;
  HostView& ground = window.add<HostView>().fill().background(black(0.1)).swallow();
  m_card = ground.add<HostLinearLayout>()
               .left(BesideCard)
               .right(BesideCard)
               .bottom(bottom)
               .padding(Insets::all(CardPadding));
  m_card->corner(10).swallow().background(
      Gradient{{Color::pair({222, 233, 255}, {38, 46, 78}), Box}, Gradient::TopToBottom});

  HostView& head = m_card->add<HostView>().width(Dim::match()).height(24);
  HostLinearLayout& name = head.add<HostLinearLayout>().across().gap(5).left(0).centerY();
  name.add<HostImageView>().image("nimbus_vote").size(16, 16).centerY();
  addText(name, "电台投票", 12).centerY();
  // The tap area is larger than its icon, which has (36 - 14) / 2 = 11 free on each side. Moving
  // the area out by 10 leaves the icon 1 from the right end of the head.
  HostView& close = head.add<HostView>().size(36, 36).right(-10).centerY().onTap([this] { dismissDialog(); });
  close.add<HostImageView>().image("close_gray").size(14, 14).center();

  addText(*m_card, m_vote["title"].text(), 15, Ink, Weight::Bold).lines(0).marginTop(8).marginBottom(8);
  for (int i = 0; i < m_vote["choices"].size(); ++i) {
    // The index is captured by value and serves both as the place in m_items and as the place in
    // the vote's choices.
    m_items.emplace_back(m_card->add<NimbusFMVoteItemView>(textOf(i), [this, i] { handleItemClick(i); }));
  }
  buildFoot();
}

void NimbusFMVotePage::buildFoot() {
  HostView& foot = m_card->add<HostView>().width(Dim::match()).marginTop(12);
  m_total = addText(foot, "", 12, Quiet).right(0);
  HostLinearLayout& words = foot.add<HostLinearLayout>().across().gap(4).left(0).right(70);
  m_tipIcon = words.add<HostImageView>().image("help_gray").size(12, 12).centerY();
  m_tip = addText(words, "投票后将同步至聊天区域", 12, Quiet).centerY();
}

std::string NimbusFMVotePage::textOf(int option) const { return m_vote["choices"][option]["text"].text(); }

Value NimbusFMVotePage::record(std::string_view option) const {
  Record args = Value::map();
  // These come from the log data, not from the vote itself. The option is passed in, as it differs
  // between the exposure and a click.
  for (std::string_view key : {"roomId", "hostId", "userId", "title"}) args.set(key, m_vote["logmap"][key].text());
  return args.set("option", option);
}

// One vote at a time; one that has failed may be given again.
void NimbusFMVotePage::handleItemClick(int option) {
  if (m_isSending) return;
  // m_isTouched is never cleared, so the first tap calls off the ten-second dismissal. If the vote
  // fails, the card stays and can be tapped again.
  m_isTouched = m_isSending = true;
  // The show says who has voted for what, also when the card has gone.
  const auto tell = [&host = m_nimbus.host()](const ApiReply& reply) {
    const Value data = reply.reply["data"], message = data["msg"];
    if (!reply.ok || !data.isMap()) return;
    host.events.post(
        "EVENT_FM_VOTE_RESULT",
        eventMessage(Value::map({{"msg", toJson(message.isMap() ? message : Value::map())}}), ScriptSide | NativeSide));
  };
  // The choice is sent counted from 1, so the first item goes out as 1. tell depends on the host
  // alone and can post its event without the page, while the second callback changes the page and
  // is tied to m_life.
  m_nimbus.api().call(URLType::VoteChoice, {{"choice", option + 1}}, m_nimbus.host().life(), tell, m_life,
                      [this, option](const ApiReply& reply) {
                        // This unlocks the card after a failure; on success voted locks it again
                        // straight away.
                        m_isSending = false;
                        if (reply.ok && reply.reply["data"].isMap()) voted(option, reply.reply["data"]["vote"]);
                      });
  // Recorded for each vote that is sent, without waiting for the reply, so a repeated try is
  // recorded again.
  if (m_vote["logmap"])
    recordClick(m_nimbus.host(),
                {.requireId = "17118", .page = ScreenName, .action = CardName, .args = record(textOf(option))});
}

void NimbusFMVotePage::voted(int option, const Value& vote) {
  m_isSending = true;  // the vote is given
  updateItemWhenFinishVote(option, vote);
  m_nimbus.page().after(ResultTime, m_life, [this] { dismissDialog(); });
}

void NimbusFMVotePage::updateItemWhenFinishVote(int option, const Value& vote) {
  const Value choices = vote["choices"];
  // With a different number of choices the indexes below would not fit m_items, so the card is
  // left as it is.
  if (choices.size() != int(m_items.size())) return;
  const int total = int(vote["totalCount"].whole(1));
  for (int i = 0; i < choices.size(); ++i)
    m_items[std::size_t(i)]->showResult(int(choices[i]["chosenCount"].whole(1)), total, i == option);
  m_tipIcon->gone();
  m_tip->text("已选择\"" + textOf(option) + '"');
  m_total->text(std::to_string(total) + "参与");
}

void NimbusFMVotePage::dismissDialog() {
  // The close button, the ten-second timer and the timer after a result can all arrive here. The
  // first starts the slide and the rest are ignored, so the page is closed once.
  if (std::exchange(m_isLeaving, true)) return;
  PageHost& page = m_nimbus.page();
  page.animate(*m_card)
      .y({}, m_nimbus.host().system.screen.height)
      .seconds(MoveTime)
      .onEnd(m_life, [&page](bool) { page.close(); })
      .start();
}

}  // namespace kx::nimbus
