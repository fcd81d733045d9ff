/*
 * Unpacks a zlib-compressed animation and builds a movie from the numbered fields of its nested
 * messages. readSvga inflates the file, then SvgaReader walks it, with one method for each kind of
 * message and `fields` as the common loop. They share a flag for faults and running totals, so a
 * fault or an excess deep inside ends the whole reading without a result. Pictures stay undecoded
 * until SvgaFile::movie, and frameAt later turns a time into a frame.
 */
#include <zlib.h>

#include <algorithm>
#include <array>
#include <cmath>
#include <optional>

#include "platform/views/SvgaMovie.h"
#include "platform/views/SvgaPath.h"
#include "platform/views/SvgaWire.h"

namespace kx {
namespace {

// More than any real animation has, and little enough to be read and kept without harm.
constexpr std::size_t MostBytes = 64 << 20;  // unpacked
constexpr int MostFrames = 10000;
constexpr std::size_t MostPictures = 2000, MostSprites = 5000;
constexpr std::size_t MostFrameEntries = 500000;  // of all sprites together
constexpr std::size_t MostShapes = 200000;
constexpr std::size_t MostMovieSteps = 1000000;  // of all paths together
constexpr double LargestSide = 20000;

// Gives nothing unless the stream comes to its proper end, so a file that is cut short or unpacks
// to too much is dropped and not half read.
std::optional<std::string> unpacked(std::string_view file) {
  z_stream stream{};
  if (inflateInit(&stream) != Z_OK) return {};
  stream.next_in = reinterpret_cast<Bytef*>(const_cast<char*>(file.data()));
  stream.avail_in = uInt(std::min<std::size_t>(file.size(), MostBytes));
  std::string out;
  int state = Z_OK;
  while (state == Z_OK && out.size() < MostBytes) {
    // Grows with what is there, from 16 KiB a step up to 4 MiB, so small files take little memory
    // and large ones few steps.
    const std::size_t done = out.size(), more = std::clamp<std::size_t>(done, 1 << 14, 1 << 22);
    out.resize(done + more);
    // Set anew each time, since the resize may have moved the buffer.
    stream.next_out = reinterpret_cast<Bytef*>(out.data() + done);
    stream.avail_out = uInt(more);
    state = inflate(&stream, Z_NO_FLUSH);
    // Drops what inflate left unfilled, so the next step goes on right behind the real bytes.
    out.resize(out.size() - stream.avail_out);
  }
  inflateEnd(&stream);
  if (state != Z_STREAM_END) return {};
  return out;
}

using Kept = std::shared_ptr<const SvgaMovie::Shapes>;

class SvgaReader {
 public:
  std::optional<SvgaFile> read(std::string_view message) {
    SvgaFile file{std::make_shared<SvgaMovie>(), {}};
    SvgaMovie& movie = *file.content;
    fields(message, [&](const SvgaWire& wire) {
      switch (wire.field()) {
        case 2: readParams(wire.bytes(), movie); break;
        case 3: readPicture(wire.bytes(), file); break;
        case 4: readSprite(wire.bytes(), movie); break;
      }
    });
    // A movie without frames or without an area is refused like a broken one.
    const bool sound = !m_broken && movie.frames > 0 && !Rect{0, 0, movie.size.width, movie.size.height}.empty();
    return sound ? std::optional(std::move(file)) : std::nullopt;
  }

 private:
  // One fault anywhere makes the whole file worthless; then every walk stops at its next field.
  template <class Each>
  void fields(std::string_view message, Each each) {
    SvgaWire wire(message);
    while (!m_broken && wire.next()) each(wire);
    // Adds to the flag and doesn't replace it, so a fault found in a nested message outlives the
    // end of the outer one.
    m_broken |= wire.broken();
  }
  // Totals run over the whole file, so many small sprites are limited like a few large ones.
  // Exactly `most` is still allowed.
  void count(std::size_t& so_far, std::size_t more, std::size_t most) {
    so_far += more;
    m_broken |= so_far > most;
  }

