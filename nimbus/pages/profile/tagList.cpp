/*
 * Builds a sheet with a title bar and a table of tags, one pill to a row, and returns it to the
 * caller. The cell builds its views once and show fills in the text, while the table's callbacks
 * hold their own tags and can be asked for rows after the function has returned.
 */
#include "nimbus/pages/profile/tagList.h"

#include "foundation/sheet/PopoverContainerView.h"
#include "nimbus/core/look.h"
#include "nimbus/pages/profile/ProfileHeaderParts.h"
#include "platform/views/HostImageView.h"
#include "platform/views/HostLinearLayout.h"
#include "platform/views/HostTableView.h"

namespace kx::nimbus {
namespace {

// A pill in the middle of its row.
class ProfileTagListCell {
 public:
  explicit ProfileTagListCell(HostView& cell) {
    // A row of 55 with a pill of 40 leaves 15 between neighbouring pills.
    HostView& row = cell.add<HostView>().width(Dim::match()).height(55).padding({15, 0, 15, 0});
    HostLinearLayout& pill = row.add<HostLinearLayout>().across().height(40).padding({13, 0, 15, 0}).centerX();
    pill.corner(20).border(0.5, Ink.withAlpha(0.1));
    pill.add<HostImageView>().image("nimbus_tag").size(18, 17.5).marginRight(3).centerY();
    m_text = addText(pill, "", 15, Quiet).centerY();
  }
  void show(const Value& tag) { m_text->text(tagText(tag)); }

 private:
  Ref<HostLabel> m_text;
};

}  // namespace

PopoverContainerView& showTagList(PageHost& page, std::string_view gender, const Value& tags) {
  PopoverContainerView& sheet = openSheet(page).ground(black(0.4)).slideTime(0.3);
  sheet.disableDismissOnTouchOutside();
  // Touches outside are switched off above, so back and the cross are each wired to dismiss.
  sheet.onBack([&sheet] { sheet.dismiss(); });
  HostLinearLayout& panel = sheet.panel().height(433).background(Box).corner(15, Corners::Top);
  HostView& bar = panel.add<HostView>().width(Dim::match()).height(65);
  addText(bar, std::string(gender) + "获得的标签", 16, Ink, Weight::Semibold).centerX().top(14);
  bar.add<HostImageView>().image("close_gray").size(24, 24).left(15).top(13).onTap([&sheet] { sheet.dismiss(); });
  // weight(1) takes what the bar leaves, 433 - 65 = 368: room for six whole rows of 55 and part of
  // a seventh.
  panel.add<HostTableView>()
      .width(Dim::match())
      .weight(1)
      .indicator(false)
      .rows<ProfileTagListCell>([tags] { return tags.size(); },
                                [tags](ProfileTagListCell& row, int at) { row.show(tags[at]); });
  return sheet;
}

}  // namespace kx::nimbus
