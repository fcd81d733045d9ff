#pragma once
#include <functional>
#include <map>
#include <memory>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "platform/time/Callback.h"
#include "platform/time/Loop.h"

namespace kx {

class PictureSource;
struct SvgaMovie;

// Where a host finds the bytes of animations: in its packed files, on disk, on the network.
class MovieSource {
 public:
  using Done = std::function<void(std::optional<std::string> file)>;
  virtual ~MovieSource() = default;
  // Calls `done` once, on the loop's thread, now or later.
  virtual void load(const std::string& address, Done done) = 0;
  // Runs `work`, which uses nothing of the phone, and then `done` on the loop's thread. A host with several threads
  // runs `work` on another one, so that the page doesn't wait.
  virtual void beside(Task work, Task done) {
    work();
    done();
  }
};

// The animations of one phone. Each file is read once, and shared as long as a player keeps it.
class SvgaMovies {
 public:
  using Movie = std::shared_ptr<const SvgaMovie>;

  SvgaMovies(Loop& loop, PictureSource& pictures, std::unique_ptr<MovieSource> source = nullptr);
  ~SvgaMovies();

  // Answers once, in an event of its own; with nothing when there is no movie at the address.
  void load(std::string_view address, const LifeSign& owner, std::function<void(Movie)> done);

  // ---- Without a source every address gives an empty animation, so that pages can be tested without files. An
  // animation whose length is 0 can't be loaded.
  std::map<std::string, double, std::less<>> lengths;
  double otherLength = 1;

 private:
  struct Entry {
    std::weak_ptr<const SvgaMovie> movie;
    std::vector<Callback<Movie>> waiting;  // for the load that is on its way
    Movie coming;                          // while some of its pictures are missing
  };
  void fetch(const std::string& address);
  void complete(const std::string& address, Movie movie);
  void arrived(const std::string& address, Movie movie);
  Movie blank(std::string_view address) const;

  Loop& m_loop;
  PictureSource& m_pictures;
  std::unique_ptr<MovieSource> m_source;
  std::map<std::string, Entry, std::less<>> m_entries;
  Lifetime m_life;
};

}  // namespace kx
