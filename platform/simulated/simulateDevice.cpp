/*
 * Gives a Host simulated device services: emotes, camera, volume, notification switches, feature
 * settings, location, permissions and packages. simulateDevice runs one helper for each larger
 * service and fills the smaller ones itself, most of them through an Offer together with a name.
 * The volume and the notification switches are kept in host.preferences, while the config flags
 * and the mark that the volume is watched live in shared pointers held by the functions. Answers
 * for a waiting caller go through answerLater with that caller's LifeSign. Many functions keep a
 * reference to the host, so it has to outlive them and stay where it is.
 */
#include <algorithm>
#include <array>
#include <filesystem>
#include <fstream>
#include <memory>
#include <string>

#include "platform/services/HostCamera.h"
#include "platform/services/HostConfig.h"
#include "platform/services/HostEmotes.h"
#include "platform/services/HostEventChannel.h"
#include "platform/services/HostFiles.h"
#include "platform/services/HostLocation.h"
#include "platform/services/HostNavigator.h"
#include "platform/services/HostNotifySwitch.h"
#include "platform/services/HostPackageManager.h"
#include "platform/services/HostPermissions.h"
#include "platform/services/HostSystem.h"
#include "platform/services/HostVolumeControl.h"
#include "platform/services/TextStore.h"
#include "platform/simulated/Offer.h"
#include "platform/simulated/simulateServices.h"
#include "platform/values/Json.h"
#include "platform/views/HostImageView.h"

