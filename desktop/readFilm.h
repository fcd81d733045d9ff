#pragma once
#include <QImage>

class QVideoFrame;

namespace kx {

// Turns a frame of a film into a picture, in the place of the last one: several times as fast as the engine itself.
// A film of light shows more of what lies behind it the darker it is. One that is shown small is read at that size, not
// more than half of its own.
void readFilm(const QVideoFrame& frame, bool isLight, QImage& to, QSize small = {});

}  // namespace kx
