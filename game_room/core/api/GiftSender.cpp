/*
 * Pays for gifts through the gift service and follows up on the answer, on the lack of one, or on
 * the room showing the gift. A good answer to a combo gift leads from send() to goOn(), which
 * starts the timer that closes the run. The ShowGiftEffect event feeds shown(), which releases
 * callbacks left with whenShown(). The counters m_sent, m_answered and m_askedAfter number the
 * gifts, so that mayOfferRecharge() can tell old failures from new ones. After stop(), send() and
 * goOn() do nothing.
 */
#include "game_room/core/api/GiftSender.h"

#include "foundation/api/keepCoins.h"
#include "foundation/api/sayLate.h"
#include "foundation/events/EventBus.h"
#include "game_room/core/RoomContext.h"
#include "game_room/core/api/GiftRows.h"
#include "game_room/core/api/KXWolfRoomApiManager.h"
#include "game_room/core/api/giftParams.h"
#include "game_room/core/events/GiftEvents.h"
#include "game_room/core/state/KXWolfRoomMsgDataPool.h"
#include "game_room/core/state/OwnUser.h"
#include "game_room/core/state/RoomRoles.h"
#include "game_room/core/state/SeatedUsers.h"
#include "game_room/core/state/smallRoom.h"
#include "platform/Host.h"
#include "platform/values/Json.h"

