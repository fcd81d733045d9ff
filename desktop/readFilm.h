#pragma once
#include <QImage>

class QVideoFrame;

namespace kx {

// Turns a frame of a film into a picture, in the place of the last one: several times as fast as the engine itself.
// A film of light shows more of what lies behind it the darker it is.
void readFilm(const QVideoFrame& frame, bool isLight, QImage& to);

}  // namespace kx
