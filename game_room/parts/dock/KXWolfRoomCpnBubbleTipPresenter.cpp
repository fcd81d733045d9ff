#include "game_room/parts/dock/KXWolfRoomCpnBubbleTipPresenter.h"

#include <algorithm>
#include <iterator>

#include "foundation/color/palette.h"
#include "foundation/events/EventBus.h"
#include "foundation/page/LocalSave.h"
#include "foundation/widgets/coverPage.h"
#include "game_room/core/LayerManager.h"
#include "game_room/core/RoomContext.h"
#include "game_room/core/defs/KXWolfRoomDefine.h"
#include "game_room/core/events/PageEvents.h"
#include "game_room/core/events/SeatEvents.h"
#include "platform/Host.h"
#include "platform/PageHost.h"
#include "platform/services/TextStore.h"
#include "platform/views/HostLabel.h"
#include "platform/views/PageWindow.h"

namespace kx::room {

struct KXWolfRoomCpnBubbleTipPresenter::Tip {
  BubbleShowTextType type;
  int priority;
  std::string_view text;
  GetBottomPoint::Button at = GetBottomPoint::Set;
  void (*mark)(TextStore& kept) = nullptr;  // it has been shown on this phone
};

namespace {

constexpr double Patience = 4.5;  // seconds after the last request

}  // namespace

KXWolfRoomCpnBubbleTipPresenter::KXWolfRoomCpnBubbleTipPresenter(RoomContext& room) : m_room(room) {
  room.events().on<ShowBubbleTip>(m_life, [this](const ShowBubbleTip& tip) { showBubbleTip(tip.type, tip.text); });
  // Which takes along what lies above the old game. Its host may have gone, and with him the words about his flower.
  room.events().on<SwitchModel>(m_life, [this](const SwitchModel&) {
    if (m_priority == 0) return;
    if (m_tip->at == GetBottomPoint::Rose) return dismiss();
    show(*m_tip, std::string(m_text));
  });
}

// A request that loses still keeps the tip on screen for longer.
void KXWolfRoomCpnBubbleTipPresenter::showBubbleTip(int type, const std::string& text) {
  using enum BubbleShowTextType;
  static constexpr Tip Tips[] = {
      {Type_NewFriend, 4, "你有新的密友了"},
      {Type_IntegralMall, 6, "积分商城"},
      {Type_AristocraticPrivilege, 5, "贵族特权", GetBottomPoint::Set,
       [](TextStore& kept) { setLocalSaveValue(kept, "room_noble_show_bubbles", true); }},
      {Type_SendRose, 8, "觉得主持人不错就送朵小花花吧", GetBottomPoint::Rose},
      {Type_NewNobleDriving, 3, "你有新的座驾啦~", GetBottomPoint::Set,
       [](TextStore& kept) { kept.set("KX_WOLF_SAVE_CarShow_KEY", "1"); }},
      {Type_NewAffinityFriend, 4, "你有可创建亲密关系的密友啦，快去创建吧"},
      {Type_CallFriend, 4, "召唤密友可领座驾特权福利哦〜"},
      {Type_NewAffinityFriendSucceed, 4, "你有新的亲密关系建立啦，快去看看吧"},
      {Type_ChangeAffinityFriendSucceed, 4, "你申请修改的亲密关系成功啦"},
      {Type_RoomTask, 7, "超稀有礼物可兑换", GetBottomPoint::RoomTask,
       [](TextStore& kept) { kept.set("KXWolfRoom_RoomTask_Bubble_HasShowed_Key", "1"); }},
  };
  m_patience.restart();
  m_room.page().after(Patience, m_patience, [this] { dismiss(); });
  const Tip* tip = std::ranges::find(Tips, BubbleShowTextType(type), &Tip::type);
  if (tip != std::end(Tips) && tip->priority >= m_priority) show(*tip, text.empty() ? tip->text : text);
}

void KXWolfRoomCpnBubbleTipPresenter::dismiss() {
  m_ground.reset();
  m_priority = 0;
}

void KXWolfRoomCpnBubbleTipPresenter::show(const Tip& tip, std::string_view text) {
  // Above the buttons of a game, and below a card that it has opened or opens now. Who writes has no card before him.
  PageWindow& window = m_room.page().window();
  const LAYER layer = window.isCovered() && !window.typing() ? LAYER::NORMAL : LAYER::GAME_CONTROL;
  m_ground = m_room.layers().getLayerView(layer).add<HostView>().touchable(false);
  coverPage(*m_ground);
  m_bubble.emplace(*m_ground);
  HostLabel& words = m_ground->add<HostLabel>();  // on the page it knows the fonts by which it is measured
  words.text(text).font(15).color(white()).align(Align::Center).corner(10).background(Magenta);
  words.size(words.naturalWidth() + 40, 45);

  constexpr double ButtonMiddle = 18;
  const auto corner = m_room.events().ask(GetBottomPoint{tip.at}).value_or(std::nullopt).value_or(Point{});
  m_bubble->show(words, {.at = corner + Point{ButtonMiddle, 0}});
  m_priority = tip.priority;
  m_tip = &tip;
  m_text = text;
  if (tip.mark) tip.mark(m_room.host().preferences);
}

}  // namespace kx::room
