#pragma once
#include <QByteArray>
#include <string>

namespace kx {

// Sounds and films come from other people. To bring a sound to the loudspeaker's own rate takes time and memory by the
// rate that its file names: gigabytes for one of a few bytes.
bool isUsualSound(int rate, int channels);
// A film may have none. A playlist is no film: it may name thousands of others, itself, or a pipe, and the phone would
// wait for them all.
bool isUsualFilm(const std::string& file);
constexpr qsizetype FilmStart = 2048;  // bytes that tell the kind of a film that still comes
bool beginsAsFilm(QByteArray bytes);

}  // namespace kx
