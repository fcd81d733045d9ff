/*
 * Shows the queue button in states 1 to 6 and opens the queue sheet as different viewers, all on a
 * room context of its own. The buttons get fixed queue data when they are built. A viewer's pill
 * writes that viewer's role into the room's store, builds a presenter, posts the queue and the
 * gift as events and then shows the sheet. One more pill feeds the banners directly.
 */
#include "app/gallery/QueueWall.h"

#include "app/gallery/look.h"
#include "foundation/events/EventBus.h"
#include "game_room/core/LayerManager.h"
#include "game_room/core/events/SeatEvents.h"
#include "game_room/core/state/KXWolfRoomMsgDataPool.h"
#include "game_room/core/state/OwnUser.h"
#include "platform/PageHost.h"
#include "platform/values/Json.h"
#include "platform/views/HostLinearLayout.h"

namespace kx::gallery {
namespace {

using namespace room;

constexpr std::string_view Common =
    R"([{"kanuid": "3", "name": "星河入梦", "avatar": "sun", "flagRole": 2, "sex": "F", "age": 22, "nobleLevel": 105},
        {"kanuid": "4", "name": "面具先生", "avatar": "masked_avatar", "flagRole": 2, "maskState": 1},
        {"kanuid": "5", "name": "一个名字很长很长很长的人在这里排队等上麦", "avatar": "moon", "flagRole": 1, "sex": "M", "age": 31}])";
constexpr std::string_view Priority =
    R"([{"kanuid": "6", "name": "青禾", "avatar": "moon", "flagRole": 2, "sex": "F", "age": 19, "score": 520},
        {"kanuid": "8", "name": "云野", "avatar": "star", "flagRole": 2, "sex": "M", "age": 24, "score": 52}])";
constexpr std::string_view Gift =
    R"({"candidateGiftId": "8", "candidateGiftName": "玫瑰", "candidateGiftIcon": "rose", "candidateGiftPrice": 52})";

}  // namespace

// The room is built from m_settings and the banners from the room, so the class has to declare
// them in that order.
QueueWall::QueueWall(HostView& in, PageHost& page) : m_room(page, m_settings), m_banners(m_room) {
  m_room.layers().initContainer();
  HostView& column = addWall(in);
  addButtons(column);
  addSheets(column);
}

void QueueWall::addButtons(HostView& column) {
  HostView& card = addCard(column, "申请按钮");
  HostView& place = card.add<HostView>().width(Dim::match()).height(84);
  // States 1 and 4 get an empty queue, 2, 3 and 5 the common one, and 6 a queue with only priority
  // entries.
  const MicQueue nobody, some{.common = parseJson(Common)}, paid{.priority = parseJson(Priority)};
  for (int state = 1; state <= 6; ++state) {
    const MicQueue& queue = state == 6 ? paid : state == 1 || state == 4 ? nobody : some;
    auto& button = m_buttons.emplace_back(std::make_unique<KXWolfRoomCpnApplyMic>(m_room, [] {}));
    button->setupViewFun(ApplyState(state), queue);
    // Lays the buttons out three to a row: state 5 gives column 4 % 3 = 1 and row 4 / 3 = 1, so
    // left 104 and top 46.
    button->view()->left((state - 1) % 3 * 104).top((state - 1) / 3 * 46);
    place.insert(button->view());
  }
}

void QueueWall::addSheets(HostView& column) {
  HostView& card = addCard(column, "排队面板");
  const auto add = [&](std::string_view who, int mode, bool isHost, bool manages) {
    // Copies the arguments, because the tap comes long after add has returned.
    addPill(card, who, Sky).onTap([=, this] { open(mode, isHost, manages); });
  };
  add("观众", 15, false, false);
  add("管理", 15, false, true);
  add("主持", 15, true, true);
  add("两队", 12, false, true);
  addPill(card, "新人进入").onTap([this] { m_banners.enqueue(parseJson(Priority)[0], true); });
}

// Makes the user of this device the host, a manager, both or neither by putting their own id, or
// another one, into the room's info. This comes before the presenter is built, so the presenter
// starts with the right role.
void QueueWall::open(int mode, bool isHost, bool manages) {
  const std::string self = m_room.store().self.getKanuId();
  m_room.store().setRoomInfo(Value::map({{"model_type", mode},
                                         {"host_info", Value::map({{"kanuid", isHost ? self : "2"}})},
                                         {"manager_lists", manages ? Value::list({self}) : Value::list()}}));
  // The new presenter is complete before the assignment destroys the previous one. The events
  // follow the assignment, so they are posted when the old sheet's presenter is gone, and show
  // comes last, after the data.
  m_queue = std::make_unique<KXWolfRoomCpnMicSequencePresenter>(
      m_room, MicQueueQuestions{[](int) { return false; }, [](const std::string&) { return true; }});
  m_room.events().post(ApplyQueueChanged{parseJson(Common), parseJson(Priority)});
  m_room.events().post(ApplyGiftChanged{parseJson(Gift)});
  m_queue->show();
}

}  // namespace kx::gallery
