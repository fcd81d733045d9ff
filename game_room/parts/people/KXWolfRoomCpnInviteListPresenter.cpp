/*
 * Shows the host a sheet of people in three tabs and sends the one he picks an invitation to a
 * seat. showInviteList() builds a Sheet, and a tap on a row's button goes through invite(): with a
 * preset flag the request leaves at once, otherwise the host first chooses a seat, and for an
 * occupied guest seat he must also confirm the replacement. Lists and questions are bound to the
 * Sheet's own lifetime, but the invitations to the room's, so their replies are still reported
 * after the sheet has closed. When the sheet's view has disappeared, the Sheet is handed to the
 * page's loop.
 */
#include "game_room/parts/people/KXWolfRoomCpnInviteListPresenter.h"

#include <cmath>
#include <utility>
#include <vector>

#include "foundation/color/palette.h"
#include "foundation/events/EventBus.h"
#include "foundation/page/ScreenMetrics.h"
#include "foundation/question/QuestionCard.h"
#include "foundation/sheet/PopoverContainerView.h"
#include "game_room/core/RoomContext.h"
#include "game_room/core/actions/userCards.h"
#include "game_room/core/api/KXWolfRoomApiManager.h"
#include "game_room/core/api/RoomRows.h"
#include "game_room/core/defs/GameMode.h"
#include "game_room/core/events/SeatEvents.h"
#include "game_room/core/state/KXWolfRoomMsgDataPool.h"
#include "game_room/core/state/RoomRoles.h"
#include "game_room/core/state/RoomSwitches.h"
#include "game_room/parts/people/PeopleList.h"
#include "game_room/parts/people/TabbedPages.h"
#include "platform/PageHost.h"
#include "platform/values/Text.h"
#include "platform/views/HostActionSheet.h"
#include "platform/views/HostLinearLayout.h"

namespace kx::room {
namespace {

// The call supplies only remoteid; the other fields have their values here.
constexpr Operation GuestInvitation{"/v2/wolf/mic/invite", "roomid=$room flag=2 remoteid inviteFrom=", Toast::EmFirst,
                                    Once};

// Which seat: one of the game's, in that role, or the guest's beside the host.
struct Choice {
  std::string title;
  bool guestSeat = false;
  // Sent only for a game seat; askAboutGuest() does not use it.
  int flagRole = 0;
};

// The order counts twice: it is the order on the action sheet, and the number of the tapped item
// is the index into this list. In FLWR, item 0 sends flag_role 2 and item 1 sends flag_role 1.
std::vector<Choice> choicesFor(GameType mode) {
  switch (mode) {
    case GameType::FLWR: return {{"游戏嘉宾", false, 2}, {"游戏对象", false, 1}, {"嘉宾", true}};
    case GameType::LRMMV2: return {{"嘉宾", true}, {"拍卖嘉宾"}};
    default: return {{"嘉宾", true}, {"游戏嘉宾"}};
  }
}

}  // namespace

class KXWolfRoomCpnInviteListPresenter::Sheet {
 public:
  Sheet(RoomContext& room, HostView& parent, std::optional<int> flag, int flagRole, bool showsBack)
      : m_room(room), m_flag(flag), m_flagRole(flagRole), m_sheet(openSheet(room.page(), &parent)) {
    HostLinearLayout& panel = m_sheet->panel();
    panel.corner(10, Corners::Top).height(std::floor(533.5 * room.screen().scale)).clip();
    HostView& head = panel.add<HostView>().width(Dim::match()).height(44);
    head.add<HostLabel>().text("未上麦").font(16, Weight::Medium).color(Ink).center();
    if (showsBack)
      head.add<HostImageView>().image("back_dark").size(24, 24).left(12).centerY().onTap([this] {
        m_sheet->dismiss();
      });
    panel.add<HostView>().width(Dim::match()).height(0.5).background({240, 240, 240});
    // Made last, when the members that its page builders use, m_lists above all, exist.
    m_pages = std::make_unique<TabbedPages>(
        panel, std::vector<TabbedPages::Tab>{tab("未上麦", 1), tab("财富等级", 2), tab("贡献值", 3)}, 14);
  }
  PopoverContainerView& view() const { return *m_sheet; }

 private:
  // The outer function builds the page's list, and the function it returns opens that list. The
  // captured reference stays good while m_lists grows, because the vector holds pointers and the
  // lists themselves do not move.
  TabbedPages::Tab tab(std::string title, int filter) {
    return {std::move(title), [this, filter](HostView& page) -> std::function<void()> {
              PeopleLook look;
              look.button = "邀请";
              // Only the contribution tab, filter 3, shows a value, and its rows are 88 high
              // instead of 73 to hold it below.
              look.valued = look.valueBelow = filter == 3;
              look.rowHeight = filter == 3 ? 88 : 73;
              look.emptyTitle = "暂无数据";
              look.emptyLine = "房间里一个人都没有";
              const auto chosen = [this](const Value& user) {
                openUserCard(m_room, user["kanuid"].text(), TYPE_ROOM, 1);
              };
              PeopleList& list = *m_lists.emplace_back(std::make_unique<PeopleList>(
                  page, m_room, look, askPages(m_room, op::requestInviteList, Value::map({{"filter", filter}}), m_life),
                  chosen, [this](const Value& user) { invite(user["kanuid"].text(), user["name"].text()); }));
              return [&list] { list.open(); };
            }};
  }

