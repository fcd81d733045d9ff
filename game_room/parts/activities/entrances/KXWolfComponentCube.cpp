/*
 * Shows the magic cube as a small web page inside a movable button and keeps it in step with the
 * server. The first load builds the button, hidden, and asks for the cube's address; later pushes
 * for this room either feed the running page or ask again. Replies and pushes meet in show(),
 * which creates the page or sends it news. Restarting m_asked cuts off older requests, and each
 * change of visibility is posted so that other entrances can move aside.
 */
#include "game_room/parts/activities/entrances/KXWolfComponentCube.h"

#include <utility>

#include "foundation/events/EventBus.h"
#include "foundation/page/PageParams.h"
#include "foundation/page/ScreenMetrics.h"
#include "game_room/core/KXWolfBridge.h"
#include "game_room/core/LayerManager.h"
#include "game_room/core/RoomContext.h"
#include "game_room/core/api/KXWolfRoomApiManager.h"
#include "game_room/core/api/RoomRows.h"
#include "game_room/core/events/ActivityEvents.h"
#include "game_room/core/events/ChannelEvents.h"
#include "game_room/core/state/KXWolfRoomMsgDataPool.h"
#include "game_room/parts/activities/activityLook.h"
#include "platform/Host.h"
#include "platform/services/HostEventChannel.h"
#include "platform/views/HostImageView.h"

