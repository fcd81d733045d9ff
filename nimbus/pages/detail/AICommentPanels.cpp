/*
 * Builds the two faces of the comment proposals: a tall panel with a column of cards, and a single
 * line with chips beside a button. Both read their rows from the same AIProposals and report taps
 * through its functions. They keep that structure by reference, so it has to outlive them.
 * setState() decides which parts are in sight. The tables ask for the texts through callbacks, so
 * a change of the list is followed by reload().
 */
#include "nimbus/pages/detail/AICommentPanels.h"

#include "nimbus/core/NimbusContext.h"
#include "nimbus/core/look.h"
#include "platform/Host.h"
#include "platform/views/LastTap.h"

namespace kx::nimbus {
namespace {

// A proposal that is sent by a tap: a card below others, or a chip beside them.
class AICommentCell {
 public:
  // The tap handler is set once and reads m_proposal when the tap comes, so a cell that is filled
  // again sends what it shows now. It captures `this`: a cell must not be moved in memory.
  AICommentCell(HostView& cell, LastTap& lastTap, std::function<void(const Value& proposal)> tapped, bool isChip)
      : m_lastTap(lastTap) {
    // The padding is the gap between neighbours: 7 to the right of a chip, 8 below a card.
    HostView& row = cell.add<HostView>().padding(isChip ? Insets{0, 0, 7, 0} : Insets{Side, 0, Side, 8});
    if (!isChip) row.width(Dim::match());
    m_text = addText(row, "", isChip ? 13 : 14).lines(isChip ? 1 : 2).corner(10).background(Panel);
    if (isChip) {
      m_text->height(40).padding({12, 0, 12, 0});
    } else {
      m_text->width(Dim::match()).padding({12, 10, 12, 10});
    }
    m_text->onTap([this, tapped = std::move(tapped)] { tapped(m_proposal); });
  }
  void fillData(const Value& proposal) {
    m_proposal = proposal;
    m_text->text(proposal["content"].text());
    // The key is made of the text and not of the row, so it changes together with the proposal
    // when the cell is filled anew.
    m_lastTap.guard(*m_text, "say " + proposal["content"].text());
  }

