/*
 * Lists the user's star records in a paged table inside a common meteor page. MeteorRecords
 * supplies the operation, the cells and what a tap opens, while the page builds the frame, puts
 * the table into it and then sends the first request. On Android an address with type 2 is led on
 * to the notice page, and no list is made.
 */
#include "nimbus/pages/profile/ProfileMeteorDetailPage.h"

#include <string>

#include "foundation/color/darkTwins.h"
#include "foundation/page/PageParams.h"
#include "nimbus/core/NimbusCommonUtil.h"
#include "nimbus/core/VelaWidgets.h"
#include "nimbus/core/api/URLType.h"
#include "nimbus/core/look.h"
#include "nimbus/core/widgets/NoResultView.h"
#include "nimbus/pages/profile/meteorPage.h"
#include "platform/Host.h"
#include "platform/services/HostSystem.h"
#include "platform/views/HostImageView.h"
#include "platform/views/HostLinearLayout.h"

namespace kx::nimbus {
namespace {

class ProfileMeteorDetailCell {
 public:
  explicit ProfileMeteorDetailCell(HostView& cell) {
    HostLinearLayout& row =
        cell.add<HostLinearLayout>().across().width(Dim::match()).height(73).padding({15, 0, 15, 0});
    // The corner is half the side, which makes the icon round; the dark mask over it needs the
    // same 28 to cover it exactly.
    m_icon = row.add<HostImageView>().size(56, 56).corner(28).background(Panel).centerY();
    addDarkMask(*m_icon, 28);
    HostLinearLayout& words = row.add<HostLinearLayout>().weight(1).marginLeft(12).marginRight(12).centerY();
    m_type = addText(words, "", 16);
    m_time = addText(words, "", 13, Quiet).marginTop(4);
    m_count = addText(row, "", 16).centerY().priority(1);
  }

  void fillData(const Value& record) {
    const std::int64_t count = record["starCount"].whole();
    m_icon->image(record["icon"].text(), record["darkIcon"].text());
    m_type->text(record["recordType"].text());
    m_time->text(record["createTime"].text());
    // A negative number brings its own sign, so only the others get one: 5 shows as "+5", 0 as
    // "+0" and -5 as "-5".
    m_count->text((count < 0 ? "" : "+") + std::to_string(count));
    m_count->color(count < 0 ? Color::pair(Alarm, {209, 57, 46}) : Color::pair(Brand, {69, 111, 220}));
  }

 private:
  Ref<HostImageView> m_icon;
  Ref<HostLabel> m_type, m_time, m_count;
};

}  // namespace

const Operation& MeteorRecords::operation() const { return URLType::StarRecord; }

void MeteorRecords::createRow(HostCell& cell) { cell.make<ProfileMeteorDetailCell>(); }
void MeteorRecords::fillRow(HostCell& cell, int row) {
  cell.as<ProfileMeteorDetailCell>().fillData(items()[std::size_t(row)]);
}
void MeteorRecords::selected(HostCell& cell, RowAt at) {
  // The row is used as an index only once the cell has proved to be a record.
  if (cell.find<ProfileMeteorDetailCell>()) m_nimbus.app().openGoto(items()[std::size_t(at.row)]["detailGoto"].text());
}

void MeteorRecords::dressEmpty(NoResultView& view) {
  // The common dressing goes first; what follows adds the tap that starts a refresh.
  PagedRows::dressEmpty(view);
  view.blockClickRefresh([this] { tableView().startRefreshing(); });
}
void MeteorRecords::fillEmpty(NoResultView& view) { view.refreshNetError(hasFailed()); }

ProfileMeteorDetailPage::ProfileMeteorDetailPage(PageHost& page, const NimbusSettings& settings)
    : m_nimbus(page, settings) {
  const bool android = m_nimbus.host().system.isAndroid();
  // Notices once lay under this address.
  if (android && m_nimbus.params().text("type") == "2") {
    // This page closes without animation before the notices open, so it is not left beneath them.
    // The early return leaves m_records empty, which later code on this page has to allow for.
    m_nimbus.host().navigator.close(page, PageAnimation::None);
    m_nimbus.open().gotoNoticeDetailPage();
    return;
  }
  HostView& place = buildMeteorPage(m_nimbus, m_life, "流星明细", "12205", "orbelle.meteor_detail");
  m_records.emplace(m_nimbus);
  m_records->tableView().contentInset({0, android ? 10. : 7., 0, 0});
  place.insert(Ref<HostView>(m_records->tableView()));
  // Asked last, when the table already has its inset and its place in the page.
  m_records->startRequest();
}

}  // namespace kx::nimbus
