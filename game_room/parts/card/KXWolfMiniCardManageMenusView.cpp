/*
 * Offers the owner and managers of a room what they may do with the user of a card, and carries
 * out the chosen row. show takes the rows from the card's subtype, and chosen leads to invite, to
 * changeManager or, after a question, to remove. Role changes and removals are sent under the
 * host's life with a second callback under m_life: the first says the answer even when the card
 * has gone, the second touches the card only while this view lives. A role change writes the new
 * subtype into the card, from which the next show builds its rows.
 */
#include "game_room/parts/card/KXWolfMiniCardManageMenusView.h"

#include <algorithm>
#include <utility>

#include "foundation/toast/KZToast.h"
#include "platform/Host.h"
#include "platform/PageHost.h"

namespace kx::room {
namespace {

constexpr int GuestFlag = 2;

}  // namespace

std::vector<ManageItem> manageItems(int subtype, bool playsGame) {
  using enum ManageItem;
  std::vector<ManageItem> items;
  switch (subtype) {
    case NobodyOnSelf:
    case NobodyOnUser: return {};
    // Returns before the filter below, so all four rows stay, also during a game.
    case UnknownCase: return {InviteGuest, Manager, Kick, Block};
    case OwnerOnManager: items = {InviteGuest, Manager}; break;
    case OwnerOnUser: items = {InviteGuest, Manager, Kick, Block}; break;
    case ManagerOnUser: items = {InviteGuest, Kick, Block}; break;
    // Left for ManagingSelf, ManagerOnOwner and ManagerOnManager.
    default: items = {InviteGuest};
  }
  // A game has no guest's seat: OwnerOnManager then keeps only Manager, and ManagerOnManager keeps
  // nothing, so no sheet opens.
  if (playsGame) std::erase(items, InviteGuest);
  return items;
}

KXWolfMiniCardManageMenusView::KXWolfMiniCardManageMenusView(const MiniCardPage& in, MiniCardData& card,
                                                             std::function<void()> removeCard)
    : m_in(in), m_card(card), m_removeCard(std::move(removeCard)), m_sheet(in.page) {}

void KXWolfMiniCardManageMenusView::show() {
  const std::vector<ManageItem> items = manageItems(m_card.subtype, m_in.playsGame());
  if (items.empty()) return;
  // Read once for both the row's text and its action, so that the two agree even if the subtype
  // changes while the sheet is open.
  const bool isManager = m_card.subtype == OwnerOnManager;
  // Indexed by the value of ManageItem, so the order must be that of the enum.
  const std::string texts[] = {"请上嘉宾", isManager ? "取消管理" : "设为管理", "踢出房间", "加黑名单"};
  std::vector<std::string> rows;
  for (const ManageItem item : items) rows.push_back(texts[std::size_t(item)]);
  // The row is an index into the items as shown; for ManagerOnUser row 1 is Kick, not Manager.
  // Hence the copy of that very list.
  m_sheet.items(std::move(rows)).onChoose(m_life, [this, items, isManager](int row) {
    chosen(items[std::size_t(row)], isManager);
  });
  m_sheet.show();
}

// ---- What came of it is said also when the card was closed meanwhile.

void KXWolfMiniCardManageMenusView::chosen(ManageItem item, bool isManager) {
  const Value whom = Value::map({{"roomid", m_card.opened.roomid}, {"remoteid", m_card.opened.kanuid}});
  switch (item) {
    case ManageItem::InviteGuest: return invite();
    case ManageItem::Manager: return changeManager(!isManager);
    case ManageItem::Kick:
      return confirm("确定要将" + m_card.person.name + "踢出房间吗？",
                     [this, whom] { remove(kicKRoomAPI, whom, "踢人成功"); });
    case ManageItem::Block:
      return confirm("确定要将" + m_card.person.name + "加入黑名单吗？",
                     [this, whom] { remove(addBlackAPI, whom.copy().set("type", "1"), "已加入黑名单"); });
  }
}

// As the row said, which may be older than the answer to an earlier change.
void KXWolfMiniCardManageMenusView::changeManager(bool appoints) {
  const Value fields = Value::map(
      {{"roomid", m_card.opened.roomid}, {"remoteid", m_card.opened.kanuid}, {"type", appoints ? "1" : "2"}});
  m_in.provider.call(setManagerAPI, fields, m_in.page.host().life(), sayAnswer(m_in.page), m_life,
                     [this, appoints](const ApiReply& reply) {
                       // After a refusal the subtype stays, and the next sheet offers the same
                       // change again.
                       if (isDone(reply)) m_card.subtype = appoints ? OwnerOnManager : OwnerOnUser;
                     });
}

// Takes the user out of the room.
void KXWolfMiniCardManageMenusView::remove(const Operation& operation, const Value& fields, std::string_view done) {
  m_in.provider.call(operation, fields, m_in.page.host().life(), sayAnswer(m_in.page, done), m_life,
                     [this](const ApiReply& reply) {
                       if (isDone(reply)) m_removeCard();
                     });
}

void KXWolfMiniCardManageMenusView::invite() {
  const std::string guest = m_in.guestName();
  if (guest.empty()) return sendInvitation();
  // The page tells only the guest's name, so the name decides whether it is the same user.
  if (guest == m_card.person.name) return KZToast(m_in.page, "该玩家已在嘉宾位上", CardToast);
  // Another may sit there by the time of the answer: then it is asked again, about him.
  confirm("当前嘉宾为 " + guest + " 确定替换成 " + m_card.person.name + " 吗？", [this, guest] {
    // If B has replaced A meanwhile, invite asks anew about B; if the seat has become free, it
    // sends without a question.
    if (m_in.guestName() == guest) return sendInvitation();
    invite();
  });
}

// Asked under the page's life, so the words are shown after the card has closed as well. By then
// this view may be gone: the page is captured on its own, and `this` is used only once `card` is
// on.
void KXWolfMiniCardManageMenusView::sendInvitation() {
  m_in.provider.inviteMicAPI(m_card.opened.roomid, GuestFlag, m_card.opened.kanuid, "", m_in.page.life(),
                             [this, &page = m_in.page, card = LifeSign(m_life)](const std::string& words) {
                               if (words.empty()) return;
                               KZToast(page, words, CardToast);
                               if (card.on()) m_removeCard();
                             });
}

// The alert is held in m_question while it is open, and a new question replaces the one before.
void KXWolfMiniCardManageMenusView::confirm(const std::string& message, std::function<void()> action) {
  m_question = std::make_unique<HostAlert>(m_in.page);
  m_question->title("提示").message(message).button("取消").button("", m_life, std::move(action)).show();
}

}  // namespace kx::room
