/*
 * Climbs from the program's folder to the root, then likewise from the working folder, and takes
 * the first hit.
 */
#include "desktop/findFolder.h"

#include <QCoreApplication>
#include <QDir>

namespace kx {

QString findFolder(const QString& name) {
  for (const QString& start : {QCoreApplication::applicationDirPath(), QDir::currentPath()}) {
    QDir folder(start);
    do {
      if (folder.exists(name)) return folder.filePath(name);
    } while (folder.cdUp());
  }
  return name;
}

}  // namespace kx