  void invite(const UserId& kanuid, const std::string& name) {
    if (m_flag) {
      toGameSeat(kanuid, *m_flag, m_flagRole);
    } else {
      choose(kanuid, name);
    }
    // Counted at the tap, so also when the host then leaves the choice of seat without an answer.
    m_room.api().DDStatistic("invite002");
  }

  void choose(const UserId& kanuid, const std::string& name) {
    const std::vector<Choice> choices = choicesFor(m_room.store().getGameMode());
    std::vector<std::string> titles;
    for (const Choice& each : choices) titles.push_back(each.title);
    m_choices = std::make_unique<HostActionSheet>(m_room.page());
    const int game = m_room.store().switches.getRoomFlag();  // the choices are seats of this one
    // The callback keeps its own copy of the choices, so the item number fits the titles on
    // display even if the game mode changes meanwhile.
    m_choices->items(std::move(titles)).onChoose(m_life, [this, choices, game, kanuid, name](int item) {
      const Choice& choice = choices[std::size_t(item)];
      if (choice.guestSeat) return askAboutGuest(kanuid, name);
      toGameSeat(kanuid, game, choice.flagRole);
    });
    m_choices->show();
  }

  // An empty seat is filled without a question, and somebody already sitting there gets only a
  // toast.
  void askAboutGuest(const UserId& kanuid, const std::string& name) {
    const Value guest = m_room.store().roles.getGuestInfo();
    const std::string seated = guest["kanuid"].text();
    if (seated.empty()) return toGuestSeat(kanuid);
    if (seated == kanuid) return m_room.toast("该玩家已在嘉宾位上", 2);
    const std::string question = "【" + guest["name"].text() + "】已在麦上确认替换成【" + name + "】吗？";
    // Another may sit there by the time of the answer: then it is asked again, about him.
    const auto replace = [this, kanuid, name, seated] {
      // If A was named in the question and B sits there now, the host is asked about B. If the
      // seat has become empty, the ids differ too, and the new round invites at once.
      const bool stays = m_room.store().roles.getGuestInfo()["kanuid"].text() == seated;
      if (stays) return toGuestSeat(kanuid);
      askAboutGuest(kanuid, name);
    };
    m_question = askYesOrNo(m_room.page(), question, m_life, replace, "取消", "确定");
  }

  void toGameSeat(const UserId& kanuid, int flag, int flagRole) {
    m_room.api().call(op::sendInvite,
                      {{"remoteid", kanuid}, {"flag", std::to_string(flag)}, {"flag_role", std::to_string(flagRole)}},
                      m_room.life(), sent("发出邀请成功"));
  }
  void toGuestSeat(const UserId& kanuid) {
    m_room.api().call(GuestInvitation, {{"remoteid", kanuid}}, m_room.life(), sent("邀请成功"));
  }
  // Said also when the list was closed meanwhile.
  ServiceClient::Done sent(std::string_view toast) const {
    // Captures the room and not this, since the Sheet may be gone when the reply comes. The toast
    // is only a view of its text, so callers must pass literals or other text that outlives the
    // request.
    return [&room = m_room, toast](const ApiReply& reply) {
      if (reply.ok) room.toast(toast, 2);
    };
  }

  RoomContext& m_room;
  const std::optional<int> m_flag;
  const int m_flagRole;
  Owned<PopoverContainerView> m_sheet;
  std::vector<std::unique_ptr<PeopleList>> m_lists;
  std::unique_ptr<TabbedPages> m_pages;
  std::unique_ptr<HostActionSheet> m_choices;
  Owned<HostView> m_question;  // whether to replace the guest
  // Declared last and so destroyed first, before the lists and questions whose callbacks are bound
  // to it.
  Lifetime m_life;
};

KXWolfRoomCpnInviteListPresenter::KXWolfRoomCpnInviteListPresenter(RoomContext& room) : m_room(room) {
  room.events().on<RefreshHostInfoData>(m_life, [this](const auto&) {
    if (!m_room.store().roles.checkSelfIsHost()) hideInviteList();
  });
}
KXWolfRoomCpnInviteListPresenter::~KXWolfRoomCpnInviteListPresenter() = default;

void KXWolfRoomCpnInviteListPresenter::showInviteList(HostView& parent, std::optional<int> flag, int flagRole,
                                                      bool showsBack) {
  // Replaces a sheet that is still held; the new one is built before the old one is destroyed.
  m_sheet = std::make_unique<Sheet>(m_room, parent, flag, flagRole, showsBack);
  // This runs in a callback of a view the Sheet owns, so the Sheet is passed to the loop instead
  // of being destroyed here. Afterwards m_sheet is null and hideInviteList() does nothing.
  m_sheet->view().didDisappear(m_life, [this] { m_room.page().loop().retire(std::move(m_sheet)); });
  m_room.api().DDStatistic("invite001");
}

void KXWolfRoomCpnInviteListPresenter::hideInviteList() {
  // Only starts the closing; m_sheet is given up once the view has disappeared.
  if (m_sheet) m_sheet->view().dismiss();
}

}  // namespace kx::room
