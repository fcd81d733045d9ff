/*
 * Sizes, places and starts the animations of one card, measured by the page's column width. An
 * entrance first waits half a second, then becomes a film or an SVGA player depending on how its
 * address ends. The delay and the callbacks hang on m_life, so stop() cuts off whatever is still
 * to come.
 */
#include "game_room/parts/card/CardEffects.h"

#include <charconv>
#include <utility>

#include "foundation/page/ScreenMetrics.h"
#include "game_room/parts/card/KXWolfComponentMiniCard.h"
#include "game_room/parts/card/MiniCardPage.h"
#include "platform/PageHost.h"
#include "platform/views/HostSvgaPlayer.h"

namespace kx::room {
namespace {

constexpr double EntranceDelay = 0.5;

}  // namespace

// The last "_height" counts, and ".svga" must follow its digits at once: "a_height240.svga?v=2"
// gives 240, "a_height240x.svga" gives 0. Missing digits or a number too large for an int leave
// height at 0.
double heightInName(std::string_view address) {
  constexpr std::string_view Mark = "_height";
  const std::size_t mark = address.rfind(Mark);
  if (mark == address.npos) return 0;
  const char *first = address.data() + mark + Mark.size(), *end = address.data() + address.size();
  int height = 0;
  const char* last = std::from_chars(first, end, height).ptr;
  return std::string_view(last, end).starts_with(".svga") ? std::max(height, 0) : 0;
}

Size CardEffects::area() const {
  const double width = ScreenMetrics::of(m_in.page).column;
  // The double width comes first, as 304 / 375 alone would be an integer division and give 0.
  return {width, width * 304 / 375};
}

void CardEffects::playEntrance(const Value& couple, std::function<void()> done) {
  const std::string source = couple["babyProperty"]["personalCardSvgaResource"].text();
  if (source.empty()) return done();
  m_in.page.after(EntranceDelay, m_life, [this, source, couple, done = std::move(done)] {
    if (source.ends_with(".mp4")) return playVideo(source);
    playSvga(source, couple, done);
  });
}

// Down to the lower edge of the head.
void CardEffects::playSvga(const std::string& source, const Value& couple, std::function<void()> done) {
  HostSvgaPlayer& player = m_card.add<HostSvgaPlayer>(m_in.page).size(area().width, area().height).loops(1);
  player.centerX().marginTop(KXWolfComponentMiniCard::HeadSize - area().height);
  player.imageKey({.key = "user1_avatar", .address = m_in.pictureUrl(couple["avatar"].text()), .circle = true});
  player.imageKey(
      {.key = "user2_avatar", .address = m_in.pictureUrl(couple["cpProperty"]["avatar"].text()), .circle = true});
  player.onFinished(m_life, [&player, done = std::move(done)](bool) {
    silence(player);
    done();
  });
  player.play(source);
}

void CardEffects::playVideo(const std::string& source) {
  const Size size = area();
  m_film.emplace(m_in.page, m_in.files, m_card,
                 Rect{0, KXWolfComponentMiniCard::HeadSize - size.height, size.width, size.height});
  // Resetting is posted, because this callback belongs to the film and is still running.
  m_film->play(source, [this](bool) { m_in.page.post(m_life, [this] { m_film.reset(); }); });
}

void CardEffects::playTopBar(const Value& topBar) {
  const std::string source = topBar["show_svga"].text();
  if (source.empty()) return;
  const double named = heightInName(source) * ScreenMetrics::of(m_in.page).scale,
               height = named > 0 ? named : area().height;
  const Ref<HostSvgaPlayer> player = makeRef<HostSvgaPlayer>(m_in.page);
  // The ornament's lower edge lies at 51, half the head: a height of 240 starts it at -189.
  player->size(area().width, height).centerX().marginTop(KXWolfComponentMiniCard::HeadSize / 2 - height);
  m_card.insert(player, 0);
  player->play(source);
}

}  // namespace kx::room
