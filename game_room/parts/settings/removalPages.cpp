/*
 * Shows the room's managers and its blacklist as pages from which people can be taken off.
 * RemovalPage does the common work: it copies the list of those still left when it opens, sends
 * the removal on a tap, and reloads its table when the shared ListedPeople counts fewer people. A
 * successful reply marks the person's record instead of deleting it, so the row stays and changes
 * its word. The two derived pages supply the operation, the line with the time and the word on the
 * button.
 */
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

// The mark is written by ListedPeople::takeOff; a record without it counts as still on the list.
bool isRemoved(const Value& person) { return person["isRemove"].num() == 1; }

// People on a list, each with a word that takes him off it. Who was taken off stays in sight until the page closes.
class RemovalPage : public SettingsPage {
 public:
  // m_people is filled through m_listed, since the parameter has been moved from by then; this
  // needs m_listed to be declared before m_people. The operation is kept by reference and must
  // outlive the page.
  RemovalPage(const SettingsPlace& place, std::string_view title, std::shared_ptr<ListedPeople> listed,
              const Operation& removal)
      : SettingsPage(place, title), m_listed(std::move(listed)), m_people(m_listed->left()), m_removal(removal) {
    addLeave(Leave::Back);
    // The rows reach timeLine, which is pure virtual here, so they may be filled only after the
    // derived constructor has begun. They read m_people, the copy from the opening, not the shared
    // list.
    m_table = body().add<HostTableView>().fill().rows<SettingsRow>(
        life(), [this] { return m_people.size(); },
        [this](SettingsRow& row, int at) { fillRow(row, m_people.part(at)); });
    // Watches the number left: when it falls from 5 to 4 the table reloads, still with 5 rows, one
    // of them now marked as removed.
    m_binder.watch([this] { return m_listed->left().size(); }, [this] { m_table->reload(); });
  }

 protected:
  virtual std::string timeLine(const Value& person) const = 0;
  // An empty word means that this person can't be taken off by the user; fillRow then doesn't
  // offer the button.
  virtual std::string_view wordFor(const Value& person) const { return "移除"; }
  bool isEmpty() const { return m_people.empty(); }

 private:
  void fillRow(SettingsRow& row, const Record& person) {
    const bool removed = isRemoved(person);
    const std::string_view word = removed ? "已移除" : wordFor(person);
    row.show(room().bridge().pictureUrl(person["avatar"].text("avatar_placeholder")), person["name"].text(),
             timeLine(person));
    row.offer(word, !removed && !word.empty());
    // Set again at each fill, with its own copy of the person, so that a row used for somebody
    // else doesn't act on the one it showed before.
    row.word().onTap([this, person] { remove(person); });
  }

  void remove(const Record& person) {
    if (person["kanuid"].text().empty()) return;
    ListedPeople& listed = *m_listed;
    // Tied to the list's life and not the page's, because the callback holds a bare reference to
    // the list. A reply that comes after the page has closed can thus still mark the person, as
    // long as the list is there.
    room().api().call(m_removal, {{"remoteid", person["kanuid"]}}, listed.life(),
                      [&listed, person](const ApiReply& reply) {
                        // After a failure nothing is marked, so the row keeps its word and the
                        // removal can be tried again.
                        if (reply.ok) listed.takeOff(person);
                      });
  }

  const std::shared_ptr<ListedPeople> m_listed;
  Record m_people;
  const Operation& m_removal;
  Ref<HostTableView> m_table;
  Binder m_binder;
};

class KXWolfRoomCpnSetManagerView final : public RemovalPage {
 public:
  // Ownership is read once, at opening, and only after the base is built, so wordFor mustn't be
  // called from the base constructor.
  KXWolfRoomCpnSetManagerView(const SettingsPlace& place, const std::string& title,
                              std::shared_ptr<ListedPeople> managers)
      : RemovalPage(place, title, std::move(managers), op::setRoomManagerCancel),
        m_isOwner(place.room.store().roles.checkIsRoomOwnerById()) {
    // Judged at opening only: a page whose last person is taken off keeps his row and doesn't
    // change to this view.
    if (isEmpty()) body().add<KXWolfNoDataView>().setNoDataIconAndText("empty_list", "您的房间当前没有任何管理员");
  }

 private:
  std::string timeLine(const Value& person) const override {
    return "最近进房时间:" + convertSecondToDate(room(), person["time"].whole());
  }
  // The owner can remove everybody on the list. Other users get a word only on their own row, with
  // which they resign, and none on the rest.
  std::string_view wordFor(const Value& person) const override {
    if (m_isOwner) return "移除";
    return sameId(person["kanuid"], room().store().self.getKanuId()) ? "辞职" : "";
  }
  const bool m_isOwner;
};

class KXWolfRoomCpnSetBlackView final : public RemovalPage {
 public:
  KXWolfRoomCpnSetBlackView(const SettingsPlace& place, const std::string& title, std::shared_ptr<ListedPeople> blacks)
      : RemovalPage(place, title, std::move(blacks), op::setRoomBlackListCancel) {
    if (isEmpty()) body().add<HostImageView>().image("empty_list").size(95, 95).center();
  }

 private:
  std::string timeLine(const Value& person) const override {
    // These times are in milliseconds, unlike the managers', so 1700000000000 becomes 1700000000
    // before the conversion.
    return "操作时间:" + convertSecondToDate(room(), person["time"].whole() / 1000);
  }
};

}  // namespace

// Builds a new list at each call and leaves out the marked people; the full list keeps them, and
// the order stays the same.
Record ListedPeople::left() const {
  Record left = Value::list(), all = m_people();
  for (const Record& person : all.parts()) {
    if (!isRemoved(person)) left.add(person);
  }
  return left;
}

// Counts on copies of a Record sharing their data: the person arrives by value, yet the mark has
// to be seen in the list and in the open page's copy of it.
void ListedPeople::takeOff(Record person) {
  person.set("isRemove", 1);
  // Comes after the mark, so that whoever counts left() again because of it finds one person
  // fewer.
  m_people.touch();
}

void showRoomManagers(const SettingsPlace& place, const std::string& title, std::shared_ptr<ListedPeople> managers) {
  place.container.add<KXWolfRoomCpnSetManagerView>(place, title, std::move(managers));
}
void showRoomBlacklist(const SettingsPlace& place, const std::string& title, std::shared_ptr<ListedPeople> blacks) {
  place.container.add<KXWolfRoomCpnSetBlackView>(place, title, std::move(blacks));
}

}  // namespace kx::room
