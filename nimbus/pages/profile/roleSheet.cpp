/*
 * Lists the user's identities on a sheet and switches to the one he taps. A tap writes the choice
 * into the profile, redraws the ticks from it and asks the service, whose consent closes the
 * sheet. Work on data is bound to the host or the page and work on views to the sheet, so the
 * sheet may close while an answer is still on its way. The counters in RoleChoices settle answers
 * that come out of order.
 */
#include "nimbus/pages/profile/roleSheet.h"

#include <algorithm>
#include <memory>
#include <string>

#include "foundation/sheet/PopoverContainerView.h"
#include "nimbus/core/FeedConfig.h"
#include "nimbus/core/NimbusContext.h"
#include "nimbus/core/api/NimbReqHandler.h"
#include "nimbus/core/api/URLType.h"
#include "nimbus/core/look.h"
#include "platform/Host.h"
#include "platform/services/HostEventChannel.h"
#include "platform/services/HostNavigator.h"
#include "platform/views/HostImageView.h"
#include "platform/views/HostLinearLayout.h"
#include "platform/views/HostTableView.h"
#include "platform/views/PageWindow.h"

namespace kx::nimbus {
namespace {

constexpr double RowHeight = 73;
constexpr int MostShown = 3;

class ProfileRoleAlterCell {
 public:
  explicit ProfileRoleAlterCell(HostView& cell) {
    HostView& row = cell.add<HostView>().width(Dim::match()).height(RowHeight);
    m_name = addText(row, "", 16).left(15).centerY();
    // (73 - 28) / 2 = 22.5 puts the tick in the middle of the row's height.
    m_tick = row.add<HostImageView>().image("nimbus_tick").size(28, 28).right(15).top(22.5);
  }
  void show(const Value& role, bool isActive) {
    m_name->text(role["name"].text());
    m_tick->hidden(!isActive);
  }

 private:
  Ref<HostLabel> m_name;
  Ref<HostImageView> m_tick;
};

// The open sheet, whose views may be used only as long as it lives.
struct RoleSheet {
  LifeSign life;
  PopoverContainerView& view;
  HostTableView& table;
};

// The record comes by value but shares its content, so the caller's profile changes too.
void mark(Record profile, const Value& role) { profile.part("activeRole", Value::map()).set("role", role); }

// The service may have changed it, though its answer was lost. The feeds are those of one identity.
void lookUp(NimbusContext& nimbus, const Record& profile, const RoleSheet& sheet) {
  constexpr Operation Look = URLType::needed(URLType::quiet(URLType::UserProfile));
  const auto learn = [&host = nimbus.host(), profile](const ApiReply& reply) {
    if (!reply.ok) return;
    mark(profile, reply.data["profile"]["activeRole"]["role"]);
    host.events.post(Noti::RegisterDone, eventMessage());
  };
  // learn needs no view and is bound to the page; the reload touches the table, so it is bound to
  // the sheet, and it does not ask whether the reply is ok.
  nimbus.api().call(Look, {{"userId", profile["userId"]}}, nimbus.life(), learn, sheet.life,
                    [&table = sheet.table](const ApiReply&) { table.reload(); });
}

// The tick moves before the service answers, and stays where it is when that refuses.
void choose(NimbusContext& nimbus, const Record& profile, const Value& role,
            const std::shared_ptr<RoleChoices>& choices, const RoleSheet& sheet) {
  mark(profile, role["role"]);
  const auto tell = [&nimbus, &host = nimbus.host(), page = LifeSign(nimbus.life()), role, profile, choices,
                     choice = ++choices->asked, sheet](const ApiReply& reply) {
    // tell is bound to the host and can outlive the page, so nimbus may be used only while page is
    // on.
    if (reply.isLost() && page.on()) lookUp(nimbus, profile, sheet);
    // If A is choice 1 and B is choice 2 and B is answered first, granted becomes 2; A's late
    // answer then returns here because 1 < 2, and B stays marked.
    if (!reply.ok || choice < choices->granted) return;
    choices->granted = choice;
    mark(profile, role["role"]);  // it may have come anew meanwhile
    host.navigator.toast("成功切换为" + role["name"].text(), 1.5);
    host.events.post(Noti::RegisterDone, eventMessage());
  };
  nimbus.api().call(URLType::UserActiveRole, {{"role", role["role"]}}, nimbus.host().life(), tell, sheet.life,
                    [&view = sheet.view](const ApiReply& reply) {
                      if (reply.ok) view.dismiss();
                    });
}

}  // namespace

void showRoleSheet(NimbusContext& nimbus, const Record& profile, const std::shared_ptr<RoleChoices>& choices) {
  const Value roles = profile["userRoles"];
  // The profile is read anew on each call, so a reload of the table follows whatever mark has
  // written.
  const auto isActive = [profile](const Value& role) { return sameId(role["role"], profile["activeRole"]["role"]); };
  PopoverContainerView& sheet = openSheet(nimbus.page()).ground(black(0.4)).slideTime(0.3);
  HostLinearLayout& panel = sheet.panel().background(Box).corner(15, Corners::Top);
  panel.padding({0, 10, 0, nimbus.page().window().homeBarHeight()});
  panel.add<HostView>().size(32, 4).corner(2).background(Line).centerX();
  addText(panel, "我的身份", 17, Ink, Weight::Semibold).centerX().marginTop(14);
  HostTableView& table = panel.add<HostTableView>().width(Dim::match()).indicator(false);
  // Two roles give a height of 146; five give 3 * 73 = 219, and the others are reached by
  // scrolling.
  table.height(RowHeight * std::min(roles.size(), MostShown));
  table.rows<ProfileRoleAlterCell>(
      [roles] { return roles.size(); },
      [roles, isActive](ProfileRoleAlterCell& row, int at) { row.show(roles[at], isActive(roles[at])); });
  // Once this function has returned, the tap closure below is what keeps it alive.
  const auto life = std::make_shared<Lifetime>();  // of the sheet
  table.onRowTap(*life, [&nimbus, &sheet, &table, choices, life, profile, roles, isActive](int at) {
    // choose marks the profile before it returns, so the reload after it already shows the new
    // tick. A tap on the active role sends nothing.
    if (!isActive(roles[at])) choose(nimbus, profile, roles[at], choices, {*life, sheet, table});
    table.reload();
  });
}

}  // namespace kx::nimbus
