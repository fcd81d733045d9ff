#include "app/readMedia.h"

#include <QFile>
#include <QRegularExpression>

#include "desktop/findFolder.h"

namespace kx {

// Real hosts keep films and sounds in folders by the day, with the time before the name. Here they lie together.
HttpAnswer readMedia(std::string_view path) {
  static const QString folder = findFolder("assets/media");
  static const QRegularExpression name("/(?:\\d+-)?([\\w.]+)$");
  const auto found = name.match(QString::fromUtf8(path.data(), qsizetype(path.size())));
  QFile file(folder + '/' + found.captured(1));
  if (!found.hasMatch() || !file.open(QIODevice::ReadOnly)) return {404, {}};
  return {200, file.readAll().toStdString()};
}

}  // namespace kx
