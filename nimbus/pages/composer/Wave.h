#pragma once
#include <string>

#include "platform/values/Value.h"
#include "platform/views/Geometry.h"

namespace kx {
class Host;
}

namespace kx::nimbus {

class NimbusContext;

// A short post that is being written, with at most one thing attached.
struct Wave {
  enum FileType : std::uint8_t { None, Picture, Voice };
  std::string text;  // as typed
  FileType fileType = None;
  std::string path, audioName;
  double audioTime = 0;  // as the phone measures it: thousandths of a second on Android, seconds on iOS
  Value vote;            // "title", "type" and the options, "voteInfo"; absent without one

  bool isEmpty() const { return text.empty() && fileType == None && !vote; }
  bool operator==(const Wave&) const = default;
};

// What has been uploaded for it.
struct WaveFiles {
  std::string id, prediction;  // of the picture or the voice
  Value votePictures;
};

double secondsOf(double audioTime, bool isAndroid);
Value sendFields(const Wave& wave, const WaveFiles& files, bool isAndroid);

// What the app hands to its upload, and what it keeps for the next visit.
Value uploadRecord(const Wave& wave);
Value draftOf(const Wave& wave);
Wave readDraft(const Value& draft);

// News of a composer page to all pages, in the form that each system has for them.
void announce(const Host& host, std::string_view name, const Value& payload);
// The picture grows to the whole screen out of its place.
void previewPicture(const NimbusContext& nimbus, const std::string& path, const Rect& from);

}  // namespace kx::nimbus
