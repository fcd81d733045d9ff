#pragma once
#include <functional>
#include <string>
#include <string_view>

#include "platform/time/Lifetime.h"
#include "platform/values/Value.h"

namespace kx {

// The app's services for the Nimbus pages.
struct HostNimbusBridge {
  using Text = std::string_view;
  using Answer = std::function<void(const Value& answer)>;

  // ---- The user of the Nimbus pages
  std::function<Value()> userInfo;
  std::function<void(const Value& user, bool registered)> updateUser;
  std::function<void()> registered;
  std::function<int()> stars;  // meteors left; -1: not known yet
  std::function<void(int count)> setStars;

  // ---- The player that the app shares with the feed
  std::function<void(const Value& audio)> playAudio;
  std::function<void(bool playing)> setPlaying;
  std::function<Value()> currentAudio;
  std::function<void()> quitPlay;

  // ---- A voice that a page plays itself. On iOS it waits for its turn, and other parts of the app may interrupt it.
  std::function<void(const LifeSign& owner, std::function<void()> begin, std::function<void()> interrupted)> claimAudio;
  std::function<void()> releaseAudio;
  std::function<void()> playWhenMuted;

  // ---- The app around the feed
  std::function<void()> feedCreated, feedAppeared, feedDestroyed;
  std::function<bool()> businessConflict;
  // Whether the user may host a radio show now: no other part of the app plays sound, or he has agreed to end it.
  std::function<void(const LifeSign& owner, std::function<void(bool may)>)> mayStartRadio;
  std::function<bool(Text experiment)> inExperiment;
  std::function<void()> voiceHeartbeat;  // apps without voice chats lack it, and get the feed's small publish button
  std::function<void(int level)> vibrate;
  std::function<void(Text file)> closePage;
  std::function<int()> unread;
  std::function<void(int kind)> readAll;
  std::function<void(Text path, const Value& params)> share;

  // ---- Chats
  std::function<void(Text id, const LifeSign& owner, std::function<void(bool pinned)>)> getPinned;
  std::function<void(Text id, bool pinned)> setPinned;
  std::function<void(Text id)> clearChat;

  // ---- The composer's media. Uploads are answered by events of the event channel.
  std::function<void(Text json)> upload;
  std::function<void(const Value& pictures)> uploadImages;
  std::function<void(Text path, const LifeSign& owner, Answer answer)> spamInfo;
  std::function<Value()> draft;
  std::function<void(const Value& draft)> saveDraft;
  std::function<void()> clearDraft;
  std::function<void(const LifeSign& owner, Answer picked)> pickImage;
  std::function<void(const LifeSign& owner, Answer picked)> pickVoice;
  // The photo behind the user's own page. The app uploads it and then posts "VELA_NIMBUS_PROFILE_PHOTO_GUID".
  std::function<void()> pickBackground;
  std::function<void(const Value& image)> previewImage;
  std::function<void(const Value& image)> deleteImage;
};

}  // namespace kx
