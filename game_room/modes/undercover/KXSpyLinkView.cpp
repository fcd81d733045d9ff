/*
 * Builds the panels for stage, player counts and word, and the bare time label, once in the
 * constructor; afterwards only their texts and visibility change. The build methods store the
 * labels that the update methods write to, so no update may come before its labels are made. The
 * panels let touches pass through to what lies beneath them.
 */
#include "game_room/modes/undercover/KXSpyLinkView.h"

#include <string>

#include "foundation/color/palette.h"
#include "platform/views/HostImageView.h"
#include "platform/views/HostLinearLayout.h"

namespace kx::room {
namespace {

constexpr Color SpyBlue{46, 164, 195};
constexpr double WordWidth = 150;

}  // namespace

KXSpyLinkView::KXSpyLinkView(HostView& board) {
  buildStage(board);
  buildRoles(board);
  // Hidden until showTime gives it its first text.
  m_time = board.add<HostLabel>().font(20).color(white()).right(26.5).top(11).hidden();
  buildWord(board);
}

void KXSpyLinkView::buildStage(HostView& board) {
  HostView& panel = board.add<HostView>().size(180, 110).centerX().top(7.5).touchable(false);
  panel.add<HostImageView>().image("spy_stage").fill();
  HostLinearLayout& row = panel.add<HostLinearLayout>().across().gap(5).centerX().top(51.5);
  // Called before and after the title is added, because the row places its children in the order
  // they come: rule, title, rule.
  const auto addRule = [&row] { row.add<HostView>().size(15, 0.5).background(SpyBlue.withAlpha(0.5)).centerY(); };
  addRule();
  m_title = row.add<HostLabel>().font(13, Weight::Semibold).color(SpyBlue);
  addRule();
  m_text = panel.add<HostLabel>().font(16, Weight::Semibold).color(Ink).centerX().bottom(14);
  // Writes to m_title and m_text, so it must stay below both assignments.
  updateLinkPanel("准备阶段", "待开始");
}

void KXSpyLinkView::buildRoles(HostView& board) {
  HostView& panel =
      board.add<HostView>().size(50, 40).left(10).top(5).corner(10).background(black(0.2)).touchable(false);
  panel.add<HostView>().size(37, 0.5).center().background(white(0.29));
  m_civilians = panel.add<HostLabel>().font(11).color(white()).centerX().top(2.5);
  m_undercover = panel.add<HostLabel>().font(11).color(white()).centerX().bottom(2.5);
  updateRolePanel(0, 0);
}

void KXSpyLinkView::buildWord(HostView& board) {
  // Stays hidden until updateWord brings a word that isn't empty.
  m_wordPanel = board.add<HostView>().size(163, 100).centerX().top(133).touchable(false).hidden();
  m_wordPanel->add<HostImageView>().image("spy_word").fill().fit(PictureFit::Stretch);
  m_wordPanel->add<HostLabel>().text("你的词条").font(12).color(white()).centerX().top(6);
  m_word = m_wordPanel->add<HostLabel>().font(17, Weight::Semibold).color(Ink).maxWidth(WordWidth).centerX();
  m_word->bottom(28.5);
}

void KXSpyLinkView::updateLinkPanel(std::string_view title, std::string_view text) {
  m_title->text(title);
  m_text->text(text);
}

void KXSpyLinkView::updateRolePanel(int civilians, int undercover) {
  m_civilians->text("平民 " + std::to_string(civilians));
  m_undercover->text("卧底 " + std::to_string(undercover));
}

void KXSpyLinkView::updateWord(std::string_view word) {
  m_word->text(word);
  // Hides the picture and the caption together with the word, and shows them again with the next
  // word.
  m_wordPanel->hidden(word.empty());
}

// Also reveals the label: 30 shows as "30S".
void KXSpyLinkView::showTime(int seconds) { m_time->text(std::to_string(seconds) + "S").hidden(false); }

}  // namespace kx::room
