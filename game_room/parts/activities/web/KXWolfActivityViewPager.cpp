#include "game_room/parts/activities/web/KXWolfActivityViewPager.h"

#include <memory>
#include <string>
#include <utility>

#include "foundation/widgets/safeClick.h"
#include "game_room/core/RoomContext.h"
#include "game_room/parts/activities/web/RoomWebPage.h"
#include "platform/Host.h"
#include "platform/services/HostScriptPageView.h"
#include "platform/views/HostImageView.h"

namespace kx::room {
namespace {

constexpr double Width = 90, Height = 108, DotsTop = 100, Cross = 18;
constexpr double TurnTime = 5;

// A page of the web, or one of our own.
class ActivityPage {
 public:
  ActivityPage(HostView& cell, RoomContext& room, bool isScript) : m_room(room), m_cell(cell) {
    if (!isScript) {
      m_web = std::make_unique<RoomWebPage>(room, cell);
    } else if (room.host().makeScriptPageView) {
      m_script = room.host().makeScriptPageView();
      m_script->fill();
      cell.insert(Ref<HostView>(m_script));
    }
  }
  void show(const std::string& address, std::function<void()> action) {
    if (m_web && m_web->view()) m_web->view()->touchable(!action);
    if (action) {
      m_cell.onTap([this, action] {
        safeClick(m_room.page(), m_cell, 1);
        action();
      });
    }
    if (address.empty()) return;
    if (m_script) return m_script->load(address);
    if (std::exchange(m_address, address) != address) m_web->loadForUser(address);
  }

 private:
  RoomContext& m_room;
  HostView& m_cell;
  std::unique_ptr<RoomWebPage> m_web;
  Ref<HostScriptPageView> m_script;
  std::string m_address;
};

}  // namespace

KXWolfActivityViewPager::KXWolfActivityViewPager(RoomContext& room, HostView& layer, ActionOf actionOf)
    : m_room(room), m_actionOf(std::move(actionOf)) {
  m_box = layer.add<HostView>().size(Width, Height).right(10).clip().gone();
  m_pager = m_box->add<HostViewPager>().fill().autoTurn(TurnTime);
  m_pager->adapter(m_life, *this).onPageChanged(m_life, [this](int page) {
    if (m_dots) m_dots->setCurrentPageColor(page + 1);
  });
  HostView& cross = m_box->add<HostView>().size(Cross, Cross).right(0).top(0).corner(Cross / 2).background(black(0.4));
  cross.onTap([this] { m_box->gone(); }).add<HostImageView>().image("close").size(10, 10).center();
}

void KXWolfActivityViewPager::refreshViewPager(std::vector<Value> list) {
  m_list = std::move(list);
  m_box->gone(m_list.empty());
  if (m_dots) m_dots->removeFromParent();
  m_dots = {};
  if (m_list.size() > 1) m_dots = m_box->add<KXWolfIndicator>(int(m_list.size()), white(), white(0.3)).top(DotsTop);
  m_pager->reload();
  m_pager->scrollTo(0, true);
}

void KXWolfActivityViewPager::create(HostCell& cell) {
  const auto shown =
      std::ranges::find(m_list, cell.reuseId(), [](const Value& item) { return item["activityIdStr"].text(); });
  cell.make<ActivityPage>(m_room, (*shown)["show_type"].text() == "2");
}

void KXWolfActivityViewPager::fill(HostCell& cell, RowAt at) {
  const Value item = m_list[std::size_t(at.row)];
  cell.as<ActivityPage>().show(item["goto_url"].text(), m_actionOf(item));
}

}  // namespace kx::room
