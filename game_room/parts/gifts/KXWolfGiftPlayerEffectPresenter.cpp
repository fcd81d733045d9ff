/*
 * Collects the special effects that gift and couple events bring, and holds them in two named
 * queues until a gift has finished playing. Then giftPlayerStop() sets both queues going. Each
 * queue has its own place for the effect on show, so one sweet effect and one of the goddess queue
 * can be seen together, while those of one queue follow each other.
 */
#include "game_room/parts/gifts/KXWolfGiftPlayerEffectPresenter.h"

#include <utility>

#include "foundation/events/EventBus.h"
#include "game_room/core/RoomContext.h"
#include "game_room/core/events/GiftEvents.h"
#include "game_room/core/state/RoomInfo.h"

namespace kx::room {
namespace {

constexpr std::string_view Sweet = "SweetGiftEffect", Goddess = "GoddessGiftEffect";
constexpr int HighestSweet = 3;  // one more effect follows it

Value effectOf(const Value& gift, int level) { return gift["gift_info"]["extra"]["level_" + std::to_string(level)]; }

}  // namespace

KXWolfGiftPlayerEffectPresenter::KXWolfGiftPlayerEffectPresenter(RoomContext& room, HostView& layer)
    : m_room(room), m_layer(layer) {
  EventBus& events = room.events();
  events.on<ShowGiftEffect>(m_life, [this](const ShowGiftEffect& shown) { addGiftSweetQueue(shown.gift); });
  events.on<GiftPlayed>(m_life, [this](const GiftPlayed&) { giftPlayerStop(); });
  events.on<CoupleEffect>(m_life, [this](const CoupleEffect& couple) {
    // Couples share the queue and the place of the goddess effects, so the two kinds never
    // overlap.
    m_queues.hold(Goddess, couple.film, playIn(m_goddess, KXWolfActivityEffect::TheFirst));
  });
}

void KXWolfGiftPlayerEffectPresenter::addGiftSweetQueue(const Value& gift) {
  const Value levels = gift["extra_info"];
  if (gift["gift_info"].empty() || gift["sender"].empty() || gift["receiver"].empty() || levels.empty()) return;
  if (const Value level = levels["sweet_level"]) addSweet(gift, asInt(level));
  const Value goddess = levels["goddess_level"] ? effectOf(gift, asInt(levels["goddess_level"])) : Value();
  if (!goddess.empty()) m_queues.hold(Goddess, goddess, playIn(m_goddess, KXWolfActivityEffect::All));
}

// A run of gifts shows one.
void KXWolfGiftPlayerEffectPresenter::addSweet(const Value& gift, int level) {
  const std::string run = gift["vgift_info"]["repeatId"].text();
  // The order matters: the run is entered only after the level and its effect have been found
  // good, so a gift without an effect does not use up its run. An empty run is in the set from the
  // start and is refused here.
  if (level > HighestSweet || !effectOf(gift, level) || !m_sweetRuns.insert(run).second) return;
  const auto hold = [&](const Value& effect) {
    if (!effect) return;
    // The avatars and the level go into a copy, which leaves the gift's own record as it came.
    Record shown = effect.copy();
    shown.set("avatar", gift["sender"]["avatar"])
        .set("friendAvatar", gift["receiver"]["avatar"])
        .set("sweet_level", level);
    m_queues.hold(Sweet, shown, playIn(m_sweet, KXWolfActivityEffect::All));
  };
  hold(effectOf(gift, level));
  // A gift of level 3 holds "level_3" and then "level_4", both with a sweet_level of 3. The second
  // is left out if the gift does not have it.
  if (level == HighestSweet) hold(effectOf(gift, level + 1));
}

void KXWolfGiftPlayerEffectPresenter::giftPlayerStop() {
  m_queues.tryPlayNext(Sweet);
  m_queues.tryPlayNext(Goddess);
}

// The place is kept by reference until the queue plays, so it must be a member that lives as long
// as the queues, as m_sweet and m_goddess do.
NamedQueues::Play KXWolfGiftPlayerEffectPresenter::playIn(std::unique_ptr<KXWolfActivityEffect>& place,
                                                          KXWolfActivityEffect::EndsWith endsWith) {
  return [this, &place, endsWith](const Value& resource, const NamedQueues::Finish& finish) {
    place = std::make_unique<KXWolfActivityEffect>(m_room, *m_layer, resource, endsWith, [this, &place, finish] {
      // The place is emptied before finish(), because finish() may put the next effect into it,
      // which would then be retired instead.
      m_room.page().loop().retire(std::move(place));  // it is the one who speaks
      finish();
    });
  };
}

}  // namespace kx::room
