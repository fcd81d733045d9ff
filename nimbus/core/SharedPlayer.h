#pragma once
#include <string>
#include <string_view>

#include "foundation/reactive/Cell.h"
#include "platform/time/Lifetime.h"
#include "platform/values/Ids.h"
#include "platform/values/Value.h"

namespace kx::nimbus {

class NimbusContext;

// The app plays one voice at a time, also when another page has started it. Views follow `playing()`.
class SharedPlayer {
 public:
  explicit SharedPlayer(NimbusContext& nimbus);

  // Two posts may have the same recording. A recording that the app plays by itself belongs to no post.
  struct Voice {
    std::string address, feedId;
    bool operator==(const Voice&) const = default;
  };
  const Voice& playing() const { return m_playing(); }  // without an address: no voice plays
  bool isPlaying(const Value& post) const;

  // A tap on a post's voice starts, pauses or resumes it. True when it starts.
  bool toggle(const Value& post);
  void playAudio(const Value& post);   // as `toggle`, in the feed, where plays are counted
  void startAudio(const Value& post);  // starts without a tap, counted too; a voice that plays already goes on
  void quit();

  // Tells the service that a post is played; repeats of the same post are left out.
  void uploadPlayAudioFeed(const PostId& feedId);

  // A voice that played when the feed was closed goes on if the feed opens again within an hour.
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
