#include "desktop/QtPictures.h"

#include <QBuffer>
#include <QFile>
#include <QImageReader>
#include <algorithm>
#include <cmath>
#include <utility>

#include "desktop/PhoneClock.h"
#include "desktop/QtPicture.h"
#include "desktop/Sources.h"

namespace kx {
namespace {

constexpr double MostRecentBytes = 64 << 20;
constexpr std::size_t MostRecent = 300;
constexpr double TryAgainAfter = 10;  // seconds, for what could not be had
constexpr double MostPixels = 6e6;    // no screen shows more, and a photo of a modern camera has many times as many
constexpr double MostFilmPixels = 64e6;

// Photos come from other people. Of what Qt can read, a drawing may open other files or take for ever.
bool isPhoto(const QByteArray& format) {
  constexpr std::string_view Formats[] = {"png", "jpeg", "webp", "gif"};
  return std::ranges::count(Formats, std::string_view(format.data(), std::size_t(format.size())));
}

double areaOf(QSize size) { return double(size.width()) * size.height(); }

QImage readPhoto(QByteArray file, double mostPixels) {
  QBuffer bytes(&file);
  QImageReader reader(&bytes);
  if (!isPhoto(reader.format())) return {};
  reader.setAutoTransform(true);
  const QSize size = reader.size();
  const double pixels = areaOf(size);
  if (pixels > mostPixels) reader.setScaledSize((size * std::sqrt(mostPixels / pixels)).expandedTo({1, 1}));
  return reader.read();
}

}  // namespace

PicturePtr QtPictures::find(std::string_view address) {
  auto found = m_pictures.find(address);
  if (found == m_pictures.end()) {
    // Addresses that nobody keeps any more would add up over a long evening.
    if (m_pictures.size() % 1000 == 999)
      std::erase_if(m_pictures, [](const auto& each) { return each.second.picture.expired(); });
    found = m_pictures.emplace(address, Entry{}).first;
  }
  Entry& entry = found->second;
  Made picture = entry.picture.lock();
  const bool lost = picture && picture->state == Picture::Missing && m_clock.now() - entry.asked > TryAgainAfter;
  if (!picture || lost) {
    picture = make(address);
    entry = {picture, m_clock.now()};
  }
  keep(picture);
  return picture;
}

QtPictures::Made QtPictures::make(std::string_view address) {
  auto picture = std::make_shared<QtPicture>();
  // Only our own drawings are safe to open: they may name other files.
  if (const QString file = m_sources.fileOf(address, ".svg"); Sources::isPacked(address) && file.endsWith(".svg")) {
    picture->settle(QFile::exists(file) ? std::make_unique<QSvgRenderer>(file) : nullptr);
    return picture;
  }
  m_sources.load(address, "", m_life, [this, picture](const std::optional<QByteArray>& file) {
    if (file) return decode(*file, picture, MostPixels);
    picture->settleMissing();
    settled(picture);
  });
  return picture;
}

PicturePtr QtPictures::decode(std::string_view file) {
  auto picture = std::make_shared<QtPicture>();
  QByteArray bytes(file.data(), qsizetype(file.size()));
  const double share = takeShare(bytes, *picture);
  decode(std::move(bytes), picture, share);
  return picture;
}

// A few kilobytes can hold thousands of huge clear pictures. Each gets what it needs, but no more than a part of what
// is left, so that there is always something for the next.
double QtPictures::takeShare(const QByteArray& file, QtPicture& picture) {
  constexpr double Part = 0.1;
  QBuffer bytes;
  bytes.setData(file);
  const QImageReader reader(&bytes);
  const double wanted = isPhoto(reader.format()) ? std::min(areaOf(reader.size()), MostPixels) : 0;
  const double share = std::min(wanted, (MostFilmPixels - *m_filmPixels) * Part);
  *m_filmPixels += share;
  picture.share = {nullptr, [all = m_filmPixels, share](void*) { *all -= share; }};
  return share;
}

void QtPictures::decode(QByteArray file, const Made& picture, double mostPixels) {
  const std::weak_ptr weak = picture;
  const auto photo = std::make_shared<QImage>();
  m_clock.beside(
      m_life,
      [file = std::move(file), weak, photo, mostPixels] {
        if (!weak.expired()) *photo = readPhoto(file, mostPixels);
      },
      [this, weak, photo] {
        const Made settling = weak.lock();
        if (!settling) return;
        if (photo->isNull()) {
          settling->settleMissing();
        } else {
          settling->settle(*photo);
        }
        settled(settling);
      });
}

void QtPictures::settled(const Made& picture) {
  trim();
  for (const auto& tell : std::exchange(picture->whenSettled, {})) tell();
}

// The latest stay, whether somebody shows them now or not.
void QtPictures::keep(const Made& picture) {
  const auto found = std::find(m_recent.begin(), m_recent.end(), picture);
  if (found != m_recent.end()) return m_recent.splice(m_recent.begin(), m_recent, found);
  m_recent.push_front(picture);
  if (m_recent.size() > MostRecent) m_recent.pop_back();
}

void QtPictures::trim() {
  double bytes = 0;
  const auto last = std::find_if(m_recent.begin(), m_recent.end(), [&](const Made& picture) {
    bytes += picture->size.width * picture->size.height * 4;
    return bytes > MostRecentBytes;
  });
  m_recent.erase(last, m_recent.end());
}

}  // namespace kx
