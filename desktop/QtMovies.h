#pragma once
#include "desktop/Sources.h"
#include "platform/views/SvgaMovies.h"

namespace kx {

class QtMovies : public MovieSource {
 public:
  explicit QtMovies(Sources& sources) : m_sources(sources) {}

  void load(const std::string& address, Done done) override {
    m_sources.load(address, ".svga", m_life, [done = std::move(done)](const std::optional<QByteArray>& bytes) {
      done(bytes ? std::optional(bytes->toStdString()) : std::nullopt);
    });
  }

 private:
  Sources& m_sources;
  Lifetime m_life;
};

}  // namespace kx