namespace kx::room {
namespace {

constexpr std::string_view Category = "2001", WasShown = "isFirstShowMagicCube";
constexpr double CubeWidth = 114, CubeHeight = 65;
// Above the apply button, the activities and the box of the web activities.
constexpr double AboveOthers = 36 + 8 + 8 + 42 + 108 + 8;

bool isOn(const Value& data, std::string_view key) { return data[key].num() == 1; }

}  // namespace

// Whoever comes back from the small window has seen it fly in, if it was there before.
void KXWolfComponentCube::init() {
  const std::string from = m_room.params().text("inner_source");
  if (from == "xiaochuangjinfang" || from == "new-xiaochuang") {
    // show() stores "0" under this key, which makes m_isFirst false here, so the cube does not fly
    // in a second time.
    m_isFirst = Value(m_room.bridge().getBusinessDataFromNative(WasShown).value_or("")).num(1) != 0;
  } else {
    // Entering in any other way wipes the mark, so the next cube counts as the first.
    m_room.bridge().setBusinessDataToNative(WasShown, "");
  }
  // The web view takes no touches itself, so a tap on the button has to be passed on to the page
  // as an event.
  const auto tapped = [this] { m_room.host().events.post("wolf_cube_click", eventMessage(Value::map(), WebSide)); };
  m_frame = m_room.layers().getLayerView().add<KXWolfRoomTouchMoveFloatButton>(
      m_room.page(), Rect{0, 0, CubeWidth, CubeHeight}, tapped);
  m_frame->reach(4, m_room.screen().statusBarHeight).size(CubeWidth, CubeHeight);
  // Hidden until show() has something to show. As m_told is still empty, this also tells the
  // listeners at once that there is no cube.
  setContentGone(true);
  changePosition();
  m_room.events().on<UpdateCube>(m_life, [this](const UpdateCube& update) {
    // Pushes that name another room are dropped.
    if (sameId(update.cube["roomid"], m_room.store().getRoomId())) pushed(update.cube);
  });
  m_room.host().events.on(channel::CloseCubeWebView, m_life, [this](const Value&) { closeAllMagicCubeEntrance(); });
}

void KXWolfComponentCube::changePosition() {
  if (!m_frame) return;
  m_isRight = !hidesEntrances(m_room);
  m_frame->moveHome({});
  // The old margins have to go before the new one is set. Otherwise a change of sides would leave
  // the button tied to both left and right.
  m_frame->gravity({}).margin({});
  if (m_isRight) {
    m_frame->right(EntranceMargin);
  } else {
    m_frame->left(EntranceMargin);
  }
  // On the right the cube stands 210 above the dock to clear the other entrances; on the left it
  // sits directly on the dock.
  m_frame->bottom(dockHeight(m_room) + (m_isRight ? AboveOthers : 0));
}

// ---- What the server says

// Phones without web pages have no cube.
void KXWolfComponentCube::loadMagicCubeInfoBefore(const Value& wheelStatus) {
  if (!m_room.host().makeWebView) return;
  if (!m_frame) init();
  ask(wheelStatus);
}

void KXWolfComponentCube::pushed(const Value& push) {
  if (!isOn(push, "showWebview")) return;
  // This push is newer than any answer still on its way, so that request is ended and cannot bring
  // back older data.
  m_asked.restart();
  if (!isOn(push, "status")) return closeAllMagicCubeEntrance();
  // A running page needs only the news. Without one the address is missing, and the server has to
  // be asked for it.
  if (isEntranceShowing() && m_web) return show(push, m_isFirst);
  ask(push);
}

void KXWolfComponentCube::ask(const Value& known) {
  m_room.api().call(op::getMagicCubeInfo, {{"category", Category}, {"getCartoon", m_isFirst}}, m_asked,
                    [this, known](const ApiReply& reply) {
                      // Without a usable answer the data already known has to do. show() ignores
                      // it unless its own showWebview is 1.
                      if (!reply.ok || !isOn(reply.data, "showWebview")) return show(known, m_isFirst);
                      if (!isOn(reply.data, "status")) return closeAllMagicCubeEntrance();
                      if (reply.isLate) m_web.reset();  // it shows what was known without the answer
                      // The answer is laid over a copy of what was known: url and showWebview are
                      // replaced, big_icon only if a cartoon came, and other fields such as info
                      // stay.
                      Record data = known.isMap() ? known.copy() : Value::map();
                      const Value cartoon = reply.data["cartoon"];
                      if (cartoon) data.set("big_icon", cartoon["bigIcon"]);
                      // A show() that ran in the meantime has cleared m_isFirst, so a late answer
                      // with a cartoon does not start the flight.
                      show(data.set("url", reply.data["url"]).set("showWebview", 1), cartoon && m_isFirst);
                    });
}

// ---- What is to be seen

void KXWolfComponentCube::show(Value data, bool fliesIn) {
  if (!isOn(data, "showWebview")) return;
  m_room.bridge().setBusinessDataToNative(WasShown, "0");
  m_isFirst = false;
  // Has to be read before setContentGone(false), which makes the entrance count as showing.
  const bool wasThere = isEntranceShowing();
  setContentGone(false);
  if (m_web) {
    const Value info = data["info"];
    const Value news = Value::map({{"info", info ? info.show() : ""}, {"category", Category}});
    // The page that exists keeps its address and gets the new data as an event, so it is not
    // loaded again.
    m_room.host().events.post("wheel_data_change", eventMessage(news, WebSide));
  } else {
    m_web = std::make_unique<RoomWebPage>(m_room, *m_frame);
    // Touches fall through to the button, which can then be dragged and tapped.
    if (m_web->view()) m_web->view()->touchable(false);
    loadUrl(data["url"].text());
  }
  // The callback given to loadUrl() moves m_web away, so it is checked once more before use.
  if (!m_web || !m_web->view()) return;
  const bool waits = fliesIn && !wasThere;
  m_web->view()->hidden(waits);
  if (waits) flyIn(data["big_icon"].text());
}

void KXWolfComponentCube::loadUrl(std::string address) {
  const std::size_t query = address.find('?');
  // "u" becomes "u?isleft=0", "u?a=1" becomes "u?a=1&isleft=0", and an address that already ends
  // in a question mark gets no second separator. The side comes from m_isRight, which
  // changePosition() has set by then.
  if (query == address.npos) address += '?';
  if (query != address.npos && !address.ends_with('?')) address += '&';
  m_web->load(address + (m_isRight ? "isleft=0" : "isleft=1"), [this] {
    // The callback belongs to the page it gets rid of, so the page is handed to the loop instead
    // of being destroyed while its own callback runs. m_web is empty afterwards, and the next
    // show() builds a new one.
    m_room.page().loop().retire(std::move(m_web));
    setContentGone(true);
  });
}

// The cube shows itself in the middle, behind any card, then goes to its place.
void KXWolfComponentCube::flyIn(const std::string& picture) {
  HostView& layer = m_room.layers().getLayerView();
  const Ref<HostImageView> cube(
      layer.add<HostImageView>().image(picture).fit(PictureFit::Fit).size(160, 160).center().touchable(false));
  // The picture has only just been added, so its frame is measured in a later turn of the loop,
  // once it has been laid out.
  m_room.page().post(m_life, [this, cube] {
    const Point way = m_frame->frameInWindow().center() - cube->frameInWindow().center();
    HostAnimation flight = m_room.page().animate(*cube);
    // The picture stays for a second, then shrinks from 160 to 64 on its way, about the height of
    // the cube it turns into.
    flight.x(0, way.x).y(0, way.y).scale(1, 0.4).after(1).seconds(0.6).onEnd(m_life, [this, cube](bool) {
      cube->removeFromParent();
      // The cube may have been closed during the flight, in which case there is no page left to
      // uncover.
      if (m_web && m_web->view()) m_web->view()->hidden(false);
    });
    flight.start();
  });
}

void KXWolfComponentCube::setContentGone(bool gone) {
  // Posts only on a change. The first call always counts as one, because an empty optional equals
  // neither true nor false.
  if (std::exchange(m_told, gone) != gone) {
    m_room.host().events.post(EntranceChanged, eventMessage(Value::map({{"status", gone ? "0" : "1"}})));
  }
  m_frame->gone(gone);
}

void KXWolfComponentCube::closeAllMagicCubeEntrance() {
  if (!m_frame) return;
  m_asked.restart();  // a late answer opens it no more
  m_web.reset();
  setContentGone(true);
}

}  // namespace kx::room