  void readParams(std::string_view message, SvgaMovie& movie) {
    double perSecond = 0;
    fields(message, [&](const SvgaWire& wire) {
      switch (wire.field()) {
        case 1: movie.size.width = wire.real(); break;
        case 2: movie.size.height = wire.real(); break;
        case 3: perSecond = wire.whole(); break;
        case 4: movie.frames = wire.whole(); break;
      }
    });
    // Also catches a missing rate, which would otherwise divide by 0. 60 frames at 20 a second
    // last 3 seconds.
    if (perSecond < 1 || perSecond > 120) perSecond = 20;
    movie.seconds = movie.frames / perSecond;
    m_broken |= movie.frames > MostFrames || movie.size.width > LargestSide || movie.size.height > LargestSide;
  }

  void readPicture(std::string_view message, SvgaFile& into) {
    std::string_view key, file;
    fields(message, [&](const SvgaWire& wire) {
      if (wire.field() == 1) key = wire.bytes();
      if (wire.field() == 2) file = wire.bytes();
    });
    into.pictures.emplace_back(key, file);
    count(m_pictures, 1, MostPictures);
  }

  void readSprite(std::string_view message, SvgaMovie& movie) {
    count(m_sprites, 1, MostSprites);
    SvgaMovie::Sprite sprite;
    // The shapes of the frame before in this sprite; null for its first frame.
    Kept last;
    fields(message, [&](const SvgaWire& wire) {
      if (wire.field() == 1) sprite.key = wire.bytes();
      if (wire.field() != 2) return;
      sprite.frames.push_back(readFrame(wire.bytes(), last));
      // A frame that keeps its shapes passes the same pointer on, so a long still stretch shares
      // one set.
      last = sprite.frames.back().shapes;
      count(m_frames, 1, MostFrameEntries);
    });
    movie.sprites.push_back(std::move(sprite));
  }

  SvgaMovie::Frame readFrame(std::string_view message, const Kept& last) {
    SvgaMovie::Frame frame;
    auto shapes = std::make_shared<SvgaMovie::Shapes>();
    bool keeps = false;
    fields(message, [&](const SvgaWire& wire) {
      switch (wire.field()) {
        case 1: frame.alpha = std::clamp(wire.real(), 0., 1.); break;
        case 2: frame.layout = readBox(wire.bytes()); break;
        case 3: frame.transform = readMatrix(wire.bytes()); break;
        case 4: frame.clip = readClip(wire.bytes()); break;
        case 5: keeps |= readShape(wire.bytes(), *shapes); break;
      }
    });
    // Keeping wins over shapes of the frame's own. A frame without any gets null, and one that
    // keeps after it gets null too.
    frame.shapes = keeps ? last : shapes->empty() ? nullptr : Kept(std::move(shapes));
    return frame;
  }

  std::shared_ptr<const Path> readClip(std::string_view text) {
    return text.empty() ? nullptr : keep(readSvgPath(text));
  }
  // Each path that goes into the movie passes here, clips and shapes alike, so their steps share
  // one total.
  std::shared_ptr<const Path> keep(Path path) {
    count(m_steps, path.steps.size(), MostMovieSteps);
    return std::make_shared<const Path>(std::move(path));
  }

  // Messages of numbers alone: their fields 1, 2, 3 ... in order.
  template <std::size_t Count>
  std::array<double, Count> readReals(std::string_view message) {
    // Fields that are absent stay 0.
    std::array<double, Count> values{};
    fields(message, [&](const SvgaWire& wire) {
      // Field 0 turns into a huge number in this unsigned comparison, so one test rejects both
      // ends.
      if (wire.field() - 1 < Count) values[wire.field() - 1] = wire.real();
    });
    return values;
  }
  Rect readBox(std::string_view message) {
    const auto [x, y, width, height] = readReals<4>(message);
    return {x, y, width, height};
  }
  Matrix readMatrix(std::string_view message) {
    const auto [a, b, c, d, tx, ty] = readReals<6>(message);
    return {a, b, c, d, tx, ty};
  }
  Color readColor(std::string_view message) {
    const auto [red, green, blue, alpha] = readReals<4>(message);
    // Rounds to the nearest: 0.5 becomes 128, and parts outside 0 to 1 are brought to the nearer
    // end.
    const auto byte = [](double part) { return int(std::clamp(part, 0., 1.) * 255 + 0.5); };
    return {byte(red), byte(green), byte(blue), alpha};
  }

