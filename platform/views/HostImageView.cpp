/*
 * Looks up the picture for the current address and appearance, and paints it once the view is in a
 * window. `find()` runs on a new address, on entering a window and on a change of appearance; it
 * leads to `tellWhenSettled()`, which waits for the picture or posts the news, and so to
 * `settled()`.
 */
#include "platform/views/HostImageView.h"

#include <algorithm>
#include <utility>

#include "platform/Host.h"
#include "platform/PageHost.h"
#include "platform/services/HostSystem.h"
#include "platform/views/PageWindow.h"

namespace kx {

HostImageView& HostImageView::image(std::string_view address) { return image(address, {}); }

HostImageView& HostImageView::image(std::string_view light, std::string_view dark) {
  // The same addresses are looked up again only if there is no picture yet or it was missing.
  if (m_address == light && m_darkAddress == dark && m_picture && m_picture->state != Picture::Missing) return *this;
  m_address = light;
  m_darkAddress = dark;
  find();
  return *this;
}

HostImageView& HostImageView::fit(PictureFit fit) {
  m_fit = fit;
  redraw();
  return *this;
}

HostImageView& HostImageView::blur(double radius) {
  m_blur = radius;
  redraw();
  return *this;
}

HostImageView& HostImageView::onLoaded(std::function<void(bool ok)> handler) {
  m_onLoaded = std::move(handler);
  // A loading picture already has a callback from `find()`, which reads the handler when it runs;
  // a second one would tell twice.
  if (m_picture && m_picture->state != Picture::Loading) tellWhenSettled();
  return *this;
}

void HostImageView::attached() { find(); }

void HostImageView::silenced() { m_onLoaded = nullptr; }

// A view that wraps its picture takes its room when the picture has come. The one before is kept meanwhile, as it may
// be the same after the view was somewhere else; one that was missing may be had by now.
void HostImageView::find() {
  PicturePtr before = std::exchange(m_picture, nullptr);
  if (before && before->state == Picture::Missing) before = nullptr;
  if (window() && !m_address.empty()) {
    Host& host = window()->page().host();
    m_picture = host.pictures.find(host.system.dark && !m_darkAddress.empty() ? m_darkAddress : m_address);
  }
  if (m_picture && m_picture == before) return;
  redraw();
  if (placing().wrapsWidth() || placing().wrapsHeight()) layoutChanged();
  tellWhenSettled();
}

void HostImageView::tellWhenSettled() {
  if (!m_picture) return;
  // The address may change before this runs, so news of a picture that is no longer shown is
  // dropped.
  const auto tell = [this, picture = m_picture.get()] {
    if (picture == m_picture.get()) settled();
  };
  if (m_picture->state == Picture::Loading) {
    m_picture->whenSettled.push_back(m_life.guard(tell));
  } else if (m_onLoaded) {
    // Posted, so that a handler is not called from within the setter that caused it.
    window()->page().post(m_life, tell);
  }
}

void HostImageView::settled() {
  // The handler may remove this view.
  const Ref<HostView> kept(*this);
  redraw();
  if (placing().wrapsWidth() || placing().wrapsHeight()) layoutChanged();
  // Called through a copy, as the handler may set another in its place.
  if (const auto handler = m_onLoaded) handler(m_picture && m_picture->state == Picture::Ready);
}

Size HostImageView::pictureSize() const { return m_picture ? m_picture->size : Size{}; }

Size HostImageView::measureContent(Size most) {
  const Size size = pictureSize();
  if (size.width <= 0 || size.height <= 0) return {};
  // One known side gives the other.
  if (!placing().wrapsWidth()) return {most.width, most.width * size.height / size.width};
  if (!placing().wrapsHeight()) return {most.height * size.width / size.height, most.height};
  // Never enlarged: 200x50 within a width of 40 is scaled by 0.2 to 40x10.
  const double scale = std::min({1., most.width / size.width, most.height / size.height});
  return {size.width * scale, size.height * scale};
}

void HostImageView::drawContent(Painter& painter, Rect box) const {
  if (m_picture && !box.empty()) painter.picture(*m_picture, box, look().corners, m_fit, m_blur);
}

}  // namespace kx
