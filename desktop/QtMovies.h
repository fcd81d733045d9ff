/*
 * Fetches animation files through the shared sources and passes their bytes on as a string, or
 * nothing if there are none; work beside the main flow goes to the clock. Both carry `m_life`.
 */
#pragma once
#include "desktop/PhoneClock.h"
#include "desktop/Sources.h"
#include "platform/views/SvgaMovies.h"

namespace kx {

class QtMovies : public MovieSource {
 public:
  QtMovies(PhoneClock& clock, Sources& sources) : m_clock(clock), m_sources(sources) {}

  void load(const std::string& address, Done done) override {
    m_sources.load(address, ".svga", m_life, [done = std::move(done)](const std::optional<QByteArray>& bytes) {
      done(bytes ? std::optional(bytes->toStdString()) : std::nullopt);
    });
  }
  void beside(Task work, Task done) override { m_clock.beside(m_life, std::move(work), std::move(done)); }

 private:
  PhoneClock& m_clock;
  Sources& m_sources;
  Lifetime m_life;
};

}  // namespace kx