  // A gap of 0 means a stroke without dashes.
  struct Style {
    Color fill, stroke;
    double width = 0, dash = 0, gap = 0, offset = 0;
  };
  Style readStyle(std::string_view message) {
    Style style;
    fields(message, [&](const SvgaWire& wire) {
      switch (wire.field()) {
        case 1: style.fill = readColor(wire.bytes()); break;
        case 2: style.stroke = readColor(wire.bytes()); break;
        case 3: style.width = std::max(wire.real(), 0.); break;
        case 7: style.dash = wire.real(); break;
        case 8: style.gap = wire.real(); break;
        case 9: style.offset = wire.real(); break;
      }
    });
    return style;
  }

  // True when the frame keeps the shapes of the one before.
  bool readShape(std::string_view message, SvgaMovie::Shapes& shapes) {
    constexpr int Keep = 3;
    int type = 0;
    Path path;
    Style style;
    Matrix transform;
    fields(message, [&](const SvgaWire& wire) {
      switch (wire.field()) {
        case 1: type = wire.whole(); break;
        case 2: path = readOutline(wire.bytes()); break;
        case 3: path = readRectangle(wire.bytes()); break;
        case 4: path = readEllipse(wire.bytes()); break;
        case 10: style = readStyle(wire.bytes()); break;
        case 11: transform = readMatrix(wire.bytes()); break;
      }
    });
    // Returns before anything is counted or added.
    if (type == Keep) return true;
    // Waits until all fields are read, as the style may come before or after the outline. Dashing
    // comes before `keep`, so the steps it adds are counted as well.
    if (style.gap > 0) path = dashed(path, style.dash, style.gap, style.offset);
    count(m_shapes, 1, MostShapes);
    shapes.push_back({keep(std::move(path)), transform, style.fill, style.stroke, style.width});
    return false;
  }
  Path readOutline(std::string_view message) {
    Path path;
    fields(message, [&](const SvgaWire& wire) {
      if (wire.field() == 1) path = readSvgPath(wire.bytes());
    });
    return path;
  }
  Path readRectangle(std::string_view message) {
    const auto [x, y, width, height, corner] = readReals<5>(message);
    return roundedPath({x, y, width, height}, corner);
  }
  Path readEllipse(std::string_view message) {
    const auto [x, y, radiusX, radiusY] = readReals<4>(message);
    return ellipsePath({x, y}, radiusX, radiusY);
  }

  bool m_broken = false;
  std::size_t m_pictures = 0, m_sprites = 0, m_frames = 0, m_shapes = 0, m_steps = 0;
};

}  // namespace

std::optional<SvgaFile> readSvga(std::string_view file) {
  // The unpacked message has to live through the read, which works on views into it. Each file
  // gets a new reader, so faults and totals don't carry over.
  const auto message = unpacked(file);
  return message ? SvgaReader().read(*message) : std::nullopt;
}

// Uses the file up: the movie is moved out of it. When a key comes twice, the later picture wins.
std::shared_ptr<const SvgaMovie> SvgaFile::movie(PictureSource& source) && {
  for (const auto& [key, file] : pictures) content->pictures.insert_or_assign(key, source.decode(file));
  return std::move(content);
}

int SvgaMovie::frameAt(double at) const {
  // Written as a negation so that a NaN is turned away along with 0.
  if (frames <= 0 || !(seconds > 0)) return 0;
  const double loops = at / seconds;
  // 60 frames in 3 seconds: at 4 the movie is a third into its second round, at frame 20. The tiny
  // addition keeps a product just under 20 from giving 19. Through floor a time before 0 counts
  // back from the end: -0.5 gives frame 50.
  return std::clamp(int((loops - std::floor(loops)) * frames + 1e-6), 0, frames - 1);
}

}  // namespace kx