namespace kx {
namespace {

// The faces that the app knows, and the names of their pictures.
struct Emote {
  std::string_view text, picture;
};
constexpr std::array Emotes = {
    Emote{"[微笑]", "emote_smile"}, Emote{"[大笑]", "emote_laugh"},    Emote{"[喜欢]", "emote_love"},
    Emote{"[害羞]", "emote_shy"},   Emote{"[调皮]", "emote_tongue"},   Emote{"[得意]", "emote_cool"},
    Emote{"[惊讶]", "emote_wow"},   Emote{"[流泪]", "emote_cry"},      Emote{"[生气]", "emote_angry"},
    Emote{"[睡觉]", "emote_sleep"}, Emote{"[疑问]", "emote_question"}, Emote{"[再见]", "emote_bye"},
    Emote{"[强]", "emote_thumb"},   Emote{"[鼓掌]", "emote_clap"},     Emote{"[玫瑰]", "emote_rose"},
    Emote{"[爱心]", "emote_heart"}, Emote{"[偷笑]", "emote_giggle"},   Emote{"[亲亲]", "emote_kiss"},
    Emote{"[流汗]", "emote_sweat"}, Emote{"[头晕]", "emote_dizzy"},    Emote{"[思考]", "emote_think"},
    Emote{"[加油]", "emote_cheer"},
};
constexpr std::string_view Dice = "dice";  // is thrown, and has no picture of its own

// Dice goes last in the list of texts, yet icon answers false for it, since it looks only in
// Emotes. So "[强]" sets the picture emote_thumb and gives true, while "dice" or an unknown text
// leaves the view as it was.
void simulateEmotes(Host& host, const Offer& offer) {
  offer(host.emotes.chars, "emotes.chars", [] {
    Record texts = Value::list();
    for (const Emote& emote : Emotes) texts.add(emote.text);
    return texts.add(Dice);
  });
  // Asked for every text on the screen, so this one call is not reported.
  host.emotes.icon = [](HostImageView& view, std::string_view text) {
    const auto emote = std::ranges::find(Emotes, text, &Emote::text);
    if (emote == Emotes.end()) return false;
    view.image(emote->picture);
    return true;
  };
}

// A picture file of one light point: whoever uploads what was picked finds something.
constexpr unsigned char Photo[] = {0x89, 0x50, 0x4e, 0x47, 0x0d, 0x0a, 0x1a, 0x0a, 0x00, 0x00, 0x00, 0x0d, 0x49, 0x48,
                                   0x44, 0x52, 0x00, 0x00, 0x00, 0x01, 0x00, 0x00, 0x00, 0x01, 0x08, 0x00, 0x00, 0x00,
                                   0x00, 0x3a, 0x7e, 0x9b, 0x55, 0x00, 0x00, 0x00, 0x0a, 0x49, 0x44, 0x41, 0x54, 0x78,
                                   0xda, 0x63, 0xf8, 0x00, 0x00, 0x00, 0xf2, 0x00, 0xf1, 0x31, 0x79, 0x67, 0x6b, 0x00,
                                   0x00, 0x00, 0x00, 0x49, 0x45, 0x4e, 0x44, 0xae, 0x42, 0x60, 0x82};

// Writes the picture anew at each pick and to the same path, so a later pick overwrites an earlier
// one. The folder has to be there before the stream opens, because a stream creates files but no
// folders.
std::string photoIn(const HostFiles& files) {
  const std::string path = files.root() + "/photo.png";
  std::filesystem::create_directories(files.root());
  // Binary mode keeps bytes that look like line ends from being translated on some platforms. The
  // stream is a temporary, so it is flushed and closed by the end of this statement, before
  // anybody gets the path.
  std::ofstream(path, std::ios::binary).write(reinterpret_cast<const char*>(Photo), sizeof Photo);
  return path;
}

void simulateCamera(Host& host, const Offer& offer) {
  // Album and camera share this one function. The file is written during the call itself; only the
  // answer with its path waits.
  const auto pick = [&host](const LifeSign& owner, HostCamera::Picked picked) {
    answerLater(host, owner, std::move(picked), photoIn(host.files));
  };
  offer(host.camera.openAlbum, "camera.openAlbum", pick);
  offer(host.camera.openCamera, "camera.openCamera", pick);
}

void simulateVolume(Host& host, const Offer& offer) {
  static constexpr std::string_view Volume = "phone_volume";
  // Shared by set and watch, which both live on after this function has returned.
  const auto isWatched = std::make_shared<bool>(false);
  offer(host.volume.get, "volume.get", [&host] { return Value(host.preferences.get(Volume, "0.5")).num(); });
  offer(host.volume.set, "volume.set volume", [isWatched, &host](double now) {
    // Kept within 0 and 1: asking for 1.4 stores 1, asking for -0.2 stores 0. The event below
    // carries no number, so a listener has to read it through get, and storing must come first.
    host.preferences.set(Volume, Value(std::clamp(now, 0., 1.)).text());
    if (*isWatched) host.events.post("NTF_SYSTEM_VOLUMN_DID_CHANGE", eventMessage({}, ScriptSide, NativeSide));
  });
  // A room may end after the next one has begun, so that its end changes nothing. It hears no events any more.
  offer(host.volume.watch, "volume.watch on", [isWatched](bool on) { *isWatched = *isWatched || on; });
}

// Answers as {"ec": 0, "result": 1, "data": {"52": 1}}. A page that doesn't tell the person itself asks for an alert.
void simulateNotifySwitch(Host& host, const Offer& offer) {
  // Each business has a preference of its own: the id 52 gives "phone_notify 52".
  const auto key = [](const Value& business) { return "phone_notify " + business["business_id"].text(); };
  offer(host.notify.get, "notify.get", [&host, key](const Value& business) {
    // A business that was never switched counts as on, because the default is "1"; the answer is
    // then {"switch": 1}.
    return toJson(Value::map({{"switch", Value(host.preferences.get(key(business), "1")).whole()}}));
  });
  // Builds the handlers for both directions: open stores 1 and close stores 0. The state is stored
  // before the answer is queued, so a get made from within the answer already sees it.
  const auto turnTo = [&host, key](int state) {
    return [&host, key, state](const Value& business, const LifeSign& owner, HostNotifySwitch::Answer answer) {
      host.preferences.set(key(business), std::to_string(state));
      if (business["needAlert"] == 1) host.navigator.toast(state == 0 ? "消息提醒已关闭" : "消息提醒已开启");
      // The id itself is the key here, so closing 52 gives {"52": 0}.
      const Value data = Value::map({{business["business_id"].text(), state}});
      answerLater(host, owner, std::move(answer), toJson(Value::map({{"ec", 0}, {"result", 1}, {"data", data}})));
    };
  };
  offer(host.notify.open, "notify.open", turnTo(1));
  offer(host.notify.close, "notify.close", turnTo(0));
}

void simulateConfig(Host& host, const Offer& offer) {
  // setFlag writes and flag reads this same record, which lasts as long as the two functions do.
  // Unlike the volume it does not go to the preferences.
  const auto flags = std::make_shared<Record>(Value::map());
  offer(host.config.integer, "config.integer key group");
  offer(host.config.flag, "config.flag key", [flags](std::string_view key) { return (*flags)[key].flag(); });
  offer(host.config.setFlag, "config.setFlag key on", [flags](std::string_view key, bool on) { flags->set(key, on); });
  offer(host.config.text, "config.text group key");
  offer(host.config.inExperiment, "config.inExperiment experiment group");
  offer(host.config.livePollSeconds, "config.livePollSeconds", [] { return 30.; });
  offer(host.config.livePollLimit, "config.livePollLimit");
}

}  // namespace

void simulateDevice(Host& host) {
  // Needed only while the slots are being filled: none of the functions captures it, so it may end
  // with this call.
  const Offer offer(host);
  simulateEmotes(host, offer);
  simulateCamera(host, offer);
  simulateVolume(host, offer);
  simulateNotifySwitch(host, offer);
  simulateConfig(host, offer);

  // Without the app's picture service an id is the name of its picture.
  host.system.pictureUrl = [](std::string_view id, std::string_view) { return std::string(id); };

  offer(host.system.vibrate, "system.vibrate");

  // Returned at once by current and given as an answer by cached, which ignores the type, so both
  // agree on the place.
  const auto place = [] { return Value::map({{"longitude", 121.4737}, {"latitude", 31.2304}, {"city", "上海"}}); };
  offer(host.location.current, "location.current", place);
  offer(host.location.cached, "location.cached type", [&host, place](int, const LifeSign& owner, auto answer) {
    answerLater(host, owner, std::move(answer), place());
  });

  offer(host.permissions.held, "permissions.held kind", [] { return true; });
  // Any kind is granted, in line with held above, so a page never meets a refusal here.
  offer(host.permissions.ask, "permissions.ask kind",
        [&host](Permission, const LifeSign& owner, auto answer) { answerLater(host, owner, std::move(answer), true); });

  offer(host.packages.checkUpdate, "packages.checkUpdate packageId url");
  offer(host.packages.preload, "packages.preload url");
  offer(host.packages.checkResources, "packages.checkResources", [] { return true; });
}

}  // namespace kx
