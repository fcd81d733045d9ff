#pragma once
#include <string>
#include <string_view>

#include "foundation/reactive/Cell.h"
#include "platform/time/Lifetime.h"
#include "platform/values/Ids.h"
#include "platform/values/Value.h"

namespace kx::nimbus {

class NimbusContext;

// The app plays one voice at a time, on whatever page it was started. Views follow `playing()`.
class SharedPlayer {
 public:
  explicit SharedPlayer(NimbusContext& nimbus);

  // Two posts may have the same recording; what the app plays by itself belongs to none.
  struct Voice {
    std::string address, feedId;
    bool operator==(const Voice&) const = default;
  };
  const Voice& playing() const { return m_playing(); }  // without an address: silence
  bool isPlaying(const Value& post) const;

  // A tap on a post's voice: it begins, pauses or goes on. True if it begins.
  bool toggle(const Value& post);
  void playAudio(const Value& post);   // the same in the feed, where it is counted
  void startAudio(const Value& post);  // by itself, and counted too: what is heard already goes on
  void quit();

  // Tells the service that a post is heard, once in a row.
  void uploadPlayAudioFeed(const PostId& feedId);

  // What was heard when the feed was closed goes on when it opens again within the hour.
  void saveAudioPlayingStatus() const;
  void checkAudioAutoPlay() const;

 private:
  void changed(const Value& news);
  bool play(const Value& post);
  void count(const Value& post, bool begins) const;

  NimbusContext& m_nimbus;
  Cell<Voice> m_playing;
  std::string m_reported;
  Lifetime m_life;
};

}  // namespace kx::nimbus