 private:
  LastTap& m_lastTap;
  Value m_proposal;
  Ref<HostLabel> m_text;
};

using Tapped = std::function<void(const Value& proposal)>;

// `proposals` is captured by reference, so that the table sees the list as it is at each question;
// a copy would stay at the texts of the first moment. `lastTap` needs std::ref because it is
// passed on to the cell's constructor, which keeps a reference.
void fillList(HostTableView& list, LastTap& lastTap, const AIProposals& proposals, Tapped tapped, bool isChip) {
  list.across(isChip).indicator(false).rows<AICommentCell>(
      [&proposals] { return proposals.texts.size(); },
      [&proposals](AICommentCell& cell, int row) { cell.fillData(proposals.texts[row]); }, std::ref(lastTap),
      std::move(tapped), isChip);
}

HostLinearLayout& addArea(HostView& panel) {
  return panel.add<HostLinearLayout>().width(Dim::match()).centerY().contentGravity({Align::Center, Align::Start});
}

struct Message {
  HostLinearLayout& column;
  HostLabel &title, &words;
};
// The references lead to views that the panel keeps. Callers use the column to hide the whole
// message or to add to it, and the labels to change its words.
Message addMessage(HostView& panel, std::string_view picture, std::string_view title, std::string_view words) {
  HostLinearLayout& column = addArea(panel);
  column.add<HostImageView>().image(picture).size(120, 90).fit(PictureFit::Fit);
  HostLabel& head = addText(column, title, 15, Ink, Weight::Medium).marginTop(10);
  HostLabel& below = addText(column, words, 12, Quiet).lines(2).lineSpacing(3).align(Align::Center).marginTop(5);
  below.maxWidth(320);
  return {column, head, below};
}

}  // namespace

// ---- AIChatPanel

AIChatPanel::AIChatPanel(NimbusContext& nimbus, const AIProposals& proposals) : m_proposals(proposals) {
  width(Dim::match()).height(Height).swallow();
  HostLinearLayout& head = add<HostLinearLayout>().across().gap(5).left(Side).top(0).height(24);
  head.add<HostImageView>().image("nimbus_assistant").size(24, 24);
  addText(head, "评论助手", 15, Ink, Weight::Medium).centerY();

  // The area lies between the head (24 high, and 10 of air) and the row at the bottom (26 high, 6
  // above the edge, and 6 of air). Of the panel's 332 it gets 332 - 34 - 38 = 260.
  HostView& area = add<HostView>().left(0).right(0).top(34).bottom(38);
  HostLinearLayout& loading = area.add<HostLinearLayout>().across().gap(8).center();
  addText(loading, "正在为您量身定制金句", 13, Quiet).centerY();
  m_waves = loading.add<HostSvgaPlayer>(nimbus.page()).size(40, 13).centerY();
  m_loading = loading;

  // The button goes into the message's own column, so it comes and goes with the message.
  const Message error = addMessage(area, "nimbus_offline", "加载失败", "网络开小差了，稍等试试");
  addText(error.column, "重新加载", 13, white(), Weight::Medium)
      .align(Align::Center)
      .size(96, 32)
      .corner(16)
      .background(Brand)
      .marginTop(14)
      .onTap([this] { m_proposals.retry(); });
  m_error = error.column;
  // These words stand until noTimes() brings others.
  const Message none =
      addMessage(area, "nimbus_empty", "抱歉，明天再来吧", "评论小助手每天只能生产10次，每天0点为你刷新次数");
  m_noTimes = none.column;
  m_noTimesTitle = none.title;
  m_noTimesWords = none.words;

  m_texts = area.add<HostLinearLayout>().fill();
  m_reason = addText(*m_texts, "这样评论更容易收到回复", 13, Soft).lines(2).left(Side).right(Side).marginBottom(10);
  m_list = m_texts->add<HostTableView>().width(Dim::match()).weight(1);
  // The panel sends first and folds afterwards. The source "panel" tells its proposals from those
  // of the line, which go as "out".
  fillList(
      *m_list, nimbus.host().lastTap, proposals,
      [this](const Value& proposal) {
        m_proposals.send(proposal, "panel");
        m_proposals.fold();
      },
      false);

  // The tap is set on this whole row in setState(), so the count is as good a target as the small
  // picture.
  HostLinearLayout& remain = add<HostLinearLayout>().across().gap(4).right(Side).bottom(6).height(26);
  m_count = addText(remain, "今日剩余 0 次", 12, Quiet).centerY();
  m_refresh = remain.add<HostImageView>().image("refresh_gray").size(16, 16).centerY();
  m_remain = remain;
  // Has to come last: it touches the views that are made above.
  setState(AIState::Loading);
}

// One of the four areas is in sight for each state. The row with the count is there for Success
// and NoTimes alone, as no count is at hand while loading or after an error.
void AIChatPanel::setState(AIState state) {
  m_loading->gone(state != AIState::Loading);
  m_error->gone(state != AIState::Error);
  m_noTimes->gone(state != AIState::NoTimes);
  m_texts->gone(state != AIState::Success);
  m_remain->gone(state == AIState::Loading || state == AIState::Error);
  if (state == AIState::Loading) {
    m_waves->play("nimbus_wave");
  } else {
    m_waves->stop();
  }
  const bool isOver = state == AIState::NoTimes;
  m_refresh->alpha(isOver ? 0.35 : 1);
  // The handler is set anew with each state: NoTimes puts an empty function in its place, and the
  // next other state brings refresh() back.
  m_remain->onTap(isOver ? std::function<void()>() : [this] { m_proposals.refresh(); });
}

void AIChatPanel::remain(std::int64_t count) { m_count->text("今日剩余 " + std::to_string(count) + " 次"); }

void AIChatPanel::noTimes(std::string_view title, std::string_view words) {
  if (!title.empty()) m_noTimesTitle->text(title);
  if (!words.empty()) m_noTimesWords->text(words);
}

// ---- AIOneLinePanel

AIOneLinePanel::AIOneLinePanel(NimbusContext& nimbus, const AIProposals& proposals, bool isNew) {
  across().width(Dim::match()).height(Height).padding({Side, 0, 0, 0}).gap(7);
  HostLinearLayout& button = add<HostLinearLayout>().across().height(40).padding({6, 0, 6, 0}).corner(10);
  // `expand` is looked up at the tap, so a function that is assigned after this panel was built
  // counts too.
  button.background(Panel).onTap([&proposals] { proposals.expand(); });
  m_face = button.add<HostSvgaPlayer>(nimbus.page()).size(28, 28).centerY();
  if (isNew) shrinkTitle(nimbus.page(), addText(button, "评论助手", 13, Ink, Weight::Medium).height(18).centerY());
  // The words and the list share the rest of the line. The words start hidden, and setState()
  // shows one or the other.
  m_info = addText(*this, "", 13, Quiet).height(40).gone();
  m_list = add<HostTableView>().weight(1).height(40);
  fillList(
      *m_list, nimbus.host().lastTap, proposals,
      [&proposals](const Value& proposal) { proposals.send(proposal, "out"); }, true);
}

// The name is there until the reader has seen it.
void AIOneLinePanel::shrinkTitle(PageHost& page, HostLabel& title) {
  // The width is measured when the three seconds are over, as the title has its size by then. It
  // shrinks along with the fading: of 60, a quarter of the way leaves 45. Hiding it at the end
  // also takes its gap out of the row. Both steps are bound to m_life, as they use views of this
  // panel.
  page.after(3, m_life, [this, &page, &title] {
    const double width = title.size().width;
    page.animate(title)
        .alpha(1, 0)
        .onProgress([&title, width](double done) { title.width(width * (1 - done)); })
        .seconds(0.3)
        .onEnd(m_life, [&title](bool) { title.gone(); })
        .start();
  });
}

void AIOneLinePanel::setState(AIState state) {
  // A face that is already moving is left alone, so a second Loading doesn't start it over.
  if (state == AIState::Loading && !m_face->playing()) m_face->play("nimbus_assistant");
  m_list->gone(state != AIState::Success);
  // noTimes() only stores its words, and they reach the label here. It must therefore be called
  // before setState(NoTimes).
  m_info->gone(state == AIState::Success)
      .text(state == AIState::Loading ? "正在为你量身定制金句..."
            : state == AIState::Error ? "网络开小差了，稍后再试"
                                      : m_noTimes);
}

}  // namespace kx::nimbus
