#pragma once
#include <QGlyphRun>
#include <QRawFont>
#include <array>
#include <memory>
#include <string>
#include <unordered_map>
#include <vector>

#include "platform/views/StyledText.h"

namespace kx {

// Keeps what was used lately: when the young half is full it becomes the old half, and what the old half held and
// nobody asked for again is forgotten.
template <class Value>
class RecentTexts {
 public:
  explicit RecentTexts(std::size_t most) : m_half(most / 2) {}

  // Gives the kept value, or keeps what `make` returns.
  template <class Make>
  Value& find(const std::string& key, Make make) {
    if (auto found = m_young.find(key); found != m_young.end()) return found->second;
    if (m_young.size() >= m_half) {
      m_old = std::move(m_young);
      m_young.clear();
    }
    auto old = m_old.find(key);
    return m_young.emplace(key, old != m_old.end() ? std::move(old->second) : make()).first->second;
  }

 private:
  std::size_t m_half;
  std::unordered_map<std::string, Value> m_young, m_old;
};

// Fonts by their outlines, without hinting: a text is shaped once at a reference size and scales from there, so it is
// as wide in a measurement as on any screen.
class QtFonts : public FontMetrics {
 public:
  QtFonts();
  ~QtFonts() override;

  double advance(std::string_view run, const Font& font) const override;
  double ascent(const Font& font) const override;
  double descent(const Font& font) const override;

  // Ready for QPainter, on a baseline at 0, for a screen of so many pixels a point.
  const QList<QGlyphRun>& glyphs(const std::string& text, const Font& font, double pixelsPerPoint);

 private:
  struct Face;
  Face& face(const Font& font) const;

  mutable std::unordered_map<std::string, std::unique_ptr<Face>> m_faces;
  mutable std::array<Face*, 4> m_systemFaces{};  // by weight: nearly every text uses them
  RecentTexts<QList<QGlyphRun>> m_glyphs{4000};
};

}  // namespace kx
