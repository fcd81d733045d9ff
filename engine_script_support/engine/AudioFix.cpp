/*
 * Points the script table audio.AudioEngine at engine.audio. The calls on the list and playEffect
 * go through one forwarder, which drops the receiver the script used and puts the engine's own
 * audio object in its place. The functions read engine.audio at each call and hold the engine by
 * reference, so it must outlive them.
 */
#include "engine_script_support/engine/patches.h"
#include "engine_script_support/host/Host3DEngine.h"
#include "engine_script_support/script/bind.h"
#include "engine_script_support/script/strlib.h"

namespace kx::engine {
namespace {

// The facade's names; the engine's begin with a capital.
constexpr std::string_view Names[] = {"getBackgroundMusicCurrentPosition",
                                      "SetBackgroundMusicCurrentPosition",
                                      "getBackgroundMusicDuration",
                                      "playBackgroundMusic",
                                      "stopBackgroundMusic",
                                      "pauseBackgroundMusic",
                                      "resumeBackgroundMusic",
                                      "rewindBackgroundMusic",
                                      "isBackgroundMusicPlaying",
                                      "getBackgroundMusicVolume",
                                      "setBackgroundMusicVolume",
                                      "getEffectsVolume",
                                      "setEffectsVolume",
                                      "pauseEffect",
                                      "pauseAllEffects",
                                      "resumeEffect",
                                      "resumeAllEffects",
                                      "stopEffect",
                                      "stopAllEffects",
                                      "preloadEffect",
                                      "unloadEffect"};

}  // namespace

void applyAudioFix(Host3DEngine& engine) {
  const TableRef facade = tableAt(*tableAt(*engine.globals, "audio"), "AudioEngine");
  const auto forward = [&engine](const std::string& name, Args arguments) {
    return callMethod(*engine.globals, engine.audio, name, arguments);
  };
  // Each function carries its engine name ready made: getEffectsVolume is passed on as
  // GetEffectsVolume. The one name that has its capital already is the same on both sides.
  for (const std::string_view name : Names)
    facade->set(name, function([forward, own = strlib::ucfirst(name)](const Any& self, Args arguments) {
                  return forward(own, arguments);
                }));
  // Gives back the facade itself, so calls chained onto it still go through the functions set
  // here.
  facade->set("getInstance", function([](const Any& self) { return self; }));
  // Takes the call and does nothing; the engine isn't asked.
  facade->set("preloadBackgroundMusic", function([] {}));
  // Pitch and pan are named only so that the volume is read from the fifth place; neither is
  // passed on. A call with ("a.mp3", false, 1, 0) sends "a.mp3", false and 1. A volume of 0 isn't
  // nil and so stays 0.
  facade->set("playEffect", function([forward](const Any& self, const Any& filePath, const Any& loop, const Any& pitch,
                                               const Any& pan, const Any& volume) {
                return forward("PlayEffect", std::array{filePath, loop, volume.isNil() ? Any(1) : volume});
              }));
}

}  // namespace kx::engine
