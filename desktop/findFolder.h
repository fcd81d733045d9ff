#pragma once
#include <QString>

namespace kx {

// A folder that comes with the program, such as "assets": beside it or above it, as for a program in a build folder;
// else above the place where it was started. The bare name when there is none.
QString findFolder(const QString& name);

}  // namespace kx
