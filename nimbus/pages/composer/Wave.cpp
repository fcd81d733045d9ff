/*
 * Turns a Wave into the forms that leave the composer: the fields of the send request, the record
 * for the app's upload and the draft for a later visit, which readDraft turns back into a Wave.
 * sendFields takes its ids from WaveFiles, so uploads have to be finished before it runs. The
 * remaining helpers post page events and open a picture, each in the way the system at hand
 * expects.
 */
#include "nimbus/pages/composer/Wave.h"

#include <cmath>

#include "nimbus/core/NimbusCommonUtil.h"
#include "nimbus/core/NimbusContext.h"
#include "platform/Host.h"
#include "platform/services/HostEventChannel.h"
#include "platform/services/HostNimbusBridge.h"
#include "platform/services/HostSystem.h"
#include "platform/values/Json.h"
#include "platform/values/Text.h"

namespace kx::nimbus {

// Android's thousandths become whole seconds, with halves going up: 12499 gives 12 and 12500 gives
// 13. Other systems already measure in seconds, so their value passes unchanged.
double secondsOf(double audioTime, bool isAndroid) {
  return isAndroid ? std::floor(audioTime / 1000 + 0.5) : audioTime;
}

Value sendFields(const Wave& wave, const WaveFiles& files, bool isAndroid) {
  Record fields = Value::map();
  // Text of nothing but blanks leaves "content" out altogether.
  if (const std::string text = trimmed(wave.text); !text.empty())
    fields.set("content", toJson(Value::list({Value::map({{"type", 1}, {"text", text}})})));
  if (wave.fileType == Wave::Picture)
    fields.set("imageGuids", toJson(Value::list({files.id}))).set("predictInfo", files.prediction);
  if (wave.fileType == Wave::Voice)
    fields.set("voiceGuid", files.id).set("duration", secondsOf(wave.audioTime, isAndroid));
  if (wave.vote) {
    Record options = Value::list();
    // options.size() is still the index of the option being added, so votePictures must follow the
    // order of voteInfo.
    for (const Value& option : wave.vote["voteInfo"].items())
      options.add(Value::map({{"text", option["text"].text()}, {"img", files.votePictures[options.size()].text()}}));
    fields.set("title", wave.vote["title"].text()).set("vote", toJson(options));
  }
  return fields;
}

Value uploadRecord(const Wave& wave) {
  Record record = Value::map({{"content", wave.text}, {"type", int(wave.fileType)}, {"filePath", wave.path}});
  if (wave.fileType == Wave::Voice) record.set("voiceName", wave.audioName).set("voiceDuration", wave.audioTime);
  return record;
}

Value draftOf(const Wave& wave) {
  return Value::map({{"content", wave.text},
                     {"type", int(wave.fileType)},
                     {"filePath", wave.path.empty() ? Value() : Value(wave.path)},
                     {"voiceName", wave.audioName},
                     {"voiceDuration", wave.audioTime},
                     {"vote", wave.vote}});
}

// The systems name things differently, and so did earlier versions of the app.
Wave readDraft(const Value& draft) {
  Wave wave;
  wave.text = draft["content"].text();
  wave.path = draft["filePath"].text();
  wave.vote = draft["vote"];
  const Value kind = draft.has("fileType") ? draft["fileType"] : draft["type"];
  const Value length = draft.has("voiceDuration") ? draft["voiceDuration"] : draft["duration"];
  // Kind and length only matter with a file; without a path just the words and the vote come back.
  if (wave.path.empty()) return wave;
  if (kind.whole() == Wave::Picture || kind.text() == "image") wave.fileType = Wave::Picture;
  // A voice whose length is absent is not restored as one.
  if ((kind.whole() == Wave::Voice || kind.text() == "audio") && length) {
    wave.fileType = Wave::Voice;
    wave.audioName = draft["voiceName"].text();
    wave.audioTime = length.num();
  }
  return wave;
}

void announce(const Host& host, std::string_view name, const Value& payload) {
  // Android gets the payload wrapped by eventMessage, other systems get it bare.
  host.events.post(name, host.system.isAndroid() ? eventMessage(payload) : payload);
}

void previewPicture(const NimbusContext& nimbus, const std::string& path, const Rect& from) {
  if (path.empty()) return;
  const auto& preview = nimbus.host().nimbus.previewImage;
  if (nimbus.host().system.isIos()) {
    if (preview) preview(Value::map({{"path", path}}));
    return;
  }
  nimbus.open().gotoPhotoPreview(Value::list({path}), placeOf(from));
}

}  // namespace kx::nimbus
