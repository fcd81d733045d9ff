/*
 * Builds an SVGA file by hand: a protobuf message, packed with zlib. The constructor writes the
 * version and the parameters, then picture(), sprite() and add() append their fields to the same
 * message. bytes() packs what is there so far and leaves the message as it is.
 */
#include "platform/simulated/SvgaWriter.h"

#include <zlib.h>

#include <cstdint>
#include <cstring>
#include <initializer_list>

namespace kx {
namespace {

// Seven bits at a time, the lowest first; a set high bit says that more follow. 300 becomes AC 02.
void putVarint(std::string& out, std::uint64_t value) {
  for (; value > 127; value >>= 7) out += char((value & 127) | 128);
  out += char(value);
}
void putWhole(std::string& out, int field, std::uint64_t value) {
  putVarint(out, std::uint64_t(field) << 3);
  putVarint(out, value);
}
void putReal(std::string& out, int field, double value) {
  const float small = float(value);
  char raw[sizeof small];
  std::memcpy(raw, &small, sizeof small);
  putVarint(out, std::uint64_t(field) << 3 | 5);
  out.append(raw, sizeof raw);
}
void putBytes(std::string& out, int field, std::string_view bytes) {
  putVarint(out, std::uint64_t(field) << 3 | 2);
  putVarint(out, bytes.size());
  out += bytes;
}
// Numbers the fields from 1 in the order of the values, so that order matters.
std::string reals(std::initializer_list<double> values) {
  std::string out;
  int field = 0;
  for (const double value : values) putReal(out, ++field, value);
  return out;
}

}  // namespace

SvgaWriter::SvgaWriter(double width, double height, int framesPerSecond, int frames) : m_frames(frames) {
  std::string params;
  putReal(params, 1, width);
  putReal(params, 2, height);
  putWhole(params, 3, std::uint64_t(framesPerSecond));
  putWhole(params, 4, std::uint64_t(frames));
  putBytes(m_message, 1, "2.0");
  putBytes(m_message, 2, params);
}

void SvgaWriter::picture(std::string_view key, std::string_view file) {
  std::string entry;
  putBytes(entry, 1, key);
  putBytes(entry, 2, file);
  putBytes(m_message, 3, entry);
}

void SvgaWriter::sprite(std::string_view key, const Look& look) {
  std::string sprite;
  putBytes(sprite, 1, key);
  for (int i = 0; i < m_frames; ++i) {
    // Runs from 0 to 1: frame 2 of 5 has 0.5. A single frame would divide by zero, so it keeps the
    // look of the start.
    const double part = m_frames > 1 ? double(i) / (m_frames - 1) : 0, scale = 1 + look.growBy * i;
    const Point center = look.layout.center();
    std::string frame;
    putReal(frame, 1, look.alphaAtStart + (look.alphaAtEnd - look.alphaAtStart) * part);
    putBytes(frame, 2, reals({look.layout.x, look.layout.y, look.layout.width, look.layout.height}));
    // The shift by center * (1 - scale) keeps the centre in place as the picture grows: with scale
    // 1.5 and a centre at 100 it is -50, and 100 * 1.5 - 50 is 100 again.
    putBytes(frame, 3, reals({scale, 0, 0, scale, look.moveBy * i + center.x * (1 - scale), center.y * (1 - scale)}));
    putBytes(sprite, 2, frame);
  }
  putBytes(m_message, 4, sprite);
}

void SvgaWriter::add(int field, std::string_view bytes) { putBytes(m_message, field, bytes); }

std::string SvgaWriter::bytes() const {
  // Room for the worst case; compress() then sets `size` to what it used, and the rest is cut off.
  uLongf size = compressBound(m_message.size());
  std::string file(size, '\0');
  compress(reinterpret_cast<Bytef*>(file.data()), &size, reinterpret_cast<const Bytef*>(m_message.data()),
           m_message.size());
  file.resize(size);
  return file;
}

}  // namespace kx
