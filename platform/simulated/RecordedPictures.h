#pragma once
#include <map>
#include <set>
#include <string>
#include <vector>

#include "platform/time/Lifetime.h"
#include "platform/views/Painter.h"

namespace kx {

class Loop;

// Pictures that only have a size. They answer one turn after the request, once a loop is known.
class RecordedPictures : public PictureSource {
 public:
  RecordedPictures() = default;
  explicit RecordedPictures(Loop& loop) : m_loop(&loop) {}
  void answerOn(Loop& loop);  // for sources that were made before their loop

  PicturePtr find(std::string_view address) override;
  PicturePtr decode(std::string_view file) override;

  std::map<std::string, Size, std::less<>> sizes;  // all others are of `usualSize`
  Size usualSize{40, 40};
  std::set<std::string, std::less<>> missing;  // an empty address is always missing
  std::vector<std::string> asked;              // in order, repeats included
  bool slow = false;                           // true: pictures wait for `settle`
  void settle(std::string_view address);

 private:
  void answer(const std::string& address);

  Loop* m_loop = nullptr;
  std::map<std::string, std::weak_ptr<Picture>, std::less<>> m_pictures;
  Lifetime m_life;
};

// What `RecordedPictures` gives out; painters and tests read the address.
struct RecordedPicture : Picture {
  std::string address;
};

}  // namespace kx
