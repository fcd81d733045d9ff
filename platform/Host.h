#pragma once
#include <cstdint>
#include <functional>
#include <memory>
#include <string>
#include <string_view>

#include "platform/time/Loop.h"

namespace kx {

class Animator;
class ByteStream;
class FontMetrics;
class HostDatabase;
class HostEventChannel;
class HostFiles;
class HostHttpClient;
class HostImChannel;
class HostNavigator;
class HostScriptPageView;
class HostVideoEffectPlayer;
class HostVideoPlayer;
class HostView;
class HostWebView;
class HttpStore;
class HttpTransport;
class LastTap;
class MediaPlayer;
class MovieSource;
class PageHost;
class PictureSource;
class SvgaMovies;
class TextStore;
class Value;
enum class MediaKind : std::uint8_t;
struct HostCamera;
struct HostConfig;
struct HostEmotes;
struct HostGameCenter;
struct HostGiftPanel;
struct HostGiftPlayer;
struct HostLocation;
struct HostLogger;
struct HostMediaEngine;
struct HostMiniGameBridge;
struct HostNimbusBridge;
struct HostNotifySwitch;
struct HostPackageManager;
struct HostPermissions;
struct HostShare;
struct HostStatistics;
struct HostSystem;
struct HostUserProfile;
struct HostVolumeControl;
struct HostWolfBridge;
struct PageRequest;
template <class T>
class Ref;

// One phone with the app on it. It has no globals: a test can make several hosts side by side, each with any number of
// pages. A service that a phone may lack is a member that can be emptied: `host.wolf.vibrate = nullptr`.
//
// Only the kinds that a file uses need their headers: "platform/services/HostSystem.h" for `host.system`.
class Host {
 private:
  struct Kinds;  // owns what the references below name
  std::unique_ptr<Kinds> m_kinds;

 public:
  // What the desktop, the headless run and the tests provide.
  struct Outside {
    Outside();
    Outside(Outside&&) noexcept;
    ~Outside();
    std::unique_ptr<FontMetrics> fonts;
    std::unique_ptr<PictureSource> pictures;
    std::unique_ptr<MovieSource> movies;  // files of SVGA animations; empty: they are only timed
    std::unique_ptr<HttpTransport> http;
    std::function<std::unique_ptr<ByteStream>()> makeStream;
    std::function<std::unique_ptr<MediaPlayer>(MediaKind kind)> makePlayer;  // empty: plays are only timed
    std::string folder;  // for preferences and files; empty: in memory, and files in a folder that ends with the phone
  };
  explicit Host(Outside outside);
  ~Host();
  Host(const Host&) = delete;
  Host& operator=(const Host&) = delete;

  Loop& loop;
  Animator& animator;
  LastTap& lastTap;
  FontMetrics& fonts;
  PictureSource& pictures;
  SvgaMovies& movies;  // made as SvgaMovies(loop, pictures, std::move(outside.movies))
  HttpTransport& http;

  HostCamera& camera;
  HostConfig& config;
  HostEmotes& emotes;
  HostEventChannel& events;
  HostFiles& files;
  HostLocation& location;
  HostLogger& logger;
  HostNavigator& navigator;
  HostNimbusBridge& nimbus;
  HostNotifySwitch& notify;
  HostPackageManager& packages;
  HostPermissions& permissions;
  TextStore& preferences;
  HostShare& share;
  TextStore& sharedState;
  HostStatistics& statistics;
  HostSystem& system;
  HostUserProfile& user;
  HostVolumeControl& volume;
  HostWolfBridge& wolf;

  // ---- What pages make for themselves. Each call gives a new object; where the phone offers none, the function is
  // empty.
  std::function<std::unique_ptr<HostHttpClient>()> makeHttp;
  std::function<std::unique_ptr<HostHttpClient>()> makeLiveHttp;  // for the live feed's service
  std::function<std::shared_ptr<HostImChannel>()> makeIm;
  std::function<std::shared_ptr<HostMediaEngine>(int vendor, std::string_view appId)> makeMediaEngine;
  std::function<std::shared_ptr<HostMediaEngine>(std::string_view business)> makeLiveEngine;
  std::function<std::unique_ptr<MediaPlayer>()> makeAudioPlayer;
  std::function<Ref<HostVideoPlayer>()> makeVideoPlayer;
  std::function<Ref<HostVideoEffectPlayer>()> makeVideoEffect;  // plays a file
  std::function<Ref<HostVideoEffectPlayer>()> makeEffectView;   // plays what a JSON text says, then removes itself
  std::function<std::shared_ptr<HostGiftPanel>(HostView& in, std::int64_t listId, bool white)> makeGiftPanel;
  std::function<std::shared_ptr<HostGiftPanel>(HostView& in, std::int64_t listId, bool white)> makeWolfGiftPanel;
  std::function<std::shared_ptr<HostGiftPlayer>(HostView& in, int source, double trayMarginTop)> makeGiftPlayer;
  std::function<std::shared_ptr<HostGameCenter>(HostView& in, const Value& config)> makeGameCenter;
  std::function<std::shared_ptr<HostMiniGameBridge>()> makeMiniGame;
  std::function<Ref<HostWebView>()> makeWebView;
  std::function<Ref<HostScriptPageView>()> makeScriptPageView;
  std::function<std::unique_ptr<HostDatabase>(const std::string& path)> openDatabase;

  // ---- Time. The steady clock never jumps; `unixTime` is the date that people see.
  double now() const { return loop.now(); }
  double unixTime() const;
  std::string localDate(const char* format) const;  // as strftime: "%Y-%m-%d"
  void setUnixTime(double seconds);

  // Opens a page above all others, at once.
  PageHost& openPage(PageRequest request);

  // Called for every call of a service that is only simulated: with its name, such as "wolf.vibrate", and its
  // arguments.
  std::function<void(std::string_view operation, const Value& arguments)> onCall;

  // For callbacks that must outlive their page, such as the last steps of a page that has closed itself.
  const Lifetime& life() const { return m_life; }

 private:
  friend class HostHttpClient;
  void makePlayers();

  std::shared_ptr<HttpStore> m_httpStore;  // made by the first client: cached replies, shared by all clients
  double m_unixAtStart;
  Lifetime m_life;
};

}  // namespace kx
