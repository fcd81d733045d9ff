#pragma once
#include <QByteArray>
#include <list>
#include <map>
#include <memory>
#include <string>

#include "platform/time/Lifetime.h"
#include "platform/views/Painter.h"

class QImage;

namespace kx {

class PhoneClock;
class QtPicture;
class Sources;

// Drawings are there at once; photos are read and decoded beside the page. What was seen lately stays in memory.
class QtPictures : public PictureSource {
 public:
  QtPictures(PhoneClock& clock, Sources& sources) : m_clock(clock), m_sources(sources) {}

  PicturePtr find(std::string_view address) override;
  PicturePtr decode(std::string_view file) override;  // of a film, which holds many and keeps them all

 private:
  using Made = std::shared_ptr<QtPicture>;
  struct Entry {
    std::weak_ptr<QtPicture> picture;
    double asked = 0;
  };
  Made make(std::string_view address);
  void decode(QByteArray file, const Made& picture, double mostPixels);
  double takeShare(const QByteArray& file, QtPicture& picture);
  void settled(const Made& picture);
  void keep(const Made& picture);
  void trim();

  PhoneClock& m_clock;
  Sources& m_sources;
  std::map<std::string, Entry, std::less<>> m_pictures;
  std::list<Made> m_recent;                                                  // the latest first
  const std::shared_ptr<double> m_filmPixels = std::make_shared<double>(0);  // of all films that somebody keeps
  Lifetime m_life;
};

}  // namespace kx
