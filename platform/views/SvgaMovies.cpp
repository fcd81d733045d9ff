/*
 * Hands out animations by address, with one fetch for all who ask while it is under way. A request
 * goes from `load` through `fetch`, which has the file read, to `complete`, which waits for
 * pictures, and to `arrived`, which answers everybody waiting. A failure skips `complete` and
 * arrives as null. Finished movies are kept only weakly, so one that nobody holds is fetched
 * again.
 */
#include "platform/views/SvgaMovies.h"

#include <algorithm>
#include <utility>

#include "platform/views/Painter.h"
#include "platform/views/SvgaMovie.h"

namespace kx {

SvgaMovies::SvgaMovies(Loop& loop, PictureSource& pictures, std::unique_ptr<MovieSource> source)
    : m_loop(loop), m_pictures(pictures), m_source(std::move(source)) {}
SvgaMovies::~SvgaMovies() = default;

void SvgaMovies::load(std::string_view address, const LifeSign& owner, std::function<void(Movie)> done) {
  if (!m_source || address.empty()) {
    m_loop.post(owner, [done = std::move(done), movie = address.empty() ? nullptr : blank(address)] { done(movie); });
    return;
  }
  const std::string key(address);
  Entry& entry = m_entries[key];
  if (Movie kept = entry.movie.lock()) {
    m_loop.post(owner, [done = std::move(done), kept = std::move(kept)] { done(kept); });
    return;
  }
  entry.waiting.emplace_back(owner, std::move(done));
  if (entry.waiting.size() == 1) fetch(key);
}

void SvgaMovies::fetch(const std::string& address) {
  m_source->load(address, m_life.guard([this, address](std::optional<std::string> file) {
    if (!file) return arrived(address, nullptr);
    // Shared by both closures: one fills it, the other takes the result. The first does without
    // `this`, so it may outlive the object.
    const auto read = std::make_shared<std::optional<SvgaFile>>();
    m_source->beside([read, file = std::move(*file)] { *read = readSvga(file); }, m_life.guard([this, address, read] {
      if (*read) return complete(address, std::move(**read).movie(m_pictures));
      arrived(address, nullptr);
    }));
  }));
}

// People would see grey boxes in the place of pictures that are still on their way.
void SvgaMovies::complete(const std::string& address, Movie movie) {
  const auto isLoading = [](const auto& each) { return each.second && each.second->state == Picture::Loading; };
  const auto late = std::ranges::find_if(movie->pictures, isLoading);
  if (late == movie->pictures.end()) return arrived(address, std::move(movie));
  // One picture at a time: once it settles, the search starts anew. A missing picture holds
  // nothing up.
  late->second->whenSettled.push_back(
      m_life.guard([this, address] { complete(address, std::exchange(m_entries[address].coming, nullptr)); }));
  // The callback knows only the address, so this keeps the unfinished movie alive.
  m_entries[address].coming = std::move(movie);
}

void SvgaMovies::arrived(const std::string& address, Movie movie) {
  const auto found = m_entries.find(address);
  if (found == m_entries.end()) return;
  // Emptied before the sweep below, which can then drop the entry of a failed load, so that the
  // next request tries again.
  for (const Callback<Movie>& done : std::exchange(found->second.waiting, {})) {
    m_loop.post(m_life, [done, movie] { done(movie); });
  }
  found->second.movie = movie;
  // Addresses that nobody keeps any more would add up over a long evening.
  std::erase_if(m_entries,
                [](const auto& entry) { return entry.second.waiting.empty() && entry.second.movie.expired(); });
}

SvgaMovies::Movie SvgaMovies::blank(std::string_view address) const {
  const auto found = lengths.find(address);
  const double seconds = found == lengths.end() ? otherLength : found->second;
  // No length means no movie; otherwise a single frame without sprites lasts that long.
  if (seconds <= 0) return nullptr;
  auto movie = std::make_shared<SvgaMovie>();
  movie->seconds = seconds;
  movie->frames = 1;
  return movie;
}

}  // namespace kx
