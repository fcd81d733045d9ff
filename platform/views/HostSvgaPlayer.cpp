/*
 * Takes an SVGA movie from its source to the screen. play() asks for the movie, loaded() keeps it
 * and calls begin(), which times the end and has frames watched until ended(), stop() or giveUp()
 * brings the player to rest. Which frame is shown follows from the page's clock less m_begun, so
 * late or missed frames never slow the movie. A pending load and the timer of the end both hang on
 * m_play: restarting it is how an earlier play is kept from reporting into a later one.
 */
#include "platform/views/HostSvgaPlayer.h"

#include <algorithm>
#include <cmath>
#include <utility>

#include "platform/Host.h"
#include "platform/PageHost.h"
#include "platform/services/Slot.h"
#include "platform/views/Animator.h"
#include "platform/views/StyledText.h"
#include "platform/views/SvgaMovie.h"
#include "platform/views/SvgaMovies.h"

namespace kx {

// Both handlers sit in one block on the heap so that giveUp() can hand them on in one move while
// the player itself goes away.
struct HostSvgaPlayer::Ends {
  Slot<> loaded;
  Slot<bool> finished;
};

HostSvgaPlayer::HostSvgaPlayer(PageHost& page)
    : m_page(page), m_pageLives(page.life()), m_ends(std::make_unique<Ends>()) {
  touchable(false);
}

HostSvgaPlayer::~HostSvgaPlayer() { giveUp(); }

void HostSvgaPlayer::silenced() {
  giveUp();
  clear();
}

// Queues of effects wait for the end of a play, also when its view is gone before.
void HostSvgaPlayer::giveUp() {
  // Idle means that the last play has reported or was stopped, so silenced() followed by the
  // destructor reports once. m_pageLives is asked first because m_page may no longer be there.
  if (m_state == Idle || !m_pageLives.on()) return;
  rest();
  // The fresh block leaves the player without handlers: those set so far belong to the play that
  // is given up.
  std::shared_ptr<Ends> ends = std::exchange(m_ends, std::make_unique<Ends>());
  // Posted under the page's life, since m_play goes with the player and the report must outlast
  // it.
  m_page.post(m_page.life(), [ends] { ends->finished.fire(false); });
}

// ---- Settings

HostSvgaPlayer& HostSvgaPlayer::loops(int times) {
  // Read by begin(), so a change during a play counts from the next one.
  m_loops = times;
  return *this;
}

HostSvgaPlayer& HostSvgaPlayer::clearAfterStop(bool clear) {
  m_clears = clear;
  return *this;
}

HostSvgaPlayer& HostSvgaPlayer::keepLastFrame(bool keep) {
  m_keepsLast = keep;
  return *this;
}

HostSvgaPlayer& HostSvgaPlayer::fit(PictureFit fit) {
  m_fit = fit;
  redraw();
  return *this;
}

HostSvgaPlayer& HostSvgaPlayer::textKey(SvgaText text) {
  const std::string key = text.key;
  m_texts.insert_or_assign(key, std::move(text));
  redraw();
  return *this;
}

HostSvgaPlayer& HostSvgaPlayer::imageKey(SvgaImage image) {
  const std::string key = image.key;
  // Looked up once here and kept beside its settings, so that drawing needs no search by address.
  PicturePtr picture = m_page.host().pictures.find(image.address);
  m_images.insert_or_assign(key, std::pair(std::move(image), std::move(picture)));
  redraw();
  return *this;
}

HostSvgaPlayer& HostSvgaPlayer::onLoaded(const LifeSign& owner, std::function<void()> handler) {
  m_ends->loaded(owner, std::move(handler));
  return *this;
}

HostSvgaPlayer& HostSvgaPlayer::onFinished(const LifeSign& owner, std::function<void(bool)> handler) {
  m_ends->finished(owner, std::move(handler));
  return *this;
}

// ---- Playing

void HostSvgaPlayer::play(std::string_view source) {
  // Drops a load that is still under way, so the play before cannot come back through loaded().
  stop();
  m_state = Loading;
  m_page.host().movies.load(source, m_play, [this](SvgaMovies::Movie movie) { loaded(std::move(movie)); });
}

void HostSvgaPlayer::loaded(std::shared_ptr<const SvgaMovie> movie) {
  // The handlers below may let go of the view; this keeps it until the method returns.
  const Ref<HostView> kept(*this);
  if (!movie) {
    // Idle before the report, so that a handler may start the next play.
    m_state = Idle;
    return m_ends->finished.fire(false);
  }
  m_movie = std::move(movie);
  redraw();
  layoutChanged();
  begin(0);
  // Told last, when the movie already runs: a handler that calls stop() or stepTo() then has the
  // last word.
  m_ends->loaded.fire();
}

void HostSvgaPlayer::begin(double part) {
  m_play.restart();
  m_state = Playing;
  // Beginning inside a loop moves the start back: at part 0.25 of a 2 s movie it lies 0.5 s ago,
  // and three loops end after 2 * (3 - 0.25) = 5.5 s.
  m_begun = m_page.now() - part * m_movie->seconds;
  showNow();
  if (m_loops != Forever) m_page.after(m_movie->seconds * (m_loops - part), m_play, [this] { ended(); });
  watchFrames();
}

void HostSvgaPlayer::rest() {
  m_play.restart();
  m_state = Idle;
  // After the change of state, which watchFrames() reads to see that nothing more is to be
  // watched.
  watchFrames();
}

// In no window it goes on without being drawn. Where something else has the screen painted between two frames, such as
// a film below, the next one comes with that: it is late by less than its own length.
void HostSvgaPlayer::watchFrames() {
  // Called on each change of state or window; the restart keeps it from being registered twice.
  m_frames.restart();
  if (m_state != Playing || !window()) return;
  m_page.host().animator.eachFrame(m_frames, [this](double now) {
    showNow();
    const double each = m_movie->seconds / std::max(1, m_movie->frames);
    const double rest = each - std::fmod(now - m_begun, each);
    // With 20 frames in 2 s, each lasts 0.1 s. At 0.005 s into one, the remaining 0.095 is
    // returned; at 0.03 s, the remaining 0.07 is below 0.09 and the full 0.1 is returned.
    return rest < 0.9 * each ? each : rest;
  });
}

void HostSvgaPlayer::showNow() {
  const int frame = m_movie->frameAt(m_page.now() - m_begun);
  if (std::exchange(m_frame, frame) != frame) redraw();
}

void HostSvgaPlayer::ended() {
  const Ref<HostView> kept(*this);
  rest();
  if (m_keepsLast || !m_clears) {
    // Set by hand, as frameAt() starts over at 0 once the full time has passed.
    m_frame = std::max(0, m_movie->frames - 1);
    redraw();
  } else {
    clear();
  }
  // After clear(), which would otherwise wipe a movie that the handler has just put in place.
  m_ends->finished.fire(true);
}

void HostSvgaPlayer::stop() {
  rest();
  // Looks at m_clears alone: keepLastFrame() holds for an end, not for a stop.
  if (m_clears) clear();
}

void HostSvgaPlayer::clear() {
  if (!m_movie) return;
  // Asked for while the movie still gives the view its size; without it measureContent() is empty.
  redraw();
  m_movie = nullptr;
  layoutChanged();
}

void HostSvgaPlayer::stepTo(double part, bool andPlay) {
  if (!m_movie) return;
  part = std::clamp(part, 0., 1.);
  if (andPlay) return begin(part);
  rest();
  // Part 1 would give one frame too many: of 20 frames, 0.5 shows number 10 and 1 shows 19.
  m_frame = std::min(int(part * m_movie->frames), std::max(0, m_movie->frames - 1));
  redraw();
}

// ---- Looks

Size HostSvgaPlayer::measureContent(Size most) {
  if (!m_movie || m_movie->size.width <= 0) return {};
  // Shrinks but never enlarges: 200 x 100 with room for 100 x 100 becomes 100 x 50.
  const double scale = std::min({1., most.width / m_movie->size.width, most.height / m_movie->size.height});
  return {m_movie->size.width * scale, m_movie->size.height * scale};
}

void HostSvgaPlayer::drawContent(Painter& painter, Rect box) const {
  if (!m_movie || m_movie->size.width <= 0 || m_movie->size.height <= 0 || box.empty()) return;
  // Separate scales stretch the movie. For 200 x 100 in a box of 100 x 100 they are 0.5 and 1: Fit
  // takes 0.5 and leaves 25 above and below, Fill takes 1 and cuts 50 off either side.
  Point scale{box.width / m_movie->size.width, box.height / m_movie->size.height};
  if (m_fit == PictureFit::Fit) scale.x = scale.y = std::min(scale.x, scale.y);
  if (m_fit == PictureFit::Fill) scale.x = scale.y = std::max(scale.x, scale.y);
  const Size shown{m_movie->size.width * scale.x, m_movie->size.height * scale.y};

  painter.save();
  // Sparks may leave the film. What lies beyond the view's box would not be painted over when it goes.
  painter.clip(box, m_fit == PictureFit::Fill ? look().corners : Corners{});
  painter.transform(Matrix::shifting({box.x + (box.width - shown.width) / 2, box.y + (box.height - shown.height) / 2}) *
                    Matrix::scaling(scale.x, scale.y));
  for (const SvgaMovie::Sprite& sprite : m_movie->sprites) {
    // Sprites may have fewer frames than the movie; the test also keeps the index in range.
    if (m_frame >= int(sprite.frames.size())) continue;
    const SvgaMovie::Frame& frame = sprite.frames[std::size_t(m_frame)];
    if (frame.alpha <= 0) continue;
    painter.save();
    painter.transform(frame.transform);
    if (frame.alpha < 1) painter.alpha(frame.alpha);
    if (frame.clip) painter.clipTo(*frame.clip);
    drawSprite(painter, sprite.key, frame.layout);
    if (frame.shapes) drawShapes(painter, *frame.shapes);
    painter.restore();
  }
  painter.restore();
}

// The page's own picture replaces the movie's under the same key, and a text is painted over
// either. The own one fills its place uncut in proportion, the movie's is stretched to it.
void HostSvgaPlayer::drawSprite(Painter& painter, const std::string& key, const Rect& layout) const {
  if (const auto own = m_images.find(key); own != m_images.end()) {
    const auto& [image, picture] = own->second;
    const double radius = image.circle ? std::min(layout.width, layout.height) / 2 : image.radius;
    painter.picture(*picture, layout, {radius, Corners::All}, PictureFit::Fill, 0);
  } else if (const auto found = m_movie->pictures.find(key); found != m_movie->pictures.end() && found->second) {
    painter.picture(*found->second, layout, {}, PictureFit::Stretch, 0);
  }
  if (const auto text = m_texts.find(key); text != m_texts.end()) drawText(painter, text->second, layout);
}

void HostSvgaPlayer::drawShapes(Painter& painter, const std::vector<SvgaMovie::Shape>& shapes) {
  for (const SvgaMovie::Shape& shape : shapes) {
    painter.save();
    painter.transform(shape.transform);
    if (!shape.fill.isClear()) painter.fill(*shape.path, shape.fill);
    if (!shape.stroke.isClear() && shape.strokeWidth > 0) painter.stroke(*shape.path, shape.strokeWidth, shape.stroke);
    painter.restore();
  }
}

void HostSvgaPlayer::drawText(Painter& painter, const SvgaText& text, const Rect& layout) const {
  TextStyle style;
  style.font = {text.size, text.bold ? Weight::Bold : Weight::Regular, ""};
  style.color = text.color;
  style.align = text.align;
  style.lines = text.oneLine ? 1 : 0;
  // Measured in the movie's units, because the painter is already scaled. Breaking the lines at
  // each drawing means that textKey() need only ask for a redraw.
  const TextLines lines = breakLines(m_page.host().fonts, StyledText(text.text), style, layout.width);
  const Point origin{layout.x + lines.startWithin(layout.width, text.align),
                     layout.y + (layout.height - lines.size.height) / 2};
  for (const TextLines::Piece& piece : lines.pieces) {
    if (!piece.text.empty()) painter.text(piece, origin);
  }
}

}  // namespace kx
