#include "app/readMedia.h"

#include <QFile>
#include <QRegularExpression>
#include <memory>
#include <optional>

#include "app/LiveFilm.h"
#include "desktop/findFolder.h"

namespace kx {

namespace {

// Real hosts keep films and sounds in folders by the day, with the time before the name. Here they lie together.
std::optional<std::string> read(std::string_view path) {
  static const QString folder = findFolder("assets/media");
  static const QRegularExpression name("/(?:\\d+-)?([\\w.]+)$");
  const auto found = name.match(QString::fromUtf8(path.data(), qsizetype(path.size())));
  QFile file(folder + '/' + found.captured(1));
  if (!found.hasMatch() || !file.open(QIODevice::ReadOnly)) return std::nullopt;
  return file.readAll().toStdString();
}

}  // namespace

HttpAnswer readMedia(std::string_view path) {
  const auto file = read(path);
  return file ? HttpAnswer{200, *file} : HttpAnswer{404, {}};
}

HttpServer::Live readLive(std::string_view path) {
  const auto film = path.ends_with(".flv") ? read(path) : std::nullopt;
  if (!film) return nullptr;
  return [live = std::make_shared<LiveFilm>(*film)](double seconds) { return live->until(seconds); };
}

}  // namespace kx
