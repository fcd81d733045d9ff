#include <utility>

#include "foundation/widgets/KXWolfNoDataView.h"
#include "game_room/core/KXWolfBridge.h"
#include "game_room/core/RoomContext.h"
#include "game_room/core/api/KXWolfRoomApiManager.h"
#include "game_room/core/api/SettingRows.h"
#include "game_room/core/state/KXWolfRoomMsgDataPool.h"
#include "game_room/core/state/OwnUser.h"
#include "game_room/core/state/RoomRoles.h"
#include "game_room/core/widgets/looks.h"
#include "game_room/parts/settings/SettingsRow.h"
#include "game_room/parts/settings/settingsPages.h"
#include "platform/views/HostTableView.h"

namespace kx::room {
namespace {

// People on a list, each with a word that takes him off it. Who was taken off stays in sight until the page closes.
class RemovalPage : public SettingsPage {
 public:
  RemovalPage(const SettingsPlace& place, std::string_view title, const Value& people, const Operation& removal,
              ListChanged changed)
      : SettingsPage(place, title), m_people(people.clone()), m_removal(removal), m_changed(std::move(changed)) {
    addLeave(Leave::Back);
    m_table = body().add<HostTableView>().fill().rows<SettingsRow>(
        life(), [this] { return m_people.size(); }, [this](SettingsRow& row, int at) { fillRow(row, m_people[at]); });
  }

 protected:
  virtual std::string timeLine(const Value& person) const = 0;
  virtual std::string_view wordFor(const Value& person) const { return "移除"; }
  bool isEmpty() const { return m_people.empty(); }

 private:
  void fillRow(SettingsRow& row, const Value& person) {
    const bool removed = person["isRemove"].num() == 1;
    const std::string_view word = removed ? "已移除" : wordFor(person);
    row.show(room().bridge().pictureUrl(person["avatar"].text("avatar_placeholder")), person["name"].text(),
             timeLine(person));
    row.offer(word, !removed && !word.empty());
    row.word().onTap([this, person] { remove(person); });
  }

  void remove(const Value& person) {
    if (person["kanuid"].text().empty()) return;
    const auto removed = [people = m_people, changed = m_changed, person](const ApiReply& reply) mutable {
      if (!reply.ok) return;
      Record left = Value::list();
      for (Record& each : people.parts()) {
        if (sameId(each["kanuid"], person["kanuid"])) each.set("isRemove", 1);
        if (each["isRemove"].num() != 1) left.add(each);
      }
      changed(left);
    };
    room().api().call(m_removal, {{"remoteid", person["kanuid"]}}, room().life(), removed, life(),
                      [this](const ApiReply&) { m_table->reload(); });
  }

  Record m_people;
  const Operation& m_removal;
  const ListChanged m_changed;
  Ref<HostTableView> m_table;
};

class KXWolfRoomCpnSetManagerView final : public RemovalPage {
 public:
  KXWolfRoomCpnSetManagerView(const SettingsPlace& place, const std::string& title, const Value& managers,
                              ListChanged changed)
      : RemovalPage(place, title, managers, op::setRoomManagerCancel, std::move(changed)),
        m_isOwner(place.room.store().roles.checkIsRoomOwnerById()) {
    if (isEmpty()) body().add<KXWolfNoDataView>().setNoDataIconAndText("empty_list", "您的房间当前没有任何管理员");
  }

 private:
  std::string timeLine(const Value& person) const override {
    return "最近进房时间:" + convertSecondToDate(room(), person["time"].whole());
  }
  std::string_view wordFor(const Value& person) const override {
    if (m_isOwner) return "移除";
    return sameId(person["kanuid"], room().store().self.getKanuId()) ? "辞职" : "";
  }
  const bool m_isOwner;
};

class KXWolfRoomCpnSetBlackView final : public RemovalPage {
 public:
  KXWolfRoomCpnSetBlackView(const SettingsPlace& place, const std::string& title, const Value& blacks,
                            ListChanged changed)
      : RemovalPage(place, title, blacks, op::setRoomBlackListCancel, std::move(changed)) {
    if (isEmpty()) body().add<HostImageView>().image("empty_list").size(95, 95).center();
  }

 private:
  std::string timeLine(const Value& person) const override {
    return "操作时间:" + convertSecondToDate(room(), person["time"].whole() / 1000);
  }
};

}  // namespace

void showRoomManagers(const SettingsPlace& place, const std::string& title, const Value& managers,
                      ListChanged changed) {
  place.container.add<KXWolfRoomCpnSetManagerView>(place, title, managers, std::move(changed));
}
void showRoomBlacklist(const SettingsPlace& place, const std::string& title, const Value& blacks, ListChanged changed) {
  place.container.add<KXWolfRoomCpnSetBlackView>(place, title, blacks, std::move(changed));
}

}  // namespace kx::room
