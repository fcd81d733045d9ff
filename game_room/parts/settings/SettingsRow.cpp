/*
 * Lays out one list row in a cell once and refills it afterwards. `show` sets the picture, the
 * texts and their normal colours; `offer` may then grey the texts, so it has to come after `show`.
 * The mark and the word share the right end and both start hidden, so a list shows just the one it
 * uses.
 */
#include "game_room/parts/settings/SettingsRow.h"

#include "game_room/core/defs/RoomColors.h"

namespace kx::room {

SettingsRow::SettingsRow(HostView& cell, double height) {
  cell.height(height);
  m_picture = cell.add<HostImageView>().size(48, 48).left(15).centerY().corner(24).background(LINE_COL);
  m_name = cell.add<HostLabel>().font(16).left(75).marginRight(80).centerY(-11);
  m_line = cell.add<HostLabel>().font(13).left(75).marginRight(80).centerY(12);
  m_mark = cell.add<HostImageView>().size(20, 20).right(18).centerY().gone();
  m_word = cell.add<HostLabel>().font(14).align(Align::Center).size(72, 40).right(4).centerY().gone();
  cell.add<HostView>().height(0.5).left(75).right(0).bottom(0).background(LINE_COL);
}

// Sets both colours anew, since an earlier `offer` on this row may have left them grey.
void SettingsRow::show(std::string_view picture, std::string_view name, std::string_view line) {
  m_picture->image(picture);
  m_name->text(name).color(SETTING_ITEM_TITLE);
  m_line->text(line).color(SETTING_ITEM_INFO_TITLE);
}

void SettingsRow::mark(bool chosen) { m_mark->gone(false).image(chosen ? "check_round" : "check_empty"); }

// An empty word hides the label and leaves name and line as they are. A word with `acts` false is
// disabled, and name and line turn grey with it.
void SettingsRow::offer(std::string_view word, bool acts) {
  m_word->text(word).gone(word.empty()).enabled(acts).color(acts ? AFFIRM_COL : SETTING_ALREADY_REMOVE_COLOR);
  if (acts || word.empty()) return;
  for (const Ref<HostLabel>& text : {m_name, m_line}) text->color(SETTING_ALREADY_REMOVE_COLOR);
}

}  // namespace kx::room
