/*
 * Shows ten thousand generated people in a table and lets each one be followed. The set of
 * followed numbers is the only record: a tap passes the row's person to the wall, which flips the
 * membership and reloads that row, and the reload reads the set again. A row therefore holds
 * nothing that has to survive scrolling.
 */
#include "app/gallery/ListWall.h"

#include <functional>
#include <string>
#include <utility>

#include "app/gallery/look.h"
#include "platform/PageHost.h"
#include "platform/views/HostLabel.h"
#include "platform/views/HostTableView.h"

namespace kx::gallery {
namespace {

constexpr int People = 10'000;

// Picks from two word lists by remainder, so a number gives the same name each time. Person 12
// takes entry 12 % 11 = 1 and entry (36 + 1) % 7 = 2. Names repeat after 77 people, so the number
// identifies a person and the name does not.
std::string nameOf(int person) {
  constexpr std::string_view First[] = {"小满", "阿澈", "南枝", "木木", "星河", "晚舟",
                                        "青禾", "九月", "云野", "知夏", "阿宁"};
  constexpr std::string_view Second[] = {"同学", "不吃鱼", "在路上", "的猫", "晚安", "爱唱歌", "听风"};
  return std::string(First[person % 11]) + std::string(Second[(person * 3 + person / 11) % 7]);
}

class PersonRow {
 public:
  PersonRow(HostView& cell, std::function<void(int)> follow) {
    cell.height(68);
    m_face = addFace(cell, 44).left(Side).centerY();
    m_name = cell.add<HostLabel>().font(16, Weight::Medium).color(white()).left(72).top(13);
    m_line = cell.add<HostLabel>().font(12).color(Quiet).left(72).top(37);
    m_follow = addPill(cell, "关注").height(30).padding({14, 0, 14, 0}).corner(15).right(Side).centerY();
    // Reads m_person at the tap and not here, so a row that now shows someone else reports the
    // right person.
    m_follow->onTap([this, follow] { follow(m_person); });
    cell.add<HostView>().height(0.5).background(white(0.08)).left(72).right(0).bottom(0);
  }
  void show(int person, bool followed) {
    m_person = person;
    const std::string name = nameOf(person);
    showFace(*m_face, name, person);
    m_name->text(name);
    m_line->text("第 " + std::to_string(person + 1) + " 位 · " + (person % 3 ? "在房间里" : "刚刚来过"));
    m_follow->background(followed ? white(0.14) : Pink);
    // Counts on the pill's label being its first child.
    static_cast<HostLabel&>(*m_follow->children().front()).text(followed ? "已关注" : "关注");
  }

 private:
  Ref<HostView> m_face, m_follow;
  Ref<HostLabel> m_name, m_line;
  int m_person = 0;
};

}  // namespace

ListWall::ListWall(HostView& in, PageHost& page) : m_page(page) {
  addText(in, "一万位朋友", 13, Quiet).left(Side).top(8);
  // Rows count from zero, so 4999 is the 5,000th. m_list is still unset here, but the handler
  // reads it only when tapped.
  addText(in, "到第 5,000 位 ›", 13, Gold).right(Side).top(8).onTap([this] {
    m_list->scrollToRow(4999, true, Align::Start);
  });

  m_list = in.add<HostTableView>().left(0).right(0).top(36).bottom(0);
  const std::function<void(int)> follow = [this](int person) {
    // insert reports false for a person who is already in the set; that second tap removes them.
    if (!m_followed.insert(person).second) m_followed.erase(person);
    m_list->reloadRow(person);
  };
  m_list->rows<PersonRow>([] { return People; },
                          [this](PersonRow& row, int at) { row.show(at, m_followed.contains(at)); }, follow);
  // Nothing is fetched: the spinner just ends after one second.
  m_list->onRefresh(m_life, [this] { m_page.after(1, m_life, [this] { m_list->stopRefreshing(); }); });
}

}  // namespace kx::gallery
