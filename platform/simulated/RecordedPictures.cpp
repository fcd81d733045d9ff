/*
 * Hands out pictures that hold no image, only an address, a size and a state. `find` notes the
 * request, shares a picture that is still in use, and has `settle` called through the loop, which
 * makes it ready or missing and tells those who wait. The source holds pictures weakly, so they
 * live only as long as their users keep them.
 */
#include "platform/simulated/RecordedPictures.h"

#include <utility>

#include "platform/time/Loop.h"

namespace kx {

void RecordedPictures::answerOn(Loop& loop) {
  m_loop = &loop;
  // Catches up on requests that came before the loop was known.
  for (const auto& [address, picture] : m_pictures) answer(address);
}

PicturePtr RecordedPictures::find(std::string_view address) {
  asked.emplace_back(address);
  std::weak_ptr<Picture>& known = m_pictures[std::string(address)];
  if (PicturePtr picture = known.lock()) return picture;
  auto picture = std::make_shared<RecordedPicture>();
  picture->address = address;
  known = picture;
  answer(picture->address);
  return picture;
}

PicturePtr RecordedPictures::decode(std::string_view file) {
  auto picture = std::make_shared<RecordedPicture>();
  picture->state = file.empty() ? Picture::Missing : Picture::Ready;
  picture->size = usualSize;
  return picture;
}

void RecordedPictures::answer(const std::string& address) {
  if (!m_loop || slow) return;
  m_loop->post(m_life, [this, address] { settle(address); });
}

void RecordedPictures::settle(std::string_view address) {
  const auto known = m_pictures.find(address);
  if (known == m_pictures.end()) return;
  const PicturePtr picture = known->second.lock();
  if (!picture || picture->state != Picture::Loading) return;
  if (address.empty() || missing.contains(address)) {
    picture->state = Picture::Missing;
  } else {
    const auto size = sizes.find(address);
    picture->size = size == sizes.end() ? usualSize : size->second;
    picture->state = Picture::Ready;
  }
  // The list is emptied first, so that a callback may add to it without disturbing this iteration,
  // and none is called twice.
  for (const auto& heard : std::exchange(picture->whenSettled, {})) heard();
}

}  // namespace kx