namespace kx::room {
namespace {

constexpr double ComboTime = 3, ToastTime = 2;
constexpr std::string_view NetworkTrouble = "网络异常，请稍后重试";
constexpr std::string_view MaybePaid = "网络异常，重新赠送前请先查看余额";
constexpr Operation sendGift{"/v1/vgift/service/sendGift",
                             "app_id remote_id gift_id num scene_id is_package biz_params",
                             Toast::None,
                             Traced,
                             "",
                             Service::Gift};
// For a gift outside of a run, where a second tap is taken as the same gift: Once keeps a repeat
// from being sent while the answer is out. The path, fields and toast come from sendGift, so both
// rows stay alike.
constexpr Operation sendOneGift{sendGift.path, sendGift.fields, sendGift.toast, sendGift.rules | Once, "",
                                Service::Gift};
constexpr Operation getLastRepeat{"/v1/vgift/service/getLastRepeat",
                                  "app_id remote_id gift_id scene_id=$room is_package=0 biz_params",
                                  Toast::None,
                                  0,
                                  "",
                                  Service::Gift};

Value jsonOf(const Value& params) { return params.empty() ? Value() : Value(toJson(params)); }
// Built from texts, so the number 8 and the text "8" lead to the same key, such as "8 for 100".
std::string nameOf(const Value& giftId, const Value& receiver) { return giftId.text() + " for " + receiver.text(); }

}  // namespace

GiftSender::GiftSender(RoomContext& room) : m_room(room), m_timer(room.page().loop(), ComboTime, 1) {
  room.events().on<ShowGiftEffect>(m_life, [this](const ShowGiftEffect& gift) { shown(gift.gift); });
}

bool GiftSender::Run::operator==(const Run& other) const {
  return appId.num() == other.appId.num() && receiver.num() == other.receiver.num() &&
         giftId.num() == other.giftId.num();
}

void GiftSender::send(const Gift& gift, const LifeSign& owner, std::function<void(const ApiReply&)> done,
                      bool showsFailure) {
  if (m_isOver) return;
  const bool isSmall = isSmallRoom(m_room);
  const Value own = isSmall ? coupleParams(m_room).merge(gift.params) : gift.params;
  const Value params = isSmall ? own : giftParams(m_room, gift.receiver).merge(own);
  const Run run{gift.appId, gift.receiver, gift.giftId};
  const KXWolfRoomMsgDataPool& store = m_room.store();
  Host& host = m_room.host();
  ++m_sent;
  const std::string name = nameOf(gift.giftId, gift.receiver);
  // An earlier showing must not count for this gift: whenShown() would then report it as sold
  // before the room has shown it.
  m_shown.erase(name);
  // Whoever pays again hears of that. If it is refused, he still hears of the one before.
  const auto before = m_unheard.extract(name);
  // Called under the host's life, so the balance is still kept when the answer finds the room
  // gone.
  const auto keeps = [coins = keepCoins(host, gift.price),
                      late = sayLate(host, m_room.life(), "", MaybePaid)](const ApiReply& reply) {
    coins(reply);
    late(reply);
  };
  m_room.api().call(gift.isCombo || gift.isEachMeant ? sendGift : sendOneGift,
                    {{"app_id", gift.appId.text()},
                     {"remote_id", gift.receiver.text()},
                     {"gift_id", gift.giftId.text()},
                     {"num", std::to_string(gift.num)},
                     {"scene_id", isSmall ? store.getParentId() : store.getRoomId()},
                     {"is_package", gift.isPackage ? Value(std::to_string(*gift.isPackage)) : Value()},
                     {"biz_params", jsonOf(params)}},
                    host.life(), keeps, m_room.life(),
                    [this, run, own, isCombo = gift.isCombo, refused = gift.refused, owner, showsFailure, sent = m_sent,
                     before = before ? before.mapped() : nullptr, done = std::move(done)](const ApiReply& reply) {
                      // Taken before done runs, since the caller may leave the room there and
                      // `this` would be gone. The sign is asked again after whenShown(), which can
                      // run `before` at once.
                      const LifeSign room = m_room.life();
                      // Set while done runs, so that mayOfferRecharge() knows which gift has
                      // failed.
                      m_answered = sent;
                      coinsChanged();
                      if (done && owner.on()) done(reply);
                      if (room.on() && before && !reply.ok && !reply.isLost())
                        whenShown(run.giftId, run.receiver, before);
                      if (!room.on()) return;
                      m_answered.reset();
                      if (reply.ok && isCombo && reply.reply["ec"].num() == 0) goOn(run, own);
                      // A lost answer is not ok either, so it has to leave here, before the toast
                      // for refusals.
                      if (reply.isLost()) return tellLost();
                      if (reply.ok || !showsFailure || reply.lacksCoins()) return;
                      const std::string_view otherwise = refused.empty() ? NetworkTrouble : refused;
                      m_room.toast(reply.message.empty() ? otherwise : reply.message, ToastTime);
                    });
  coinsChanged();
}

void GiftSender::coinsChanged() const { m_room.events().post(CoinsChanged{}); }

void GiftSender::countCoins() const {
  m_room.api().call(op::getBalance, {}, m_room.host().life(), keepCoins(m_room.host()), m_room.life(),
                    [this](const ApiReply&) { coinsChanged(); });
}

// It may have been paid: the user is told to look at his balance. Several may be lost at once: one word about it is
// enough.
void GiftSender::tellLost() {
  const double now = m_room.page().now();
  if (now < m_lostToldUntil) return;
  m_lostToldUntil = now + ToastTime;
  m_room.toast(MaybePaid, ToastTime);
}

void GiftSender::whenShown(const Value& giftId, const Value& receiver, std::function<void()> sold) {
  const std::string gift = nameOf(giftId, receiver);
  if (m_shown.contains(gift)) return sold();
  m_unheard[gift] = std::move(sold);
}

void GiftSender::shown(const Value& push) {
  if (!sameId(push["sender"]["kanuid"], m_room.store().self.getKanuId())) return;
  const std::string gift = nameOf(push["gift_info"]["productid"], push["receiver"]["kanuid"]);
  m_shown.insert(gift);
  // Taken out of the map before it runs, so a second showing finds nothing and the callback may
  // itself call send() or whenShown().
  if (const auto unheard = m_unheard.extract(gift)) unheard.mapped()();
}

bool GiftSender::mayOfferRecharge() {
  // With gifts 1 to 3 on their way, the answer to 1 may ask and sets m_askedAfter to 3; the
  // answers to 2 and 3 are then turned down, while gift 4 may ask again. Outside of an answer
  // m_answered is empty and the question is allowed.
  if (m_answered && *m_answered <= m_askedAfter) return false;
  m_askedAfter = m_sent;
  return true;
}

void GiftSender::goOn(const Run& run, const Value& params) {
  if (m_isOver) return;
  // m_run stays set after the timer has closed it, so the next different gift closes it once more,
  // with the new gift's params.
  if (m_run && !(*m_run == run)) close(*m_run, params);
  m_run = run;
  m_timer.start([this] { close(*m_run, {}); });
}

void GiftSender::stop() {
  // Answers still on their way can reach goOn(), which this keeps from starting the timer again.
  m_isOver = true;
  m_timer.stop();
  m_run.reset();
}

void GiftSender::close(const Run& run, const Value& params) const {
  m_room.api().call(getLastRepeat, {{"app_id", run.appId.text()},
                                    {"remote_id", run.receiver.text()},
                                    {"gift_id", run.giftId.text()},
                                    {"biz_params", jsonOf(params)}});
}

}  // namespace kx::room
